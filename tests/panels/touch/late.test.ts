// A gesture counts from the time it was made, however late a busy page reports it. Late replies don't move the player.
import { expect, test } from 'vitest';
import { game } from '../../../src/core/game.ts';
import { hearKeys } from '../../../src/engine/browser/keyboard.ts';
import { clock, type List, stage } from '../../../src/engine/index.ts';
import type { ItemRecord } from '../../../src/managers/items/ItemManager.ts';
import type { Building } from '../../../src/map/Building.ts';
import { DOCK } from '../../../src/rules/buildingKinds.ts';
import { BACKPACK } from '../../../src/rules/warehouse.ts';
import { Player } from '../../harness/player.ts';
import { MAPLE, ORDER_BOARD, SMALL_GIFT, STALL, TIMBER } from '../../harness/things.ts';
import { leaveHelp, visit } from '../../harness/visit.ts';
import { enrich, visits } from '../../looks/visits.ts';
import { choose, tabs } from '../social/people.ts';

const openGift = (player: Player) =>
  player.openOver('Dialog', 3, { data: game.ItemManager.getItem(SMALL_GIFT) as ItemRecord }, () => {});

test('keys that a busy page reports late all count', async () => {
  const player = await Player.blind();
  let press = (_event: object): void => {};
  hearKeys({ addEventListener: (_: string, hear: typeof press) => (press = hear) } as never);
  const { curIndex } = game.PanelManager.curCtrl ?? { curIndex: 0 };
  for (const ago of [600, 400, 200])
    press({ key: 'ArrowRight', timeStamp: performance.now() - ago, preventDefault() {} });
  await player.wait(500);
  expect((game.PanelManager.curCtrl?.curIndex ?? 0) - curIndex).toBe(3);
});

test.each([
  ['Friend', undefined, [0, 0], 'Gifts for everybody'],
  ['Friend', undefined, [1, 0], 'Find a player'],
  ['Friend', undefined, [2], 'My friends'],
  ['Rank', [102, 103], [0], 'Sugar Painters'],
  ['Chat', undefined, [2], 'Town'],
  ['OrderHelp', undefined, [0], 'Who has helped you'],
  ['MainUI', undefined, [6, 0], 'Warehouse'],
  ['ActivityList', { type: 0 }, [5], 'Privilege cards'],
  ['ActiveEnterance', [], [3], 'Bounties,Trips left: 4 of 5'],
  ['School', [101], [0, 1], 'First makers'],
  ['School', [101], [0, 2], 'How to play'],
  ['SelectGame', [101], [1], 'Arrow'],
  ['HonorRank', undefined, [0, 0], 'Praise them,6 left today'],
  ['ActivityLottery', undefined, [0, 3], 'Festival Street,always open'],
  ['Shop', undefined, [1], "Builder's Yard"],
  ['Mail', undefined, [0, 0], '20 Gems,1 Festival Token,1 Refresh Ticket,Double tap to collect all'],
] as const)('by ear, a late reply on %s %s %j leaves the focus on %s', async (panel, args, ways, next) => {
  const player = await Player.blind({ level: 12 });
  await player.change(({ role }) => void role.friends.list.push(MAPLE));
  await visit(player, panel, args as never);
  player.servers.line.delay = 900;
  await player.wait(2000);
  for (const steps of ways) await choose(player, steps);
  await player.swipe('right');
  await player.wait(5000);
  expect(player.heard().split('\n').at(-1)).toBe(next);
});

