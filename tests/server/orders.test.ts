import { beforeEach, describe, expect, test } from 'vitest';
import { complete, type Place, place } from '../../server/host/place.ts';
import { whole } from '../../server/turn/messages.ts';
import type { Role } from '../../server/turn/role.ts';
import { row, rows } from '../../server/turn/tables.ts';
import type { CargoShipInfo, OrdersInfo, UnlockRecipe } from '../../src/net/proto.gen.ts';
import { nextDay } from '../../src/rules/days.ts';
import { OrderState } from '../../src/rules/orders.ts';
import { total } from '../../src/rules/total.ts';
import { GARDEN, MAPLE, PANCAKES, PLUM, SAND, SUGAR_BENCH, SWALLOW } from '../harness/things.ts';
import { DAY, HOUR, MINUTE } from '../harness/time.ts';
import { type Client, Machine } from './client.ts';

/** Orders for rice bowls and for pancakes, whatever their size. */
const RICE_ORDERS = 1005;
const PANCAKE_ORDERS = 1004;

let machine: Machine;

beforeEach(() => {
  machine = new Machine();
});

/** Somebody who has entered the game. */
async function player(name: string, where: Place = {}): Promise<Client> {
  machine.servers.game.act(name, place({ ...complete, name, ...where }));
  return machine.enter(name);
}

/** Changes a player's role directly. */
const change = (name: string, does: (role: Role) => void) => machine.servers.game.act(name, ({ role }) => does(role));

/** Amy and Ben are friends. */
function befriend(): void {
  const idOf = (name: string) => machine.servers.game.world.role(name, 1)?.info.role_id ?? 0;
  change('amy', ({ friends }) => void friends.list.push(idOf('ben')));
  change('ben', ({ friends }) => void friends.list.push(idOf('amy')));
}

/** Lets time pass. Returns the names of the messages that the client received. */
async function wait(client: Client, ms: number): Promise<string[]> {
  client.heard = [];
  await machine.time.advance(ms);
  return client.names;
}

/** Amy learns every recipe of the crafts. */
const learnWorks = () =>
  change('amy', ({ recipes }) => {
    for (const { id } of rows('RecipeCfg'))
      recipes.push(whole<UnlockRecipe>('UnlockRecipe', { recipe_id: id, time: 1 }));
  });

const isForWork = ({ orders_id }: OrdersInfo): boolean =>
  row('OrdersCfg', orders_id).costId.some((id) => id > 108_000 && id < 110_000);

const board = (client: Client): OrdersInfo[] => client.got('S2C_GetOrdersList')?.orders_list ?? [];
const errorOf = (client: Client) => client.refusal;

