import { game, service } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { Heard } from '../../net/heard.ts';
import {
  type AttributeInfo as AttributeMessage,
  type ProfessionInfo,
  S2CMsgDefine,
  type UnlockRecipe,
} from '../../net/proto.gen.ts';
import { rowsBy } from '../../rules/rowsBy.ts';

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

/** A skill of a career, and how far the player is with it. */
export interface AttributeInfo {
  readonly id: number;
  readonly value: number;
  /** 0: no study runs. */
  readonly startTime: number;
  readonly speedUpTime: number;
  readonly learnId: number;
  readonly table?: Tables['SubAttributeCfg'];
}

/** The first player of the server who made a product. */
export interface FirstProductEntry {
  readonly recipeId: number;
  readonly receiveReward: boolean;
}

export interface RecipeUnlockEntry {
  readonly id: number;
  /** The album's reward was taken. */
  readonly isReceive: boolean;
}

const levelsOf = rowsBy((row: Tables['CareerLevel']) => row.careerId);
const studiesOf = rowsBy((row: Tables['SubAttributeSchoolCfg']) => row.subAttributesId);

const attribute = (message: AttributeMessage): AttributeInfo => ({
  id: message.sub_attribute_id,
  value: message.sub_attribute_value,
  startTime: message.start_learn_time * 1000,
  speedUpTime: message.speed_up_time * 1000,
  learnId: message.learn_cfg_id,
  table: game.JsonTool.getExcelData('SubAttributeCfg', message.sub_attribute_id),
});

/** Keeps the player's careers, with their skills and recipes. */
export class CareerManager {
  readonly #careers = new Map<number, CareerInfo>();
  #firsts: FirstProductEntry[] = [];
  #recipes?: RecipeUnlockEntry[];

  updateCareerInfo(...[record, id]: Heard): void {
    switch (id) {
      case S2CMsgDefine.S2C_PushProfessionInfo:
        this.#careers.clear();
        record.profession_info.forEach(this.#set, this);
        break;
      case S2CMsgDefine.S2C_ChangePackageInfo:
        record.profession_info.forEach(this.#set, this);
        break;
      case S2CMsgDefine.S2C_LearnSubAttributes:
      case S2CMsgDefine.S2C_FinishLearnSubAttributes:
      case S2CMsgDefine.S2C_LearnSpeedUp:
      case S2CMsgDefine.S2C_ProfessionUpLevel:
        if (record.profession_info && this.#careers.has(record.profession_info.profession))
          this.#set(record.profession_info);
    }
  }

  updateFirstProductsInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_GetFirstProductsInfo)
      this.#firsts = record.first_products_list.map((first) => ({
        recipeId: first.recipe_id,
        receiveReward: first.receive_reward,
      }));
    if (id === S2CMsgDefine.S2C_Congratulate)
      this.#firsts = this.#firsts.map((first) =>
        first.recipeId === record.recipe_id ? { ...first, receiveReward: true } : first,
      );
    game.BuildingManager.updateSchoolState();
  }

  updateUnlockRecipeList(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_PushUnlockRecipe || (id === S2CMsgDefine.S2C_UnlockRecipe && record.success))
      this.#recipes = record.unlock_recipe_list.filter((recipe) => recipe.time > 0).map(unlocked);
  }

  getCareerById(id: number): CareerInfo | undefined {
    return this.#careers.get(id);
  }

  getCareerList(): CareerInfo[] {
    return [...this.#careers.values()];
  }

  getCareerAttrList(careerId: number): AttributeInfo[] {
    return [...(this.getCareerById(careerId)?.attrList ?? [])];
  }

  getCareerAttrById(careerId: number, attributeId: number): AttributeInfo | undefined {
    return this.getCareerAttrList(careerId).find(({ id }) => id === attributeId);
  }

  getAllAttrList(): AttributeInfo[] {
    return this.getCareerList().flatMap(({ attrList }) => attrList);
  }

  getCareerLvDataByLvAndId(level: number, careerId: number): Tables['CareerLevel'] | undefined {
    const rows = levelsOf(game.JsonTool.getExcelData('CareerLevel'), careerId);
    return rows.find((row) => row.level === Math.max(level, 1));
  }

  /** What a study costs and takes; one that the server has named goes before the usual one of this level. */
  getStudyTable(level: number, attributeId: number, careerId = 0): Tables['SubAttributeSchoolCfg'] | undefined {
    const learnId = this.getCareerAttrById(careerId, attributeId)?.learnId;
    if (learnId) return game.JsonTool.getExcelData('SubAttributeSchoolCfg', learnId);
    const rows = studiesOf(game.JsonTool.getExcelData('SubAttributeSchoolCfg'), attributeId);
    return rows.find((row) => row.professionLevel === level);
  }

  getFirstProductsList(): FirstProductEntry[] {
    return [...this.#firsts];
  }

  /** The list is missing until the server has told. */
  getUnlockRecipeList(): { unlockRecipeList?: readonly RecipeUnlockEntry[] } {
    return { unlockRecipeList: this.#recipes };
  }

  clearAll(): void {
    this.#careers.clear();
    this.#firsts = [];
    this.#recipes = undefined;
  }

  #set(message: ProfessionInfo): void {
    this.#careers.set(message.profession, {
      id: message.profession,
      level: message.profession_level,
      attrList: message.sub_attributes.map(attribute),
      failCount: message.fail_count,
      failTime: message.fail_time * 1000,
      professionSort: this.getCareerById(message.profession)?.professionSort ?? (message.sort || 1),
    });
  }
}

const unlocked = (recipe: UnlockRecipe): RecipeUnlockEntry => ({
  id: recipe.recipe_id,
  isReceive: recipe.receive_reward,
});

declare module '../../core/game.ts' {
  interface Game {
    CareerManager: CareerManager;
  }
}
service('CareerManager', () => new CareerManager());
