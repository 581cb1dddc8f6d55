import { beforeEach, expect, test, vi } from 'vitest';
import { game } from '../../src/core/game.ts';
import { stage } from '../../src/engine/index.ts';
import { Services, standIn } from '../core/services.ts';
import { heard } from './heard.ts';
import '../../src/map/services.ts';
import '../../src/managers/services.ts';

const now = Date.UTC(2026, 2, 5, 12) / 1000;
const notices = vi.fn();
const requests = vi.fn();
let mainTask: object | undefined;

const house = { unlock: 1, prePositionBuilding: [], functionParam: [] };

beforeEach(async () => {
  await Services.start({
    Building: [
      { ...house, id: 1003, type: 2, score: 10, listOrder: 2, careerId: [] },
      { ...house, id: 1006, type: 1, score: 20, listOrder: 1, careerId: [102], prePositionBuilding: [1003] },
      { ...house, id: 1008, type: 1, score: 5, listOrder: 0, careerId: [101, 102] },
    ],
    BuildingLevel: [{ id: 1003002, score: 7 }],
    BuildingInit: [],
    Card: [{ id: 7, career: 1001 }],
    CardSkillTree: [],
    CardStoryCfg: [{ id: 71, cardId: 7, order: 1, functionType: [], functionParam: [] }],
    SubAttributeCfg: [{ id: 6 }],
    BountyTaskLibrary: [{ id: 1, waitTime: 600 }],
    FunctionOpen: [],
    OrdersUnlockCfg: [{ id: 1 }],
    ShopCfg: [
      { id: 1, type: 3, st: now - 10, et: now + 10 },
      { id: 2, type: 3, st: now - 20, et: now + 1 },
      { id: 3, type: 3, st: now - 20, et: now },
      { id: 4, type: 1, st: 0, et: 0 },
    ],
    LimitLottery: [{ id: 1, limitlotterypoolId: [5] }],
    LimitLotteryPool: [{ id: 5, lotteryCount: -1 }],
    RechargeGoodsCfg: [
      { id: 1, rechargeId: 0, dayLimit: -1, weekLimit: 2, monthLimit: 9 },
      { id: 2, rechargeId: 30, dayLimit: 1, weekLimit: -1, monthLimit: -1 },
    ],
  });
  notices.mockReset();
  requests.mockReset();
  mainTask = undefined;
  standIn('RoleManager', { getMainTaskInfo: () => mainTask });
  standIn('RedPointManager', { addRedPointInfo: notices });
  standIn('CharacterManager', { homeCardPool: new Set() });
  standIn('SenderService', { C2S_ViewBuildingInfo: requests });
});

test('a building that is updated keeps its place in the list', () => {
  const town = game.SceneManager;
  const ids = () => town.getBuildingList().map(({ id, level }) => [id, level]);
  const building = (building_seq_id: number, building_id: number, level = 1) => ({
    building_seq_id,
    building_id,
    level,
  });
  town.updateSceneInfo(...heard('S2C_PushSceneInfo', { building_info: [building(1, 1003, 2), building(2, 1008)] }));
  expect(town.getBuildingInfoById(1)).toMatchObject({ buildingId: 1003, score: 17, state: 0 });
  expect(town.getUnlockTerrainList()).toEqual([1001, 1002]);

  town.updateSceneInfo(...heard('S2C_BuildingConstruction', { building_info: building(3, 1006) }));
  town.updateSceneInfo(...heard('S2C_BuildingUpLevel', { building_info: building(2, 1008, 4) }));
  town.updateSceneInfo(...heard('S2C_PushBuildingInfo', { building_info: [building(1, 1003, 3), building(9, 1003)] }));
  expect(ids()).toEqual([
    [1, 3],
    [2, 4],
    [3, 1],
  ]);

  town.updateSceneInfo(...heard('S2C_GetRankList', { building_id: 1008, self_rank: 12 }));
  town.updateSceneInfo(...heard('S2C_BuildingAFKReward', { building_seq_id: 2, last_receive_time: now }));
  expect(town.getBuildingDataById(1008)).toMatchObject({ buildingRanking: 12, lastReceiveTime: now * 1000, level: 4 });
  town.updateSceneInfo(...heard('S2C_TerrainUnlock', { unlock_terrain_id_list: [1002, 1007] }));
  expect(town.getUnlockTerrainList()).toEqual([1002, 1007, 1001]);
});

