import { expect, test } from 'vitest';
import { tellSurely } from '../../../server/features/winnings.ts';
import { bringHelp } from '../../../server/rules/helpCalls.ts';
import type { Turn } from '../../../server/turn/turn.ts';
import { game } from '../../../src/core/game.ts';
import { type Slider, tweens } from '../../../src/engine/index.ts';
import { OrderState } from '../../../src/rules/orders.ts';
import { asReward } from '../../../src/rules/rewards.ts';
import { item } from '../../../src/rules/things.ts';
import { expectConsole } from '../../harness/console.ts';
import { toMidnight } from '../../harness/midnight.ts';
import { Player } from '../../harness/player.ts';
import { PANCAKES, SAND, TIMBER } from '../../harness/things.ts';
import { swipeTo } from '../main/town.ts';
import { seqIds, toDock } from './board.ts';
import '../../harness/exact.ts';

/** Loads of three and of six pancakes, and one that is already packed. */
const three = { orders_id: 20041 };
const six = { orders_id: 20042 };
const aboard = { ...three, state: OrderState.Packed };
const helped = { ...three, state: OrderState.Helped };
const asked = { ...three, state: OrderState.Asked };

const VOYAGE = 3600;
const BACK = -1;

/** When a ship must have left to be back in this many seconds. */
const backIn = (seconds: number) => Math.round(game.ServerTimeManager.serverTime / 1000) - VOYAGE + seconds;

const stock = (id: number) => game.ItemManager.getItem(id)?.count ?? 0;

async function swipes(player: Player, ways: string): Promise<void> {
  for (const way of ways) await player.swipe(way === '>' ? 'right' : 'left');
}

test('by ear: packing leads from load to load, and the ship sets sail with the last one', async () => {
  const player = await Player.blind({ level: 7, items: { [PANCAKES]: 9 } });
  await toDock(player, { loads: [three, six, helped, aboard] });
  const ship = 'Morning Heron,waiting for cargo, double tap to pack,4 of 4 voyages left today，a box can be packed';
  expect(player.heard()).toBe('How to play,Swipe left or right to select,Swipe up to go back');
  await swipes(player, '>>>>');
  expect(player.heard()).toBe(
    `${ship}\n` +
      'Not your ship yet,Reach player level 15 first\nNot your ship yet,Reach player level 51 first\n' +
      'With luck: River Shell,Fine quality,Smooth Pebble,Rare quality,Amber Bead,Epic quality,' +
      'Old Compass,Legendary quality,Message Bottle,Mythic quality',
  );
  await swipes(player, '<<<');
  await player.doubleTap();
  expect(player.heard()).toMatch(
    /\nBox 1,3 Pancakes,not packed,you have it all,When all are packed, the ship sets sail,double tap to pack/,
  );
  await swipes(player, '>>');
  expect(player.heard()).toBe('Box 2,6 Pancakes,not packed,you have it all\nBox 3,3 Pancakes,Somebody has helped');
  player.played();
  await player.doubleTap();
  expect(player.played()).toContain('refuse');
  await swipes(player, '<');
  await player.doubleTap();
  player.heard();
  await player.doubleTap();
  // The next load that can be packed follows.
  expect(player.heard()).toMatch(/^Packed,1 still to pack,Box 1,3 Pancakes,not packed,you have it all,/);
  await player.doubleTap();
  player.heard();
  player.played();
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Morning Heron,on its way,back in \d+ .*,double tap to speed it up,3 of 4 voyages/);
  expect([player.played(), stock(PANCAKES)]).toEqual([['activate', 'ship'], 0]);
});

