import { beforeEach, describe, expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import type { Answers } from '../../src/net/proto.gen.ts';
import type { Services } from '../core/services.ts';
import { startManagers, tell } from './told.ts';
import '../../src/managers/FriendManager.ts';
import '../../src/managers/MailManager.ts';
import '../../src/managers/OrderManager.ts';
import '../../src/managers/RankManager.ts';

const now = Date.UTC(2026, 2, 5, 12) / 1000;
const hour = 3600;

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
const study = (id: number, more: object) => ({ id, subAttributesId: id, professionLevel: 2, learnTime: hour, ...more });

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
  ItemCfg: [{ id: 107003 }, { id: 1, itemType: 101 }, { id: 2, itemType: 102 }, { id: 3, itemType: 206, canUse: 1 }],
  TabType: [
    { id: 5555, itemType: [102, 106] },
    { id: 1111, itemType: [101, 103] },
    { id: 2222, itemType: [206] },
  ],
  GoodsCfg: [{ id: 9, rewardType: [2, 2, 1], rewardId: [1, 2, 102] }],
  RoleLevelCfg: [level(0), level(1), level(3, 900), level(5, 900), level(8, 900)],
  RoleBreakthroughLevelCfg: [1, 2].map((id) => ({ id, functionType: [20], functionParam1: [29 + id] })),
  Card: [{ id: 1 }, { id: 2 }, { id: 3, ...ready }, { id: 4, ...tooDear }, { id: 5, ...locked }],
  CardLevel: [
    { id: 101, cardId: 1, level: 1, needExp: 100, ...ready },
    { id: 201, cardId: 2, level: 1, needExp: 100, ...locked },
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
    building(2004, 3, { ...ready, careerId: [102] }),
    building(2005, 4),
  ],
  BuildingLevel: [
    { id: 2001001, time: 3 * hour, ...ready },
    { id: 2001002, ...tooDear },
  ],
  TerrainUnlock: [{ id: 1001 }, { id: 1002 }, { id: 1003, ...ready }, { id: 1004, ...tooDear }],
  OrdersEveryDayRewardCfg: [
    { id: 1, finishCount: 3 },
    { id: 2, finishCount: 6 },
  ],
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
    { id: 1001, careerId: 101, level: 1, formulaList: [501], ...locked },
    { id: 1002, careerId: 101, level: 2, formulaList: [501, 502], subAttributesMax: 40, ...ready },
    { id: 2002, careerId: 102, level: 2, formulaList: [503], subAttributesMax: 40, ...locked },
  ],
  RecipeCfg: [recipe(501), recipe(502, { illustratedType: 0 }), recipe(503, tooDear), recipe(504), recipe(505, locked)],
  SubAttributeCfg: [
    { id: 1, gameType: 4, gameId: [77] },
    { id: 2, gameType: 9, gameId: [77] },
  ],
  SubAttributeSchoolCfg: [study(1, ready), study(2, tooDear)],
  CarveTapGame: [{ id: 77, costCount: [5] }],
  RechargeReward: [{ id: 1, rechargeAmount: 6999 }],
  ConsumptionReward: [{ id: 1, consumeCount: 100 }],
  ActivityCfg: [{ id: 1, invokeId: [1] }],
  BountyTaskLibrary: [{ id: 1, waitTime: hour }],
  CycleTaskEveryDayCfg: [{ id: 1, activeNeedCount: [2, 4, 6, 8] }],
  CycleTaskEveryWeekCfg: [{ id: 1, activeNeedCount: [4, 8] }],
};

let services: Services;

/** Opens all features but one. */
const closeFeature = (closed?: number) =>
  tell('S2C_PushMainTaskInfo', { currTaskId: 5, status: 1, finishPlot: features.filter((id) => id !== closed) });

type Said = { readonly [K in keyof Answers]?: object };
const tellAll = (said: Said) => {
  for (const [name, record] of Object.entries(said)) tell(name as keyof Answers, record);
};

type Question = readonly [notice: number, about?: unknown];
const isDue = ([notice, about]: Question) => game.RedPointManager.checkRedPoint(notice, about);

/** A player of level 5 with 500 coins, before anything happens. */
beforeEach(async () => {
  services = await startManagers(tables);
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
});

test('nothing is due before anything has arrived, except a card that can be had', () => {
  const due = Array.from({ length: 50 }, (_, notice) => notice).filter((notice) => isDue([notice]));
  expect(due).toEqual([11]);
});

