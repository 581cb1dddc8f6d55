import { beforeEach, expect, test, vi } from 'vitest';
import { game } from '../../src/core/game.ts';
import type { Services } from '../core/services.ts';
import { standIn } from '../core/services.ts';
import { notices, startManagers, tell } from './startManagers.ts';
import '../../src/managers/services.ts';

const now = Date.UTC(2026, 2, 5, 12) / 1000;
const requests = vi.fn();
const bubble = vi.fn();
let services: Services;

const free = { functionType: [], functionParam: [], costType: [], costId: [], costCount: [] };
const reward = (id: number, mainBodyId: number, favorability: number) => ({
  id,
  mainBodyId,
  favorability,
  rewardType: [1],
  rewardId: [104],
  rewardCount: [5],
});

beforeEach(async () => {
  services = await startManagers({
    FunctionOpen: [],
    CurrencyCfg: [{ id: 104 }],
    ItemCfg: [{ id: 5 }],
    OrdersCfg: [{ id: 1, ...free, costType: [2], costId: [5], costCount: [3] }],
    OrderMainBodyCfg: [
      { id: 1, type: 1, favorabilityMax: 50 },
      { id: 2, type: 1, favorabilityMax: 50 },
      { id: 3, type: 1, favorabilityMax: 50 },
      { id: 4, type: 2, favorabilityMax: 0 },
    ],
    RewardFavorability: [reward(1, 2, 10), reward(2, 2, 20), reward(3, 2, 30)],
    OrdersUnlockCfg: [{ id: 1, refreshTime: 3600 }],
    OrdersEveryDayRewardCfg: [{ id: 1, finishCount: 3 }],
    Card: [{ id: 7 }, { id: 8 }, { id: 9 }],
    CardLevel: [7, 8].map((cardId) => ({ id: cardId, cardId, level: 1, cardSkillId: [31], needExp: 9, score: 0 })),
    CardStarLevel: [],
    CardSkillTree: [7, 8].map((cardId) => ({ id: cardId, cardId, skillType: 1, starLevelId: 1 })),
    CardSkill: [{ id: 31, skillEffectId: [1, 2, 3] }],
    CardSkillEffect: [
      { id: 1, skillType: 3, skillParam: [4, 750] },
      { id: 2, skillType: 6, skillParam: [9, 980] },
      { id: 3, skillType: 10, skillParam: [150] },
    ],
    BountyTaskLibrary: [{ id: 1, waitTime: 900 }],
    SpecialBountyTaskLibrary: [{ id: 1, waitTime: 60 }],
  });
  requests.mockReset();
  bubble.mockReset();
  const send = (name: string) => (request: object) => requests(name, request);
  standIn('SenderService', { C2S_GetOrder: send('order'), C2S_RefreshBountyTask: send('bounty') });
  standIn('BuildingManager', { getUtil: () => ({}), updateOrderBubbleState: bubble });
  standIn('SceneManager', { getBuildingDataById: () => ({}) });
});

const order = (index: number, refresh_time = now + 600, more = {}) => ({
  seq_id: 10 + index,
  index,
  orders_id: 1,
  refresh_time,
  ...more,
});

test('the next order is requested half a second early, but not where a friend has helped', async () => {
  tell('S2C_GetOrdersList', { orders_list: [order(2, now + 10), order(1, now + 10)] });
  expect(game.OrderManager.getOrderList().map(({ index }) => index)).toEqual([1, 2]);
  tell('S2C_OrdersHelpNotice', { seq_id: 12, index: 2 });
  expect(game.OrderManager.getOrderList()[1]?.state).toBe(2);
  expect(notices).toEqual([['orderHelp', 12]]);
  await services.time.advance(9400);
  expect(requests).not.toHaveBeenCalled();
  await services.time.advance(200);
  expect(requests.mock.calls).toEqual([['order', { index: 1, seq_id: 11 }]]);
});