test('by sight: only loads that are still missing open, and a ship without voyages says so', async () => {
  const player = await Player.sighted({ level: 15, items: { [PANCAKES]: 3 } });
  await toDock(player, { loads: [three, six, helped, aboard] }, { shipping_num: 4 });
  const load = (place: number) => `Order.List_1.0.Owned.Order_${place}`;
  expect([1, 2, 3, 4].map((place) => player.texts(load(place)))).toEqual([['3'], ['6'], [], []]);
  expect([1, 2, 3, 4].map((place) => player.node(`${load(place)}.State`).visible)).toEqual([false, false, true, false]);
  await player.tap(`${load(3)}.OrderBtn`);
  expect(player.texts('Packing')).toEqual([]);
  await player.tap(`${load(2)}.OrderBtn`);
  expect(player.texts('Packing').join()).toMatch(/Pancakes,.*>3<\/font>\/6/);
  await player.tap('Packing.CloseButton');
  await player.tap('Order.List_1.1.ShipBtn');
  expect(player.toasts()).toContain('This ship has no voyages left today');
});

test('by sight: the ship sails off with her last load, and then shows when she is back', async () => {
  const player = await Player.sighted({ level: 7, items: { [PANCAKES]: 9 } });
  await toDock(player, { loads: [three, aboard, aboard, aboard] });
  const ship = player.node('Order.List_1.0.Ship');
  const { x } = ship.position;
  await player.tap('Order.List_1.0.Owned.Order_1.OrderBtn');
  await player.tap('Packing.PackBtn');
  expect(tweens.moves(ship)).toBe(true);
  await player.wait(1800);
  expect([tweens.moves(ship), ship.position.x, ship.alpha]).toEqual([false, x, 1]);
  expect(player.texts('Order.List_1.0')).toContain('Back in');
});

test('by ear: after buying missing goods, the player is back at the same load and can pack it', async () => {
  const player = await Player.blind({ level: 7, gems: 99, items: {} });
  await toDock(player, { loads: [aboard, three] });
  await swipes(player, '>');
  // The ship opens at the load that is missing.
  await player.doubleTap();
  await player.doubleTap();
  await player.doubleTap();
  expect(player.panel).toBe('CostDialog');
  await player.learnPrice();
  player.heard();
  await player.doubleTap();
  await player.wait(500);
  expect([player.panel, stock(PANCAKES), player.texts('Packing').join()]).toEqual([
    'ShipOrder',
    3,
    expect.stringMatching(/Pancakes,.*>3<\/font>\/3/),
  ]);
  expect(player.heard()).toMatch(/Pack$/);
  const seq_id = seqIds(player).loads[1];
  await player.doubleTap();
  expect(player.asked('C2S_Shipment')).toEqual({ cargo_ship_id: 1, orders_index: 2, seq_id });
  expect(stock(PANCAKES)).toBe(0);
});

test('by ear: a load stays open if the connection was lost while packing it', async () => {
  expectConsole('Send attempt while disconnected');
  const player = await Player.blind({ level: 7, items: { [PANCAKES]: 3 } });
  await toDock(player, { loads: [three] });
  await swipes(player, '>');
  await player.doubleTap();
  await player.doubleTap();
  player.heard();
  game.WebSocketManager.tempClose();
  game.PanelManager.curCtrl?.onClick({ name: 'PackBtn' });
  await player.wait(6000);
  expect(player.heard()).toMatch(/^The connection is lost.*\nConnected again.*\nPack$/);
});

test.each([
  [5, 4, 3],
  [100, 600, 100],
])('with %i bags of sand and %i seconds left, at most %i can be spent', async (bags, seconds, most) => {
  const player = await Player.sighted({ level: 7, items: { [SAND]: bags } });
  await toDock(player, { start_time: backIn(seconds) });
  await player.wait(seconds === 4 ? 500 : 0);
  await player.tap('Order.List_1.0.Time.SpeedUpBtn');
  expect(player.node<Slider>('SpeedUp.Number.TimeSlider').max).toBe(most);
});

test('by ear: swipes change how much sand speeds up a ship', async () => {
  const player = await Player.blind({ level: 7, items: { [SAND]: 30 } });
  await toDock(player, { start_time: backIn(600) });
  await swipes(player, '>');
  await player.doubleTap();
  player.heard();
  await player.swipe('right');
  await player.swipe('left');
  await player.swipe('left', 2);
  expect(player.heard()).toMatch(/^Maximum value reached\n29 .*\n19 /);
  await player.learnPrice();
  await player.doubleTap();
  expect(player.asked('C2S_CargoShipSpeedup')).toMatchObject({ cargo_ship_id: 1, count: 19 });
  expect([stock(SAND), player.heard()]).toEqual([11, expect.stringMatching(/19 /)]);
  await swipes(player, '<>');
  expect(player.heard()).toMatch(/,back in 9 minutes 3\d seconds,/);
});

