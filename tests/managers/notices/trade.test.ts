import { beforeEach, expect, test } from 'vitest';
import { game } from '../../../src/core/game.ts';
import { tell } from '../startManagers.ts';
import {
  backpack,
  type Case,
  check,
  closeFeature,
  hour,
  isDue,
  now,
  type Question,
  startTown,
  tellAll,
} from './town.ts';

beforeEach(startTown);

const ordersToday = (all_finish_count: number, ...every_day_reward_record: number[]) => ({
  S2C_GetOrdersList: { every_day_reward_record },
  S2C_OrdinaryOrdersRecord: { day_record: { all_finish_count } },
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

test.each<Case>([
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
])('red dots: %s', check);

test('shops have a dot on a new day, and when they close within 36 hours', () => {
  for (const notice of [20, 21, 22, 23]) game.RedPointManager.addRedPointInfo(notice);
  const due: readonly Question[] = [[20], [20, 1], [21], [21, 3], [22], [22, 2], [23]];
  expect(due.filter((question) => !isDue(question))).toEqual([]);
  expect(isDue([21, 4])).toBe(false);
  closeFeature(3);
  expect(due.filter(isDue)).toEqual([[23]]);
});

test('items and shops that are gone have no dot', async () => {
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
