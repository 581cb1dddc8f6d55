import type { Tables } from '../../src/core/tables.gen.ts';
import { SECOND_KITCHEN } from '../../src/rules/buildingKinds.ts';
import { UNDER_CONSTRUCTION } from '../../src/rules/buildings.ts';
import { meetsAll, type Standing } from '../../src/rules/conditions.ts';
import { FEATURE } from '../../src/rules/features.ts';
import { priceOf } from '../../src/rules/prices.ts';
import { BY_RECIPE } from '../../src/rules/production.ts';
import type { Counts } from '../turn/counts.ts';
import type { Role } from '../turn/role.ts';
import { standing } from '../turn/standing.ts';
import { find, row, rows } from '../turn/tables.ts';

type Building = Tables['Building'];
type Product = Tables['ProductsCostCfg'];

function hasHouse({ buildings }: Role, player: Standing, { id }: Building): boolean {
  const isThere = buildings.some(({ building_id, state }) => building_id === id && state !== UNDER_CONSTRUCTION);
  return isThere && (id !== SECOND_KITCHEN || meetsAll(player, row('FunctionOpen', FEATURE.secondKitchen)));
}

/** The difficulty of the hardest product for the player's staff in a building. */
function capacityIn({ cards, hires }: Role, { cardCareer }: Building): number {
  const staff = cards.map(({ card_id }) => row('Card', card_id)).filter(({ career }) => cardCareer.includes(career));
  const helpers = hires.map(({ card_id }) => row('TempCardCfg', card_id));
  return Math.max(0, ...[...staff, ...helpers].map(({ productionCapacity }) => productionCapacity));
}

function isKnown({ recipes }: Role, player: Standing, { productsType, recipeId, ...conditions }: Product): boolean {
  if (productsType !== BY_RECIPE) return meetsAll(player, conditions);
  return !recipeId.length || recipes.some(({ recipe_id, time }) => time > 0 && recipeId.includes(recipe_id));
}

/** The categories of works: sugar pictures and dough figures. */
const works = [108, 109];

export const isWork = (item: number): boolean => works.includes(find('ItemCfg', item)?.itemType ?? 0);

/** The products that a player can make now, with the present buildings and staff. */
function productsOf(role: Role): Map<number, Product> {
  const player = standing(role);
  const products = rows('Building')
    .filter((house) => house.productList.length && hasHouse(role, player, house))
    .flatMap((house) => {
      const capacity = capacityIn(role, house);
      return house.productList.flatMap((id) => {
        const product = find('ProductsCostCfg', id);
        return product && product.productsDifficulty <= capacity && isKnown(role, player, product) ? [product] : [];
      });
    });
  return new Map(products.map((product) => [product.id, product]));
}

/**
 * Returns a function that checks whether a role can have this many of a product, from the store or made of ingredients
 * that she can have.
 */
export function maker(role: Role, store: Counts): (id: number, count: number) => boolean {
  const products = productsOf(role);
  const canHave = (id: number, count: number): boolean => (store[id] ?? 0) >= count || canMake(products.get(id), count);
  const canMake = (product: Product | undefined, count: number): boolean => {
    if (!product) return false;
    const times = Math.ceil(count / product.itemNum);
    return priceOf(product).every((part) => canHave(part.id, part.count * times));
  };
  return (id, count) => products.has(id) && canHave(id, count);
}