test('by ear: the sand spent is announced at once, cutting off the question, and then the ship is read', async () => {
  const player = await Player.blind({ level: 7, items: { [SAND]: 30 } });
  await toDock(player, { start_time: backIn(600) });
  await swipes(player, '>');
  await player.doubleTap();
  // The price has been heard by then.
  await player.wait(2500);
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Sped up with/);
  await player.wait(6000);
  expect(player.heard()).toMatch(/^Morning Heron,on its way,back in /);
});

test('by ear: the box for sand closes when the ship returns by herself, and the ship is read', async () => {
  const player = await Player.blind({ level: 7, items: { [SAND]: 30 } });
  await toDock(player, { start_time: backIn(25) });
  await swipes(player, '>');
  await player.doubleTap();
  await player.wait(20_000);
  player.heard();
  await player.wait(10_000);
  expect([player.node('SpeedUp').visible, player.heard()]).toEqual([
    false,
    expect.stringMatching(/^Morning Heron,ready,/),
  ]);
});

test('sand is spent once, however often the player confirms', async () => {
  const player = await Player.sighted({ level: 7, items: { [SAND]: 100 } });
  await toDock(player, { start_time: backIn(600) });
  await player.tap('Order.List_1.0.Time.SpeedUpBtn');
  await player.tap('SpeedUp.Number.MinBtn');
  for (const _ of ['a tap', 'another one']) game.PanelManager.curCtrl?.onClick({ name: 'ConfirmBtn' });
  await player.wait(0);
  expect(stock(SAND)).toBe(99);
});

test('the chosen amount of sand is kept through a reconnection', async () => {
  const player = await Player.sighted({ level: 7, items: { [SAND]: 100 } });
  await toDock(player, { start_time: backIn(600) });
  await player.tap('Order.List_1.0.Time.SpeedUpBtn');
  await player.tap('SpeedUp.Number.MinBtn');
  game.PanelManager.curCtrl?.renew();
  expect([player.node('SpeedUp').visible, player.node<Slider>('SpeedUp.Number.TimeSlider').value]).toEqual([true, 1]);
});

test('without sand, speeding up costs gems, and is refused in the last seconds', async () => {
  const player = await Player.blind({ level: 7, gems: 2, items: {} });
  await toDock(player, { start_time: backIn(182) });
  await swipes(player, '>');
  await player.doubleTap();
  expect(player.panel).toBe('CostDialog');
  expect(player.heard()).toMatch(/2 Gems,Finish now,Morning Heron,/);
  await player.swipe('up');
  await player.wait(180_000);
  player.sent();
  player.heard();
  await player.doubleTap();
  expect([player.panel, player.sent(), player.toasts().length]).toEqual(['ShipOrder', [], 1]);
});

test('a ship that is back pays for all its loads at once', async () => {
  const player = await Player.blind({ level: 7 });
  await toDock(player, { start_time: BACK, loads: [three, three, six, three] });
  // Coins and contribution.
  expect(player.texts('Order.List_1.0.Bg_1')).toEqual(['434', '39']);
  await swipes(player, '>');
  expect(player.heard()).toMatch(/\nMorning Heron,ready,double tap to collect,/);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^You received,434 Coins,/);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Morning Heron,waiting for cargo/);
});

test.each([
  ['a reward waits', { start_time: BACK }],
  ['a box can be packed', { loads: [three] }],
])('by ear, the list of buildings says about the dock: %s', async (words, ship) => {
  const player = await Player.blind({ level: 7 });
  await toDock(player, ship);
  await player.swipe('down');
  for (const _ of ['buildings', 'all of them']) await player.doubleTap();
  await swipeTo(player, `Dock,${words}`);
});

