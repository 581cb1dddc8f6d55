import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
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
const BUTTON = 112;
const GAP = 16;

/** The height of the box with what may come out, and as long as it is empty. */
const RESULTS = 248;
const NO_RESULTS = 116;

export interface Furnace {
  readonly recipe: Recipe;
  readonly load: Load;
}

const kindsOf = ({ recipe }: Furnace): number => Math.max(1, recipe.maxPutTypeCount);
const unitsOf = ({ recipe }: Furnace): number => Math.max(1, recipe.maxPutCount);

export const missingIn = ({ recipe, load }: Furnace): number => Math.max(0, recipe.maxPutCount - unitsIn(load));

/** What a full furnace says. The limit of the recipe may be reached while the player is here. */
export const readyWords = ({ recipe }: Furnace): string =>
  spoken(game.SynthesisManager.checkSynthesisLimit(recipe) ? Say.readyToMake : Say.cantMakeMore);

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
    const results = { y: below + BUTTON + GAP, height: load.length ? RESULTS : NO_RESULTS };
    fill(root.find('Main'), {
      List_2: materials.map((data) => ({
        Label: text(Show.progress, loaded(furnace, data), data.havingCount),
        data,
      })),
      'NeedItem.List_1': [...load.map((data) => ({ data })), ...empty],
      'NeedItem.Prob.List_3': productsOf(furnace).map((data) => ({
        Label: text(Show.productChance, data.chance),
        data,
      })),
      NeedCount: text(Show.furnaceLoad, count, unitsOf(furnace)),
      Goods: { height: below + BUTTON - root.find('Main.Goods').y },
      SynthesisBtn: { gray: !isFull || !game.SynthesisManager.checkSynthesisLimit(furnace.recipe), y: below },
      'NeedItem.Prob': results,
      'NeedItem.Prob.Hint': { visible: !load.length },
      ProbButton: { visible: byEar, ...results },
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
  if (!load.length) return [rowEntry('Button_List_1', 0, undefined, spoken(Say.furnaceEmpty, unitsOf(furnace)))];
  return load.map((data, index) =>
    rowEntry(
      'Button_List_1',
      index,
      data,
      spoken(Say.amountInFurnace, data.count, nameFor(data.count, rowOf(data.type, data.id))),
      spoken(Say.tapToTakeOut),
    ),
  );
}

/** Empty when the furnace is full. */
function stillNeeded(furnace: Furnace): string[] {
  const missing = missingIn(furnace);
  return missing ? [spoken(Say.furnaceNeedsMore, missing)] : [];
}

const productWords = ({ count, table, chance }: Product): string =>
  count === undefined
    ? spoken(Say.thingWithChance, nameOf(table), chance)
    : spoken(Say.amountWithChance, soMany(count, table), chance);

function chanceWords(furnace: Furnace): string[] {
  if (!furnace.load.length) return [spoken(Say.putSomethingInFirst)];
  return [
    ...productsOf(furnace).map(productWords),
    missingIn(furnace) ? spoken(Say.furnaceNeedsMore, missingIn(furnace)) : readyWords(furnace),
  ];
}

/** What one more tap on this thing does. It may push another one out of the furnace. */
function tapWords({ load, recipe }: Furnace, thing: RewardEntry): string[] {
  const result = putIn(load, thing, recipe);
  if (result === 'none left') return [spoken(Say.noneOfItLeft)];
  if (result === 'full') return [spoken(Say.furnaceFull)];
  const replaces = load.some((one) => loaded({ load: result.load, recipe }, one) < one.count);
  return [spoken(Say.tapToPutIn, result.added), ...(replaces ? [spoken(Say.replacesFirst)] : [])];
}

function materialWords(furnace: Furnace, thing: RewardEntry): string {
  const { load } = furnace;
  return [
    nameOf(thing.table) + spoken(Say.stockForFurnace, thing.havingCount ?? 0),
    ...(load.length ? [spoken(Say.inFurnace, amounts(load))] : []),
    ...tapWords(furnace, thing),
    ...stillNeeded(furnace),
  ].join(',');
}

/** The most likely results. */
function makingWords(furnace: Furnace): string[] {
  if (missingIn(furnace)) return [spoken(Say.makeIt), spoken(Say.somethingMissing), ...stillNeeded(furnace)];
  const products = productsOf(furnace);
  const best = Math.max(...products.map(({ chance }) => Number(chance)));
  const likely = products.filter(({ chance }) => Number(chance) === best);
  return [spoken(Say.makeIt), ...likely.map(productWords), readyWords(furnace)];
}
