import { beforeEach, expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import type { Answers } from '../../src/net/proto.gen.ts';
import { startManagers, tell } from './told.ts';
import '../../src/managers/social/FriendManager.ts';
import '../../src/managers/social/MailManager.ts';
import '../../src/managers/orders/OrderManager.ts';
import '../../src/managers/social/RankManager.ts';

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
  RoleBreakthroughLevelCfg: [1, 2].map((id) => ({ id, functionType: [20], functionParam1: [29 + id] })),
  Card: [
    { id: 1, isShow: true, ...tooDear },
    { id: 2, isShow: true, ...tooDear },
    { id: 3, isShow: true, ...ready },
    { id: 4, isShow: true, ...tooDear },
    { id: 5, isShow: true, ...locked },
    { id: 6, isShow: false, ...ready },
  ],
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
    building(2004, 3, { ...tooDear, careerId: [102], otherCareerCostParam: '1,102,500' }),
    building(2005, 4),
    building(2006, 3, { ...ready, careerId: [102], otherCareerCostParam: '1,102,501' }),
  ],
  BuildingLevel: [
    { id: 2001001, time: 3 * hour, ...ready },
    { id: 2001002, ...tooDear },
    { id: 2004001, ...tooDear, otherCareerCostParam: '1,102,500' },
    { id: 2006001, ...ready, otherCareerCostParam: '1,102,501' },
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
  OrdersUnlockCfg: [{ id: 1 }, { id: 2 }],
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
  CycleTaskEveryDayCfg: [{ id: 1, activeNeedCount: [2, 4, 6, 8] }],
  CycleTaskEveryWeekCfg: [{ id: 1, activeNeedCount: [4, 8] }],
};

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
  orders_list: orders.map(([orders_id, state], i) => ({
    seq_id: cargo_ship_id * 10 + i,
    index: i + 1,
    orders_id,
    state,
  })),
});
const ordersToday = (all_finish_count: number, ...every_day_reward_record: number[]) => ({
  S2C_GetOrdersList: { every_day_reward_record },
  S2C_OrdinaryOrdersRecord: { day_record: { all_finish_count } },
});
const worships = (...counts: readonly number[]) => ({
  S2C_GetRankFirstInfo: {
    rank_first_list: [1, 2].map((rank_id) => ({ rank_id, rank_role_info: {} })),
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

  [
    'a level reward',
    { S2C_RoleExtraInfo: { level_reward_record: [3] } },
    [[5], [5, 5]],
    [
      [5, 3],
      [5, 8],
    ],
  ],
  ['level rewards, all taken', { S2C_RoleExtraInfo: { level_reward_record: [3, 5, 8] } }, [], [[5]]],
  ['the next stage', { S2C_RoleBreakthroughLevel: { breakthrough_level: 1 } }, [[6]], []],
  ['full energy', { S2C_PushEnergyInfo: { energy: 50 } }, [[29]], []],
  ['energy that is not full', { S2C_PushEnergyInfo: { energy: 49 } }, [], [[29]]],

  [
    'experience for a card',
    { ...cards([1, 1, 60]), ...backpack(107003) },
    [[9], [9, 1]],
    [
      [9, 2],
      [9, 3],
    ],
  ],
  ['experience, but nothing left to learn', { ...cards([1, 1, 100]), ...backpack(107003) }, [], [[9], [9, 1]]],
  ['too little of it', { ...cards([1, 1, 59]), ...backpack(107003) }, [], [[9], [9, 1]]],
  ['a card that has to wait, and one at its last level', cards([2, 1, 100], [1, 2, 900]), [], [[9], [9, 1], [9, 2]]],
  ['a star', cards([1, 1]), [[10], [10, 1]], [[10, 2]]],
  ['a star that is too dear', cards([2, 1]), [], [[10], [10, 2]]],
  [
    'a new card',
    cards([1, 1]),
    [[11], [11, 3]],
    [
      [11, 1],
      [11, 4],
      [11, 5],
      [11, 6],
      [11, 99],
    ],
  ],
  ['no card that can be had', cards([3, 1]), [], [[11], [11, 3]]],
  [
    'a story',
    cards([1, 1]),
    [[12], [12, [1]], [12, [1, 1]]],
    [
      [12, [1, 2]],
      [12, [2]],
    ],
  ],
  [
    'a story, taken',
    { ...cards([1, 1]), S2C_PushUnlockStory: { unlock_story_list: [{ story_id: 11, receive_reward: true }] } },
    [],
    [[12], [12, [1, 1]]],
  ],

  [
    'a letter',
    { S2C_GetMailList: { mail_list: [mail(1, false), mail(2, true)] } },
    [[13], [13, 1]],
    [
      [13, 2],
      [13, 3],
    ],
  ],
  [
    'letters without a gift',
    { S2C_GetMailList: { mail_list: [mail(1, true), mail(2, false, 0)] } },
    [],
    [[13], [13, 2]],
  ],

  [
    'a building to build',
    { ...career(), ...town({ building_id: 1002 }) },
    [[15], [15, [1]], [15, [null, 2001]]],
    // The second needs the first, the third costs too much, and the fourth belongs to another career.
    [
      [15, [2]],
      [15, [3]],
      [15, [null, 2002]],
      [15, [null, 2003]],
      [15, [null, 2004]],
      [15, [null, 1002]],
      [15, [null, 9]],
    ],
  ],
  ['a building that another one had to precede', { ...career(), ...town({ building_id: 2001 }) }, [[15, [2]]], []],
  [
    'a building to improve',
    town({ building_id: 2001 }, { building_id: 2001, level: 2 }),
    [[36, 1]],
    [
      [36, 2],
      [36, 3],
    ],
  ],
  ['a plot of land', { S2C_TerrainUnlock: { unlock_terrain_id_list: [] } }, [[28]], []],
  ['a plot that is too dear', { S2C_TerrainUnlock: { unlock_terrain_id_list: [1003] } }, [], [[28]]],
  ['no more land', { S2C_TerrainUnlock: { unlock_terrain_id_list: [1003, 1004] } }, [], [[28]]],
  ['a ribbon to cut', town({ building_id: 2001, state: 1, build_time: now - hour }), [[45]], []],
  ['a building site', town({ building_id: 2001, state: 1, build_time: now - hour + 1 }), [], [[45]]],
  [
    'a ribbon after an upgrade',
    town({ building_id: 2001, state: 2, build_time: now - 2 * hour, speed_up_time: hour }),
    [[45]],
    [],
  ],
  ['an upgrade', town({ building_id: 2001, state: 2, build_time: now - 2 * hour }), [], [[45]]],
  [
    'a ribbon in the second career',
    { ...career(101, [], 2), ...town({ building_id: 2001, state: 1, build_time: now - 2 * hour }) },
    [[45]],
    [],
  ],
  [
    'a site of the second career',
    { ...career(101, [], 2), ...town({ building_id: 2001, state: 1, build_time: now - 2 * hour + 1 }) },
    [],
    [[45]],
  ],
  [
    'a finished decoration',
    town({ building_id: 2005, state: 1, build_time: 1 }, { building_id: 1002, state: 1, build_time: 1 }),
    [],
    [[45]],
  ],

  ['the reward for orders', ordersToday(3), [[16]], []],
  ['the next reward for orders', ordersToday(5, 1), [], [[16]]],
  ['rewards for orders, all taken', ordersToday(9, 1, 2), [], [[16]]],
  [
    'orders of ships',
    { S2C_GetShippingOrdersList: { cargo_ship_list: [ship(1, 0, [1, 2], [1, 1], [2, 0]), ship(2, 0, [2, 0])] } },
    [[17], [17, [1]], [17, [1, 2]]],
    // The first is done, the third too dear.
    [[17, [1, 1]], [17, [1, 3]], [17, [2]], [17, [3]], [18], [18, 1]],
  ],
  [
    'a ship that is back',
    { S2C_GetShippingOrdersList: { cargo_ship_list: [ship(1, -1), ship(2, now)] } },
    [[18], [18, 1]],
    [[18, 2], [18, 3], [17]],
  ],
  [
    'help with an order',
    {
      S2C_GetOrdersList: { orders_list: [{ seq_id: 4, refresh_time: now + hour }] },
      S2C_OrdersHelpNotice: { seq_id: 4 },
    },
    [[19], [19, 4]],
    [[19, 5]],
  ],

  [
    'a story task',
    { S2C_PlotTaskList: { task_id_list: [71, 73] } },
    [[24], [24, 71]],
    [
      [24, 73],
      [24, 72],
    ],
  ],
  ['a delivery', { S2C_PlotTaskList: { task_id_list: [72] } }, [[24], [24, 72]], []],
  ['a delivery that is too dear', { S2C_PlotTaskList: { task_id_list: [73] } }, [], [[24]]],
  ['a visitor', { S2C_pushVisitTaskInfo: { task_list: [{ id: 2 }] } }, [[33]], []],
  ['a wish that can be filled', { S2C_pushVisitTaskInfo: { task_list: [{ id: 1, plot: true }] } }, [[33]], []],
  ['a task that is done', { S2C_pushVisitTaskInfo: { task_list: [{ id: 3, plot: true, value: 5 }] } }, [[33]], []],
  [
    'visitors who have to wait',
    {
      S2C_pushVisitTaskInfo: {
        task_list: [
          { id: 2, plot: true },
          { id: 3, plot: true, value: 4 },
        ],
      },
    },
    [],
    [[33]],
  ],

  [
    'bought goods',
    { S2C_CommonShopBuy: { gid: 9 } },
    [[25], [25, [101]], [25, [101, 1111]], [25, [101, null, 1]], [25, [102]], [25, [102, 5555]], [25, [102, null, 2]]],
    [[25, [101, 5555]], [25, [101, null, 2]], [25, [102, null, 1]], [25, [101, 3333]], [35]],
  ],
  [
    'an item to use',
    backpack(1, 3),
    [[35], [35, [101]], [35, [101, 2222]], [35, [101, null, 3]]],
    [[35, [102]], [35, [101, 1111]], [35, [101, null, 1]], [25]],
  ],

  ['a friend to be', { S2C_friendApplyNotice: { friend_Apply_info: { roleId: 8 } } }, [[26], [26, 8]], [[26, 9]]],
  ['the first of a board', worships(1, 0), [[27], [27, 2]], [[27, 1]]],
  ['all boards worshipped', worships(1, 1), [], [[27]]],
  ['no more worship today', worships(6, 0), [], [[27], [27, 2]]],

  [
    'the first maker of a product',
    { ...career(), ...firsts(502) },
    [[31], [31, []], [31, [101]], [31, [101, 502]]],
    [
      [31, [101, 504]],
      [31, [102]],
    ],
  ],
  ['a product of an earlier level', { ...career(), ...firsts(501) }, [[31], [31, [101, 501]]], [[31, [101]]]],
  ['a product that no level teaches', { ...career(), ...firsts(505) }, [], [[31]]],
  ['a product of another career', { ...career(), ...firsts(503) }, [[31, [102, 503]]], [[31], [31, [101]]]],
  ['a level of a career', { ...career(), ...recipes([501, true]) }, [[32], [32, 101]], [[32, 102]]],
  ['a page of the album first', { ...career(), ...recipes([501, false]) }, [[32, 101]], [[32]]],
  ['a career that has to wait', { ...career(102), ...recipes([501, true]) }, [], [[32], [32, 102]]],
  [
    'a page of the album',
    { ...career(), ...recipes([501, false], [504, true]) },
    [[34], [34, []], [34, [101]], [34, [101, 501]]],
    [
      [34, [101, 504]],
      [34, [102]],
    ],
  ],
  ['recipes that the album leaves out', { ...career(), ...recipes([502, false]) }, [], [[34], [34, [101]]]],
  ['a recipe to research', recipes([501, true]), [[42, 504]], [[42], [42, 501], [42, 503], [42, 505], [42, 99]]],

  ['a reward for recharging', spent('TotalCharge', 6900), [[37], [38]], [[39]]],
  ['a reward for spending, which can be taken nowhere', spent('TotalCost', 100), [], [[37], [38], [39]]],

  ['a meal', { S2C_EnergyReceiveReward: { receive_energy_time: now - 8 * hour - 1 } }, [[43]], []],
  ['a meal not yet', { S2C_EnergyReceiveReward: { receive_energy_time: now - 8 * hour } }, [], [[43]]],
  ['a bounty task', { S2C_PushBountyTaskCount: { task_count_info: { task_count: 1 } } }, [[43]], []],
  [
    'the end of a bounty task',
    { S2C_PushBountyTask: { task_info_list: [{ task_id: 1, task_type: 1, start_time: now - hour }] } },
    [[43]],
    [],
  ],

  ['the first sign-in', signedIn(0, 0), [[44]], []],
  ['the sign-in of today', signedIn(2, now - 24 * hour), [[44]], []],
  ['a sign-in that was made', signedIn(2, now), [], [[44]]],
  ['an extra reward', signedIn(3, now), [[44]], []],
  ['an extra reward of days ago', signedIn(7, now, 3, 7), [[44]], []],
  ['the end of the sign-in', signedIn(7, now - 24 * hour, 3, 5, 7), [], [[44]]],

  ['a daily task', { S2C_PushCycleDayTaskInfo: { day_task_list: [{ task_state: 1 }] } }, [[47]], []],
  ['an added daily task', { S2C_PushCycleDayTaskInfo: { day_random_task_list: [{ task_state: 1 }] } }, [[47]], []],
  ['a weekly task', { S2C_PushCycleWeekTaskInfo: { week_task_list: [{ task_state: 1 }] } }, [[47]], []],
  ['tasks without a reward', { S2C_PushCycleWeekTaskInfo: { week_task_list: [{ task_state: 2 }, {}] } }, [], [[47]]],
  ['a chest of the day', dayTasks(6, 2, 4), [[47]], []],
  ['chests of the day, all taken', dayTasks(9, 2, 4, 6, 8), [], [[47]]],
  ['a chest of the week', { S2C_PushCycleWeekTaskInfo: { active_info: { id: 117, value: 4 } } }, [[47]], []],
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

test('a new kind of building waits under its type until it is built', () => {
  tellAll(career());
  for (const id of [2001, 9]) game.RedPointManager.addRedPointInfo(14, id);
  const ask = () => [[14], [14, [1]], [14, [2]], [14, [null, 2001]], [14, [null, 9]]].map((q) => isDue(q as never));
  expect(ask()).toEqual([true, true, false, true, false]);
  tellAll(town({ building_id: 2001 }));
  expect(ask()).toEqual([true, false, false, true, false]);
});

test('the list of activities is news until it is opened, and again after a reset', () => {
  expect(isDue([46])).toBe(false);
  game.RedPointManager.clearAll();
  expect(isDue([46])).toBe(true);
});

test('shops are news on a new day, and those that close within 36 hours', () => {
  for (const notice of [20, 21, 22, 23]) game.RedPointManager.addRedPointInfo(notice);
  const due: readonly Question[] = [[20], [20, 1], [21], [21, 3], [22], [22, 2], [23]];
  expect(due.filter((question) => !isDue(question))).toEqual([]);
  expect(isDue([21, 4])).toBe(false);
  closeFeature(3);
  expect(due.filter(isDue)).toEqual([[23]]);
});

test('what is gone is no news', async () => {
  const items = (count: number) => {
    const counts = (...ids: number[]) => ids.map((item_id) => ({ item_id, item_count: count }));
    tellAll({ S2C_RoleItemPackageInfo: { item_list: counts(1, 3), warehouse_item_list: counts(2) } });
  };
  items(1);
  tell('S2C_CommonShopBuy', { gid: 9 });
  game.RedPointManager.addTimeLimitShopRedPoint();
  const due: readonly Question[] = [[25], [25, [102]], [25, [101, null, 1]], [35], [35, [101, null, 3]], [21], [21, 3]];
  expect(due.filter((question) => !isDue(question))).toEqual([]);
  items(0);
  expect(due.filter(isDue)).toEqual([[21], [21, 3]]);
  tell('S2C_HeartbeatResponse', { stime: now + 37 * hour });
  expect(due.filter(isDue)).toEqual([]);
});

test("the second career's buildings are news when their own price can be paid", () => {
  tellAll({ ...career(102, [], 2), ...town({ building_id: 2004 }, { building_id: 2006 }) });
  expect([1, 2, 3].map((id) => isDue([36, id]))).toEqual([true, false, false]);
  tellAll(town());
  expect([2004, 2006, 2003].map((id) => isDue([15, [null, id]]))).toEqual([true, false, false]);
});

/** A skill of the first or the second career, below its limit of 40 or at it. */
const studying = (sort: number, id: number, value: number, start_learn_time = 0, speed_up_time = 0) => {
  const skill = { sub_attribute_id: id, sub_attribute_value: value, start_learn_time, speed_up_time };
  tellAll(career(101, [skill], sort));
  return isDue([40, game.CareerManager.getCareerById(101)]);
};

test('a study is news when it can begin and when it has finished, if the next one can be paid', () => {
  expect([studying(1, 1, 39), studying(1, 1, 40), studying(1, 2, 39)]).toEqual([true, false, false]);
  expect([studying(1, 1, 39, now - hour + 1), studying(1, 1, 40, now - hour)]).toEqual([false, true]);
  expect([studying(1, 1, 40, now - hour + 9, 9), studying(1, 2, 39, now - hour)]).toEqual([true, false]);
});

test('in the second career a study has another price, and takes another time', () => {
  // Too dear in the first career, free in the second.
  expect([studying(2, 1, 39), studying(2, 2, 39)]).toEqual([false, true]);
  expect([studying(2, 2, 39, now - 2 * hour + 1), studying(2, 2, 39, now - 2 * hour)]).toEqual([false, true]);
});

test('a skill game is news while the skill can grow and the energy lasts', () => {
  const canPlay = (id: number, value: number, energy: number) => {
    tellAll({
      ...career(101, [{ sub_attribute_id: id, sub_attribute_value: value }]),
      S2C_PushEnergyInfo: { energy },
    });
    return isDue([41, game.CareerManager.getCareerById(101)]);
  };
  // The second skill has a game of a kind that doesn't exist.
  expect([canPlay(1, 39, 5), canPlay(1, 39, 4), canPlay(1, 40, 5), canPlay(2, 39, 5)]).toEqual([
    true,
    false,
    false,
    false,
  ]);
  closeFeature(54);
  expect(canPlay(1, 39, 5)).toBe(false);
});