test('the reward of a ship is shown after reconnecting if the connection broke before it arrived', async () => {
  const player = await Player.sighted({ level: 7 });
  await toDock(player, { start_time: BACK, loads: [three, three, six, three] });
  for (const name of ['S2C_GetShippingOrdersList', 'S2C_PushReward'] as const) player.servers.game.hold(name);
  await player.tap('Order.List_1.0.Owned.Button_List_1');
  player.servers.game.close();
  await player.wait(5000);
  expect([player.panel, player.texts('RewardBox')]).toEqual(['RewardDialog', expect.arrayContaining(['434'])]);
});

test('by ear: the late reward of one ship leaves the focus on the boxes of the next', async () => {
  const player = await Player.blind({ level: 16 });
  await toDock(player, { start_time: BACK }, { loads: [three, six] });
  await swipes(player, '>');
  player.servers.line.delay = 1500;
  await player.doubleTap();
  await swipes(player, '>');
  await player.doubleTap();
  await swipes(player, '>');
  await player.wait(3000);
  expect(player.panel).toBe('RewardDialog');
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Box 2,6 Pancakes,/);
});

test.each([
  ['by itself', (player: Player) => player.change((turn) => void tellSurely(turn, item(TIMBER, 1)))],
  [
    'as an answer',
    async (player: Player) =>
      player.servers.game.say('S2C_PushReward', { reward_info: asReward(item(TIMBER, 1)), is_answer: true }),
  ],
])('by ear: a late reward that comes %s is told after the news of the load just packed', async (_, send) => {
  const player = await Player.blind({ level: 7, items: { [PANCAKES]: 9 } });
  await toDock(player, { loads: [three, six, three, three] });
  await swipes(player, '>');
  await player.doubleTap();
  await player.doubleTap();
  await player.learnPrice();
  player.heard();
  await player.doubleTap();
  await send(player);
  await player.wait(5000);
  await player.doubleTap();
  const { character, spoken } = player.devices;
  const [news, reward] = spoken;
  expect(player.heard().split('\n')).toEqual([
    expect.stringMatching(/^Packed,3 still to pack,Box 2,/),
    expect.stringMatching(/^You received,1 Timber,/),
    expect.stringMatching(/^Box 2,/),
  ]);
  expect(((reward?.time ?? 0) - (news?.time ?? 0)) / character).toBeGreaterThan('Packed,3 still to pack'.length);
});

test('a ship that returns while the help is open is announced by a dot, and shows as back afterwards', async () => {
  const player = await Player.sighted({ level: 7 });
  await toDock(player, { start_time: backIn(5) });
  await player.tap('Order.QueryBtn');
  await player.wait(6000);
  expect(player.panel).toBe('GamePlay');
  expect(game.RedPointManager.checkRedPoint(18)).toBe(true);
  await player.tap('GamePlay.BackButton');
  expect(player.texts('Order.List_1.0')).toContain('Back with goods');
});

test('by ear: a double tap unloads a ship that has returned since its entry was read', async () => {
  const player = await Player.blind({ level: 7 });
  await toDock(player, { start_time: backIn(5) });
  await swipes(player, '>');
  await player.wait(6000);
  await player.doubleTap();
  expect(player.heard()).toMatch(/\nYou received,/);
});

test('by ear: the ship in focus announces its return', async () => {
  const player = await Player.blind({ level: 7 });
  await toDock(player, { start_time: backIn(18) });
  await swipes(player, '>');
  player.heard();
  await player.wait(20_000);
  expect(player.heard()).toMatch(/^Morning Heron,ready,/);
});

test('by ear: the return of another ship leaves the open box and the focus alone', async () => {
  const player = await Player.blind({ level: 15 });
  await toDock(player, { loads: [three] }, { start_time: backIn(5) });
  await swipes(player, '>');
  await player.doubleTap();
  await player.doubleTap();
  player.heard();
  await player.wait(6000);
  expect(player.heard()).toBe('');
  expect(player.texts('Order.List_1.1')).toContain('Back with goods');
  await swipes(player, '>');
  expect(player.heard()).toMatch(/^Ask for help/);
});

