import { expect, onTestFinished, test } from 'vitest';
import { bringHelp } from '../../../server/rules/helpCalls.ts';
import type { Turn } from '../../../server/turn/turn.ts';
import { game } from '../../../src/core/game.ts';
import { clock } from '../../../src/engine/index.ts';
import type { OrdersInfo } from '../../../src/net/proto.gen.ts';
import { GoodsOrderMethod } from '../../../src/panels/order/GoodsOrderMethod.ts';
import { OrderState } from '../../../src/rules/orders.ts';
import { COINS } from '../../../src/rules/things.ts';
import { toMidnight } from '../../harness/midnight.ts';
import { Player, surroundings } from '../../harness/player.ts';
import { PANCAKES } from '../../harness/things.ts';
import { seqIds, toBoard } from './board.ts';
import '../../harness/exact.ts';

const NOTES = 107008;

/** Orders for two and six pancakes, and for nine savoury skewers, which nobody has. */
const two = { orders_id: 10041 };
const six = { orders_id: 10043 };
const skewers = { orders_id: 10003 };
const none = { orders_id: 0, orders_main_body_id: 0 };
const helped = { ...skewers, state: OrderState.Helped };

const stock = () => game.ItemManager.getItem(PANCAKES)?.count ?? 0;
const left = () => game.OrderManager.getOrderTaskCountInfo().task_count;
const deliveries = (task_count: number) => (turn: Turn) => {
  turn.role.deliveries.task_count = task_count;
};

test.each([
  [59_499, '00:59'],
  [59_500, '01:00'],
  [5_400_000, '90:00'],
])('%i ms are shown as %s', (ms, shown) => expect(GoodsOrderMethod.formatReturnTime(ms)).toBe(shown));

// ---- deliveries ----

test('by ear: each delivery brings its reward and leads on to the next order', async () => {
  const player = await Player.blind({ items: { [PANCAKES]: 8 } });
  await toBoard(player, two, six, skewers);
  expect(player.heard()).toBe('Deliveries left today: 50,plenty for one day,double tap to add more');
  for (let i = 0; i < 4; i++) await player.swipe('right');
  expect(player.heard()).toBe(
    'All orders,2 can be delivered\nOrders of the day: 3,0 delivered, 3 to go, reward 100 Coins\nHow to play\nNeighbours',
  );
  for (let i = 0; i < 3; i++) await player.swipe('left');
  await player.doubleTap();
  expect(player.heard()).toMatch(/\nTeacher Lin,.*,you have it all,Required,2 Pancakes,gives,51 Coins,/);
  await player.swipe('right');
  await player.doubleTap();
  await player.swipe('right');
  expect(player.heard()).toMatch(/^Boatman Ho,.*\nDeliver\nAsk for help,.*: 3$/);
  await player.swipe('left');
  const seq_id = seqIds(player).orders[1];
  await player.doubleTap();
  expect(player.asked('C2S_OrdersReceiveReward')).toEqual({ index: 2, seq_id });
  expect(player.heard()).toMatch(/\nYou received,153 Coins,/);
  expect([stock(), left()]).toEqual([2, 49]);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Teacher Lin,.*,you have it all,/);
  await player.doubleTap();
  await player.doubleTap();
  await player.doubleTap();
  expect(player.heard()).toMatch(/\nAll orders$/);
  await player.swipe('left');
  expect(player.heard()).toBe('Deliveries left today: 48,double tap to add more');
});

test('by ear: a chosen order stays chosen when the connection breaks', async () => {
  const player = await Player.blind({ items: { [PANCAKES]: 8 } });
  await toBoard(player, two, six);
  await player.swipe('right');
  for (let levels = 0; levels < 2; levels++) await player.doubleTap();
  await player.swipe('right');
  expect(player.heard()).toMatch(/\nAsk for help,/);
  player.servers.game.close();
  await player.wait(5000);
  player.heard();
  await player.swipe('left');
  expect(player.heard()).toBe('Deliver');
});

test('by ear: a reward that was lost with the connection is announced after reconnecting, and only once', async () => {
  const player = await Player.blind({ items: { [PANCAKES]: 2 } });
  await toBoard(player, two);
  await player.swipe('right');
  for (let levels = 0; levels < 2; levels++) await player.doubleTap();
  for (const name of ['S2C_GetOrder', 'S2C_PushReward'] as const) player.servers.game.hold(name);
  await player.doubleTap();
  const lose = async () => {
    player.heard();
    player.servers.game.close();
    await player.wait(9000);
    return player.heard();
  };
  expect(await lose()).toMatch(/You received,51 Coins,/);
  await player.doubleTap();
  expect(await lose()).not.toContain('You received');
});

