import { expect, test, vi } from 'vitest';
import { game } from '../../../src/core/game.ts';
import type { PanelKey } from '../../../src/core/PanelConfig.ts';
import { bottom, box, left, right } from '../../../src/panels/main/buttons.ts';
import { currency, ENERGY } from '../../../src/rules/things.ts';
import { expectConsole } from '../../harness/console.ts';
import { toMidnight } from '../../harness/midnight.ts';
import { Player } from '../../harness/player.ts';
import { GARDEN, KITCHEN } from '../../harness/things.ts';
import { DAY, HOUR } from '../../harness/time.ts';
import { visit } from '../../harness/visit.ts';
import { toBoard } from '../order/board.ts';
import { building, learnAll, settle, swipeTo } from './town.ts';

/** An offer of "RechargeCfg". */
const LOTUS_CARD = 123;

/** All entries of the current list, beginning with the one after the focus. */
async function entries(player: Player): Promise<string[]> {
  const found: string[] = [];
  player.heard();
  while (found.length < 30) {
    await player.swipe('right');
    const heard = player.heard();
    if (found[0] === heard) break;
    found.push(heard);
  }
  return found;
}

/** Closes all panels, which leads back to the main screen. */
async function goHome(player: Player): Promise<void> {
  game.PanelManager.closeAllPanel();
  await player.wait(300);
  player.sent();
}

// ---- what is heard ----

test('by ear: a new player has twelve entries, and begins at the buildings', async () => {
  const player = await Player.blind({ level: 1, items: {}, task: 1000002 });
  await player.swipe('left');
  await player.swipe('right');
  expect(player.heard()).toBe('Stories\nBuildings,something waits in 2 houses');
  expect(await entries(player)).toEqual([
    'Staff',
    'Friends',
    'Chat',
    'Backpack',
    'Activities',
    'More，new',
    'Switch to playing by sight',
    'Your Profile',
    'Town',
    expect.stringMatching(/^Main task,/),
    'Stories',
    'Buildings,something waits in 2 houses',
  ]);
});

test('by ear: "Buildings" and "More" open further lists, and a swipe up leads back from them', async () => {
  const player = await Player.blind({ level: 6 });
  await player.doubleTap();
  expect(player.heard()).toBe('All buildings，new,Swipe left or right to choose');
  expect(await entries(player)).toEqual(['Build something new，new', 'Open new land', 'All buildings，new']);
  await player.swipe('up');
  expect(player.heard()).toBe('Buildings,something waits in 3 houses');
  await swipeTo(player, 'More');
  await player.doubleTap();
  expect([player.heard(), player.texts('BottomUI.ButtonBox')]).toEqual([
    'Mail，new',
    expect.arrayContaining(['Gift code']),
  ]);
  expect(await entries(player)).toEqual([
    'Warehouse',
    'Workshop',
    'Album',
    'Shop，new',
    'Honours',
    'Ranks',
    'Settings',
    'Gift code',
    'Invite friends',
    'Contact us',
    'Mail，new',
  ]);
  player.heard();
  await player.swipe('up');
  expect([player.heard(), player.texts('BottomUI.ButtonBox')]).toEqual(['More，new', []]);
  // Nothing is above the main screen, so it only repeats the entry in focus.
  await player.swipe('up');
  await player.swipe('down');
  expect([player.panel, player.heard()]).toEqual(['MainUI', 'More，new\nMore，new']);
  player.played();
  await player.swipe('up', 2);
  expect(player.played()).toEqual(['refuse']);
});

test('by ear: the list of buildings always describes their present state', async () => {
  const player = await Player.blind();
  const now = game.ServerTimeManager.serverTime / 1000;
  const product = (produce_seq_id: number, produce_state: number) => ({
    produce_seq_id,
    products_id: 102007,
    produce_time: produce_state === 1 ? now : 1,
    produce_state,
    create_time: 1,
    speed_up_time: 0,
  });
  const line = {
    produce_line_id: 100801,
    queue_count: 2,
    stationed_card_list: [],
    produce_queue: [product(1, 2), product(2, 2), product(3, 1)],
    card_speed_up_percentage: 0,
    yield_percentage: 0,
  };
  await settle(player, [
    building(1, 1049, 16, 30),
    building(2, KITCHEN, 30, 30, { produce_line: [line as never] }),
    building(3, GARDEN, 30, 26, { state: 1, build_time: now - 10 }),
  ]);
  await player.doubleTap();
  await player.doubleTap();
  expect(player.heard()).toContain('Snack Kitchen,score 10,at work,2 ready to collect');
  await player.swipe('right');
  expect(player.heard()).toMatch(/^Kitchen Garden,under construction,\d+ seconds left,double tap to speed it up$/);
  await player.wait(20_000);
  await player.swipe('left');
  await player.swipe('left');
  expect(player.heard()).toMatch(/\nKitchen Garden,the work is done,double tap to cut the ribbon$/);
});

