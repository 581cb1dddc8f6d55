import { expect, test } from 'vitest';
import { complete, place } from '../../../server/host/place.ts';
import { game } from '../../../src/core/game.ts';
import type { OrdersInfo } from '../../../src/net/proto.gen.ts';
import { OrderState } from '../../../src/rules/orders.ts';
import { GEMS } from '../../../src/rules/things.ts';
import { expectConsole } from '../../harness/console.ts';
import { Player } from '../../harness/player.ts';
import { PANCAKES } from '../../harness/things.ts';
import { toBoard } from './board.ts';

import '../../harness/exact.ts';

const TWO_PANCAKES = 10041;
const NINE_SKEWERS = 10003;

/** Adds a friend who asks for help with these orders. */
function neighbour(player: Player, name: string, ...orders: number[]): void {
  player.servers.game.act(name, place({ ...complete, name }));
  player.servers.game.act(name, ({ role }) => {
    for (const [i, orders_id] of orders.entries())
      Object.assign(role.orders[i] as OrdersInfo, { orders_id, state: OrderState.Asked });
  });
  const id = player.servers.game.world.role(name, 1)?.info.role_id ?? 0;
  player.servers.game.act('pat', ({ role }) => void role.friends.list.push(id));
}

async function toHelp(player: Player): Promise<void> {
  // Marks the help as read, so that it doesn't open.
  game.SenderService.C2S_Role_SetGameIntro({ id: 2039 });
  await player.wait(0);
  await player.openOver('OrderHelp');
}

test('by ear: helping with an order brings its reward, and missing goods can be bought for it', async () => {
  const player = await Player.blind({ items: { [PANCAKES]: 2 }, gems: 200 });
  neighbour(player, 'sam', TWO_PANCAKES, NINE_SKEWERS);
  await toHelp(player);
  await player.wait(2000);
  expect(player.heard()).toMatch(/^Who needs help\nDouble tap to help,10 left today,Swipe left or right/);
  await player.doubleTap();
  expect(player.heard()).toMatch(
    /^sam,friend,Required,2 Pancakes,you have it all,gives,51 Coins,6 .*,Double tap to help/,
  );
  await player.learnPrice();
  await player.doubleTap();
  expect(player.heard()).toMatch(/^You received,51 Coins,/);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^sam,friend,Required,9 Sweet Skewers,/);
  await player.doubleTap();
  expect(player.panel).toBe('CostDialog');
  await player.learnPrice();
  await player.doubleTap();
  await player.wait(500);
  await player.learnPrice();
  await player.doubleTap();
  expect(player.heard()).toMatch(/\nYou received,351 Coins/);
  expect(game.OrderManager.helpCount).toBe(2);
});

test('by ear: advice on an entry is left out if the player swipes on at once', async () => {
  const player = await Player.blind();
  neighbour(player, 'sam', TWO_PANCAKES);
  await toHelp(player);
  await player.swipe('left');
  await player.wait(3000);
  expect(player.heard()).toBe('Who needs help\nHow to play');
});

test('by ear, after ten helps in a day the player is no longer offered to help', async () => {
  const player = await Player.blind();
  await player.change(({ send }) => send('S2C_OrdersHelp', { help_count: 10 }));
  neighbour(player, 'sam', TWO_PANCAKES);
  await toHelp(player);
  await player.wait(2000);
  expect(player.heard()).toMatch(/\nThat's all for today,Swipe left or right/);
});

test('by ear: when a privilege ends after its additional help was used, none is left for the day', async () => {
  const player = await Player.blind();
  await player.change(({ role }) => void Object.assign(role.helps, { given: 12, asked: 5 }));
  await toBoard(player, { orders_id: TWO_PANCAKES });
  await player.swipe('right');
  await player.doubleTap();
  await player.doubleTap();
  await player.swipe('right');
  expect(player.heard()).toMatch(/\nAsk for help,calls for help left today: 0$/);
  await toHelp(player);
  expect(player.texts()).toContain('Times you can help today: 0');
});

test('by ear: if somebody else was faster to help, the player hears so, and then the next call for help', async () => {
  const player = await Player.blind({ items: { [PANCAKES]: 9 } });
  neighbour(player, 'sam', TWO_PANCAKES, TWO_PANCAKES);
  await toHelp(player);
  await player.doubleTap();
  player.servers.game.act('sam', ({ role }) => {
    Object.assign(role.orders[0] as OrdersInfo, { state: OrderState.Helped });
  });
  await player.learnPrice();
  player.heard();
  expectConsole('"error_code":203');
  await player.doubleTap();
  await player.wait(10_000);
  expect(player.heard()).toMatch(/^This is no longer there.*\nsam,friend,Required,2 Pancakes,/);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^You received/);
});

test('by ear: if somebody else has already helped, buying the missing goods costs nothing', async () => {
  const player = await Player.blind({ items: {}, gems: 200 });
  neighbour(player, 'sam', TWO_PANCAKES, NINE_SKEWERS);
  await toHelp(player);
  for (let i = 0; i < 2; i++) await player.doubleTap();
  expect(player.panel).toBe('CostDialog');
  await player.learnPrice();
  player.servers.game.act('sam', ({ role }) => {
    Object.assign(role.orders[0] as OrdersInfo, { state: OrderState.Helped });
  });
  player.heard();
  expectConsole('"error_code":203');
  await player.doubleTap();
  await player.wait(10_000);
  expect(player.heard()).toMatch(
    /^This is no longer there.*\nsam,friend,Required,2 Pancakes,.*\nsam,friend,Required,9 Sweet Skewers,/,
  );
  expect([player.panel, game.ItemManager.getCurrencyCount(GEMS)]).toEqual(['OrderHelp', 200]);
});

