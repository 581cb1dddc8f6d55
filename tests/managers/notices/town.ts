import { expect } from 'vitest';
import { game } from '../../../src/core/game.ts';
import type { Answers } from '../../../src/net/proto.gen.ts';
import { startManagers, tell } from '../startManagers.ts';
import '../../../src/managers/services.ts';

// A player with a town in which each red dot can appear and disappear.

export const now = Date.UTC(2026, 2, 5, 12) / 1000;
export const hour = 3600;

/** Something that the player can pay (500 coins) or can't (501), for a contribution that is reached (30) or isn't (31). */
const offer = (coins = 500, contribution = 30) => ({
  functionType: [20],
  functionParam: [contribution],
  costType: [1],
  costId: [102],
  costCount: [coins],
});
const ready = offer();
const tooDear = offer(501);
const locked = offer(500, 31);

/** The features that have notices; each is open once the story task of its number is finished. */
const features = [1, 2, 3, 8, 10, 11, 13, 49, 52, 53, 54, 60];

const level = (id: number, levelReward = 0) => ({ id, level: id, levelReward, energyMax: id * 10 });
const building = (id: number, type: number, more: object = ready) => ({
  id,
  type,
  unlock: 1,
  listOrder: id,
  careerId: [101],
  prePositionBuilding: [],
  time: hour,
  otherCareerTime: 2 * hour,
  ...more,
});
const recipe = (id: number, more: object = ready) => ({ id, professionId: 101, illustratedType: 1, ...more });
const study = (id: number, more: object) => ({
  id,
  subAttributesId: id,
  professionLevel: 2,
  learnTime: hour,
  otherCareerLearnTime: 2 * hour,
  ...more,
});

const tables = {
  FunctionOpen: features.map((id) => ({ id, functionType: [3], functionParam: [id] })),
  MainTaskCfg: [{ id: 5 }],
  PlotTaskCfg: [
    ...features.map((id) => ({ id })),
    { id: 71, taskType: 1, ...tooDear },
    { id: 72, taskType: 30, ...ready },
    { id: 73, taskType: 30, ...tooDear },
  ],
  CurrencyCfg: [{ id: 102 }],
  ItemCfg: [{ id: 107003 }, { id: 1, itemType: 101 }, { id: 2, itemType: 102 }, { id: 3, itemType: 206, canUse: true }],
  TabType: [
    { id: 5555, itemType: [102, 106] },
    { id: 1111, itemType: [101, 103] },
    { id: 2222, itemType: [206] },
  ],
  GoodsCfg: [{ id: 9, rewardType: [2, 2, 1], rewardId: [1, 2, 102] }],
  RoleLevelCfg: [level(0), level(1), level(3, 900), level(5, 900), level(8, 900)],
  RoleBreakthroughLevelCfg: [
    ...[1, 2].map((id) => ({ id, functionType: [20], functionParam1: [29 + id] })),
    { id: 3, functionType: [-1], functionParam1: [0] },
  ],
  Card: [
    { id: 1, isShow: true, ...tooDear },
    { id: 2, isShow: true, ...tooDear },
    { id: 3, isShow: true, ...ready },
    { id: 4, isShow: true, ...tooDear },
    { id: 5, isShow: true, ...locked },
    { id: 6, isShow: false, ...ready },
  ],
  CardLevel: [
    { id: 101, cardId: 1, level: 1, needExp: 100 },
    { id: 102, cardId: 1, level: 2, needExp: 1000, ...ready },
    { id: 201, cardId: 2, level: 1, needExp: 100 },
    { id: 202, cardId: 2, level: 2, needExp: 1000, ...locked },
  ],
  CardStarLevel: [
    { id: 101, cardId: 1, level: 1, ...ready },
    { id: 201, cardId: 2, level: 1, ...tooDear },
  ],
  CardStoryCfg: [
    { id: 11, cardId: 1, order: 1, ...ready },
    { id: 12, cardId: 1, order: 2, ...locked },
  ],
  Building: [
    building(1002, 1),
    building(2001, 1),
    building(2002, 2, { ...ready, prePositionBuilding: [2001] }),
    building(2003, 3, tooDear),
    building(2004, 3, { ...tooDear, careerId: [102], otherCareerCostParam: '1,102,500' }),
    building(2005, 4),
    building(2006, 3, { ...ready, careerId: [102], otherCareerCostParam: '1,102,501' }),
  ],
  BuildingLevel: [
    { id: 2001001, time: 3 * hour, ...ready },
    { id: 2001002, ...tooDear },
    // The last levels lead nowhere.
    { id: 2001003, ...ready },
    { id: 2004001, ...tooDear, otherCareerCostParam: '1,102,500' },
    { id: 2004002 },
    { id: 2006001, ...ready, otherCareerCostParam: '1,102,501' },
    { id: 2006002 },
  ],
  TerrainUnlock: [
    { id: 1001, ...tooDear },
    { id: 1002, ...tooDear },
    { id: 1003, ...ready },
    { id: 1004, ...tooDear },
  ],
  OrdersEveryDayRewardCfg: [
    { id: 1, finishCount: 3 },
    { id: 2, finishCount: 6 },
  ],
  OrderMainBodyCfg: [],
  OrdersUnlockCfg: [1, 2].map((id) => ({ id, shippingNum: 4 })),
  OrdersCfg: [
    { id: 1, ...ready },
    { id: 2, ...tooDear },
  ],
  ShopCfg: [
    { id: 1, type: 1 },
    { id: 2, type: 2 },
    { id: 3, type: 3, st: now - 1, et: now + 36 * hour },
    { id: 4, type: 3, st: now - 1, et: now + 36 * hour + 1 },
  ],
  VisitTaskCfg: [
    { id: 1, ...ready },
    { id: 2, ...tooDear },
    { id: 3, costType: [], param1: 5 },
  ],
  CareerLevel: [
    { id: 1000, careerId: 101, level: 0, formulaList: [505], ...locked },
    { id: 1001, careerId: 101, level: 1, formulaList: [501], ...locked },
    { id: 1002, careerId: 101, level: 2, formulaList: [501, 502], subAttributesMax: 40, ...ready },
    { id: 2002, careerId: 102, level: 2, formulaList: [503], subAttributesMax: 40, ...locked },
  ],
  RecipeCfg: [recipe(501), recipe(502, { illustratedType: 0 }), recipe(503, tooDear), recipe(504), recipe(505, locked)],
  SubAttributeCfg: [
    { id: 1, gameType: 4, gameId: [77] },
    { id: 2, gameType: 9, gameId: [77] },
  ],
  SubAttributeSchoolCfg: [
    study(1, { ...ready, otherCareerCostParam: '1,102,500;1,102,501' }),
    study(2, { ...tooDear, otherCareerCostParam: '' }),
  ],
  CarveTapGame: [{ id: 77, costCount: [5] }],
  RechargeReward: [{ id: 1, rechargeAmount: 6999 }],
  ConsumptionReward: [{ id: 1, consumeCount: 100 }],
  ActivityCfg: [{ id: 1, invokeId: [1] }],
  BountyTaskLibrary: [{ id: 1, waitTime: hour }],
  SignInSeven: [1, 2, 3, 4, 5, 6, 7].map((id) => ({ id, extraReward: [3, 5, 7].includes(id) })),
  CycleTaskEveryDayCfg: [{ id: 1, activeNeedCount: [2, 4, 6, 8] }],
  CycleTaskEveryWeekCfg: [{ id: 1, activeNeedCount: [4, 8] }],
};