test('by ear: "Buildings" opens at the first double tap, even if its words have just changed', async () => {
  const player = await Player.blind();
  await settle(player, [building(1, KITCHEN, 30, 30)]);
  await player.swipe('left');
  await player.swipe('right');
  expect(player.heard()).toMatch(/\nBuildings$/);
  const building_info = [building(1, KITCHEN, 30, 30, { last_receive_time: 1 })];
  player.servers.game.say('S2C_PushSceneInfo', { building_info, unlock_terrain_id_list: [] });
  await player.doubleTap();
  expect(player.heard()).toMatch(/^All buildings/);
});

test('by ear: the list of buildings also says what the bubbles over them show', async () => {
  const player = await Player.blind();
  vi.spyOn(game.OrderManager, 'hasDeliverableOrder').mockReturnValue(true);
  vi.spyOn(game.CareerManager, 'checkStudyFinish').mockReturnValue(true);
  await player.doubleTap();
  await player.doubleTap();
  const heard = await entries(player);
  expect(heard).toEqual(
    expect.arrayContaining(['Order Board,an order can be delivered', 'School,a study is finished']),
  );
  expect(heard.find((words) => words.startsWith('Town Theatre'))).toMatch(/^Town Theatre,score \d+,.*a reward waits$/);
  vi.mocked(game.OrderManager.hasDeliverableOrder).mockReturnValue(false);
  vi.spyOn(game.OrderManager, 'isHaveNpcAvailableReward').mockReturnValue(true);
  await player.swipe('up');
  await player.doubleTap();
  expect(await entries(player)).toContain('Order Board,a reward waits');
});

// ---- ways from here, and back ----

test('by sight: every button opens its panel, after asking the server where that is needed', async () => {
  const player = await Player.sighted({ level: 12, task: 1000002 });
  await learnAll(player);
  const more = 'BottomUI.ButtonBox.List_2';
  const ways: [path: string, opens: string, asks?: string[]][] = [
    ['LeftUI.RoleBox.Bottom.OpenRoleBtn', 'Role'],
    ['TopUI.Chat.OpenChatBtn', 'Chat', ['C2S_GetWorldChatMessage']],
    ['RightUI.BigIndex', 'BigIndex', ['C2S_GetHotGraph', 'C2S_GetGlobalCurrency']],
    ['RightUI.Currency.Image_2.RechargeBtn', 'Recharge', ['C2S_TongBaoShop_Open', 'C2S_DirectPurchase_Open']],
    ['RightUI.List_5.1.Button_List_5', 'CreateBuilding'],
    ['BottomUI.Bg.List_1.0.Button_List_1', 'CardList'],
    ['BottomUI.Bg.List_1.1.Button_List_1', 'Friend', ['C2S_Friend_GetBlackList', 'C2S_Friend_List']],
    ['BottomUI.Bg.List_1.2.Button_List_1', 'Backpack'],
    ['BottomUI.Bg.List_1.3.Button_List_1', 'ActiveEnterance'],
    ['LeftUI.List_6.0.Button_List_6', 'ActivityList'],
    ['LeftUI.List_6.1.Button_List_6', 'OrderHelp', ['C2S_GetSeekHelpOrders']],
    [`${more}.0.Button_List_2`, 'Mail', ['C2S_GetMailList']],
    [`${more}.1.Button_List_2`, 'Backpack'],
    [`${more}.2.Button_List_2`, 'Synthesis'],
    [`${more}.3.Button_List_2`, 'Album'],
    [`${more}.4.Button_List_2`, 'Shop', ['C2S_OpenMysteriousShop']],
    [`${more}.5.Button_List_2`, 'HonorRank', ['C2S_GetRankFirstInfo']],
    [`${more}.6.Button_List_2`, 'Rank', ['C2S_GetRankList']],
    [`${more}.7.Button_List_2`, 'Setting'],
    [`${more}.8.Button_List_2`, 'CDKInput'],
    [`${more}.9.Button_List_2`, 'ShareCode', ['C2S_GetInviteInfo']],
    [`${more}.10.Button_List_2`, 'ContactOfficial'],
  ];
  for (const [path, opens, asks = []] of ways) {
    if (path.startsWith(more)) await player.tap('BottomUI.Bg.List_1.4.Button_List_1');
    await player.tap(path);
    expect([path, player.panel, player.sent()]).toEqual([path, opens, asks]);
    await goHome(player);
  }
});