test('by ear: the rewards of two quick deliveries are announced together, and only once', async () => {
  const player = await Player.blind({ items: { [PANCAKES]: 8 } });
  await toBoard(player, two, six);
  await player.swipe('right');
  for (let levels = 0; levels < 2; levels++) await player.doubleTap();
  player.servers.line.delay = 1500;
  await player.doubleTap();
  for (const way of ['up', 'right'] as const) await player.swipe(way);
  for (let levels = 0; levels < 2; levels++) await player.doubleTap();
  await player.wait(12_000);
  expect(player.heard()).toMatch(/\nYou received,204 Coins,/);
  await player.doubleTap();
  await player.wait(3000);
  expect([player.panel, player.heard()]).toEqual(['GoodsOrder', expect.not.stringContaining('You received')]);
});

test('by ear: a reward is announced only once while the game waits for another reply', async () => {
  const player = await Player.blind({ items: { [PANCAKES]: 2 }, gems: 100 });
  await toBoard(player, two);
  player.servers.game.hold('S2C_Role_BuyEnergy');
  game.SenderService.C2S_Role_BuyEnergy();
  await player.wait(500);
  await player.change((turn) => turn.reward([{ kind: 1, id: COINS, count: 51 }]));
  await player.wait(1000);
  expect(player.heard()).toMatch(/You received,51 Coins,[^\n]*$/);
});

test('by ear: the card of an order still shows its time in the short form, which fits', async () => {
  const player = await Player.blind();
  await toBoard(player, two);
  expect(player.texts('Order.List_Order.0')).toEqual([expect.stringMatching(/ 479:\d\d$/)]);
});

test('by sight: the cards show which orders are ready, on their way or locked', async () => {
  const player = await Player.sighted({ items: { [PANCAKES]: 2 } });
  await toBoard(player, none, two, six);
  const shown = (place: number) =>
    ['Logo', 'headIcon'].map((part) => player.node(`Order.List_Order.${place}.${part}`).visible);
  expect([0, 1, 2].map(shown)).toEqual([
    [false, false],
    [true, true],
    [false, true],
  ]);
  expect(player.texts('Order.List_Order.4')).toEqual(['From level 7']);
  expect(player.texts('Order.List_Order.1')).toEqual([expect.stringMatching(/ 479:\d\d$/)]);
  // No order is chosen yet, so the first one is open.
  expect(player.texts('Order.Bg_2')).toContain("Boatman Ho's order");
  await player.tap('Order.List_Order.2.Button_List_Order');
  expect(player.texts('Order.Bg_2.OrderInfo').join(' ')).toMatch(/Pancakes ×6 You have .*>2<\/font>/);
  await player.tap('Order.List_Order.0.Button_List_Order');
  expect(player.texts('Order.Bg_2')).toEqual(['The next order is on its way']);
  // On the next visit, an order is open again.
  await player.tap('Order.BackButton');
  await toBoard(player);
  expect(player.texts('Order.Bg_2')).toContain("Boatman Ho's order");
});

test('by sight: after a delivery, the next ready order opens while the customer says thank you', async () => {
  const player = await Player.sighted({ items: { [PANCAKES]: 8 } });
  await toBoard(player, two, skewers, six);
  await player.tap('Order.Bg_2.Reward.submitBtn');
  expect(player.texts('Thanks')).toEqual(['Thank you!']);
  expect(player.texts('Order.Bg_2.OrderInfo').join(' ')).toMatch(/Pancakes ×6/);
  await player.wait(1000);
  expect(player.texts('Thanks')).toEqual([]);
});

test('quick taps deliver one order each, but never one that has only just opened', async () => {
  const player = await Player.sighted({ items: { [PANCAKES]: 8 } });
  await toBoard(player, two, six);
  // The answer comes a tenth of a second before the next tap.
  player.servers.line.delay = 120;
  const given = [];
  for (let taps = 0; taps < 3; taps++) {
    await player.tap('Order.Bg_2.Reward.submitBtn');
    given.push(stock());
  }
  expect(given).toEqual([6, 6, 0]);
});

