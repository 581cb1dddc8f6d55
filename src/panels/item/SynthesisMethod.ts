import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { CellOf, RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { type FocusItem, helpEntry, nameOf, rowEntry, soMany, spoken, text } from '../../core/words.ts';
import { entriesOf } from '../../managers/items/prices.ts';
import { productsOf, type Recipe } from '../../managers/items/SynthesisManager.ts';
import { DIRECT, isCertain, LIMIT } from '../../rules/synthesis.ts';
import { ITEM } from '../../rules/things.ts';
import { artOf, owned } from '../shared/thing.ts';

/** The words for each kind of limit. */
const limits: Readonly<Record<number, number>> = {
  [LIMIT.day]: Show.madeToday,
  [LIMIT.week]: Show.madeThisWeek,
  [LIMIT.ever]: Show.madeInAll,
};

/** How often a recipe was made, and how often it can be; empty without a limit. */
const limitText = ({ id, limitType, limitCount }: Recipe): string =>
  limitCount > 0 ? text(limits[limitType] ?? Show.madeToday, game.SynthesisManager.getCount(id), limitCount) : '';

/** The distance of recipes, the heights of the box with the materials and of the button, and the room around it. */
const ROW = 192;
const NEEDS = 192;
const BUTTON = 104;
const GAP = 16;

const isDirect = ({ combinationType }: Recipe): boolean => combinationType === DIRECT;

export const recipeName = ({ nameId }: Recipe): string => game.StringUtil.getString('TextCombination', nameId);

/** An item that stands for several possible ones. */
const sign = (id: number, count = 0, havingCount = 0): RewardEntry => ({
  type: ITEM,
  id,
  count,
  havingCount,
  table: game.JsonTool.findRow('ItemCfg', id),
});

/** The product that a recipe shows; for the furnace an item that stands for all possible ones. */
export function productOf(recipe: Recipe): RewardEntry {
  const [product] = isDirect(recipe) ? game.ItemManager.getListByArray(productsOf(recipe)) : [];
  return product ?? sign(recipe.fakeRewardIcon);
}

/** The number of pieces, or the chance for a recipe that may fail. */
function amountOf(recipe: Recipe, { count }: RewardEntry): number | string {
  if (isDirect(recipe)) return count;
  return isCertain(recipe) ? '' : text(Show.productChance, recipe.randomWeight / 100);
}

function needsOf(recipe: Recipe): readonly RewardEntry[] {
  if (isDirect(recipe)) return entriesOf(recipe);
  const has = game.SynthesisManager.getFurnaceAvailableMaterialsCount(recipe);
  return [sign(recipe.fakeNeedIcon, recipe.maxPutCount, has)];
}

/** Draws the recipes, and makes the spoken entries. */
export class SynthesisMethod extends PanelMethod {
  static initTabs(root: RootOf<'Synthesis'>, tabs: readonly Tables['CombinationTabCfg'][]): void {
    fill(root, {
      List_1: tabs.map((tab) => ({ Tab: uiPicture(tab.icon), Name: text(tab.tabNameId), data: tab.id })),
    });
  }

  static initRecipes(root: RootOf<'Synthesis'>, recipes: readonly Recipe[]): void {
    fill(root, { 'Bg_2.List_2': recipes.map((data) => ({ data })) });
  }

  static handleRecipe(cell: CellOf<'Synthesis', 'Bg_2.List_2'>, recipe: Recipe, isSelected: boolean): void {
    const product = productOf(recipe);
    const { Bg, Icon } = artOf(product);
    const gray = !game.SynthesisManager.canSynthesis(recipe);
    fill(cell, {
      Bg: { skin: uiPicture(recipe.nameBg), gray, alpha: gray ? 0.6 : 1 },
      Select: { visible: isSelected },
      'Item.Bg': Bg,
      'Item.Icon': Icon,
      'Item.Number': amountOf(recipe, product),
      Name: recipeName(recipe),
      Limit: limitText(recipe),
    });
  }

  /** Without a recipe the list of materials is empty. It lies right below the recipes. */
  static initNeeds(root: RootOf<'Synthesis'>, recipe?: Recipe): void {
    const { y, height, array } = root.find('Bg_2.List_2');
    const below = y + Math.min(height, array.length * ROW) + GAP;
    const page = root.find('Bg_2');
    page.height = recipe ? below + NEEDS + GAP + BUTTON : below;
    fill(page, {
      NeedItem: { visible: !!recipe, y: below },
      'NeedItem.List_3': recipe ? needsOf(recipe).map((data) => ({ Label: owned(data), data })) : [],
      SynthesisBtn: { visible: !!recipe, y: below + NEEDS + GAP },
    });
    if (!recipe) return;
    const gray = !game.SynthesisManager.canSynthesis(recipe);
    fill(root, { 'Bg_2.SynthesisBtn': { label: text(isDirect(recipe) ? Show.makeIt : Show.toFurnace), gray } });
  }

  static handleNeed(cell: CellOf<'Synthesis', 'Bg_2.NeedItem.List_3'>, thing: RewardEntry): void {
    const { Bg, Icon } = artOf(thing);
    fill(cell, { 'Item.Bg': Bg, 'Item.Icon': Icon });
  }

  static initTabsByA11y(tabs: readonly Tables['CombinationTabCfg'][]): FocusItem[] {
    const entries = tabs.map(({ id, tabTTS }, index) => rowEntry('Button_List_1', index, id, spoken(tabTTS)));
    return [...entries, helpEntry()];
  }

  static initRecipesByA11y(recipes: readonly Recipe[]): FocusItem[] {
    return recipes.map((recipe, index) => {
      const isReady = game.SynthesisManager.canSynthesis(recipe);
      const about = isDirect(recipe) ? directWords(recipe) : furnaceWords(recipe);
      const limit = limitText(recipe);
      return rowEntry(
        'Button_List_2',
        index,
        recipe,
        recipeName(recipe),
        spoken(isReady ? Say.readyToMake : Say.notReadyYet),
        ...about,
        ...(limit ? [limit] : []),
        isReady ? spoken(isDirect(recipe) ? Say.tapToMakeIt : Say.tapForFurnace) : lackOf(recipe),
      );
    });
  }
}

/** The reason why a recipe can't be made: its limit, or a missing material. */
const lackOf = (recipe: Recipe): string =>
  spoken(game.SynthesisManager.checkSynthesisLimit(recipe) ? Say.somethingMissing : Say.cantMakeMore);

function directWords(recipe: Recipe): string[] {
  const products = game.ItemManager.getListByArray(productsOf(recipe));
  const costs = needsOf(recipe).flatMap(({ count, havingCount, table }) => [
    soMany(count, table),
    spoken(Say.youHave, havingCount),
  ]);
  return [
    spoken(Say.recipeMakes, game.ItemManager.getListTTSByItemList(products)),
    spoken(Say.recipeTakes, costs.join(',')),
  ];
}

function furnaceWords(recipe: Recipe): string[] {
  const [material] = needsOf(recipe);
  const { table } = productOf(recipe);
  return [
    isCertain(recipe) ? spoken(Say.recipeMakes, nameOf(table)) : spoken(Say.recipeMayMake, soMany(1, table)),
    spoken(Say.takesThingsLike, recipe.maxPutCount, nameOf(material?.table)),
    spoken(Say.youHave, material?.havingCount),
  ];
}
