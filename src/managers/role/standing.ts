import { game } from '../../core/game.ts';
import { meetsAll, type Standing } from '../../rules/conditions.ts';

/** The facts about the player that conditions ask for. */
export const standing: Standing = {
  get level() {
    return game.RoleManager.getLevel();
  },
  get contribution() {
    return game.RoleManager.getContribute();
  },
  get orders() {
    return game.RoleManager.getMainTaskInfo()?.privateOrderCount;
  },
  get mainTask() {
    const task = game.RoleManager.getMainTaskInfo();
    return task ? { id: task.currTaskId, isDone: task.finishFlag !== 0 } : undefined;
  },
  get cards() {
    return game.CardManager.getAllCards().map(({ id, level, star, table }) => ({
      id,
      level,
      star,
      trade: table.career ?? 0,
    }));
  },
  get buildings() {
    return game.SceneManager.getBuildingList().map(({ buildingId, level, score, fixed }) => ({
      id: buildingId,
      level,
      score,
      isRepaired: fixed,
    }));
  },
  get careers() {
    return game.CareerManager.getCareerList().map(({ id, level, attrList }) => ({ id, level, skills: attrList }));
  },
  hasDone(task) {
    const done = game.RoleManager.getMainTaskInfo()?.finishPlotTask.includes(task);
    return done || !game.JsonTool.getExcelData('PlotTaskCfg', task);
  },
  hasStory(card, order) {
    const story = game.CardManager.getStoryTable(card, order);
    return !story || meetsAll(standing, story);
  },
  hasRecipes(careerId) {
    const career = game.CareerManager.getCareerById(careerId);
    const needed = career && game.CareerManager.getCareerLvDataByLvAndId(career.level, careerId)?.formulaList;
    const recipes = game.CareerManager.getUnlockRecipeList().unlockRecipeList;
    return !!needed?.every((recipe) => recipes.some(({ id }) => id === recipe));
  },
};