test('by sight: the box of "More" stays open under a reward that comes by itself, and closes after a visit', async () => {
  const player = await Player.sighted();
  const names = () => player.texts('BottomUI.ButtonBox');
  await player.tap('BottomUI.Bg.List_1.4.Button_List_1');
  const before = names();
  expect(before).toContain('Settings');
  player.servers.game.say('S2C_PushReward', { note: 1, head_image_list: [201] });
  await player.wait(1000);
  expect(player.panel).toBe('RewardDialog');
  game.PanelManager.closePanelAndOpenParent('RewardDialog');
  expect([player.panel, names()]).toEqual(['MainUI', before]);
  await player.tap('BottomUI.ButtonBox.List_2.7.Button_List_2');
  expect(player.panel).toBe('Setting');
  game.PanelManager.closePanelAndOpenParent('Setting');
  expect([player.panel, names()]).toEqual(['MainUI', []]);
});

test('energy beyond the limit, as after a meal, is shown in full', async () => {
  const player = await Player.sighted({ level: 5 });
  await player.change(({ give }) => give(currency(ENERGY, 60)));
  expect(player.texts('LeftUI.RoleBox.Image_2')).toEqual(['168/108']);
});

test('a fifth button on the left can be pressed like the others, and moves none of them', async () => {
  const player = await Player.sighted({ level: 31 });
  await learnAll(player);
  const places = () => [0, 1, 2, 3].map((i) => player.node(`LeftUI.List_6.${i}`).toStage(0, 0));
  const before = places();
  await player.change(({ role }) => void role.visits.push({ id: 2, plot: true, value: 0, pos: 1, taskType: 0 }));
  const names = [0, 1, 2, 3, 4].map((i) => player.texts(`LeftUI.List_6.${i}`)[0]);
  expect(names).toEqual(['Stories', '2nd craft', 'Specials', 'Help out', 'Visitors']);
  expect(places()).toEqual(before);
  await player.tap('LeftUI.List_6.4.Button_List_6');
  expect(player.panel).toBe('VisitTaskList');
});

test('a late reply does not open its panel if the player has gone elsewhere', async () => {
  const player = await Player.sighted();
  await learnAll(player);
  const mail = player.servers.game.hold('S2C_GetMailList');
  await player.tap('BottomUI.Bg.List_1.4.Button_List_1');
  await player.tap('BottomUI.ButtonBox.List_2.0.Button_List_2');
  await player.tap('LeftUI.RoleBox.Bottom.OpenRoleBtn');
  mail();
  await player.wait(0);
  expect(player.panel).toBe('Role');
  await goHome(player);
  player.servers.game.say('S2C_GetMailList');
  await player.wait(0);
  expect(player.panel).toBe('MainUI');
});

test('by ear: coming back leads to the same entry, even if a new one has appeared before it', async () => {
  const player = await Player.blind({ level: 6 });
  await learnAll(player);
  await settle(player, [building(1, KITCHEN, 30, 30), building(2, GARDEN, 30, 26), building(3, 1010, 30, 22)]);
  await player.doubleTap();
  await player.doubleTap();
  await swipeTo(player, 'Farmyard');
  await player.doubleTap();
  expect(player.panel).toBe('Product');
  // A new entry appears before the player's place in the first list.
  player.servers.game.say('S2C_pushVisitTaskInfo', {
    task_list: [{ id: 1, plot: false, value: 0, pos: 1, taskType: 30 }],
  });
  player.heard();
  await player.swipe('up');
  expect(player.heard()).toMatch(/^Farmyard,/);
});

test('while a store reviews the app, three buttons are heard but not seen', async () => {
  const player = await Player.blind();
  vi.spyOn(game.LoginManager, 'isReview', 'get').mockReturnValue(true);
  await swipeTo(player, 'More');
  await player.doubleTap();
  expect(player.texts('BottomUI.ButtonBox').at(-1)).toBe('Settings');
  expect((await entries(player)).slice(-4, -1)).toEqual(['Gift code', 'Invite friends', 'Contact us']);
});

/** A player shortly before midnight, who has used up the day's calls for help and praised two others. */
async function atMidnight(): Promise<Player> {
  const player = await Player.sighted({ level: 30 });
  await toMidnight(player);
  await player.change(({ role }) => {
    role.helps.asked = 3;
    role.ranks.worships = [101, 102];
  });
  game.SenderService.C2S_GetRankFirstInfo();
  await player.wait(0);
  return player;
}