test('until the player chooses an order, the buttons act on the first one', async () => {
  const player = await Player.sighted({ items: { [PANCAKES]: 8 } });
  await toBoard(player, none, two, six);
  await player.tap('Order.Bg_2.Reward.FindHelpBtn');
  expect(player.asked('C2S_OrdersSeekHelp')).toEqual({
    index: 2,
    orders_type: 1,
    cargo_ship_id: 0,
    seq_id: seqIds(player).orders[1],
  });
  expect(player.texts('Order.Bg_2.Reward')).toContain('Calls for help left: 2/3');
  await player.tap('Order.Bg_2.Reward.RefreshBtn');
  expect(player.panel).toBe('SelectCard');
  await player.tap('Box.CloseButton');
  const seq_id = seqIds(player).orders[1];
  await player.tap('Order.Bg_2.Reward.submitBtn');
  expect(player.asked('C2S_OrdersReceiveReward')).toEqual({ index: 2, seq_id });
});

test('an order can no longer be delivered once the game has asked for the next one', async () => {
  const player = await Player.sighted({ items: { [PANCAKES]: 8 } });
  const refresh_time = Math.floor(clock.now / 1000) + 10;
  await toBoard(player, { ...two, refresh_time });
  player.servers.line.delay = 400;
  await player.time.advance(1000 * refresh_time - game.ServerTimeManager.serverTime - 300);
  player.sent();
  await player.tap('Order.Bg_2.Reward.submitBtn');
  expect([player.sent(), player.toasts()]).toEqual([[], ['This is no longer there.']]);
});

test('a tap meant for one order does not deliver the one that has just replaced it', async () => {
  const player = await Player.sighted({ items: { [PANCAKES]: 8 } });
  const refresh_time = Math.floor(clock.now / 1000) + 10;
  await toBoard(player, { ...two, refresh_time });
  const [seq_id] = seqIds(player).orders;
  // It comes half a second early.
  await player.time.advance(1000 * refresh_time - game.ServerTimeManager.serverTime - 440);
  expect(game.OrderManager.getOrderList()[0]?.seqId).not.toBe(seq_id);
  player.sent();
  await player.fingers.tap(player.node('Order.Bg_2.Reward.submitBtn'));
  expect([player.panel, player.sent()]).toEqual(['GoodsOrder', []]);
});

test('a new order in an earlier place leaves the one that the player is reading open', async () => {
  const player = await Player.sighted({ items: { [PANCAKES]: 8 } });
  await toBoard(player, { ...none, refresh_time: Math.floor(clock.now / 1000) + 10 }, two);
  await player.wait(12_000);
  expect(game.OrderManager.getOrderList()[0]?.orderTable).toBeDefined();
  expect(player.texts('Order.Bg_2')).toContain("Boatman Ho's order");
});

test('an order that a friend has filled stays open at midnight and after a reconnection', async () => {
  const player = await Player.sighted();
  await toBoard(player, two, six);
  await player.tap('Order.List_Order.0.Button_List_Order');
  await player.change((turn) => {
    const [, order] = turn.role.orders;
    if (order) order.state = OrderState.Asked;
    bringHelp(turn, order?.seq_id ?? 0, 'Sam');
  });
  expect(player.texts('Order.Bg_2')).toContain('Sam brought it');
  game.PanelManager.curCtrl?.renew();
  expect(player.texts('Order.Bg_2')).toContain('Sam brought it');
});

test('while no order is open, the next one to arrive opens', async () => {
  const player = await Player.sighted();
  await toBoard(player, none, { ...none, refresh_time: Math.floor(clock.now / 1000) + 10 }, none, none);
  expect(player.texts('Order.Bg_2')).toEqual(['The next order is on its way']);
  await player.wait(12_000);
  expect(player.texts('Order.Bg_2')).toContain('Deliver');
});

test('a late reply to a call for help leaves the order open that the player has chosen since', async () => {
  const player = await Player.sighted({ items: { [PANCAKES]: 8 } });
  await toBoard(player, six, two);
  player.servers.line.delay = 800;
  await player.tap('Order.Bg_2.Reward.FindHelpBtn');
  await player.tap('Order.List_Order.1.Button_List_Order');
  await player.wait(3000);
  expect(game.OrderManager.getOrderList()[0]?.state).toBe(OrderState.Asked);
  expect(player.texts('Order.Bg_2')).toContain("Boatman Ho's order");
});

test('by ear: a late reply to a call for help is read, but does not move the focus back', async () => {
  const player = await Player.blind({ items: { [PANCAKES]: 8 } });
  await toBoard(player, six, two);
  await player.swipe('right');
  for (let levels = 0; levels < 2; levels++) await player.doubleTap();
  await player.swipe('right');
  player.servers.line.delay = 800;
  await player.doubleTap();
  await player.swipe('up');
  await player.swipe('right');
  player.heard();
  await player.wait(20_000);
  expect(player.heard()).toBe('The town knows now,calls for help left today: 2');
  expect(game.PanelManager.curCtrl?.getTTS()).toMatch(/^Boatman Ho,/);
});