test('a request whose reply brings nothing new is repeated after a second', async () => {
  tell('S2C_GetOrdersList', { orders_list: [order(1, now)] });
  tell('S2C_GetOrder', { order_info: order(1, now) });
  tell('S2C_PushBountyTask', { task_info_list: [{ task_index: 3, seq_id: 5, refresh_time: now }] });
  tell('S2C_RefreshBountyTask', { task_info: { task_index: 3, seq_id: 5, refresh_time: now } });
  expect(requests).toHaveBeenCalledTimes(2);
  await services.time.advance(990);
  expect(requests).toHaveBeenCalledTimes(2);
  await services.time.advance(20);
  expect(requests).toHaveBeenCalledTimes(4);
});

test('a message about one order updates the list and the raw data, one about a ship only the list', () => {
  const raw = () => game.OrderManager.getOrderDataOriginal().orders_list?.map(({ orders_id }) => orders_id);
  tell('S2C_GetOrder', { order_info: order(3) });
  expect([raw(), game.OrderManager.getOrderList().length]).toEqual([undefined, 1]);
  tell('S2C_GetOrdersList', { orders_list: [order(1), order(2)] });
  tell('S2C_RefreshOrders', { order_info: order(2, now + 600, { orders_id: 0 }) });
  expect(raw()).toEqual([1, 0]);

  tell('S2C_GetShippingOrdersList', { cargo_ship_list: [{ cargo_ship_id: 1, orders_list: [order(1)] }] });
  const cargo_ship_info = { cargo_ship_id: 1, start_time: now - 600, speed_up_time: 60 };
  tell('S2C_Shipment', { cargo_ship_info, seek_help_count: 1, help_count: 4 });
  expect(game.OrderManager.getCargoShipList()).toMatchObject([{ startTime: (now - 600) * 1000, cdTime: 2_940_000 }]);
  expect(game.OrderManager.getShipOrderDataOriginal().cargo_ship_list?.[0]?.start_time).toBe(0);
  tell('S2C_Shipment', { cargo_ship_info: { cargo_ship_id: 2 }, seek_help_count: 2, help_count: 9 });
  expect([game.OrderManager.applyHelpCount, game.OrderManager.helpCount]).toEqual([2, 4]);
});

test('calls for help are counted, whether for the board or a ship', () => {
  tell('S2C_GetOrdersList', { orders_list: [order(1)], seek_help_count: 1 });
  tell('S2C_GetShippingOrdersList', {
    cargo_ship_list: [{ cargo_ship_id: 1, orders_list: [order(1)] }],
    seek_help_count: 1,
  });
  tell('S2C_OrdersSeekHelp', { orders_type: 2, cargo_ship_id: 1, orders_info: { seq_id: 11, state: 1 } });
  const { applyHelpCount } = game.OrderManager;
  const load = game.OrderManager.getCargoShipList()[0]?.ordersList[0];
  expect([applyHelpCount, load?.state, game.OrderManager.getOrderList()[0]?.state]).toEqual([2, 1, 0]);
});

test('an order with a call for help keeps its time, unless the server sends another one', async () => {
  tell('S2C_GetOrdersList', { orders_list: [order(1), order(2)] });
  tell('S2C_OrdersSeekHelp', { orders_type: 1, orders_info: { seq_id: 11, index: 1, state: 1 } });
  tell('S2C_OrdersSeekHelp', { orders_type: 1, orders_info: order(2, now + 900, { state: 1 }) });
  const slots = game.OrderManager.getOrderList().map(({ state, cdTime }) => [state, cdTime / 1000 - now]);
  expect(slots).toEqual([
    [1, 600],
    [1, 900],
  ]);
  await services.time.advance(2000);
  expect(requests).not.toHaveBeenCalled();
});

