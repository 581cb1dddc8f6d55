import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { PRODUCTION } from '../../rules/buildingKinds.ts';
import { BY_RECIPE, PRODUCING } from '../../rules/production.ts';
import { rowsBy } from '../../rules/rowsBy.ts';
import { isAffordable, isMet } from '../role/reach.ts';
import type { ProductionLine } from './buildingInfo.ts';

/** A product that a building can make, now or later. */
export interface ProductChoice {
  readonly id: number;
  /** The player may make it. */
  readonly owned: boolean;
  readonly table: Tables['ProductsCostCfg'];
  readonly itemTable: Tables['ItemCfg'];
}

const placesOf = rowsBy((place: Tables['BuildingProduceQueue']) => place.produceLineId);

const rowOf = ({ id }: ProductionLine) => game.JsonTool.getExcelData('BuildingProduceLine', id);

/** The place of a line's queue that is for sale under this number. */
export const getBuildingProduceQueueTable = (_buildingId: number, place: number, lineId: number) =>
  placesOf(game.JsonTool.getExcelData('BuildingProduceQueue'), lineId).find(({ queueCount }) => queueCount === place);

function producerOf(id: number) {
  const building = game.SceneManager.getBuildingInfoById(id);
  return building?.table.type === PRODUCTION ? building : undefined;
}

/** Whether the player can buy a place in one of a building's queues now. */
export function checkExpand(id: number): boolean {
  const building = producerOf(id);
  return !!building?.productionLine.some((line) => {
    const next = (rowOf(line)?.initQueue ?? 0) + line.queueCount + 1;
    const place = getBuildingProduceQueueTable(building.buildingId, next, line.id);
    return !!place && isAffordable(place);
  });
}

/** Whether one more card could work in a building. */
export const checkDispatch = (id: number): boolean =>
  !!producerOf(id)?.productionLine.some((line) => line.cardList.length < (rowOf(line)?.cardCount ?? 0));

/** Whether the player may open another line in a building. */
export function checkExtraQueue(id: number): boolean {
  const building = producerOf(id);
  const open = new Set(building?.productionLine.map((line) => line.id));
  return !!building?.table.produceLineList.some(
    (line) => !open.has(line) && isMet(game.JsonTool.getExcelData('BuildingProduceLine', line)),
  );
}

export const isBuildingProducing = (id: number, lineId: number): boolean =>
  !!game.SceneManager.getBuildingInfoById(id)
    ?.productionLine.find((line) => line.id === lineId)
    ?.productQueue.some(({ state }) => state === PRODUCING);

function isOwned(product: Tables['ProductsCostCfg']): boolean {
  if (product.productsType !== BY_RECIPE) return isMet(product);
  const recipes = game.CareerManager.getUnlockRecipeList().unlockRecipeList ?? [];
  return !product.recipeId.length || recipes.some(({ id }) => product.recipeId.includes(id));
}

/**
 * The products of a building. In its own order, the most wanted ones come first. Before the others stand those that
 * the player may make, and of these the ones that are easy for a worker of this capacity.
 */
export function getProductListById(buildingId: number, capacity: number): ProductChoice[] {
  const products = game.JsonTool.getExcelData('Building', buildingId)?.productList ?? [];
  const rank = ({ owned, table }: ProductChoice) => (owned ? Number(table.productsDifficulty >= capacity) : 2);
  return products
    .flatMap((id) => {
      const table = game.JsonTool.getExcelData('ProductsCostCfg', id);
      const itemTable = table && game.JsonTool.getExcelData('ItemCfg', table.itemId);
      return itemTable ? [{ id, owned: isOwned(table), table, itemTable }] : [];
    })
    .sort((a, b) => rank(a) - rank(b));
}