test.each([
  ['reply to a delivery', false],
  ['reply to a delivery, from a server that sends the reward first,', true],
])('by ear: a late %s leaves the focus on the order the player has moved to', async (_, isOther) => {
  surroundings.isOther = isOther;
  onTestFinished(() => {
    surroundings.isOther = false;
  });
  const player = await Player.blind({ items: { [PANCAKES]: 8 } });
  await toBoard(player, two, six, skewers);
  await player.swipe('right');
  for (let levels = 0; levels < 2; levels++) await player.doubleTap();
  player.servers.line.delay = 800;
  await player.doubleTap();
  await player.swipe('up');
  for (const _ of [six, skewers]) await player.swipe('right');
  await player.wait(3000);
  expect(player.panel).toBe('RewardDialog');
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Tailor Bai,/);
});

test.each(['right', 'up'] as const)('by ear: after only a swipe %s, a late delivery still leads on', async (way) => {
  const player = await Player.blind({ items: { [PANCAKES]: 8 } });
  await toBoard(player, two, six);
  await player.swipe('right');
  for (let levels = 0; levels < 2; levels++) await player.doubleTap();
  player.servers.line.delay = 800;
  await player.doubleTap();
  await player.swipe(way);
  await player.wait(3000);
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Boatman Ho,/);
});

test('by ear: a delivery leads to the next ready order, even if a new one takes its place at once', async () => {
  const player = await Player.blind({ items: { [PANCAKES]: 8 } });
  await toBoard(player, two, skewers, six);
  await player.swipe('right');
  for (let levels = 0; levels < 3; levels++) await player.doubleTap();
  expect(player.panel).toBe('RewardDialog');
  await player.change(({ role, now, send }) => {
    const order_info = role.orders[0] as OrdersInfo;
    Object.assign(order_info, skewers, { orders_main_body_id: 1, refresh_time: now + 3600, seq_id: 99 });
    send('S2C_GetOrder', { order_info });
  });
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Tailor Bai,/);
});

test('by ear: coming back from another panel returns to the same entry, though a delivery is still under way', async () => {
  const player = await Player.blind({ items: { [PANCAKES]: 8 } });
  await toBoard(player, two, six);
  await player.swipe('right');
  for (let levels = 0; levels < 2; levels++) await player.doubleTap();
  player.servers.line.delay = 3000;
  await player.doubleTap();
  for (const _ of ['help', 'swap']) await player.swipe('right');
  await player.doubleTap();
  expect(player.panel).toBe('SelectCard');
  player.heard();
  await player.swipe('up');
  expect(player.heard()).toBe('Swap');
});

test('by ear: a late reply with the neighbours does not pull the player back from the orders', async () => {
  const player = await Player.blind();
  await toBoard(player, six);
  player.servers.line.delay = 800;
  await player.swipe('left');
  await player.doubleTap();
  for (let i = 0; i < 2; i++) await player.swipe('right');
  await player.doubleTap();
  await player.wait(3000);
  expect(game.PanelManager.curCtrl?.getTTS()).toMatch(/^Teacher Lin,/);
});

test('with the reward of the day still to collect, a further delivery asks first', async () => {
  const player = await Player.sighted({ items: { [PANCAKES]: 20 } });
  await toBoard(player, two, two, two, two);
  const deliver = async (place: number) => {
    await player.tap(`Order.List_Order.${place}.Button_List_Order`);
    await player.tap('Order.Bg_2.Reward.submitBtn');
  };
  for (const place of [0, 1, 2]) await deliver(place);
  expect(left()).toBe(47);
  expect(game.RedPointManager.checkRedPoint(16)).toBe(true);
  await deliver(3);
  expect([player.panel, left()]).toEqual(['Dialog', 47]);
  await player.tap('TextBox.Confirm');
  expect([player.panel, left()]).toEqual(['GoodsOrder', 46]);
  await player.tap('Order.DailyReward.DailyBtn');
  expect(player.texts('Order.DailyReward.Number').join()).toMatch(/>4<\/font>\/6$/);
  expect(game.RedPointManager.checkRedPoint(16)).toBe(false);
});

test('the orders of the day start again at midnight, even while the help covers the board', async () => {
  const player = await Player.sighted({ items: { [PANCAKES]: 2 } });
  await toBoard(player, two);
  await player.tap('Order.Bg_2.Reward.submitBtn');
  const done = () => player.texts('Order.DailyReward.Number').join();
  expect(done()).toMatch(/>1<\/font>\/3$/);
  await player.tap('Order.QueryBtn');
  await toMidnight(player);
  await player.wait(10_000);
  await player.tap('GamePlay.BackButton');
  expect(done()).toMatch(/>0<\/font>\/3$/);
});