test('a sound tells the player that a product is finished', () => {
  const { calls } = vi.spyOn(game.SoundManager, 'playEffectById').mockReturnValue().mock;
  const town = (produce_state: number, building_seq_id = 1) => ({
    building_info: [{ building_seq_id, building_id: 1003, produce_line: [{ produce_queue: [{ produce_state }] }] }],
  });
  game.SceneManager.updateSceneInfo(...heard('S2C_PushSceneInfo', town(2)));
  game.SceneManager.updateSceneInfo(...heard('S2C_PushBuildingInfo', town(1)));
  game.SceneManager.updateSceneInfo(...heard('S2C_PushBuildingInfo', town(2, 9)));
  expect(calls).toEqual([]);
  game.SceneManager.updateSceneInfo(...heard('S2C_PushBuildingInfo', town(2)));
  expect(calls).toEqual([[10171]]);
});

test('the buildings in town decide what can be built next', () => {
  expect(game.SceneManager.checkPreBuilding(1006)).toBe(false);
  expect(game.BuildingManager.initBuildingByType(1).map(({ id }) => id)).toEqual([1008, 1006]);
  const building_info = [
    { building_seq_id: 1, building_id: 1003 },
    { building_seq_id: 2, building_id: 1008 },
  ];
  game.SceneManager.updateSceneInfo(...heard('S2C_PushSceneInfo', { building_info }));
  expect(game.SceneManager.checkPreBuilding(1006)).toBe(true);
  expect(game.BuildingManager.initBuildingByType(1).map(({ id }) => id)).toEqual([1006]);
});

test('a package change updates the careers', () => {
  const careers = game.CareerManager;
  const both = [
    { profession: 101, profession_level: 3, sort: 1 },
    { profession: 102, profession_level: 1, sort: 2 },
  ];
  careers.updateCareerInfo(...heard('S2C_PushProfessionInfo', { profession_info: both }));
  const changed = {
    profession: 102,
    profession_level: 2,
    fail_time: now,
    sub_attributes: [{ sub_attribute_id: 6, sub_attribute_value: 8 }],
  };
  careers.updateCareerInfo(...heard('S2C_ChangePackageInfo', { profession_info: [changed] }));
  careers.updateCareerInfo(...heard('S2C_ChangePackageInfo'));
  expect(careers.getCareerList().map(({ id }) => id)).toEqual([101, 102]);
  expect(careers.getCareerById(102)).toMatchObject({ level: 2, failTime: now * 1000, professionSort: 2 });
  expect(careers.getAllAttrList()).toMatchObject([{ value: 8 }]);
  expect(game.BuildingManager.isSeconeCareerBuilding(1006)).toBe(true);
  expect(game.BuildingManager.isSeconeCareerBuilding(1008)).toBe(false);
});

test('a card story pays once, and only for a card that the player has', () => {
  const cards = game.CardManager;
  expect(cards.getCard(7)).toMatchObject({ level: 0, star: 0, table: { career: 1001 } });
  expect(cards.hasStoryReward(7)).toBe(false);
  cards.updateCardInfo(...heard('S2C_CardList', { card_list: [{ card_id: 7, level: 4 }] }));
  expect(cards.hasStoryReward(7)).toBe(true);
  cards.updateCardInfo(...heard('S2C_ReceiveStoryReward', { story_info: { story_id: 71, receive_reward: true } }));
  expect(cards.hasStoryReward(7)).toBe(false);
});

test('a bounty task is finished when its time is over, skipped seconds included', () => {
  const finished = (start_time: number, speed_up_time = 0) => {
    const task_info_list = [{ task_id: 1, task_type: 1, start_time, speed_up_time }];
    game.OrderManager.updateOrderInfo(...heard('S2C_PushBountyTask', { task_info_list }));
    return game.OrderManager.hasBountyOrderFinish();
  };
  expect([finished(0), finished(now - 599), finished(now - 600), finished(now - 500, 100)]).toEqual([
    false,
    false,
    true,
    true,
  ]);
});

