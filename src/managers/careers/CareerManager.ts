import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { Heard } from '../../net/heard.ts';
import { S2CMsgDefine } from '../../net/proto.gen.ts';
import { studyTime } from '../../rules/careers.ts';
import { CONDITION, conditionsOf } from '../../rules/conditions.ts';
import { rowsBy } from '../../rules/rowsBy.ts';
import { timeLeft } from '../../rules/speedUp.ts';
import {
  attributeInfo,
  type CareerInfo,
  careerInfo,
  type FirstProductEntry,
  firstProduct,
  progress,
  type RecipeUnlockEntry,
  recipeEntry,
} from './careerInfo.ts';
import { getAttributeSkillInfo, getCareerAttrSkillInfo } from './careerSkills.ts';
import { getCareerLevelCondition } from './levelConditions.ts';

export type { AttributeInfo, CareerInfo } from './careerInfo.ts';

const levelsOf = rowsBy((row: Tables['CareerLevel']) => row.careerId);
const attributesOf = rowsBy((row: Tables['SubAttributeCfg']) => row.professionId);
const studiesOf = rowsBy((row: Tables['SubAttributeSchoolCfg']) => row.subAttributesId);

/** Keeps the player's careers, with their skills and recipes. */
export class CareerManager {
  readonly #careers = new Map<number, CareerInfo>();
  /** How many players of the server have each career. */
  #stats: readonly { readonly professionId: number; readonly count: number }[] = [];
  #firsts: readonly FirstProductEntry[] = [];
  #unlocked: readonly RecipeUnlockEntry[] = [];
  /** Recipes that were tried, but aren't unlocked. */
  #locked: readonly RecipeUnlockEntry[] = [];

  /** A recipe was unlocked. The staff celebrates it when the player is back in town. */
  canCardCelebration = false;

  readonly getCareerLevelCondition = getCareerLevelCondition;
  readonly getAttributeSkillInfo = getAttributeSkillInfo;
  readonly getCareerAttrSkillInfo = getCareerAttrSkillInfo;
  readonly convertProtoToAttributeInfo = attributeInfo;

  // ---- messages from the server ----

  updateCareerInfo(...[record, id]: Heard): void {
    switch (id) {
      case S2CMsgDefine.S2C_GetProfessionStats:
        this.#stats = record.stats_list.map(({ profession_id, count }) => ({ professionId: profession_id, count }));
        break;
      case S2CMsgDefine.S2C_PushProfessionInfo:
        this.#careers.clear();
        for (const career of record.profession_info) this.#careers.set(career.profession, careerInfo(career));
        break;
      case S2CMsgDefine.S2C_ChangePackageInfo:
        for (const message of record.profession_info) {
          const known = this.#careers.get(message.profession);
          // The career that has changed moves to the end.
          this.#careers.delete(message.profession);
          this.#careers.set(message.profession, known ? { ...known, ...progress(message) } : careerInfo(message));
        }
        break;
      case S2CMsgDefine.S2C_LearnSubAttributes:
      case S2CMsgDefine.S2C_FinishLearnSubAttributes:
      case S2CMsgDefine.S2C_LearnSpeedUp:
      case S2CMsgDefine.S2C_ProfessionUpLevel: {
        const message = record.profession_info;
        const known = message && this.#careers.get(message.profession);
        if (known) Object.assign(known, progress(message));
      }
    }
  }

  updateFirstProductsInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_GetFirstProductsInfo) this.#firsts = record.first_products_list.map(firstProduct);
    if (id === S2CMsgDefine.S2C_Congratulate) {
      const first = this.#firsts.find(({ recipeId }) => recipeId === record.recipe_id);
      if (first) Object.assign(first, { receiveReward: true });
    }
    game.BuildingManager.updateSchoolState();
  }

  updateUnlockRecipeList(...[record, id]: Heard): void {
    if (id !== S2CMsgDefine.S2C_PushUnlockRecipe && id !== S2CMsgDefine.S2C_UnlockRecipe) return;
    const entries = record.unlock_recipe_list.map(recipeEntry);
    const unlocked = entries.filter(({ time }) => time > 0);
    const locked = entries.filter(({ time }) => time === 0);
    if (id === S2CMsgDefine.S2C_PushUnlockRecipe) {
      this.#unlocked = unlocked;
      this.#locked = locked;
    } else if (record.success) {
      this.#unlocked = unlocked;
      this.#locked = this.#locked.filter((recipe) => !unlocked.some((known) => known.id === recipe.id));
      this.canCardCelebration = true;
    } else this.#locked = locked;
  }

  // ---- careers ----

  /** The career that changed last stands last. */
  readonly getCareerList = () => [...this.#careers.values()];
  readonly getCareerById = (id: number) => this.#careers.get(id);
  readonly getProfessionStats = () => [...this.#stats];
  readonly getSecondCareer = () => this.getCareerList().find(({ professionSort }) => professionSort === 2);
  readonly getProfessionCount = (id: number) => this.#stats.find(({ professionId }) => professionId === id)?.count ?? 0;

  /** The row of a level; nothing beyond the last one. */
  getCareerLvDataByLvAndId(level: number, careerId: number): Tables['CareerLevel'] | undefined {
    const rows = levelsOf(game.JsonTool.getExcelData('CareerLevel'), careerId);
    return rows.find((row) => row.level === Math.max(level, 1));
  }

  // ---- sub-attributes ----

  readonly getCareerAttrList = (careerId: number) => [...(this.getCareerById(careerId)?.attrList ?? [])];
  readonly getAllAttrList = () => this.getCareerList().flatMap(({ attrList }) => attrList);
  readonly getCareerAttrById = (careerId: number, attributeId: number) =>
    this.getCareerAttrList(careerId).find(({ id }) => id === attributeId);
  readonly getCareerAttrData = (careerId: number) => [
    ...attributesOf(game.JsonTool.getExcelData('SubAttributeCfg'), careerId),
  ];

  /** Sub-attributes that a level of a career opens; without a level, the next one. */
  getCareerNewAttrData(careerId: number, level = 0): Tables['SubAttributeCfg'][] {
    const asked = level || (this.getCareerById(careerId)?.level ?? 0) + 1;
    return this.getCareerAttrData(careerId).filter((row) =>
      conditionsOf(row)?.some(
        ({ type, values }) => type === CONDITION.craftLevel && values[0] === careerId && values[1] === asked,
      ),
    );
  }

  // ---- studies ----

  /** The price and time of a study: of the one that the server has named, or else of the usual one of this level. */
  getStudyTable(level: number, attributeId: number, careerId = 0): Tables['SubAttributeSchoolCfg'] | undefined {
    const learnId = this.getCareerAttrById(careerId, attributeId)?.learnId;
    if (learnId) return game.JsonTool.getExcelData('SubAttributeSchoolCfg', learnId);
    const rows = studiesOf(game.JsonTool.getExcelData('SubAttributeSchoolCfg'), attributeId);
    return rows.find((row) => row.professionLevel === level);
  }

  /** Whether a finished study waits for the player. */
  checkStudyFinish(careers: readonly CareerInfo[] = this.getCareerList()): boolean {
    const now = game.ServerTimeManager.serverTime;
    return careers.some(({ id: careerId, level, professionSort, attrList }) =>
      attrList.some(({ id, startTime: start, speedUpTime: skipped }) => {
        const study = start > 0 && this.getStudyTable(level, id, careerId);
        return study && timeLeft({ total: studyTime(study, professionSort === 2) * 1000, start, skipped }, now) <= 0;
      }),
    );
  }

  // ---- recipes ----

  readonly getUnlockRecipeList = () => ({ unlockRecipeList: this.#unlocked });
  readonly getLockRecipeList = () => ({ lockRecipeList: this.#locked });
  readonly getFirstProductsList = () => [...this.#firsts];

  /** The recipes that the school shows at the level of a career. Unlocked ones come first. */
  getCareerRecipeList({ id: careerId, level }: Pick<CareerInfo, 'id' | 'level'>): number[] {
    const row = levelsOf(game.JsonTool.getExcelData('CareerLevel'), careerId).find((each) => each.level === level);
    const isLocked = (id: number) => Number(!this.#unlocked.some((recipe) => recipe.id === id));
    const order = (id: number) => game.JsonTool.getExcelData('RecipeCfg', id)?.order ?? 0;
    return [...(row?.formulaShowList ?? [])].sort((a, b) => isLocked(a) - isLocked(b) || order(a) - order(b));
  }

  /** Forgets the role: the connection has ended. The recipes that were only tried stay until the server sends them again. */
  clearAll(): void {
    this.#careers.clear();
    this.#stats = [];
    this.#firsts = [];
    this.#unlocked = [];
  }
}