test('by ear: new orders at midnight leave the focus on "Neighbours", and say nothing', async () => {
  const player = await Player.blind();
  await toBoard(player);
  await player.swipe('left');
  player.heard();
  await toMidnight(player);
  await player.wait(8000);
  expect([player.heard(), game.PanelManager.curCtrl?.getTTS()]).toEqual(['', 'Neighbours']);
});

test('by ear: at midnight the focus stays in its place on the board, and the new order there is read', async () => {
  const player = await Player.blind();
  await toBoard(player);
  await player.swipe('right');
  await player.doubleTap();
  player.heard();
  await toMidnight(player);
  await player.wait(15_000);
  expect(player.heard()).toMatch(/^[^,]+,7 hours 59 minutes left,/);
});

test('by ear: at midnight the focus stays on "Hand over" if the order is still there', async () => {
  const player = await Player.blind({ items: { [PANCAKES]: 8 } });
  await toBoard(player, { ...two, refresh_time: Math.floor(clock.now / 1000) + 100 * 3600 });
  await player.swipe('right');
  for (let levels = 0; levels < 2; levels++) await player.doubleTap();
  player.heard();
  await toMidnight(player);
  await player.wait(15_000);
  expect([player.heard(), game.PanelManager.curCtrl?.getTTS()]).toEqual(['', 'Deliver']);
});

test('an order that a friend has filled costs no goods, but still counts as a delivery', async () => {
  const player = await Player.sighted({ items: {} });
  await toBoard(player, helped, helped);
  expect(player.texts('Order.Bg_2')).toContain('Somebody brought it');
  await player.tap('Order.Bg_2.Reward.submitBtn');
  expect(left()).toBe(49);
  await player.change(deliveries(0));
  await toBoard(player);
  await player.tap('Order.List_Order.1.Button_List_Order');
  player.sent();
  await player.tap('Order.Bg_2.Reward.submitBtn');
  expect(player.sent()).toEqual([]);
  expect(player.toasts()).toContain('No deliveries left today');
  const isPale = () => player.node('Order.Bg_2.Reward.submitBtn').gray;
  expect(isPale()).toBe(true);
  await player.change(deliveries(10));
  expect(isPale()).toBe(false);
});

test('by ear: after the last delivery of the day, no order is announced as ready until a note adds deliveries', async () => {
  const player = await Player.blind({ items: { [PANCAKES]: 4, [NOTES]: 1 } });
  await player.change(deliveries(1));
  await toBoard(player, two, two, helped);
  await player.swipe('right');
  for (const _ of ['all orders', 'the order', 'deliver', 'close the reward']) await player.doubleTap();
  expect([left(), player.heard()]).toEqual([0, expect.stringMatching(/\nAll orders$/)]);
  expect(game.OrderManager.hasNews()).toBe(false);
  await player.swipe('left');
  for (const _ of ['the note', 'how many', 'one', 'use it']) await player.doubleTap();
  await player.swipe('right');
  expect([left(), player.heard()]).toEqual([10, expect.stringMatching(/\nAll orders,2 can be delivered$/)]);
});

test('orders that a friend has filled count as ready to hand over', async () => {
  const seeing = await Player.sighted({ items: { [PANCAKES]: 2 } });
  await toBoard(seeing, two, six, helped);
  await seeing.tap('Order.Bg_2.Reward.submitBtn');
  expect(seeing.texts('Order.Bg_2')).toContain('Somebody brought it');
  const player = await Player.blind({ items: {} });
  await toBoard(player, six, six, helped, six);
  await player.swipe('right');
  await player.doubleTap();
  expect(player.heard()).toMatch(/\nAll orders,1 can be delivered\nTailor Bai,somebody has helped,/i);
});

test('by ear: an order says what is missing; one that a friend has filled says who did, and can only be collected', async () => {
  const player = await Player.blind({ items: { [PANCAKES]: 4 } });
  await toBoard(player, six, six);
  await player.swipe('right');
  await player.doubleTap();
  // The first order that can be delivered has the focus.
  for (const _ of [six, six]) await player.swipe('left');
  expect(player.heard()).toMatch(/\nTeacher Lin,7 hours .* left,Required,6 Pancakes,you have only 4,gives,153 Coins,/);
  await player.wait(20_000);
  player.heard();
  await player.change((turn) => {
    const [order] = turn.role.orders;
    if (order) order.state = OrderState.Asked;
    bringHelp(turn, order?.seq_id ?? 0, 'Sam');
  });
  expect(player.heard()).toBe('Sam has brought 6 Pancakes');
  await player.swipe('right');
  await player.swipe('left');
  expect(player.heard()).toMatch(/\nTeacher Lin,Sam has helped,6 Pancakes,gives,153 Coins,/);
  await player.doubleTap();
  await player.swipe('right');
  expect(player.heard()).toBe('Collect\nCollect');
  await player.doubleTap();
  expect([stock(), left()]).toEqual([4, 49]);
});

