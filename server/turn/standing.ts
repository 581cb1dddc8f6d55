import { levelId } from '../../src/rules/buildings.ts';
import { type Conditions, meetsAll, type Standing } from '../../src/rules/conditions.ts';
import { buildingScore } from '../../src/rules/scores.ts';
import type { Role } from './role.ts';
import { find, rows } from './tables.ts';

/** A role is complete with its first career. Only then others can meet it, and timed events begin. */
export const isComplete = ({ careers }: Role): boolean => careers.length > 0;

/** Whether the player meets all conditions of a data row. */
export const isOpen = (role: Role, conditions: Conditions): boolean => meetsAll(standing(role), conditions);

/** The facts about the player that conditions ask for. For many questions at once, make it only once. */
export function standing(role: Role): Standing {
  const { info, mainTask } = role;
  const player: Standing = {
    level: info.level,
    contribution: info.contribute,
    orders: mainTask.privateOrderNum,
    mainTask: { id: mainTask.currTaskId, isDone: mainTask.finishFlag !== 0 },
    cards: role.cards
      .filter(({ level }) => level > 0)
      .map(({ card_id: id, level, star_level: star }) => ({ id, level, star, trade: find('Card', id)?.career ?? 0 })),
    buildings: role.buildings.map(({ building_id: id, level, fixed: isRepaired }) => {
      const score = buildingScore(find('Building', id), find('BuildingLevel', levelId(id, level)));
      return { id, level, score, isRepaired };
    }),
    careers: role.careers.map((career) => ({
      id: career.profession,
      level: career.profession_level,
      skills: career.sub_attributes.map((skill) => ({ id: skill.sub_attribute_id, value: skill.sub_attribute_value })),
    })),
    hasDone: (task) => mainTask.finishPlot.includes(task) || !find('PlotTaskCfg', task),
    hasStory(cardId, order) {
      const story = rows('CardStoryCfg').find((story) => story.cardId === cardId && story.order === order);
      return !story || meetsAll(player, { ...story, cardId });
    },
    hasRecipes(id) {
      const level = role.careers.find(({ profession }) => profession === id)?.profession_level ?? 1;
      const needed = rows('CareerLevel').find((row) => row.careerId === id && row.level === level)?.formulaList;
      return !!needed?.every((id) => role.recipes.some((recipe) => recipe.recipe_id === id && recipe.time > 0));
    },
  };
  return player;
}