test('townspeople are sorted by favour, which unlocks their rewards', () => {
  const people = () => game.OrderManager.getOrderNpcListData().map(({ npcId, favorCount }) => [npcId, favorCount]);
  tell('S2C_OrdersNpcListMessage', { npc_list: [{ npcId: 2, favorCount: 25, receiveReward: [1] }, { npcId: 4 }] });
  expect(people()).toEqual([
    [2, 25],
    [1, 0],
    [3, 0],
  ]);
  const rewards = () => game.OrderManager.getOrderNpcListData().find(({ npcId }) => npcId === 2)?.rewardStatus;
  expect(rewards()?.map(({ status }) => status)).toEqual([1, 0, 2]);
  expect(game.OrderManager.isHaveNpcAvailableReward()).toBe(true);
  tell('S2C_OrdersNpcFavorReward', { npc_id: 2, favor_count: 25, favor_id_list: [1, 2] });
  tell('S2C_PushOrdersNpcInfo', { npc_id: 3, favor_count: 26 });
  expect(rewards()?.map(({ status }) => status)).toEqual([1, 1, 2]);
  expect(people()[0]).toEqual([3, 26]);
  game.OrderManager.clearAll();
  tell('S2C_OrdersNpcListMessage', { npc_list: [] });
  expect(people()).toEqual([
    [1, 0],
    [2, 0],
    [3, 0],
  ]);
  tell('S2C_PushOrdersNpcInfo', { npc_id: 1, favor_count: 1 });
  expect(people()).toEqual([
    [1, 1],
    [2, 0],
    [3, 0],
  ]);
});

test('a reply about a collected reward changes only what it contains', () => {
  tell('S2C_OrdersNpcListMessage', { npc_list: [{ npcId: 2, favorCount: 25, receiveReward: [1] }] });
  const second = () => game.OrderManager.getOrderNpcListData().find(({ npcId }) => npcId === 2);
  tell('S2C_OrdersNpcFavorReward', { npc_id: 2, favor_count: 26 });
  expect(second()).toMatchObject({ favorCount: 26, receiveReward: [1] });
  tell('S2C_OrdersNpcFavorReward', { npc_id: 2, favor_id_list: [1, 2] });
  expect(second()).toMatchObject({ favorCount: 26, receiveReward: [1, 2] });
});

test('the order board is marked while an order or a reward is ready', () => {
  const task = (finish_count: number) => tell('S2C_PushOrdersTask', { task_info: { task_id: 1, finish_count } });
  tell('S2C_GetOrdersList', { orders_list: [order(1)] });
  task(2);
  tell('S2C_RoleItemPackageInfo', { item_list: [{ item_id: 5, item_count: 3 }] });
  task(2);
  tell('S2C_ChangePackageInfo', { item_list: [{ item_id: 5, item_count: 0 }] });
  task(3);
  tell('S2C_PushOrdersTask', { task_info: { task_id: 9 } });
  expect(bubble.mock.calls).toEqual([[false], [true], [true]]);
});

test('every card of a crew changes the chances of events, and each skill is listed once', () => {
  tell('S2C_CardList', { card_list: [7, 8].map((card_id) => ({ card_id, level: 1 })) });
  const event = (event_id: number) => ({ event_id, event_probability: 1500 });
  const groups = [
    { event_type: 1, event_info: [event(4), event(5)] },
    { event_type: 2, event_info: [event(9)] },
  ];
  const effect = game.OrderManager.getCardEffectEvent(groups, [7, 8, 9]);
  expect(effect.eventList).toEqual([
    { event_type: 2, event_info: [{ ...event(9), change_value: 19.6 }] },
    {
      event_type: 1,
      event_info: [
        { ...event(4), change_value: 15 },
        { ...event(5), change_value: 0 },
      ],
    },
  ]);
  expect([effect.hadSkillList, effect.hadCardList, effect.chanceValue]).toEqual([[31], [7], 3]);
});

test('special bounty tasks have times of their own', () => {
  const isFinished = (task_type: number) => {
    tell('S2C_PushBountyTask', { task_info_list: [{ task_index: 1, task_id: 1, task_type, start_time: now - 100 }] });
    return game.OrderManager.hasBountyOrderFinish();
  };
  expect([isFinished(1), isFinished(2)]).toEqual([false, true]);
});

test('the result of a bounty is kept until its reward is collected', () => {
  for (const task_index of [1, 2]) tell('S2C_BountyTaskResults', { task_index });
  tell('S2C_BountyTaskReceiveReward', { task_info: { task_index: 1 } });
  expect(game.OrderManager.getBountyTaskResultsList().map(({ task_index }) => task_index)).toEqual([2]);
  expect(game.OrderManager.getBountyTaskTotalData().task_info_list).toEqual([]);
});