test('by ear: after a swap, the new order is read and has the focus', async () => {
  const player = await Player.blind({ cards: { 1004: 3 } });
  await toBoard(player, two, two, six);
  await player.swipe('right');
  await player.doubleTap();
  await player.swipe('right');
  await player.doubleTap();
  await player.swipe('left');
  for (const _ of ['asks', 'is hasty']) await player.fingers.doubleTap();
  expect(player.asked('C2S_RefreshOrders')).toBeUndefined();
  player.heard();
  await player.doubleTap();
  expect(player.asked('C2S_RefreshOrders')).toMatchObject({ index: 2 });
  const [, name, wanted] = /\nA new one is here,(.+?),.*Required,(.+?),/.exec(player.heard()) ?? [];
  expect(wanted).not.toContain('Pancakes');
  await player.swipe('right');
  await player.swipe('left');
  expect(player.heard().split('\n')[1]).toContain(`${name},`);
});

test('by ear, a quick player can choose who swaps an order as soon as a name begins', async () => {
  const player = await Player.blind({ cards: { 1004: 3, 1008: 3 } });
  await toBoard(player, two, six);
  await player.swipe('right');
  for (let levels = 0; levels < 2; levels++) await player.doubleTap();
  await player.swipe('left');
  await player.doubleTap();
  await player.swipe('right');
  await player.fingers.doubleTap();
  expect(player.asked('C2S_RefreshOrders')).toMatchObject({ index: 1 });
});

test('by ear: a late swap leaves the focus on the order the player has moved to', async () => {
  const player = await Player.blind({ cards: { 1004: 3 } });
  await toBoard(player, two, six);
  await player.swipe('right');
  for (let levels = 0; levels < 2; levels++) await player.doubleTap();
  await player.swipe('left');
  await player.doubleTap();
  player.servers.line.delay = 1500;
  await player.doubleTap();
  for (const way of ['up', 'right'] as const) await player.swipe(way);
  await player.wait(3000);
  expect((await player.heardOut()).at(-1)).toBe('A new one is here');
  expect(game.PanelManager.curCtrl?.getTTS()).toMatch(/^Boatman Ho,/);
});

test('by ear: a new order elsewhere on the board leaves the focus on "Hand over"', async () => {
  const player = await Player.blind({ items: { [PANCAKES]: 8 } });
  await toBoard(player, two, { ...two, refresh_time: Math.round(game.ServerTimeManager.serverTime / 1000) + 10 });
  await player.swipe('right');
  await player.doubleTap();
  await player.doubleTap();
  await player.wait(12_000);
  expect(player.sent()).toContain('C2S_GetOrder');
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toMatch(/^You received,51 Coins,/);
});

test('by ear: after the offer to buy missing goods, taken or not, the player is back at the order', async () => {
  const player = await Player.blind({ items: { [PANCAKES]: 1 }, gems: 99 });
  await toBoard(player, two);
  await player.swipe('right');
  for (let i = 0; i < 3; i++) await player.doubleTap();
  expect(player.panel).toBe('CostDialog');
  await player.swipe('up');
  expect(player.heard()).toMatch(/\nDeliver,Missing 1 Pancake:[^\n]*$/);
  await player.doubleTap();
  expect(player.heard()).toBe('1 Gem for what is missing,1 Pancake,Double tap to buy');
  await player.learnPrice();
  await player.doubleTap();
  await player.wait(500);
  expect([player.panel, stock()]).toEqual(['GoodsOrder', 2]);
  expect(player.heard()).toMatch(/\nDeliver$/);
  await player.doubleTap();
  expect([stock(), left()]).toEqual([0, 49]);
});