test.each([
  ['Mail', [0, 0, 1], 'right'],
  ['CardInfo', [0, 2, 0], 'up'],
  ['CycleTask', [2], 'right'],
  ['Synthesis', [0, 0], 'right'],
  ['Recharge', [0], 'up'],
] as const)('by ear, a late reply on %s %j does not move the focus', async (panel, ways, on) => {
  const player = await Player.blind({ level: 30, coins: 1_000_000 });
  await enrich(player);
  await visits[panel](player);
  for (const [i, place] of ways.entries()) {
    game.PanelManager.curCtrl?.selectButton(place);
    await player.learnPrice();
    if (i + 1 === ways.length) player.servers.line.delay = 1500;
    await player.doubleTap();
  }
  await player.swipe(on);
  const place = () => [
    player.panel,
    game.PanelManager.curCtrl?.curLevel,
    game.PanelManager.curCtrl?.choice.split(',')[0],
  ];
  const before = place();
  await player.wait(5000);
  if (player.panel === 'RewardDialog') await player.doubleTap();
  expect(place()).toEqual(before);
});

test('by ear, impatient double taps do not ask a question again that the player has just answered', async () => {
  const player = await Player.blind({ items: { [TIMBER]: 9 } });
  const sell = () => game.SenderService.C2S_SellItem({ item_id: TIMBER, count: 1 });
  player.servers.line.delay = 1000;
  await player.openOver('Dialog', 1, ['Sell', 'Really?'], sell);
  await player.wait(3000);
  await player.fingers.doubleTap();
  player.heard();
  player.fingers.speed = 1.5;
  for (const _ of [1, 2]) await player.fingers.doubleTap();
  expect([player.panel, player.heard()]).toEqual(['MainUI', 'One moment']);
  await player.wait(4000);
  expect(player.heard()).toMatch(/^You received,10 Coins/);
});

test('by ear, a quick player sells one after the other on a slow connection', async () => {
  const player = await Player.blind({ items: { [TIMBER]: 9 } });
  await player.goTo('Backpack', BACKPACK);
  await player.doubleTap();
  player.servers.line.delay = 500;
  player.fingers.speed = 1.5;
  for (const _ of [1, 2, 3]) {
    await player.fingers.doubleTap();
    await player.fingers.swipe('right');
    await player.time.advance(500);
    await player.fingers.doubleTap();
  }
  await player.wait(2000);
  expect(player.servers.game.world.role('pat', 1)?.items[TIMBER]).toBe(6);
});

test.each(['sighted', 'blind'] as const)('a sale that the last one delays sounds refused (%s)', async (kind) => {
  const player = await Player[kind]({ items: { [TIMBER]: 9 } });
  const sell = () => game.SenderService.C2S_SellItem({ item_id: TIMBER, count: 1 });
  const sounds = [];
  player.servers.line.delay = 2000;
  for (const _ of [1, 2]) {
    const timber = game.ItemManager.getItem(TIMBER) as ItemRecord;
    game.PanelManager.curCtrl?.openOver('Dialog', [2, [timber], sell]);
    await player.time.advance(1000);
    if (kind === 'blind') await player.fingers.swipe('right');
    player.played();
    if (kind === 'blind') await player.fingers.doubleTap();
    else await player.fingers.tap(player.node('ItemBox.SellButton'));
    sounds.push(player.played());
  }
  expect(sounds).toEqual([
    ['close', 'sell'],
    ['close', 'refuse'],
  ]);
});

test('by ear, a late reply opens nothing once the player is back on the main screen', async () => {
  const player = await Player.blind({ level: 12 });
  await visit(player, 'ActivityList', { type: 0 });
  player.servers.line.delay = 900;
  await choose(player, 5);
  await player.swipe('up');
  await player.wait(5000);
  expect(player.panel).toBe('MainUI');
});

test('by sight, two taps that are reported together count as two', async () => {
  const player = await Player.sighted();
  await openGift(player);
  await player.wait(1200);
  const add = player.node('UseBox.Number.AddButton');
  const { x, y } = add.toStage(add.width / 2, add.height / 2);
  for (const ago of [900, 400]) {
    stage.touch('down', 1, x, y, clock.now - ago);
    stage.touch('up', 1, x, y, clock.now - ago + 60);
  }
  await player.wait(500);
  expect(player.texts()).toContain('3/100');
});

