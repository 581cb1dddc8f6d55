import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { isLastLevel, studyTime } from '../../rules/careers.ts';
import { FEATURE } from '../../rules/features.ts';
import { rowsBy } from '../../rules/rowsBy.ts';
import { gameTable } from '../../rules/skillGames.ts';
import { timeLeft } from '../../rules/speedUp.ts';
import type { CareerInfo } from '../careers/CareerManager.ts';
import { canPay } from '../items/itemLists.ts';
import { careerPriceOf } from '../items/prices.ts';
import { checkFunctionOpen, isMet, isWithinReach } from '../role/reach.ts';

/** A career and one of its recipes; either may be left out. */
type Which = readonly (number | undefined)[];

/** The kind of recipes that the album shows. */
const IN_ALBUM = 1;

const levelsOfRecipe = rowsBy((row: Tables['CareerLevel']) => row.formulaList);

function currentLevel(careerId: number): Tables['CareerLevel'] | undefined {
  const career = game.CareerManager.getCareerById(careerId);
  return career && game.CareerManager.getCareerLvDataByLvAndId(career.level, careerId);
}

/** The level that teaches a recipe; only of careers that the player has. */
function lesson(recipe: number): Tables['CareerLevel'] | undefined {
  const [level] = levelsOfRecipe(game.JsonTool.getExcelData('CareerLevel'), recipe);
  const isTaught = level?.level && game.CareerManager.getCareerById(level.careerId);
  return isTaught && game.JsonTool.findRow('RecipeCfg', recipe) ? level : undefined;
}

export function checkFirstRecipeRewardRedPoint([careerId, recipe]: Which = []): boolean {
  const waiting = game.CareerManager.getFirstProductsList().filter((first) => !first.receiveReward);
  if (recipe !== undefined) return waiting.some((first) => first.recipeId === recipe);
  return waiting.some((first) => {
    const level = lesson(first.recipeId);
    return !!level && (careerId === undefined || level.careerId === careerId);
  });
}

const recipes = () => game.CareerManager.getUnlockRecipeList().unlockRecipeList;

function canRise(careerId: number): boolean {
  const level = currentLevel(careerId);
  return isMet(level) && !!level && !isLastLevel(level);
}

/** Without a career it waits until the rewards of all recipes are taken. */
export function checkCareerBreakthroughRedPoint(id?: number): boolean {
  if (id !== undefined) return canRise(id);
  const allTaken = recipes().every(({ isReceive }) => isReceive);
  return allTaken && game.CareerManager.getCareerList().some((career) => canRise(career.id));
}

export function checkAlbumRedPoint([careerId, recipe]: Which = []): boolean {
  const isAsked = (id: number) => (careerId === undefined ? !!game.CareerManager.getCareerById(id) : id === careerId);
  return recipes().some(({ id, isReceive }) => {
    if (isReceive || (recipe !== undefined && id !== recipe)) return false;
    const row = game.JsonTool.findRow('RecipeCfg', id);
    return row?.illustratedType === IN_ALBUM && isAsked(row.professionId);
  });
}

export function checkRecipeUnlockRedPoint(id?: number): boolean {
  if (id === undefined || recipes().some((recipe) => recipe.id === id)) return false;
  return isWithinReach(game.JsonTool.findRow('RecipeCfg', id));
}

/** The highest value that a career's skills can reach at its level. */
const limitOf = ({ level, id }: CareerInfo): number =>
  game.CareerManager.getCareerLvDataByLvAndId(level, id)?.subAttributesMax ?? 0;

/** A study can begin, or has finished; either way the next one has to be affordable. */
export function checkStudyRedPoint(career?: CareerInfo): boolean {
  if (!career) return false;
  const isSecond = career.professionSort === 2;
  return career.attrList.some(({ id, value, startTime, speedUpTime }) => {
    const study = game.CareerManager.getStudyTable(career.level, id, career.id);
    if (!study || !canPay(careerPriceOf(study, isSecond))) return false;
    if (startTime <= 0) return value < limitOf(career);
    const timer = { total: studyTime(study, isSecond) * 1000, start: startTime, skipped: speedUpTime };
    return timeLeft(timer, game.ServerTimeManager.serverTime) <= 0;
  });
}

/** Whether a study of this career is over, or without a career any study. */
export const isStudyOver = (career?: CareerInfo): boolean => game.CareerManager.checkStudyFinish(career && [career]);

export function checkMiniGameRedPoint(career?: CareerInfo): boolean {
  if (!career || !checkFunctionOpen(FEATURE.skillGames)) return false;
  return career.attrList.some(({ value, table }) => {
    const name = gameTable(table?.gameType ?? 0);
    const row = name && game.JsonTool.findRow(name, table?.gameId[0] ?? 0);
    return !!row && value < limitOf(career) && game.RoleManager.getEnergy() >= (row.costCount[0] ?? 0);
  });
}
