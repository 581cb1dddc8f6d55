import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import { escapeText } from '../../engine/index.ts';
import type { FirstProductEntry } from '../../managers/careers/careerInfo.ts';
import type { ShownThing } from '../shared/dialogArgs.ts';
import { artIn } from '../shared/thing.ts';
import { sayMeanwhile } from '../shared/waiting.ts';
import { levelOf, MADE, productOf, type Recipe, recipeName } from './recipes.ts';

const NOBODY = '#6f412f';

/** All recipes of a craft for buildings, also those of higher levels. */
const recipesOf = (career: number): Recipe[] =>
  game.JsonTool.getExcelData('RecipeCfg')
    .filter(({ professionId, productsType }) => professionId === career && productsType === MADE)
    .sort((a, b) => a.order - b.order);

const firstOf = ({ id }: Recipe): FirstProductEntry | undefined =>
  game.CareerManager.getFirstProductsList().find(({ recipeId }) => recipeId === id);

export function drawFirstMakers(root: RootOf<'School'>, career: number): void {
  const cells = recipesOf(career).map((recipe) => {
    const first = firstOf(recipe);
    return {
      ...artIn('Icon', { table: productOf(recipe) }),
      Level: levelOf(recipe),
      Player: first ? escapeText(first.roleName) : game.StringUtil.getColorText(text(Show.nobodyYet), NOBODY),
      Button_List_7: { visible: !!first && !first.receiveReward },
      data: recipe,
    };
  });
  fill(root, { 'First.List_7': cells });
}

export const firstMakerEntries = (career: number): FocusItem[] =>
  recipesOf(career).map((recipe, index) => rowEntry('Button_List_7', index, recipe, words(recipe, firstOf(recipe))));

function words(recipe: Recipe, first: FirstProductEntry | undefined): string {
  const about = [levelOf(recipe), recipeName(recipe)] as const;
  if (!first) return [spoken(Say.unmadeRecipe, ...about), spoken(Say.firstMaker), spoken(Say.noneYet)].join(',');
  const state = spoken(first.receiveReward ? Say.alreadyCollected : Say.tapToCongratulate);
  return [spoken(Say.madeRecipe, ...about), spoken(Say.firstMaker), escapeText(first.roleName), state].join(',');
}

/** Each first maker can be congratulated once. */
export function congratulate(ctrl: PanelControl, recipe: Recipe): void {
  const first = firstOf(recipe);
  if (!first) return ctrl.refuse('', spoken(Say.noneYet));
  if (first.receiveReward) return ctrl.refuse('', spoken(Say.alreadyCollected));
  game.SenderService.C2S_Congratulate({ profession: recipe.professionId, recipe_id: recipe.id });
  sayMeanwhile(() => game.TTSManager.publicTTS(Say.congratulationsSent));
}

export const ownedProduct = (recipe: Recipe): ShownThing =>
  game.ItemManager.getItem(recipe.itemId) ?? { count: 0, table: productOf(recipe) };