test('help from a friend marks the right load of a ship', () => {
  const orders = game.OrderManager;
  const cargo_ship_list = [{ cargo_ship_id: 1, orders_list: [{ seq_id: 5 }, { seq_id: 6 }] }];
  orders.updateOrderInfo(...heard('S2C_GetShippingOrdersList', { cargo_ship_list }));
  orders.notifyOrderHelpRecord(heard('S2C_OrdersHelpNotice', { seq_id: 6 })[0]);
  orders.notifyOrderHelpRecord(heard('S2C_OrdersHelpNotice', { seq_id: 7 })[0]);
  expect(orders.getCargoShipList()[0]?.ordersList.map(({ state }) => state)).toEqual([0, 2]);
  expect(notices.mock.calls).toEqual([['orderHelp', 6]]);
});

test('daily tasks are updated by their place in the list', () => {
  const tasks = game.TaskManager;
  expect(tasks.getDayTaskInfo()).toBeUndefined();
  const task = (task_index: number, task_state = 0) => ({ task_index, task_state });
  tasks.updateDayTaskInfo(...heard('S2C_PushCycleDayTaskInfo', { day_task_list: [task(1), task(2)] }));
  const task_info_list = [task(2, 1), task(3, 1)];
  tasks.updateCycleTaskInfo(...heard('S2C_UpdateCycleTaskInfo', { task_type: 1, task_info_list }));
  tasks.updateTaskActiveInfo(...heard('S2C_PushCycleTaskActive', { active_info: { id: 116, value: 40 } }));
  expect(tasks.getDayTaskInfo()?.dayList.map(({ taskState }) => taskState)).toEqual([0, 1]);
  expect(tasks.getDayTaskInfo()?.activeInfo.value).toBe(40);
});

test('looking at a building is reported only if the main task asks for it', () => {
  const building_info = [{ building_seq_id: 1, building_id: 1008 }];
  game.SceneManager.updateSceneInfo(...heard('S2C_PushSceneInfo', { building_info }));
  for (const [currval, param2] of [
    [1, 1008],
    [0, 1003],
    [0, 1008],
  ]) {
    mainTask = { currval, MainTaskCfgData: { taskType: 67, param2 } };
    game.TaskManager.handleViewBuilding();
  }
  expect(requests.mock.calls).toEqual([[{ building_id: 1008 }]]);
});

test('shops are listed while they are open, and free packs have a red dot up to their limits', () => {
  expect(game.ShopManager.getActiveShopList().map(({ id }) => id)).toEqual([2, 1]);
  const bought = (num: number) => {
    const goods_list = [{ goods_id: 1, num }];
    game.RechargeManager.updateRechargeInfo(...heard('S2C_DirectPurchase_Record', { goods_list }));
    return game.RechargeManager.showRedPoint();
  };
  expect([bought(1), bought(2)]).toEqual([true, false]);
});

test('another role has its own purchases and lotteries', () => {
  const { RechargeManager: recharge, ShopManager: shops, LotteryManager: lotteries } = game;
  recharge.updateRechargeInfo(...heard('S2C_DirectPurchase_Record', { goods_list: [{ goods_id: 1, num: 2 }] }));
  recharge.updateRechargeInfo(...heard('S2C_GetContinuousTopUp', { activities: [{ id: 7 }] }));
  shops.updateTongBaoShopInfo(...heard('S2C_TongBaoShop_Open', { score: 30 }));
  lotteries.updateLimitLotteryInfo(...heard('S2C_pushLimitLotteryInfo', { lotteryList: [{ id: 1, et: -1 }] }));
  const kept = () => [
    recharge.showRedPoint(),
    recharge.getAllAvailableConsecutiveRechargeList()?.size,
    shops.getTongBaoShopInfo().score,
    lotteries.getAvailableLimitLotteryList().length,
  ];
  expect(kept()).toEqual([false, 1, 30, 1]);
  stage.raise('RoleManager_OtherRole');
  expect(kept()).toEqual([true, undefined, 0, 0]);
});