test('by ear: a double tap on the empty list reads a call for help that has come since', async () => {
  const player = await Player.blind();
  await toHelp(player);
  neighbour(player, 'sam', TWO_PANCAKES);
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toMatch(/^sam,friend,Required,2 Pancakes,/);
});

test('after helping ten times in a day, the player is refused at once, not offered the missing goods', async () => {
  const player = await Player.sighted({ items: {} });
  neighbour(player, 'sam', TWO_PANCAKES);
  await player.change(({ role, send }) => {
    role.helps.given = 10;
    send('S2C_OrdersHelp', { help_count: 10 });
  });
  await toHelp(player);
  expect(player.texts()).toContain('Times you can help today: 0');
  await player.tap('List_3.0.Button_List_3');
  expect([player.panel, player.toasts()]).toEqual(['OrderHelp', ["That's all for today"]]);
});

/** A record of help that the player received at this hour. */
const came = (help_role_name: string, role_type: number, hour: number, seq_id = hour) => ({
  seq_id,
  help_role_name,
  role_type,
  orders_id: TWO_PANCAKES,
  help_time: new Date(2026, 2, 5, hour).getTime() / 1000,
});

test('received help is shown latest first, but read in the order in which it came', async () => {
  const player = await Player.blind();
  await player.change(
    ({ role }) => void role.helps.received.push(came('<b>Nine', 0, 9), came('Eleven', 1, 11), came('Ten', 2, 10)),
  );
  await toHelp(player);
  await player.swipe('right');
  await player.doubleTap();
  expect(player.texts('List_2').filter((line) => line.includes('brought'))).toEqual([
    'Eleven (Friend) brought 2 × Pancakes',
    'Ten (Neighbour) brought 2 × Pancakes',
    '&lt;b>Nine (Neighbour) brought 2 × Pancakes',
  ]);
  player.heard();
  await player.swipe('right');
  await player.explore('List_2.2');
  expect(player.heard()).toMatch(
    /^Eleven,friend,5 March, 11:00,brought you,2 Pancakes\n(.*\n)*Nine,neighbour,5 March, 09:00,brought you,2 Pancakes$/,
  );
  // `renew` runs at midnight and after a reconnection. The focus stays.
  game.PanelManager.curCtrl?.renew();
  expect(await player.heardOut()).toEqual([]);
  expect([game.PanelManager.curCtrl?.getTTS(), player.texts('List_2').length]).toEqual([
    expect.stringMatching(/^<b>Nine,/),
    6,
  ]);
  await player.explore('List_1.1.Button_List_1');
  expect(player.heard()).toMatch(/\nWho has helped you$/);
});

test('the tab for received help stays open while it is empty, and shows the first help that comes', async () => {
  const player = await Player.sighted();
  neighbour(player, 'sam', TWO_PANCAKES);
  await toHelp(player);
  await player.tap('List_1.1.Button_List_1');
  const empty = player.texts();
  expect(empty).not.toContain('sam');
  for (const place of ['QueryBtn', 'GamePlay.BackButton']) await player.tap(place);
  expect(player.texts()).toEqual(empty);
  await player.change(({ role }) => void role.helps.received.push(came('Ten', 2, 10)));
  game.PanelManager.curCtrl?.renew();
  await player.wait(0);
  expect(player.texts()).toContain('Ten (Neighbour) brought 2 × Pancakes');
});

test('by ear: received help is no longer new once the player has heard it', async () => {
  const player = await Player.blind();
  await player.change(({ role, send }) => {
    const seq_id = role.orders[0]?.seq_id ?? 0;
    role.helps.received.push(came('Ten', 2, 10, seq_id));
    send('S2C_OrdersHelpNotice', { seq_id, index: 1 });
  });
  await toHelp(player);
  await player.swipe('right');
  await player.doubleTap();
  player.heard();
  await player.swipe('up');
  expect(player.heard()).toBe('Who has helped you');
  // The record is still on the screen, and touch exploration finds it.
  await player.explore('List_2.0');
  expect(player.heard()).toMatch(/\nTen,/);
});

test.each([
  ['changes to the other tab', ['List_1.0.Button_List_1']],
  ['opens the help', ['QueryBtn', 'GamePlay.BackButton']],
])('received help is marked as new until the player has seen it and %s', async (_, taps) => {
  const player = await Player.sighted();
  await player.change(({ role, send }) => {
    const [order] = role.orders;
    if (!order) return;
    role.helps.received.push(came('Ten', 2, 10, order.seq_id));
    send('S2C_OrdersHelpNotice', { seq_id: order.seq_id, index: 1 });
  });
  expect(game.RedPointManager.checkRedPoint(19)).toBe(true);
  await toHelp(player);
  const dots = () => [0, 1].map((tab) => !!player.node(`List_1.${tab}`).child('RedPoint')?.visible);
  expect(dots()).toEqual([false, true]);
  await player.tap('BackButton');
  expect(game.RedPointManager.checkRedPoint(19)).toBe(true);
  await player.openOver('OrderHelp');
  await player.tap('List_1.1.Button_List_1');
  expect([...dots(), !!player.node('List_2.0').child('RedPoint')]).toEqual([false, true, true]);
  for (const place of taps) await player.tap(place);
  expect(dots()).toEqual([false, false]);
  expect(game.RedPointManager.checkRedPoint(19)).toBe(false);
});