test('by ear: if midnight replaces the load in the open box, the new one is read', async () => {
  const player = await Player.blind({ level: 7 });
  await toDock(player, { loads: [three] });
  await swipes(player, '>');
  for (let levels = 0; levels < 2; levels++) await player.doubleTap();
  player.heard();
  await toMidnight(player);
  await player.wait(8000);
  expect(player.heard()).toMatch(/^Box 1,/);
});

test('by ear: loads that a friend brings are announced, and the ship sets sail with the last one', async () => {
  const player = await Player.blind({ level: 7 });
  await toDock(player, { loads: [asked, asked, aboard, aboard] });
  await swipes(player, '>');
  await player.doubleTap();
  await player.doubleTap();
  const bring = async (place: number) => {
    await player.wait(20_000);
    player.heard();
    await player.change((turn) => bringHelp(turn, seqIds(player).loads[place] ?? 0, 'Sam'));
    return player.heard();
  };
  expect(await bring(0)).toMatch(/^Sam has brought 3 Pancakes,Box 1,3 Pancakes,Sam has helped,/);
  expect(await bring(1)).toMatch(/^Sam has brought 3 Pancakes,Morning Heron,on its way,/);
});

test('a late reply to a call for help leaves the box open that the player has opened since', async () => {
  const player = await Player.sighted({ level: 7 });
  await toDock(player, { loads: [three, six] });
  player.servers.line.delay = 800;
  const open = (place: number) => player.tap(`Order.List_1.0.Owned.Order_${place}.OrderBtn`);
  await open(1);
  await player.tap('Packing.FindHelpBtn');
  await player.tap('Packing.CloseButton');
  await open(2);
  await player.wait(3000);
  expect(game.OrderManager.getCargoShipList()[0]?.ordersList[0]?.state).toBe(OrderState.Asked);
  expect(player.texts('Packing').join()).toMatch(/Pancakes,.*\/6/);
});

test.each([
  ['collecting the reward of a ship', -VOYAGE, 'Owned.Button_List_1', []],
  ['spending hourglass sand', 2000, 'Time.SpeedUpBtn', ['SpeedUp.ConfirmBtn', 'SpeedUp.CancelBtn']],
])('a late reply to %s leaves the box of another ship open', async (_, left, button, inBox) => {
  const player = await Player.sighted({ level: 60, items: { [SAND]: 500 } });
  await toDock(player, { start_time: left < 0 ? BACK : backIn(left) }, { loads: [three] });
  const before = player.texts('Order.List_1.0').join();
  player.servers.line.delay = 1500;
  await player.tap(`Order.List_1.0.${button}`);
  if (inBox.length) await player.learnPrice();
  for (const next of inBox) await player.tap(next);
  await player.tap('Order.List_1.1.Owned.Order_1.OrderBtn');
  await player.wait(9000);
  expect(player.texts('Order.List_1.0').join()).not.toBe(before);
  expect(player.texts('Packing')).toContain('Pancakes');
});

test("a late reply to packing leaves the box for another ship's hourglass sand open", async () => {
  const player = await Player.sighted({ level: 60, items: { [PANCAKES]: 3, [SAND]: 500 } });
  await toDock(player, { loads: [three, six] }, { start_time: backIn(2000) });
  player.servers.line.delay = 800;
  await player.tap('Order.List_1.0.Owned.Order_1.OrderBtn');
  await player.tap('Packing.PackBtn');
  await player.tap('Packing.CloseButton');
  await player.tap('Order.List_1.1.Time.SpeedUpBtn');
  await player.wait(3000);
  expect([stock(PANCAKES), player.node('SpeedUp').visible]).toEqual([0, true]);
});

test('the ship is seen and heard leaving even if the player closes the box before the reply', async () => {
  const player = await Player.sighted({ level: 7, items: { [PANCAKES]: 3 } });
  await toDock(player, { loads: [three, aboard, aboard, aboard] });
  player.servers.line.delay = 800;
  await player.tap('Order.List_1.0.Owned.Order_1.OrderBtn');
  await player.tap('Packing.PackBtn');
  await player.tap('Packing.CloseButton');
  player.played();
  await player.wait(800);
  expect([player.played(), tweens.moves(player.node('Order.List_1.0.Ship'))]).toEqual([['ship'], true]);
});