/** Opens all features but one. */
export const closeFeature = (closed?: number) =>
  tell('S2C_PushMainTaskInfo', { currTaskId: 5, status: 1, finishPlot: features.filter((id) => id !== closed) });

export type Said = { readonly [K in keyof Answers]?: object };
export const tellAll = (said: Said) => {
  for (const [name, record] of Object.entries(said)) tell(name as keyof Answers, record);
};

export type Question = readonly [notice: number, about?: unknown];
export const isDue = ([notice, about]: Question) => game.RedPointManager.checkRedPoint(notice, about);

/** A player of level 5 with 500 coins, before anything happens. */
export async function startTown(): Promise<void> {
  await startManagers(tables);
  tellAll({
    S2C_RoleInfoResponse: {
      server_id: 3,
      role_id: 7,
      level: 5,
      contribute: 30,
      guideId: 1,
      breakthrough_level: 2,
      receive_energy_time: now,
    },
    S2C_RoleCurrencyInfo: { currency_list: [{ currency_id: 102, currency_count: 500 }] },
    S2C_RoleExtraInfo: { level_reward_record: [3, 5] },
  });
  closeFeature();
  game.RedPointManager.openActivityList = true;
}

/** Which feature has to be open for a notice. */
const featureOf: Readonly<Record<number, number>> = {
  ...{ 9: 1, 10: 1, 11: 1, 12: 1, 16: 13, 17: 2, 18: 2, 19: 11, 20: 3, 21: 3, 22: 3 },
  ...{ 26: 8, 27: 10, 41: 54, 44: 49, 47: 60 },
};

/** A case of a table: the messages, the dots that are due after them, and dots that aren't. */
export type Case = readonly [what: string, said: Said, due: readonly Question[], not: readonly Question[]];

/** A notice that needs a feature is due only while that is open. */
export function check(_: string, said: Said, due: readonly Question[], not: readonly Question[]): void {
  tellAll(said);
  expect(due.filter((question) => !isDue(question))).toEqual([]);
  expect(not.filter(isDue)).toEqual([]);
  for (const question of due) {
    const feature = featureOf[question[0]];
    if (!feature) continue;
    closeFeature(feature);
    expect(isDue(question)).toBe(false);
    closeFeature();
  }
}

export const career = (profession = 101, skills: readonly object[] = [], sort = 1) => ({
  S2C_PushProfessionInfo: {
    profession_info: [{ profession, profession_level: 2, sort, sub_attributes: skills }],
  },
});

export const town = (...buildings: readonly object[]) => ({
  S2C_PushSceneInfo: { building_info: buildings.map((each, i) => ({ building_seq_id: i + 1, level: 1, ...each })) },
});

export const backpack = (...ids: readonly number[]) => ({
  S2C_RoleItemPackageInfo: { item_list: ids.map((item_id) => ({ item_id, item_count: 40 })) },
});