describe('orders at the board', () => {
  test('a new player is first asked for a few pancakes, then for what their town can make', async () => {
    const amy = await player('amy', {
      level: 2,
      task: 1000006,
      buildings: { 1008: 1 },
      cards: {},
      items: { 401001: 12, 401002: 12 },
    });
    const isFew = ({ orders_id }: OrdersInfo) => [10041, 10042].includes(orders_id);
    expect(board(amy).map(isFew)).toEqual([true, true, true]);
    const asked = new Set<number>();
    for (let i = 0; i < 40; i++) {
      await machine.time.advance(8 * HOUR);
      await amy.ask('C2S_GetOrder', { index: 1 });
      asked.add(Math.floor((amy.got('S2C_GetOrder')?.order_info?.orders_id ?? 0) / 10));
    }
    // The garden is still empty, so there are only pancakes and, from the store, rice bowls. They take turns.
    expect([...asked]).toEqual([RICE_ORDERS, PANCAKE_ORDERS]);
  });

  test('at most three orders ask for craft works, which take long to make', async () => {
    const amy = await player('amy', { level: 22 });
    learnWorks();
    for (let i = 0; i < 20; i++) {
      await machine.time.advance(8 * HOUR);
      await amy.ask('C2S_GetOrdersList');
      expect(board(amy).filter(isForWork).length).toBeLessThanOrEqual(3);
    }
  });

  test('a delivery pays, and the next order comes after two minutes, even if the client asks slightly early', async () => {
    const amy = await player('amy');
    expect(await amy.ask('C2S_OrdersReceiveReward', { index: 1 })).toEqual([
      'S2C_ChangePackageInfo',
      'S2C_UpdateRoleExp',
      'S2C_UpdateContribute',
      'S2C_PushOrdersTaskCount',
      'S2C_OrdinaryOrdersRecord',
      'S2C_GetOrder',
      'S2C_PushOrdersNpcInfo',
      'S2C_PushOrdersTask',
      'S2C_PushMainTaskInfo',
      'S2C_PushReward',
    ]);
    const { seq_id } = amy.got('S2C_GetOrder')?.order_info ?? {};
    await machine.time.advance(60_000);
    await amy.ask('C2S_GetOrder', { index: 1, seq_id });
    expect(amy.got('S2C_GetOrder')?.order_info).toMatchObject({ seq_id, orders_id: 0 });
    await machine.time.advance(59_500);
    await amy.ask('C2S_GetOrder', { index: 1, seq_id });
    expect(amy.got('S2C_GetOrder')?.order_info?.orders_id).toBeGreaterThan(0);
  });

  test('daily counts restart each day, but deliveries that the player has added stay', async () => {
    const amy = await player('amy', { items: { [PANCAKES]: 20, 107008: 1 } });
    await amy.ask('C2S_UseItem', { item_id: 107008, use_count: 1 });
    for (const index of [1, 2, 3]) await amy.ask('C2S_OrdersReceiveReward', { index });
    await amy.ask('C2S_OrdersTaskReward');
    expect(amy.got('S2C_OrdersEveryDayReward')?.every_day_reward_record).toEqual([1]);
    expect(amy.got('S2C_PushOrdersTask')?.task_info).toEqual({ task_id: 2, finish_count: 3 });
    await amy.ask('C2S_OrdersTaskReward');
    expect(errorOf(amy)).toBe(209);
    await wait(amy, DAY);
    expect(amy.got('S2C_PushOrdersTask')?.task_info).toEqual({ task_id: 1, finish_count: 0 });
    expect(amy.got('S2C_PushOrdersTaskCount')?.task_count_info?.task_count).toBe(57);
    const finished = () => {
      const { day_record, week_record, month_record } = amy.got('S2C_OrdinaryOrdersRecord') ?? {};
      return [day_record, week_record, month_record].map((one) => one?.all_finish_count);
    };
    expect(finished()).toEqual([0, 3, 3]);
    // To Monday.
    await wait(amy, 3 * DAY);
    expect(finished()).toEqual([0, 0, 3]);
  });

  test('a bookkeeper exchanges a limited number of orders a day', async () => {
    const amy = await player('amy', { cards: { 1004: 1 } });
    const ask = async (card_id = 1004) => {
      await amy.ask('C2S_RefreshOrders', { index: 1, card_id });
      return errorOf(amy);
    };
    expect([await ask(), await ask(), await ask(), await ask(), await ask(1001)]).toEqual([
      undefined,
      undefined,
      undefined,
      210,
      203,
    ]);
    await wait(amy, DAY);
    expect(await ask()).toBeUndefined();
  });

  test.each([
    ['a kitchen alone', { 1008: 1 }, 3],
    ['all houses', complete.buildings, 16],
  ])('an exchanged order asks for different goods, with %s', async (_, buildings, level) => {
    const amy = await player('amy', {
      level,
      buildings,
      cards: { 1001: 3, 1004: 5 },
      items: { 401001: 12, 401002: 12 },
    });
    const goods = () => Math.floor((machine.servers.game.world.role('amy', 1)?.orders[0]?.orders_id ?? 0) / 10);
    for (let i = 0; i < 40; i++) {
      change('amy', ({ cards }) => {
        for (const card of cards) card.refresh_last = 0;
      });
      const before = goods();
      await amy.ask('C2S_RefreshOrders', { index: 1, card_id: 1004 });
      expect(goods()).not.toBe(before);
    }
  });

  test("uncollected rewards for the day's deliveries arrive by letter", async () => {
    const amy = await player('amy');
    change('amy', (role) => {
      role.ordersFinished.day = { 0: 10 };
      role.deliveryRewards = [1];
    });
    await wait(amy, DAY);
    const letters = machine.servers.game.world
      .role('amy', 1)
      ?.mails.filter(({ mail_cfg_id }) => mail_cfg_id === 63_001);
    expect(letters?.map(({ reward_info }) => reward_info)).toMatchObject([
      {
        reward_currency: [{ currency_id: 104, currency_count: 5 }],
        reward_item: [{ item_id: 107003, item_count: 10 }],
      },
    ]);
    expect(amy.got('S2C_GetMailList')?.mail_list.map(({ mail_cfg_id }) => mail_cfg_id)).toContain(63_001);
  });

  test('a reconnect sends each order by itself, not the list that would open the order board', async () => {
    await player('amy');
    const amy = await machine.enter('amy', 1, true);
    expect(amy.names).not.toContain('S2C_GetOrdersList');
    expect(amy.names).not.toContain('S2C_OrdersNpcListMessage');
    expect(amy.names.slice(-5)).toEqual([...Array(4).fill('S2C_GetOrder'), 'S2C_PushOrdersTask']);
  });
});

