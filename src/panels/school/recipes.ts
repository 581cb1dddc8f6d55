import { game } from '../../core/game.ts';
import { Sound } from '../../core/named.gen.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { nameOf } from '../../core/words.ts';
import type { RecipeUnlockEntry } from '../../managers/careers/careerInfo.ts';
import { DOUGH_WORKSHOP, SUGAR_STUDIO } from '../../rules/buildingKinds.ts';
import { CRAFT } from '../../rules/careers.ts';
import { rowsBy } from '../../rules/rowsBy.ts';

/** The studio of each craft, a row of "Building". */
export const studios: Readonly<Record<number, number>> = {
  [CRAFT.sugar]: SUGAR_STUDIO,
  [CRAFT.dough]: DOUGH_WORKSHOP,
};

/** School and studio share their music, which goes on if it already plays. */
export const playCraftMusic = (): void => game.SoundManager.playBGM(Sound.schoolMusic, false);
export const playTownMusic = (): void => game.SoundManager.playBGM(Sound.townMusic, false);

export type Recipe = Tables['RecipeCfg'];

/** Types of recipes: products of buildings, and pictures to keep. */
export const MADE = 1;
export const PAINTED = 3;

export const recipeRow = (id: number): Recipe => game.JsonTool.getExcelData('RecipeCfg', id) as Recipe;

export const productOf = ({ itemId }: Recipe): Tables['ItemCfg'] =>
  game.JsonTool.getExcelData('ItemCfg', itemId) as Tables['ItemCfg'];

/** A recipe has the name of its product. */
export const recipeName = (recipe: Recipe): string => nameOf(productOf(recipe));

export const itemText = (id: number): string => game.StringUtil.getString('TextItem', id);

export const known = (id: number): RecipeUnlockEntry | undefined =>
  game.CareerManager.getUnlockRecipeList().unlockRecipeList.find((entry) => entry.id === id);

export function triesLeft({ id, successCount }: Recipe): number {
  const { lockRecipeList } = game.CareerManager.getLockRecipeList();
  return successCount - (lockRecipeList.find((entry) => entry.id === id)?.count ?? 0);
}

const levelsOf = rowsBy(({ formulaList }: Tables['CareerLevel']) => formulaList);

/** The level of the craft that teaches a recipe. */
export const levelOf = ({ id }: Recipe): number =>
  levelsOf(game.JsonTool.getExcelData('CareerLevel'), id)[0]?.level ?? 1;

/** A product has as many stars as its quality. */
export const starCells = ({ quality }: { readonly quality: number }): object[] =>
  Array.from({ length: quality }, () => ({}));