test('a slow drag that is reported all at once scrolls a list no further than the finger went', async () => {
  const player = await Player.sighted();
  await player.openOver('Setting');
  await player.tap('Setting.Area.City.CityBtn');
  await player.wait(1000);
  const list = player.node<List>('Choose.List_1');
  const { x, y } = list.toStage(list.width / 2, list.height * 0.8);
  const start = clock.now - 600;
  stage.touch('down', 1, x, y, start);
  for (let i = 1; i <= 8; i++) stage.touch('move', 1, x, y - 30 * i, start + 60 * i);
  stage.touch('up', 1, x, y - 240, start + 560);
  await player.wait(3000);
  expect(list.scrollY).toBeLessThan(300);
});

test.each([15, 25])('a palm that shifts by %i units does not count as a second finger', async (shift) => {
  const player = await Player.blind();
  await openGift(player);
  await player.doubleTap();
  player.heard();
  stage.touch('down', 1, 200, 800);
  for (let i = 1; i <= 6; i++) {
    await player.wait(20);
    if (i === 2) stage.touch('down', 9, 600, 1400);
    if (i === 3) stage.touch('move', 9, 600, 1400 + shift);
    stage.touch('move', 1, 200 + 45 * i, 800);
    if (i === 5) stage.touch('up', 9, 600, 1400 + shift);
  }
  stage.touch('up', 1, 470, 800);
  await player.wait(900);
  expect(player.heard()).toBe('2');
});

test('a touch made before a panel opened has no effect on it', async () => {
  const player = await Player.blind();
  const before = clock.now;
  await player.wait(500);
  await player.openOver('Setting');
  for (const time of [before, before + 150]) {
    stage.touch('down', 1, 360, 780, time);
    stage.touch('up', 1, 360, 780, time + 50);
  }
  await player.wait(1000);
  expect([player.panel, game.PanelManager.curCtrl?.curLevel]).toEqual(['Setting', 1]);
});

test.each([
  ['Role', undefined, 'RoleInfo.DecorationBtn', 'RoleInfo.LevelRewardBtn', 'Level gifts'],
  ['School', [101], 'Main.Function.FirstBtn', 'Main.Function.StudyBtn', 'Lessons'],
  ['Backpack', 101, 'Currency.Image_2.RechargeBtn', 'List_1.1.Button_List_1', 'Backpack'],
  ['Friend', undefined, 'Main.MyFriend.List_2.0.Button_List_2_Head', tabs.newcomers, 'New friends'],
  ['Rank', [102, 103], 'Rank.First.DetailBtn_1', 'List_1.1.Button_List_1', 'Ranks'],
  ['Shop', undefined, 'Currency.Image_2.RechargeBtn', 'List_1.3.Button_List_1', 'Exchange'],
] as const)('by sight, a late reply on %s %s closes nothing opened since', async (panel, args, asks, opens, title) => {
  const player = await Player.sighted({ level: 12 });
  await player.change(({ role }) => void role.friends.list.push(MAPLE));
  await visit(player, panel, args as never);
  await player.wait(1000);
  player.servers.line.delay = 900;
  await player.tap(asks);
  await player.tap(opens);
  await player.wait(3000);
  expect([player.panel, player.texts()]).toEqual([panel, expect.arrayContaining([title])]);
});

test('by sight, a late reply does not replace a question with the shop', async () => {
  const player = await Player.sighted({ level: 12 });
  player.servers.line.delay = 900;
  await player.tap('BottomUI.Bg.List_1.4.Button_List_1');
  await player.tap('BottomUI.ButtonBox.List_2.4.Button_List_2');
  await player.tap('BottomUI.ButtonBox.List_2.7.Button_List_2');
  await player.tap('Setting.Area.Ways.LogoutBtn');
  await player.wait(3000);
  expect(player.panel).toBe('Dialog');
});