describe('ships', () => {
  const LOAD = 20041;
  const RABBITS = 20222;

  /** Amy's first ship, whose loads all ask for three pancakes. */
  async function loading(pancakes = 12): Promise<Client> {
    const amy = await player('amy', { level: 7, items: { [PANCAKES]: pancakes, [SAND]: 3600 } });
    change('amy', ({ ships: [ship] }) => {
      for (const load of ship?.orders_list ?? []) load.orders_id = LOAD;
    });
    return amy;
  }

  const pack = (client: Client, ...places: number[]) =>
    places.reduce(
      (before, orders_index) => before.then(() => client.ask('C2S_Shipment', { cargo_ship_id: 1, orders_index })),
      Promise.resolve<string[]>([]),
    );
  const ship = (client: Client): CargoShipInfo | null | undefined => client.got('S2C_Shipment')?.cargo_ship_info;

  test('a ship sails for an hour once it is fully loaded, and pays for all loads', async () => {
    const amy = await loading();
    expect(await pack(amy, 1, 2, 3)).toEqual(['S2C_ChangePackageInfo', 'S2C_Shipment']);
    await pack(amy, 3);
    expect(errorOf(amy)).toBe(218);
    await pack(amy, 4);
    expect(ship(amy)).toMatchObject({ start_time: machine.time.now() / 1000, shipping_num: 1 });
    expect(await wait(amy, HOUR - 1000)).not.toContain('S2C_Shipment');
    await amy.ask('C2S_ShippingReceiveReward', { cargo_ship_id: 1 });
    expect(errorOf(amy)).toBe(209);
    await wait(amy, 1000);
    expect(ship(amy)?.start_time).toBe(-1);
    await amy.ask('C2S_ShippingReceiveReward', { cargo_ship_id: 1 });
    const paid = amy.got('S2C_PushReward')?.reward_info?.reward_currency ?? [];
    expect(total(paid, (one) => (one.currency_id === 102 ? one.currency_count : 0))).toBe(4 * 87);
    const [next] = amy.got('S2C_GetShippingOrdersList')?.cargo_ship_list ?? [];
    expect(next).toMatchObject({ start_time: 0, shipping_num: 1 });
    expect(next?.orders_list.map(({ state }) => state)).toEqual([0, 0, 0, 0]);
  });

  test('a ship has a load for each box, even if the town can make nothing', async () => {
    const amy = await player('amy', { level: 7, buildings: {}, items: {} });
    const loads = amy.got('S2C_GetShippingOrdersList')?.cargo_ship_list[0]?.orders_list ?? [];
    expect(loads.map(({ orders_id }) => orders_id)).toEqual([LOAD, LOAD, LOAD, LOAD]);
  });

  test('sand brings a ship back sooner, and no more sand is taken than needed', async () => {
    const amy = await loading();
    await pack(amy, 1, 2, 3, 4);
    const speedUp = (count: number) => amy.ask('C2S_CargoShipSpeedup', { cargo_ship_id: 1, count });
    await speedUp(600);
    expect(amy.got('S2C_CargoShipSpeedup')?.cargo_ship_info?.speed_up_time).toBe(600);
    expect(await wait(amy, HOUR - 601_000)).not.toContain('S2C_Shipment');
    await speedUp(100);
    expect(amy.got('S2C_CargoShipSpeedup')?.cargo_ship_info?.start_time).toBe(-1);
    await speedUp(1);
    expect(errorOf(amy)).toBe(218);
    change('amy', ({ items }) => expect(items[SAND]).toBe(2999));
  });

  test('a ship sails four times a day at most, and packed loads stay aboard overnight', async () => {
    const amy = await loading();
    await pack(amy, 1);
    change('amy', ({ ships: [one] }) => void Object.assign(one as CargoShipInfo, { shipping_num: 4 }));
    await pack(amy, 2);
    expect(errorOf(amy)).toBe(210);
    await wait(amy, DAY);
    expect(ship(amy)?.shipping_num).toBe(0);
    expect(ship(amy)?.orders_list.map(({ state }) => state)).toEqual([3, 0, 0, 0]);
  });

  test('a craft work that a ship still lacks at midnight is replaced by other goods', async () => {
    const amy = await player('amy', { level: 7, buildings: { [GARDEN]: 1, 1010: 1, [SUGAR_BENCH]: 1 }, items: {} });
    learnWorks();
    for (let day = 0; day < 12; day++) {
      change('amy', ({ ships: [one] }) => {
        for (const load of one?.orders_list ?? []) Object.assign(load, { orders_id: LOAD, state: OrderState.Packed });
        Object.assign(one?.orders_list[0] as OrdersInfo, { orders_id: RABBITS, state: OrderState.Open });
      });
      await wait(amy, DAY);
      expect(ship(amy)?.orders_list.filter(isForWork)).toEqual([]);
    }
  });

  test('a ship sails when a friend brings its last load', async () => {
    const amy = await loading();
    await pack(amy, 1, 2, 3);
    await amy.ask('C2S_OrdersSeekHelp', { orders_type: 2, cargo_ship_id: 1, index: 4 });
    const ben = await player('ben', { items: { [PANCAKES]: 4 } });
    await ben.ask('C2S_GetSeekHelpOrders');
    expect(ben.got('S2C_GetSeekHelpOrders')?.seek_help_orders_list).toEqual([]);
    befriend();
    await ben.ask('C2S_GetSeekHelpOrders');
    const [request] = ben.got('S2C_GetSeekHelpOrders')?.seek_help_orders_list ?? [];
    expect(request).toMatchObject({ seek_help_name: 'amy', role_type: 1, orders_id: LOAD });
    amy.heard = [];
    await ben.ask('C2S_OrdersHelp', { seq_id: request?.seq_id });
    expect(ben.got('S2C_OrdersHelp')).toEqual({ seq_id: request?.seq_id, help_count: 1 });
    expect(ben.names.at(-1)).toBe('S2C_PushReward');
    change('ben', ({ items }) => expect(items[PANCAKES]).toBe(1));
    expect(amy.names).toEqual(expect.arrayContaining(['S2C_OrdersHelpNotice', 'S2C_Shipment']));
    expect(ship(amy)?.start_time).toBeGreaterThan(0);
    await amy.ask('C2S_OrdersSeekHelpRecord');
    expect(amy.got('S2C_OrdersSeekHelpRecord')?.record_list).toMatchObject([
      { help_role_name: 'ben', orders_id: LOAD },
    ]);
    // The load is there already.
    await ben.ask('C2S_OrdersHelp', { seq_id: request?.seq_id });
    expect(errorOf(ben)).toBe(203);
  });

  test('goods can be bought only for a load that still lacks them', async () => {
    const amy = await loading();
    await pack(amy, 1);
    const [packed, load] = ship(amy)?.orders_list.map(({ seq_id }) => seq_id) ?? [];
    const ben = await player('ben', { items: {}, gems: 99 });
    befriend();
    const buy = async (client: Client, seq_id = 0) => {
      await client.ask('C2S_BuyGoods', { goods_info: { item_id: PANCAKES, item_count: 3 }, seq_id });
      return errorOf(client);
    };
    expect([await buy(amy, packed), await buy(amy, load), await buy(ben, load)]).toEqual([203, undefined, 203]);
    await amy.ask('C2S_OrdersSeekHelp', { orders_type: 2, cargo_ship_id: 1, index: 2 });
    expect(await buy(ben, load)).toBeUndefined();
    await ben.ask('C2S_OrdersHelp', { seq_id: load });
    expect([errorOf(ben), await buy(ben, load), await buy(amy, load)]).toEqual([undefined, 203, 203]);
  });

  test('a player can ask for help three times a day, and help ten times', async () => {
    const amy = await loading();
    const seek = async (orders_type: number, index: number) => {
      await amy.ask('C2S_OrdersSeekHelp', { orders_type, cargo_ship_id: orders_type - 1, index });
      return errorOf(amy);
    };
    expect([await seek(1, 1), await seek(2, 1), await seek(1, 2), await seek(2, 2)]).toEqual([
      undefined,
      undefined,
      undefined,
      210,
    ]);
    const ben = await player('ben', { items: {} });
    befriend();
    change('ben', ({ helps }) => void Object.assign(helps, { given: 10 }));
    await ben.ask('C2S_GetSeekHelpOrders');
    const [request] = ben.got('S2C_GetSeekHelpOrders')?.seek_help_orders_list ?? [];
    await ben.ask('C2S_OrdersHelp', { seq_id: request?.seq_id });
    expect(errorOf(ben)).toBe(210);
    await wait(ben, DAY);
    expect(amy.got('S2C_Shipment')).toMatchObject({ seek_help_count: 0 });
    expect(ben.got('S2C_OrdersHelp')).toEqual({ seq_id: 0, help_count: 0 });
    await ben.ask('C2S_OrdersHelp', { seq_id: request?.seq_id });
    expect(errorOf(ben)).not.toBe(210);
    expect(await seek(2, 2)).toBeUndefined();
  });

  test('friends among the townspeople bring goods, and sometimes ask for some', async () => {
    const amy = await player('amy', { items: { [PANCAKES]: 99 } });
    const seek = () => amy.ask('C2S_OrdersSeekHelp', { orders_type: 1, index: 1 });
    const state = async () => {
      await amy.ask('C2S_GetOrdersList');
      return board(amy)[0]?.state;
    };
    change('amy', ({ friends }) => void friends.list.push(1001));
    await seek();
    expect(await wait(amy, 10 * 60_000)).toContain('S2C_OrdersHelpNotice');
    expect(await state()).toBe(2);
    await amy.ask('C2S_OrdersSeekHelpRecord');
    expect(amy.got('S2C_OrdersSeekHelpRecord')?.record_list).toMatchObject([{ help_role_name: 'Maple', role_type: 1 }]);

    await amy.ask('C2S_GetSeekHelpOrders');
    const calls = amy.got('S2C_GetSeekHelpOrders')?.seek_help_orders_list ?? [];
    expect(calls).toMatchObject([{ seek_help_name: 'Maple', role_type: 1 }]);
    const [{ seq_id = 0, orders_id = 0 } = {}] = calls;
    change('amy', ({ items }) => void Object.assign(items, { [row('OrdersCfg', orders_id).costId[0] ?? 0]: 99 }));
    await amy.ask('C2S_OrdersHelp', { seq_id });
    expect(amy.got('S2C_OrdersHelp')).toEqual({ seq_id, help_count: 1 });
    expect(amy.names.at(-1)).toBe('S2C_PushReward');
    await amy.ask('C2S_OrdersHelp', { seq_id });
    expect(errorOf(amy)).toBe(203);
  });
});