/** Which feature has to be open for a notice. */
const featureOf: Readonly<Record<number, number>> = {
  ...{ 9: 1, 10: 1, 11: 1, 12: 1, 16: 13, 17: 2, 18: 2, 19: 11, 20: 3, 21: 3, 22: 3 },
  ...{ 26: 8, 27: 10, 41: 54, 44: 49, 47: 60 },
};

const career = (profession = 101, skills: readonly object[] = [], sort = 1) => ({
  S2C_PushProfessionInfo: {
    profession_info: [{ profession, profession_level: 2, sort, sub_attributes: skills }],
  },
});
const skill = (sub_attribute_id: number, sub_attribute_value: number, start_learn_time = 0, speed_up_time = 0) => ({
  sub_attribute_id,
  sub_attribute_value,
  start_learn_time,
  speed_up_time,
});
const town = (...buildings: readonly object[]) => ({
  S2C_PushSceneInfo: { building_info: buildings.map((each, i) => ({ building_seq_id: i + 1, level: 1, ...each })) },
});
const recipes = (...known: readonly [recipe_id: number, receive_reward: boolean][]) => ({
  S2C_PushUnlockRecipe: {
    unlock_recipe_list: known.map(([recipe_id, receive_reward]) => ({ recipe_id, receive_reward, time: 1 })),
  },
});
const firsts = (...recipeIds: readonly number[]) => ({
  S2C_GetFirstProductsInfo: {
    first_products_list: [{ recipe_id: 504, receive_reward: true }, ...recipeIds.map((recipe_id) => ({ recipe_id }))],
  },
});
const cards = (...held: readonly [card_id: number, level: number, experience?: number][]) => ({
  S2C_CardList: { card_list: held.map(([card_id, level, exp]) => ({ card_id, level, exp })) },
});
const mail = (mail_id: number, receive_reward: boolean, coins = 5) => ({
  mail_id,
  receive_reward,
  reward_info: { reward_currency: coins ? [{ currency_id: 102, currency_count: coins }] : [] },
});
const ship = (cargo_ship_id: number, start_time: number, ...orders: readonly [orders_id: number, state: number][]) => ({
  cargo_ship_id,
  start_time,
  orders_list: orders.map(([orders_id, state], i) => ({ seq_id: cargo_ship_id * 10 + i, index: i + 1, orders_id, state })),
});
const ordersToday = (all_finish_count: number, ...every_day_reward_record: number[]) => ({
  S2C_GetOrdersList: { every_day_reward_record },
  S2C_OrdinaryOrdersRecord: { day_record: { all_finish_count } },
});
const worships = (...counts: readonly number[]) => ({
  S2C_GetRankFirstInfo: {
    rank_first_list: [{ rank_id: 1 }, { rank_id: 2 }],
    worship_info: counts.map((num, i) => ({ rank_id: i + 1, num })),
  },
});
const spent = (kind: 'TotalCharge' | 'TotalCost', value: number, ...flag: readonly number[]) => ({
  S2C_Activity_Info: { [kind]: [{ id: 1, value, flag }] },
});
const signedIn = (signCount: number, stime: number, ...extraLog: readonly number[]) => ({
  S2C_RoleSignInSevenInfo: { signCount, stime, extraLog },
});
const dayTasks = (points: number, ...taken: readonly number[]) => ({
  S2C_PushCycleDayTaskInfo: { active_info: { id: 116, value: points }, day_active_reward_record: taken },
});
const backpack = (...ids: readonly number[]) => ({
  S2C_RoleItemPackageInfo: { item_list: ids.map((item_id) => ({ item_id, item_count: 40 })) },
});

test.each<[what: string, said: Said, due: readonly Question[], not: readonly Question[]]>([
  ['a look', { S2C_AddImage: { image_id: 8 } }, [[1], [1, 8], [1, null]], [[1, 9], [2]]],
  ['a head image', { S2C_AddeHeadImage: { head_image_id: 8 } }, [[2], [2, 8]], [[2, 9], [3]]],
  ['a head frame', { S2C_AddHeadFrame: { frame_image_id: 8 } }, [[3], [3, 8]], [[3, 9], [4]]],
  ['a chat bubble', { S2C_AddChatBubble: { chat_bubble_id: 8 } }, [[4], [4, 8]], [[4, 9], [1]]],

  ['a level reward', { S2C_RoleExtraInfo: { level_reward_record: [3] } }, [[5], [5, 5]], [[5, 3], [5, 8]]],
  ['level rewards, all taken', { S2C_RoleExtraInfo: { level_reward_record: [3, 5, 8] } }, [], [[5]]],
  ['the next stage', { S2C_RoleBreakthroughLevel: { breakthrough_level: 1 } }, [[6]], []],
])('%s', (_, said, due, not) => {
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
});