test.each([
  ['the offer to buy missing goods', 0, 'CostDialog', 'Sam', 'Sam'],
  ['the offer to buy missing goods', 0, 'CostDialog', '', 'Somebody'],
  ['the question who swaps the order', 2, 'SelectCard', 'Sam', 'Sam'],
])('by ear: %s closes when a friend brings the goods', async (_, steps, panel, name, spokenName) => {
  const player = await Player.blind({ items: {}, gems: 99 });
  await toBoard(player, { ...six, state: OrderState.Asked });
  await player.swipe('right');
  for (let i = 0; i < 2; i++) await player.doubleTap();
  for (let i = 0; i < steps; i++) await player.swipe('right');
  await player.doubleTap();
  expect(player.panel).toBe(panel);
  await player.learnPrice();
  player.heard();
  await player.change((turn) => void bringHelp(turn, turn.role.orders[0]?.seq_id ?? 0, name));
  await player.wait(3000);
  expect([player.panel, player.heard().split('\n')[0]]).toEqual(['GoodsOrder', `${spokenName} has brought 6 Pancakes`]);
});

test('a second call for help with the same order is refused', async () => {
  const player = await Player.blind();
  await toBoard(player, { ...two, state: OrderState.Asked });
  await player.swipe('right');
  await player.doubleTap();
  await player.doubleTap();
  await player.swipe('right');
  player.heard();
  player.played();
  player.sent();
  await player.doubleTap();
  expect([player.heard(), player.played(), player.sent()]).toEqual(["You've asked already", ['refuse'], []]);
});

test.each([
  [0, 'The next order comes in 7 hours 59 minutes'],
  [4, 'Locked,opens at level 7'],
])('by ear: place %i has no order, says why, and refuses a double tap', async (place, said) => {
  const player = await Player.blind();
  await toBoard(player, none);
  await player.swipe('right');
  await player.doubleTap();
  // The first order that can be delivered has the focus, at place 1.
  for (let i = 0; i < Math.abs(place - 1); i++) await player.swipe(place ? 'right' : 'left');
  player.heard();
  player.played();
  await player.doubleTap();
  expect([player.heard(), player.played()]).toEqual([said, ['refuse']]);
  await player.swipe('up');
  expect(player.heard()).toMatch(/^All orders,/);
});

test('a fourth call for help in a day is refused', async () => {
  const player = await Player.blind();
  await player.change(({ role }) => void Object.assign(role.helps, { asked: 2 }));
  await toBoard(player, two, two);
  await player.swipe('right');
  await player.doubleTap();
  await player.doubleTap();
  await player.swipe('right');
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toBe('The town knows now,calls for help left today: 0');
  await player.swipe('up');
  await player.swipe('right');
  await player.doubleTap();
  await player.swipe('right');
  player.sent();
  player.heard();
  await player.doubleTap();
  expect([player.heard(), player.sent()]).toEqual(['No calls for help left today', []]);
});

test('by ear: a Delivery Note adds ten deliveries for the day', async () => {
  const player = await Player.blind({ items: { [NOTES]: 2 } });
  await toBoard(player);
  player.heard();
  // The double taps choose the note, open its count, accept one, and confirm.
  for (let i = 0; i < 4; i++) await player.doubleTap();
  expect(player.asked('C2S_UseItem')).toEqual({ item_id: NOTES, use_count: 1 });
  expect([left(), player.heard()]).toEqual([60, expect.stringMatching(/\nDeliveries left today: 60,[^\n]*$/)]);
});

test('an order that a friend fills opens and can be collected, while the frame stays on the chosen one', async () => {
  const player = await Player.sighted();
  await toBoard(player, two, two, two, skewers);
  await player.tap('Order.List_Order.1.Button_List_Order');
  await player.change(({ role, send }) => {
    const order = role.orders[3];
    if (!order) return;
    order.state = OrderState.Helped;
    send('S2C_OrdersHelpNotice', { seq_id: order.seq_id, index: 4 });
  });
  expect(player.texts('Order.Bg_2')).toContain('Somebody brought it');
  // An earlier tap would still be meant for the order that was open before.
  await player.wait(300);
  const frames = [0, 1, 2, 3].map((place) => player.node(`Order.List_Order.${place}.Frame`).visible);
  expect(frames).toEqual([false, true, false, false]);
  const seq_id = seqIds(player).orders[3];
  await player.tap('Order.Bg_2.Reward.submitBtn');
  expect(player.asked('C2S_OrdersReceiveReward')).toEqual({ index: 4, seq_id });
});