describe('help for a player who is away', () => {
  /** Amy asks for help two hours before midnight, and leaves. Ben may be her friend. */
  async function asks(orders_type: number, ...friends: number[]): Promise<void> {
    const now = machine.time.now();
    machine.servers.game.world.shift += nextDay(now) - now - 2 * HOUR;
    const amy = await player('amy', { level: 7, items: {} });
    change('amy', (role) => void role.friends.list.push(...friends));
    change('amy', ({ orders: [order], ships: [ship] }) => {
      Object.assign(order as OrdersInfo, { orders_id: 10041 });
      Object.assign(ship?.orders_list[0] as OrdersInfo, { orders_id: 20041 });
    });
    await amy.ask('C2S_OrdersSeekHelp', { orders_type, cargo_ship_id: orders_type - 1, index: 1 });
    expect(errorOf(amy)).toBeUndefined();
    amy.leave();
  }

  /** Amy comes back, is told who has helped, and finds her first order or load filled. Returns the helper's name. */
  async function finds(orders_type: number) {
    const amy = await machine.enter('amy');
    const [order] =
      orders_type === 1 ? board(amy) : (amy.got('S2C_GetShippingOrdersList')?.cargo_ship_list[0]?.orders_list ?? []);
    const news = amy.got('S2C_OrdersHelpNotice');
    expect(news).toEqual({ seq_id: order?.seq_id, index: 1, help_role_name: order?.help_role_name });
    expect(order?.state).toBe(2);
    await amy.ask('C2S_OrdersSeekHelpRecord');
    amy.leave();
    // Once she has looked at who it was, she isn't told again.
    expect((await machine.enter('amy')).names).not.toContain('S2C_OrdersHelpNotice');
    return order?.help_role_name;
  }

  describe.each([
    ['an order', 1],
    ['a load', 2],
  ])('%s that lacks goods in the evening is filled by the morning', (_, type) => {
    test('by a friend who plays at night', async () => {
      const ben = await player('ben', { items: { [PANCAKES]: 3 } });
      await asks(type, MAPLE, ben.id);
      befriend();
      await machine.time.advance(5 * HOUR);
      await ben.ask('C2S_GetSeekHelpOrders');
      const [call] = ben.got('S2C_GetSeekHelpOrders')?.seek_help_orders_list ?? [];
      await ben.ask('C2S_OrdersHelp', { seq_id: call?.seq_id });
      expect(errorOf(ben)).toBeUndefined();
      await machine.time.advance(5 * HOUR);
      expect(await finds(type)).toBe('ben');
    });

    test.each([
      ['a friend in town', [MAPLE], /^Maple$/],
      ['somebody in town, if the player has no friends', [], /./],
    ])('by %s', async (_, friends, name) => {
      await asks(type, ...friends);
      await machine.time.advance(10 * HOUR);
      expect(await finds(type)).toMatch(name);
    });

    test('a request that the town has filled is no longer listed, even while its owner is away', async () => {
      await asks(type);
      const ben = await player('ben', { items: { [PANCAKES]: 3 } });
      befriend();
      await machine.time.advance(10 * HOUR);
      await ben.ask('C2S_GetSeekHelpOrders');
      expect(ben.got('S2C_GetSeekHelpOrders')?.seek_help_orders_list).toEqual([]);
    });
  });
});

