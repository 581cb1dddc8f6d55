// A touch acts on what was there when it began. Whatever has replaced that is shown or said first.
import { expect, test } from 'vitest';
import { complete, place } from '../../../server/host/place.ts';
import type { Role } from '../../../server/turn/role.ts';
import { game } from '../../../src/core/game.ts';
import { stage, type TextInput, useRandom } from '../../../src/engine/index.ts';
import { GEMS } from '../../../src/rules/things.ts';
import { expectConsole } from '../../harness/console.ts';
import { other } from '../../harness/others.ts';
import { Player } from '../../harness/player.ts';
import { MEDALS, PANCAKES, PLUM } from '../../harness/things.ts';
import { visit } from '../../harness/visit.ts';
import { openList } from '../minigame/play.ts';
import { toBoard, toBounties } from '../order/board.ts';

const two = { orders_id: 10041 };
const six = { orders_id: 10043 };
const soon = (player: Player) => ({ refresh_time: player.servers.game.world.now + 20 });
const role = (player: Player) => player.servers.game.world.role('pat', 1) as Role;
const focused = () => game.PanelManager.curCtrl?.getTTS() ?? '';

test('by ear, a double tap does not hand over an order that has replaced the one heard', async () => {
  const player = await Player.blind({ level: 9, items: { [PANCAKES]: 90 } });
  await toBoard(player, { ...two, refresh_time: player.servers.game.world.now + 8 }, { orders_id: 10003 });
  await player.swipe('right');
  await player.doubleTap();
  await player.wait(9000);
  player.heard();
  await player.doubleTap();
  expect([player.sent().includes('C2S_OrdersReceiveReward'), player.heard()]).toEqual([false, focused()]);
});

/** What each question is about, the button that opens it, and the one that would act on the new order. */
const questions: readonly (readonly [what: string, open: string, confirm: string])[] = [
  ['handed over', 'Order.Bg_2.Reward.submitBtn', 'TextBox.Confirm'],
  ['bought for', 'Order.Bg_2.Reward.submitBtn', 'Cost.BuyBtn'],
  ['swapped', 'Order.Bg_2.Reward.RefreshBtn', 'Box.SelectCardConfirmBtn'],
];
test.each(questions)('an order that replaces another one during a question is not %s', async (what, open, confirm) => {
  const player = await Player.sighted({
    gems: 100,
    cards: { 1004: 5 },
    items: what === 'bought for' ? {} : { [PANCAKES]: 30 },
  });
  await player.change(({ role }) => {
    role.ordersFinished.day = { 0: 3 };
  });
  await toBoard(player, { ...two, ...soon(player) }, six);
  await player.tap(open);
  await player.wait(25_000);
  const { seq_id } = role(player).orders[0] ?? {};
  await player.tap(confirm);
  expect(player.toasts()).toContain('This is no longer there.');
  const { orders, items, currencies } = role(player);
  expect([orders[0]?.seq_id, items[PANCAKES], currencies[GEMS]]).toEqual([
    seq_id,
    what === 'bought for' ? undefined : 30,
    100,
  ]);
});

test('by ear, a player who pays for an order that is gone hears that, and then the focused entry', async () => {
  const player = await Player.blind({ gems: 100, items: {} });
  await toBoard(player, { ...two, ...soon(player) });
  await player.swipe('right');
  for (let i = 0; i < 3; i++) await player.doubleTap();
  await player.wait(25_000);
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toBe('This is no longer there.');
  await player.wait(5000);
  expect(player.heard()).toBe('All orders');
});

test('a bounty that replaces another one during a question is not swapped', async () => {
  const player = await Player.sighted({ items: {}, cards: { 1004: 3 } });
  await toBounties(player, { task_id: 1, task_type: 1, ...soon(player) });
  await player.tap('OrderPlace.List_Order.0.BtnCheck');
  await player.tap('BountyDetail.GiveUpBtn');
  await player.wait(25_000);
  const came = role(player).bounties.tasks[0]?.seq_id;
  await player.tap('Box.SelectCardConfirmBtn');
  expect(role(player).bounties.tasks[0]?.seq_id).toBe(came);
});

test('the server refuses requests about an order that has been replaced', async () => {
  const player = await Player.sighted({ items: { [PANCAKES]: 30 }, cards: { 1004: 5 } });
  await toBoard(player, two);
  const before = structuredClone(role(player).orders[0]);
  const seen = { index: 1, seq_id: 1 };
  expectConsole('"error_code":203');
  game.SenderService.C2S_OrdersReceiveReward(seen);
  game.SenderService.C2S_RefreshOrders({ ...seen, card_id: 1004 });
  game.SenderService.C2S_OrdersSeekHelp({ ...seen, orders_type: 1 });
  await player.wait(500);
  expect([role(player).orders[0], role(player).items[PANCAKES]]).toEqual([before, 30]);
});

async function tap(player: Player): Promise<void> {
  stage.touch('down', 1, 360, 780);
  await player.wait(40);
  stage.touch('up', 1, 360, 780);
}

test('by ear, a double tap gives no medals for a level that came between its taps', async () => {
  const player = await Player.blind({ cards: { [PLUM]: 1 }, items: { [MEDALS]: 100 } });
  await player.openOver('CardInfo', 0, 0, 0);
  await player.doubleTap();
  await player.swipe('right');
  await player.doubleTap();
  const answer = player.servers.game.hold('S2C_CardUpLevel');
  await player.doubleTap();
  expect(player.asked('C2S_CardUpLevel')?.cost_item_count).toBe(4);
  await tap(player);
  answer();
  await player.wait(100);
  player.heard();
  await tap(player);
  await player.wait(600);
  expect([player.asked('C2S_CardUpLevel')?.cost_item_count, player.heard()]).toEqual([
    4,
    expect.stringMatching(/^Give 11 Training Medals/),
  ]);
});