test.each([
  ['GoodsOrder', 'Calls for help left: 3/3', (player: Player) => toBoard(player)],
  ['HonorRank', 'Praise left today: 6 of 6', (player: Player) => visit(player, 'HonorRank')],
] as const)('an open panel shows the new day after midnight: %s', async (panel, news, go) => {
  const player = await atMidnight();
  await go(player);
  expect(player.texts()).not.toContain(news);
  await player.wait(10_000);
  expect([player.panel, player.texts()]).toEqual([panel, expect.arrayContaining([news])]);
});

test('an open panel shows the new day when the phone wakes after three days', async () => {
  const player = await atMidnight();
  await visit(player, 'HonorRank');
  player.time.stall(3 * DAY);
  await player.wait(1000);
  expect(player.texts()).toContain('Praise left today: 6 of 6');
});

test.each([1, 30])(
  'an open panel shows the new day after the clock of the device was set on by %i h',
  async (hours) => {
    const player = await atMidnight();
    await visit(player, 'HonorRank');
    player.servers.game.world.shift -= hours * HOUR;
    player.time.setOn(hours * HOUR);
    await player.wait(1000);
    expect(player.texts()).toContain('Praise left today: 4 of 6');
    await player.wait(10_000);
    expect(player.texts()).toContain('Praise left today: 6 of 6');
  },
);

test('if the connection is dead at midnight, the open panel shows the new day after reconnecting', async () => {
  expectConsole('心跳超时，强制重连');
  const player = await atMidnight();
  await visit(player, 'HonorRank');
  player.servers.game.cut();
  await player.wait(20_000);
  expect([player.panel, player.texts()]).toEqual(['HonorRank', expect.arrayContaining(['Praise left today: 6 of 6'])]);
});

test('if there is no connection at midnight, the next one brings the new day to the open panel', async () => {
  const player = await atMidnight();
  await visit(player, 'HonorRank');
  await player.wait(3000);
  const isReached = vi.spyOn(player.servers.game, 'takesCalls', 'get').mockReturnValue(false);
  player.servers.game.close();
  await player.wait(4000);
  isReached.mockRestore();
  await player.wait(5000);
  expect([player.panel, player.texts()]).toEqual(['HonorRank', expect.arrayContaining(['Praise left today: 6 of 6'])]);
});

// The connection is back within two seconds after midnight, or closes while the client asks for the new day.
test.each([4000, 4500, 5000])('a break of the connection around midnight hides no new day: after %i ms', async (ms) => {
  const player = await atMidnight();
  await visit(player, 'HonorRank');
  await player.wait(ms);
  player.servers.game.close();
  await player.wait(10_000);
  expect([player.panel, player.texts()]).toEqual(['HonorRank', expect.arrayContaining(['Praise left today: 6 of 6'])]);
});

test.each([
  ['Dialog', 'TextBox.Cancel', 1, ['Really?']],
  ['Recharge', 'BackButton'],
] as const)('a panel under "%s" at midnight shows the new day when that one closes', async (over, back, ...args) => {
  const player = await atMidnight();
  await visit(player, 'HonorRank');
  await player.openOver<PanelKey>(over, ...args);
  await player.wait(12_000);
  expect(player.panel).toBe(over);
  await player.tap(back);
  await player.wait(1000);
  expect([player.panel, player.texts()]).toEqual(['HonorRank', expect.arrayContaining(['Praise left today: 6 of 6'])]);
});

test('by ear: one swipe leaves the gift of the privilege cards that opens at midnight', async () => {
  const player = await Player.blind();
  await player.change(({ did }) => did('buy', LOTUS_CARD));
  await toMidnight(player);
  await player.wait(10_000);
  expect(player.panel).toBe('PrivilegeDaily');
  await player.swipe('up');
  await player.wait(1000);
  expect(player.panel).toBe('MainUI');
});

test('by ear: coming back from a screen leads to the entry that opened it', async () => {
  const player = await Player.blind({ level: 22 });
  await learnAll(player);
  const ways = [['Your Profile'], ['Stories'], ['Switch to playing by sight'], ['Specials', 'Gems and packs']];
  const strays: string[] = [];
  for (const way of ways) {
    for (const entry of way) {
      await swipeTo(player, entry);
      await player.doubleTap();
      await player.wait(500);
    }
    for (const entry of way.toReversed()) {
      player.heard();
      await player.swipe('up');
      await player.wait(500);
      const heard = player.heard();
      if (!heard.includes(entry)) strays.push(`${heard}, not ${entry}`);
    }
  }
  expect([player.panel, strays]).toEqual(['MainUI', []]);
});

test('no two buttons of a list have the same number, by which the player finds back to them by ear', () => {
  for (const buttons of [bottom, box, left, right]) {
    const numbers = Object.values(buttons).map(({ index }) => index);
    expect(numbers).toEqual([...new Set(numbers)]);
  }
});
