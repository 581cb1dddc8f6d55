import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { AttributeInfo as AttributeMessage, ProfessionInfo, UnlockRecipe } from '../../net/proto.gen.ts';

/** A craft that the player has learned. Times are milliseconds. */
export interface CareerInfo {
  readonly id: number;
  readonly level: number;
  readonly attrList: readonly AttributeInfo[];
  /** Failed level-ups in a row, and the last one. */
  readonly failCount: number;
  readonly failTime: number;
  /** 1 the first career, 2 the second. */
  readonly professionSort: number;
}

/** A sub-attribute of a career, with the player's study of it. */
export interface AttributeInfo {
  readonly id: number;
  readonly value: number;
  /** 0: no study runs. */
  readonly startTime: number;
  readonly speedUpTime: number;
  /** The levels that it has reached, rows of "SubAttributeSkillLevelCfg". */
  readonly skillList: readonly number[];
  /** The study that the server has named; 0 for the usual one. */
  readonly learnId: number;
  readonly table?: Tables['SubAttributeCfg'];
}

export interface ProfessionStat {
  readonly professionId: number;
  readonly count: number;
}

/** The first player of the server who made a product. */
export interface FirstProductEntry {
  readonly roleName: string;
  /** The first maker's level at that time. */
  readonly professionLevel: number;
  readonly recipeId: number;
  /** Our player has congratulated. */
  readonly receiveReward: boolean;
  readonly professionId: number;
}

/** The research of a recipe. */
export interface RecipeUnlockEntry {
  readonly id: number;
  /** The album's reward was taken. */
  readonly isReceive: boolean;
  /** Seconds; 0 while attempts are still missing. */
  readonly time: number;
  /** Attempts that succeeded. */
  readonly count: number;
}

export const attributeInfo = (message: AttributeMessage): AttributeInfo => ({
  id: message.sub_attribute_id,
  value: message.sub_attribute_value,
  startTime: message.start_learn_time * 1000,
  speedUpTime: message.speed_up_time * 1000,
  skillList: message.skill_id_list,
  learnId: message.learn_cfg_id,
  table: game.JsonTool.getExcelData('SubAttributeCfg', message.sub_attribute_id),
});

/** The fields that change while a career is learned. */
export const progress = (message: ProfessionInfo) => ({
  level: message.profession_level,
  attrList: message.sub_attributes.map(attributeInfo),
  failCount: message.fail_count,
  failTime: message.fail_time * 1000,
});

export const careerInfo = (message: ProfessionInfo): CareerInfo => ({
  id: message.profession,
  ...progress(message),
  professionSort: message.sort || 1,
});

export const recipeEntry = (recipe: UnlockRecipe): RecipeUnlockEntry => ({
  id: recipe.recipe_id,
  isReceive: recipe.receive_reward,
  time: recipe.time,
  count: recipe.unlock_recipe_count,
});