test('by ear, a reward that arrives between the two taps of a double tap is heard', async () => {
  const player = await Player.blind();
  await tap(player);
  const reward_currency = [{ currency_id: 102, currency_count: 5 }];
  const reward_info = { reward_currency, reward_item: [], reward_sub_attributes: [] };
  player.servers.game.act('pat', ({ send }) => send('S2C_PushReward', { reward_info }));
  await player.wait(120);
  await tap(player);
  await player.wait(600);
  expect([player.panel, player.heard()]).toEqual([
    'RewardDialog',
    expect.stringMatching(/You received,5 Coins[^\n]*$/),
  ]);
});

test('by ear, popping a thought in the bubble game reads out the next one', async () => {
  const player = await Player.blind({ language: 'zh' });
  await player.change(({ role }) => {
    role.currencies[111] = 100;
  });
  await openList(player);
  await player.swipe('right');
  for (let i = 0; i < 3; i++) await player.doubleTap();
  while (!(game.PanelManager.curCtrl as unknown as { isPlaying: boolean }).isPlaying) await player.wait(100);
  await player.wait(1500);
  const rows = game.JsonTool.getExcelData('DistractingGamePool');
  const isGloomy = () =>
    rows.some(
      ({ type, textId }) => type === 2 && game.StringUtil.getString('TextDistractingGame', textId) === focused(),
    );
  for (let i = 0; i < 9 && !isGloomy(); i++) {
    await player.swipe('right');
    await player.wait(1200);
  }
  await player.doubleTap();
  await player.wait(1500);
  expect(player.heard().split('\n').at(-1)).toBe(focused());
});

test('a draft is gone once the player leaves the conversation, and is read out before it is sent', async () => {
  const player = await Player.blind({ level: 12 });
  const bob = await other(player, 'Bob');
  await bob.ask('C2S_Friend_Apply', { targetId: game.RoleManager.getRoleId() });
  game.SenderService.C2S_Friend_Agree({ targetId: bob.id, agree: 1 });
  await visit(player, 'Chat', [103, bob.id]);
  const field = () => player.node<TextInput>('Main.InputBox.InputBg.TextInput');
  field().text = 'My husband has lost his job';
  await player.swipe('down');
  await visit(player, 'Chat');
  expect(field().text).toBe('');
  await player.doubleTap();
  for (let i = 0; i < 4; i++) await player.swipe('right');
  field().text = 'Good day';
  player.heard();
  await player.doubleTap();
  expect([player.heard(), player.asked('C2S_Chat')]).toEqual(['Send,Good day', undefined]);
  await player.doubleTap();
  expect(player.asked('C2S_Chat')).toMatchObject({ message: 'Good day' });
});

test('by ear, in a full town chat, a double tap means the message that was heard', async () => {
  useRandom(() => 0.99);
  const player = await Player.blind({ level: 12 });
  const [bob, eve] = [await other(player, 'Bob'), await other(player, 'Eve')];
  const line = { role_id: 7, role_name: 'Cook', serverId: 1 };
  const message_list = Array.from({ length: 100 }, (_, i) => ({ ...line, message: `line ${i}`, sendTs: 1000 + i }));
  player.servers.game.say('S2C_GetWorldChatMessage', { message_list } as never);
  await player.wait(0);
  await visit(player, 'Chat');
  for (let i = 0; i < 2; i++) await player.doubleTap();
  await bob.ask('C2S_Chat', { chat_type: 101, message: 'one' });
  await player.wait(11_000);
  await player.swipe('right');
  expect(player.heard()).toContain('Bob');
  await eve.ask('C2S_Chat', { chat_type: 101, message: 'two' });
  await player.doubleTap();
  useRandom();
  expect(player.asked('C2S_Role_Detail')).toEqual({ targetId: bob.id });
});

test('by ear, a blocked player is named before a double tap unblocks them', async () => {
  const player = await Player.blind({ level: 12 });
  player.servers.game.act('pat', ({ role }) => void role.friends.blocked.push(1001, 1002, 1003));
  await visit(player, 'Chat', [103]);
  await player.swipe('right');
  await player.doubleTap();
  await player.swipe('right');
  const blocked = () => role(player).friends.blocked.length;
  await player.doubleTap();
  await player.wait(200);
  player.heard();
  await player.doubleTap();
  expect([blocked(), player.heard()]).toEqual([2, focused()]);
  await player.doubleTap();
  player.heard();
  await player.wait(2500);
  expect([blocked(), player.heard()]).toEqual([1, focused()]);
});

test('by sight, a quick second tap does not help the friend whose request has just moved up', async () => {
  const player = await Player.sighted({ items: { [PANCAKES]: 50 }, level: 8 });
  const { game: server, line } = player.servers;
  for (const name of ['sam', 'kim']) {
    server.act(name, place({ ...complete, name }));
    server.act(name, ({ role }) => void Object.assign(role.orders[0] ?? {}, { orders_id: 10041, state: 1 }));
    server.act('pat', ({ role }) => void role.friends.list.push(server.world.role(name, 1)?.info.role_id ?? 0));
  }
  await visit(player, 'OrderHelp');
  await player.wait(800);
  line.delay = 150;
  await player.tap('List_3.0.Button_List_3');
  await player.time.advance(50);
  await player.tap('List_3.0.Button_List_3');
  await player.wait(1500);
  expect(role(player).helps.given).toBe(1);
});
