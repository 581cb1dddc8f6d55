import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { colored, entry, type FocusItem, nameFor, nameOf, rowEntry, soMany, spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { rowOf } from '../../managers/items/itemLists.ts';
import type { Material, Product, Recipe } from '../../managers/items/SynthesisManager.ts';
import { artOf } from '../shared/thing.ts';
import { isSame, type Load, putIn, unitsIn } from './furnace.ts';

/** The materials in a row, the distance of rows, and the room for the button below the last one. */
const BESIDE = 5;
const ROW = 172;
const BUTTON = 104;
const GAP = 16;

export interface Furnace {
  readonly recipe: Recipe;
  readonly load: Load;
}

const kindsOf = ({ recipe }: Furnace): number => Math.max(1, recipe.maxPutTypeCount);
const unitsOf = ({ recipe }: Furnace): number => Math.max(1, recipe.maxPutCount);

export const missingIn = ({ recipe, load }: Furnace): number => Math.max(0, recipe.maxPutCount - unitsIn(load));

const loaded = ({ load }: Furnace, thing: Pick<Material, 'type' | 'id'>): number =>
  load.find((one) => isSame(one, thing))?.count ?? 0;

const materialsOf = ({ recipe }: Furnace): RewardEntry[] => game.SynthesisManager.getFurnaceAvailableMaterials(recipe);

const productsOf = ({ recipe, load }: Furnace): Product[] =>
  load.length ? game.SynthesisManager.calculateFurnaceProbability(recipe, load) : [];

export const amounts = (materials: Load): string =>
  materials.map(({ type, id, count }) => soMany(count, rowOf(type, id))).join(',');

/** Draws the furnace, and makes the spoken entries. */
export class FurnaceSynthesisMethod extends PanelMethod {
  static initUI(root: RootOf<'FurnaceSynthesis'>, furnace: Furnace): void {
    const { load } = furnace;
    const isFull = !missingIn(furnace);
    const count = colored(unitsIn(load), isFull);
    const empty = Array.from({ length: Math.max(0, kindsOf(furnace) - load.length) }, () => ({}));
    const byEar = game.AccessHandler.isAccessibility;
    const materials = materialsOf(furnace);
    const { y, height } = root.find('Main.List_2');
    const below = y + Math.min(height, Math.ceil(materials.length / BESIDE) * ROW);
    fill(root.find('Main'), {
      List_2: materials.map((data) => ({
        Label: text(10180, loaded(furnace, data), data.havingCount),
        data,
      })),
      'NeedItem.List_1': [...load.map((data) => ({ data })), ...empty],
      'NeedItem.Prob.List_3': productsOf(furnace).map((data) => ({ Label: text(12213, data.chance), data })),
      NeedCount: text(12214, count, unitsOf(furnace)),
      Goods: { visible: materials.length > 0, height: below - y + GAP },
      SynthesisBtn: { gray: !isFull, y: below + GAP },
      'NeedItem.Prob': { y: below + GAP + BUTTON },
      'NeedItem.Prob.Hint': { visible: !load.length },
      ProbButton: { visible: byEar, y: below + GAP + BUTTON },
      RepeatTTS: { visible: byEar },
    });
  }

  /** A place in the furnace, empty or not. */
  static handleSlot(cell: Node, material?: Material): void {
    const { Bg, Icon } = artOf({ table: material && rowOf(material.type, material.id) });
    fill(cell, {
      'Item.Bg': { skin: Bg, visible: !!material },
      'Item.Icon': Icon,
      'Item.Number': material?.count ?? '',
      Sub: { visible: !!material },
      Null: { visible: !material },
    });
  }

  static handleThing(cell: Node, thing: Pick<RewardEntry, 'table'>): void {
    const { Bg, Icon } = artOf(thing);
    fill(cell, { 'Item.Bg': Bg, 'Item.Icon': Icon });
  }

  static handleProduct(cell: Node, product: Product): void {
    FurnaceSynthesisMethod.handleThing(cell, product);
    fill(cell, { 'Item.Number': product.count ?? '' });
  }

  static initListByA11y(furnace: Furnace): FocusItem[] {
    const materials = materialsOf(furnace).map((data, index) =>
      rowEntry('Button_List_2', index, data, materialWords(furnace, data)),
    );
    return [
      ...slotEntries(furnace),
      entry('ProbButton', ...chanceWords(furnace)),
      ...materials,
      entry('SynthesisBtn', ...makingWords(furnace)),
    ];
  }
}

function slotEntries(furnace: Furnace): FocusItem[] {
  const { load } = furnace;
  if (!load.length) return [rowEntry('Button_List_1', 0, undefined, spoken(11771, unitsOf(furnace)))];
  return load.map((data, index) =>
    rowEntry(
      'Button_List_1',
      index,
      data,
      spoken(11772, data.count, nameFor(data.count, rowOf(data.type, data.id))),
      spoken(11773),
    ),
  );
}

/** Empty when the furnace is full. */
function stillNeeded(furnace: Furnace): string[] {
  const missing = missingIn(furnace);
  return missing ? [spoken(11778, missing)] : [];
}

const productWords = ({ count, table, chance }: Product): string =>
  count === undefined ? spoken(11777, nameOf(table), chance) : spoken(11776, soMany(count, table), chance);

function chanceWords(furnace: Furnace): string[] {
  if (!furnace.load.length) return [spoken(11775)];
  return [
    ...productsOf(furnace).map(productWords),
    missingIn(furnace) ? spoken(11778, missingIn(furnace)) : spoken(11754),
  ];
}

/** What one more tap on this thing does. It may push another one out of the furnace. */
function tapWords({ load, recipe }: Furnace, thing: RewardEntry): string[] {
  const result = putIn(load, thing, recipe);
  if (result === 'none left') return [spoken(11765)];
  if (result === 'full') return [spoken(11781)];
  const replaces = load.some((one) => loaded({ load: result.load, recipe }, one) < one.count);
  return [spoken(11764, result.added), ...(replaces ? [spoken(11770)] : [])];
}

function materialWords(furnace: Furnace, thing: RewardEntry): string {
  const { load } = furnace;
  return [
    nameOf(thing.table) + spoken(11762, thing.havingCount ?? 0),
    ...(load.length ? [spoken(11763, amounts(load))] : []),
    ...tapWords(furnace, thing),
    ...stillNeeded(furnace),
  ].join(',');
}

/** The most likely results. */
function makingWords(furnace: Furnace): string[] {
  if (missingIn(furnace)) return [spoken(11779), spoken(11760), ...stillNeeded(furnace)];
  const products = productsOf(furnace);
  const best = Math.max(...products.map(({ chance }) => Number(chance)));
  const likely = products.filter(({ chance }) => Number(chance) === best);
  return [spoken(11779), ...likely.map(productWords), spoken(11754)];
}