test('by ear: a late reply to packing is read, but leaves the focus on the ship the player has moved to', async () => {
  const player = await Player.blind({ level: 60, items: { [PANCAKES]: 9 } });
  await toDock(player, { loads: [three, six] }, { loads: [three] });
  await swipes(player, '>');
  for (let levels = 0; levels < 2; levels++) await player.doubleTap();
  player.servers.line.delay = 900;
  await player.doubleTap();
  for (let levels = 0; levels < 2; levels++) await player.swipe('up');
  player.heard();
  await swipes(player, '>');
  await player.wait(1000);
  expect(await player.heardOut()).toEqual([expect.stringMatching(/^Red Carp,/), 'Packed']);
});

test('by ear: a late reply to spending sand is read after the ship the player has moved to', async () => {
  const player = await Player.blind({ level: 60, items: { [SAND]: 30 } });
  await toDock(player, { start_time: backIn(600) }, { loads: [three] });
  await swipes(player, '>');
  await player.doubleTap();
  await player.learnPrice();
  player.servers.line.delay = 900;
  await player.doubleTap();
  await player.swipe('up');
  player.heard();
  await swipes(player, '>');
  await player.wait(1000);
  expect(await player.heardOut()).toEqual([
    expect.stringMatching(/^Red Carp,/),
    expect.stringMatching(/^Sped up with/),
  ]);
});

test('by ear: a late reply to spending sand announces the return of the ship if it has the focus again', async () => {
  const player = await Player.blind({ level: 60, items: { [SAND]: 600 } });
  await toDock(player, { start_time: backIn(600) });
  await swipes(player, '>');
  await player.doubleTap();
  await player.learnPrice();
  player.servers.line.delay = 900;
  await player.doubleTap();
  await player.swipe('up');
  await player.wait(1000);
  expect((await player.heardOut()).at(-1)).toMatch(/^Morning Heron,ready,/);
});

test('by ear: a late reply to packing still leads to the next load if the player has stayed in the box', async () => {
  const player = await Player.blind({ level: 7, items: { [PANCAKES]: 9 } });
  await toDock(player, { loads: [three, six] });
  await swipes(player, '>');
  for (let levels = 0; levels < 2; levels++) await player.doubleTap();
  player.servers.line.delay = 900;
  await player.doubleTap();
  await swipes(player, '>');
  await player.wait(3000);
  expect(player.heard()).toMatch(/\nPacked,.*,Box 2,6 Pancakes,/);
});

/** A player by ear, with the focus on "Ask for help" for the first load. */
async function atHelp(): Promise<Player> {
  const player = await Player.blind({ level: 7 });
  await toDock(player, { loads: [three, six] });
  await swipes(player, '>');
  for (let levels = 0; levels < 2; levels++) await player.doubleTap();
  await swipes(player, '>');
  player.heard();
  return player;
}

test('by ear: a call for help returns the focus to the load', async () => {
  const player = await atHelp();
  await player.doubleTap();
  expect(await player.heardOut()).toEqual(['The town knows now', expect.stringMatching(/^Box 1,/)]);
});

test('by ear: a late reply to a call for help waits until the entry in focus has been read', async () => {
  const player = await atHelp();
  player.servers.line.delay = 800;
  await player.doubleTap();
  await player.swipe('up');
  await swipes(player, '>');
  await player.wait(1000);
  expect(await player.heardOut()).toEqual([expect.stringMatching(/^Box 2,/), 'The town knows now']);
});

test.each([
  ['if the player has already asked', asked, 0, "You've asked already"],
  ['after three calls in a day', three, 3, 'No calls for help left today'],
])('help for a load is refused %s', async (_, load, calls, said) => {
  const player = await Player.blind({ level: 7 });
  await player.change(({ role }: Turn) => void Object.assign(role.helps, { asked: calls }));
  await toDock(player, { loads: [load] });
  await swipes(player, '>');
  await player.doubleTap();
  await player.doubleTap();
  await swipes(player, '>');
  player.heard();
  player.sent();
  await player.doubleTap();
  expect([player.heard(), player.sent()]).toEqual([said, []]);
});