describe('bounties', () => {
  /** Amy, with a cook and a runner, and a first task that costs two pancakes. */
  async function ready(pancakes = 2): Promise<Client> {
    const amy = await player('amy', {
      cards: { [SWALLOW]: 10, [PLUM]: 1 },
      items: { [PANCAKES]: pancakes, 402028: 3 },
    });
    await amy.ask('C2S_GetBountyTask');
    const price = [{ type: 2, id: PANCAKES, count: 2 }];
    change('amy', ({ bounties: { tasks } }) => {
      for (const task of tasks) Object.assign(task, { task_type: 1, task_id: 2, cost_list: price });
    });
    return amy;
  }

  const start = async (client: Client, task_index: number, ...cards: number[]) => {
    await client.ask('C2S_BountyTaskStart', {
      task_index,
      card_list: cards.map((card_id) => ({ card_id, hire_stationed: false })),
    });
    return errorOf(client);
  };
  const starts = (client: Client) => client.got('S2C_PushBountyTaskCount')?.task_count_info?.task_count;

  test('a crew is away for a quarter of an hour, and its result is decided once', async () => {
    const amy = await ready();
    expect([await start(amy, 1), await start(amy, 1, PLUM), await start(amy, 1, SWALLOW, 1002)]).toEqual([
      209, 203, 203,
    ]);
    expect(await start(amy, 1, SWALLOW)).toBeUndefined();
    expect(starts(amy)).toBe(3);
    expect(amy.got('S2C_BountyTaskStart')?.task_info).toMatchObject({
      refresh_time: 0,
      stationed_card_list: [{ card_id: SWALLOW }],
    });
    expect(await start(amy, 2, SWALLOW)).toBe(211);
    await machine.time.advance(15 * MINUTE - 2000);
    await amy.ask('C2S_BountyTaskResults', { task_index: 1 });
    expect(errorOf(amy)).toBe(209);
    await machine.time.advance(1000);
    await amy.ask('C2S_BountyTaskResults', { task_index: 1 });
    const result = amy.got('S2C_BountyTaskResults');
    await amy.ask('C2S_BountyTaskResults', { task_index: 1 });
    expect(amy.got('S2C_BountyTaskResults')).toEqual(result);

    await amy.ask('C2S_BountyTaskReceiveReward', { task_index: 1 });
    expect(amy.names.at(-1)).toBe('S2C_PushReward');
    expect(amy.got('S2C_PushReward')?.reward_info?.reward_item).toEqual(result?.task_reward?.reward_item);
    expect(amy.got('S2C_BountyTaskReceiveReward')?.task_info).toMatchObject({ task_index: 1, start_time: 0 });
    change('amy', ({ cards }) => expect(cards.every(({ bounty_task_id }) => !bounty_task_id)).toBe(true));
  });

  test('a start comes back every forty minutes, or with a pot of tea', async () => {
    const amy = await ready();
    await start(amy, 1, SWALLOW);
    expect(await wait(amy, 40 * MINUTE - 1000)).not.toContain('S2C_PushBountyTaskCount');
    await wait(amy, 1000);
    expect(starts(amy)).toBe(4);
    await amy.ask('C2S_UseItem', { item_id: 402028, use_count: 3 });
    expect(starts(amy)).toBe(7);
    expect(await wait(amy, HOUR)).not.toContain('S2C_PushBountyTaskCount');
  });

  test('a task cannot begin without its price or a free start', async () => {
    const amy = await ready(1);
    expect(await start(amy, 1, SWALLOW)).toBe(201);
    change('amy', ({ bounties }) => void Object.assign(bounties.starts, { task_count: 0 }));
    expect(await start(amy, 1, SWALLOW)).toBe(210);
  });

  test('a start is refused if the chosen task has been replaced', async () => {
    const amy = await ready();
    const [task] = amy.got('S2C_GetBountyTask')?.task_info_list ?? [];
    await machine.time.advance(4 * HOUR);
    await amy.ask('C2S_RefreshBountyTask', { task_index: 1 });
    const card_list = [{ card_id: SWALLOW, hire_stationed: false }];
    await amy.ask('C2S_BountyTaskStart', { task_index: 1, card_list, seq_id: task?.seq_id });
    expect(errorOf(amy)).toBe(203);
  });

  test('a task that nobody begins is replaced after four hours', async () => {
    const amy = await ready();
    const seq = async () => {
      await amy.ask('C2S_RefreshBountyTask', { task_index: 1 });
      return amy.got('S2C_RefreshBountyTask')?.task_info?.seq_id;
    };
    const first = await seq();
    await machine.time.advance(2 * HOUR);
    expect(await seq()).toBe(first);
    await machine.time.advance(2 * HOUR - 500);
    expect(await seq()).not.toBe(first);
  });
});