test('by ear: touch exploration finds the entries of every level', async () => {
  const player = await Player.blind({ level: 22 });
  await toBoard(player, two, six, two, two, two, two, two);
  const options = ['submitBtn', 'FindHelpBtn'].map((name) => `Order.Bg_2.Reward.${name}`);
  await player.explore('Order.DailyReward.DailyBtn', 'Order.List_Order.5.Button_List_Order', ...options);
  expect(player.heard()).toMatch(/\nOrders of the day.*\n(.*\n)*Grandma Su,.*\nDeliver\nAsk for help.*$/);
  // A break of the connection leaves the player there.
  player.servers.game.close();
  await player.wait(3000);
  await player.doubleTap();
  expect(player.asked('C2S_OrdersSeekHelp')).toMatchObject({ index: 6 });
  // From one order to the next, and straight to its button.
  await player.swipe('up');
  await player.swipe('right');
  const button = player.node(options[1]).toStage(90, 40);
  await player.fingers.drag({ ...button, y: button.y - 20 }, button, { hold: 600 });
  await player.doubleTap();
  expect(player.asked('C2S_OrdersSeekHelp')).toMatchObject({ index: 7 });
});

test('a banner announces a visitor, and goes after five seconds', async () => {
  const player = await Player.sighted();
  await toBoard(player);
  await player.change(({ did }) => did('visitor', 3));
  await player.wait(600);
  expect(player.texts('OrderFinish')).toEqual(['A neighbour is here to visit']);
  await player.wait(5000);
  expect(player.texts('OrderFinish')).toEqual([]);
});

// ---- the neighbours ----

const known = (favorCount: number) => (turn: Turn) => {
  turn.role.neighbours = [{ npcId: 3, favorCount, ordersCount: 7, visitTaskCount: 6, receiveReward: [31] }];
};

test('by sight, the page of the neighbours does not cover an order that was chosen before it came', async () => {
  const player = await Player.sighted();
  await toBoard(player);
  player.servers.line.delay = 900;
  await player.tap('Order.NpcPageBtn');
  await player.tap('Order.List_Order.1.Button_List_Order');
  await player.wait(3000);
  expect(player.node('Relationship').visible).toBe(false);
});

test('by sight: neighbours show favour, hearts and rewards, and a tap collects a reward once', async () => {
  const player = await Player.sighted();
  await player.change(known(25));
  await toBoard(player);
  await player.tap('Order.NpcPageBtn');
  const first = 'Relationship.List_1.0.Having';
  expect(player.texts(first)).toEqual(expect.arrayContaining(['25/30', '7', '6']));
  const hearts = [0, 1, 2, 3, 4].map((heart) => player.node(`${first}.List_Heart.${heart}.Red`).visible);
  expect(hearts).toEqual([true, true, false, false, false]);
  const state = (reward: number) =>
    ['Received', 'CanReceive', 'Count'].filter(
      (part) => player.node(`${first}.Item.List_Item.${reward}.${part}`).visible,
    );
  expect([0, 1, 2].map(state)).toEqual([['Received'], ['CanReceive'], ['Count']]);
  await player.tap(`${first}.Item.List_Item.1.Button_List_Item`);
  expect([0, 1, 2].map(state)).toEqual([['Received'], ['Received'], ['Count']]);
  await player.tap(`${first}.Relationship.RelationshipBtn`);
  // `renew` runs at midnight and after a reconnection. The explanation stays open.
  game.PanelManager.curCtrl?.renew();
  expect(player.texts('Dialog')).toContain('Favour');
  await player.tap('Dialog.CloseDialogBtn');
  await player.tap(`${first}.Item.List_Item.1.Button_List_Item`);
  expect(player.panel).toBe('Dialog');
});

test('by ear: a neighbour says favour and rewards, and a double tap collects the reward', async () => {
  const player = await Player.blind();
  await player.change(known(25));
  await toBoard(player);
  player.heard();
  await player.swipe('left');
  await player.doubleTap();
  expect(player.heard()).toBe(
    'Neighbours\n' +
      'Tailor Bai,favour 25,orders 7,visits 6,at favour 20,40 Training Medals,at favour 30,2 Invitations,' +
      'at favour 40,10 Star Pins,at favour 50,50 Gems,double tap to collect',
  );
  await player.doubleTap();
  expect([player.sent().at(-1), player.heard()]).toEqual([
    'C2S_OrdersNpcFavorReward',
    expect.stringMatching(/You received,40 Training Medals/),
  ]);
  // The double taps close the reward, open the list, and repeat its entry.
  for (let i = 0; i < 3; i++) await player.doubleTap();
  expect(player.heard()).toMatch(/(Tailor Bai,favour 25,.*,at favour 50,50 Gems\n?){2}$/);
  await player.swipe('right');
  expect(player.heard()).toBe('Still to meet: 9, fill their orders to get to know them');
  await player.swipe('up');
  expect(player.heard()).toBe('Neighbours');
  await player.swipe('right');
  expect(player.heard()).toMatch(/^Deliveries left today/);
});