test('by sight, a tab shows its own page, even if something else was tapped before the reply', async () => {
  const player = await Player.sighted({ level: 12 });
  await player.change(({ role }) => void role.friends.list.push(MAPLE));
  await visit(player, 'Friend');
  await player.wait(1000);
  player.servers.line.delay = 900;
  await player.tap('List_1.2.Button_List_1');
  await player.tap('Main.MyFriend.List_2.0.Button_List_2_Send');
  await player.wait(4000);
  expect(player.texts('Main').at(-2)).toBe('You have');
});

test('by sight, a late reply still opens its panel if something else was refused meanwhile', async () => {
  const player = await Player.sighted({ level: 4 });
  await visit(player, 'ActiveEnterance', []);
  await player.wait(1000);
  player.servers.line.delay = 900;
  await player.tap('Box.List.1.ClickArea');
  await player.tap('Box.List.3.ClickArea');
  expect(player.toasts()).toHaveLength(1);
  await player.wait(3000);
  expect(player.panel).toBe('BigEvent');
});

test.each(['sighted', 'blind'] as const)(
  'whoever waits in vain for a screen is told, and can try again (%s)',
  async (kind) => {
    const player = await Player[kind]({ level: 30 });
    await visit(player, 'ActiveEnterance', []);
    await player.wait(1000);
    const bounties = 0;
    const ask = () => (kind === 'blind' ? choose(player, bounties) : player.tap(`Box.List.${bounties}.ClickArea`));
    const release = player.servers.game.hold('S2C_GetBountyTask');
    player.servers.line.delay = 300;
    await ask();
    player.heard();
    await player.wait(7000);
    const told = kind === 'blind' ? player.heard() : player.toasts().join();
    const words = `${kind === 'blind' ? 'One moment\n' : ''}This is not possible right now.`;
    expect([told, player.panel]).toEqual([words, 'ActiveEnterance']);
    player.servers.line.delay = 0;
    release();
    await ask();
    await leaveHelp(player);
    expect(player.panel).toBe('BountyOrder');
  },
);

const more = 'BottomUI.Bg.List_1.4.Button_List_1';
const shop = 'BottomUI.ButtonBox.List_2.4.Button_List_2';

/** Taps a button, or the building of this kind. */
async function press(player: Player, place: string | number): Promise<void> {
  if (typeof place === 'string') return player.tap(place);
  game.BuildingManager.setViewPortByBuildingId(place);
  const { sprite } = game.BuildingManager.getBuildingDataById(place) as Building;
  return player.fingers.longPress(50, sprite.toStage(0, -80));
}

test.each([
  ['the dock after the shop', [more, shop, DOCK], 'ShipOrder'],
  ['the stall after the order board', [ORDER_BOARD, STALL], 'Stall'],
  ['the order board after the dock', [DOCK, ORDER_BOARD], 'GoodsOrder'],
] as const)('by sight, the last place tapped opens, not the first reply: %s', async (_, places, panel) => {
  const player = await Player.sighted({ level: 30 });
  player.servers.line.delay = 900;
  for (const place of places) await press(player, place);
  await player.wait(3000);
  await leaveHelp(player);
  expect(player.panel).toBe(panel);
});

test.each(['sighted', 'blind'] as const)('the second of two players chosen in a row is shown (%s)', async (kind) => {
  const player = await Player[kind]({ level: 12 });
  await visit(player, 'Rank', [102, 103]);
  await player.wait(1000);
  if (kind === 'blind') await player.doubleTap();
  player.servers.line.delay = 900;
  for (const place of ['First.DetailBtn_1', 'Second.DetailBtn_2']) {
    if (kind === 'sighted') await player.tap(`Rank.${place}`);
    else if (place.startsWith('Second')) await player.swipe('right');
    if (kind === 'blind') await player.doubleTap();
  }
  await player.wait(5000);
  const second = game.RankManager.getRankInfo(102)?.rankList[1]?.name;
  expect([player.panel, player.texts()]).toEqual(['FriendInfo', expect.arrayContaining([second])]);
});
