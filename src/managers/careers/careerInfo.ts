import { game } from '../../core/game.ts';
import type {
  AttributeInfo as AttributeMessage,
  FirstProductsInfoMessage,
  ProfessionInfo,
  UnlockRecipe,
} from '../../net/proto.gen.ts';

// Times in these records are milliseconds, unless they say otherwise.

/** A sub-attribute of a career, with the player's study of it. */
export const attributeInfo = (message: AttributeMessage) => ({
  id: message.sub_attribute_id,
  value: message.sub_attribute_value,
  /** 0: no study runs. */
  startTime: message.start_learn_time * 1000,
  speedUpTime: message.speed_up_time * 1000,
  /** The levels that it has reached, rows of "SubAttributeSkillLevelCfg". */
  skillList: message.skill_id_list,
  /** The study that the server has named; 0 for the usual one. */
  learnId: message.learn_cfg_id,
  table: game.JsonTool.getExcelData('SubAttributeCfg', message.sub_attribute_id),
});

/** The fields that change while a career is learned. */
export const progress = (message: ProfessionInfo) => ({
  level: message.profession_level,
  attrList: message.sub_attributes.map(attributeInfo),
  /** Failed level-ups in a row, and the last one. */
  failCount: message.fail_count,
  failTime: message.fail_time * 1000,
});

/** A craft that the player has learned. */
export const careerInfo = (message: ProfessionInfo) => ({
  id: message.profession,
  ...progress(message),
  /** 1 the first career, 2 the second. */
  professionSort: message.sort || 1,
});

/** The first player of the server who made a product. */
export const firstProduct = (first: FirstProductsInfoMessage) => ({
  roleName: first.role_name,
  /** The first maker's level at that time. */
  professionLevel: first.profession_level,
  recipeId: first.recipe_id,
  /** Our player has congratulated. */
  receiveReward: first.receive_reward,
  professionId: first.profession_id,
});

/** The research of a recipe. */
export const recipeEntry = (recipe: UnlockRecipe) => ({
  id: recipe.recipe_id,
  /** The album's reward was taken. */
  isReceive: recipe.receive_reward,
  /** Seconds; 0 while attempts are still missing. */
  time: recipe.time,
  /** Attempts that succeeded. */
  count: recipe.unlock_recipe_count,
});

export type AttributeInfo = Readonly<ReturnType<typeof attributeInfo>>;
export type CareerInfo = Readonly<ReturnType<typeof careerInfo>>;
export type FirstProductEntry = Readonly<ReturnType<typeof firstProduct>>;
export type RecipeUnlockEntry = Readonly<ReturnType<typeof recipeEntry>>;
