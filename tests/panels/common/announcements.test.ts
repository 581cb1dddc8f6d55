import { expect, onTestFinished, test } from 'vitest';
import { tellSurely } from '../../../server/features/winnings.ts';
import { place } from '../../../server/host/place.ts';
import { game } from '../../../src/core/game.ts';
import { Say, Show } from '../../../src/core/named.gen.ts';
import type { Image, List, TextInput } from '../../../src/engine/index.ts';
import type { ItemRecord } from '../../../src/managers/items/ItemManager.ts';
import { currency, item } from '../../../src/rules/things.ts';
import { expectConsole } from '../../harness/console.ts';
import { useTables } from '../../harness/files.ts';
import { Player } from '../../harness/player.ts';
import { TIMBER } from '../../harness/things.ts';
import { visit } from '../../harness/visit.ts';
import '../../harness/exact.ts';

/** Gives a data row other values until the test ends. */
function change(row: object | undefined, values: object): void {
  const before = { ...row };
  Object.assign(row ?? {}, values);
  onTestFinished(() => void Object.assign(row ?? {}, before));
}

const levelRow = (level: number) => game.JsonTool.getExcelData('RoleLevelCfg', level);

test('of two levels at once, only the last is announced, and the panel below comes back unchanged', async () => {
  const player = await Player.sighted({ level: 4 });
  await player.openOver('Dialog', 1, ['Sell items', 'Sell 12 bricks?']);
  player.servers.game.act('pat', place({ level: 6 }));
  await player.wait(300);
  expect(player.panel).toBe('FunctionOpen');
  expect(player.texts()).toEqual(expect.arrayContaining(['Level up!', '6', 'Privilege cards', 'New at level 7']));
  await player.tap('FunctionOpen.Bottom.BackButton');
  expect([player.panel, player.texts()]).toEqual(['Dialog', expect.arrayContaining(['Sell 12 bricks?'])]);
});

test('by ear: a level that opens nothing new waits for a quiet moment, and is repeated until the player has heard it', async () => {
  const player = await Player.blind({ level: 8 });
  const win = () =>
    player.openOver('RewardDialog', { reward_currency: [], reward_item: [], reward_sub_attributes: [] });
  await win();
  player.servers.game.act('pat', place({ level: 9 }));
  await player.wait(20_000);
  expect(player.heard()).not.toContain('Level');
  await player.doubleTap();
  while (!player.heard().endsWith('Level 9!')) await player.wait(100);
  await win();
  await player.doubleTap();
  await player.wait(5000);
  expect((await player.heardOut()).at(-1)).toBe('Level 9!');
});

test('by ear: no level is announced after the connection has ended for good', async () => {
  const player = await Player.blind({ level: 8 });
  player.servers.game.act('pat', place({ level: 9 }));
  while (!player.heard().endsWith('Level 9!')) await player.wait(100);
  expectConsole('Maximum reconnection attempts reached');
  game.WebSocketManager.close();
  await player.wait(20_000);
  expect([player.panel, player.heard()]).toEqual(['ErrorDialog', expect.not.stringContaining('Level')]);
});

test('by ear: a new level lists all that it opens, and only a swipe up or a double tap closes it', async () => {
  const player = await Player.blind({ level: 4 });
  player.servers.game.act('pat', place({ level: 6 }));
  await player.wait(300);
  const words =
    'Level 6!,New,Daily and weekly tasks ,First purchase gift ,Privilege cards ,' +
    'Every day now brings small tasks with good rewards.,' +
    'Level 7 brings Ships ,Second Kitchen ,Three days of help ,Double tap to go on';
  expect(player.heard()).toBe(words);
  await player.explore('FunctionOpen.Plate');
  expect(player.heard()).toContain(words);
  // Until the fanfare is over.
  await player.wait(5000);
  player.played();
  for (const way of ['left', 'right', 'down'] as const) await player.swipe(way);
  expect([player.panel, player.heard(), player.played()]).toEqual(['FunctionOpen', '', Array(3).fill('refuse')]);
  await player.doubleTap();
  expect(player.panel).toBe('MainUI');
});

test('by ear: a new level is announced before the reward that brought it, and each only once', async () => {
  const player = await Player.blind({ level: 5 });
  player.servers.game.act('pat', ({ reward }) => reward([...currency(101, 700), ...currency(102, 5)]));
  await player.wait(9000);
  await player.doubleTap();
  expect(player.heard().split('\n')).toEqual([
    expect.stringMatching(/^Level \d!,New,/),
    expect.stringMatching(/^You received,700 Experience,5 Coins,/),
  ]);
});

test('by ear: after a level-up, the focus in the panel below is where it was', async () => {
  const player = await Player.blind({ level: 4 });
  await player.openOver('Setting');
  await player.swipe('right');
  player.servers.game.act('pat', place({ level: 6 }));
  await player.wait(300);
  player.heard();
  await player.doubleTap();
  expect([player.panel, player.heard()]).toEqual(['Setting', expect.stringMatching(/^Where you live/)]);
});

test('by ear: a level-up is read again after a question over it, and the count below starts again', async () => {
  const player = await Player.blind({ level: 4, items: { 402001: 5 } });
  await player.openOver('Dialog', 3, { data: game.ItemManager.getItem(402001) as ItemRecord });
  await player.doubleTap();
  player.servers.game.act('pat', place({ level: 6 }));
  await player.wait(300);
  player.heard();
  await player.openOver('Dialog_2', 1, ['', 'Really?']);
  await player.swipe('up');
  expect([player.panel, player.heard()]).toEqual(['FunctionOpen', expect.stringContaining('Level 6!')]);
  await player.swipe('up');
  await player.swipe('right');
  expect([player.panel, player.heard()]).toEqual([
    'Dialog',
    'Use,Lunch Box,Quantity,Double tap to adjust\nHow to Obtain',
  ]);
});

test('a feature without a picture is left out of the new ones, but not of those that come next', async () => {
  const player = await Player.blind();
  change(game.JsonTool.getExcelData('FunctionOpen', 55), { displayType: 4 });
  const shown = (list: string) =>
    player.node<List>(`FunctionOpen.Bottom.${list}`).array.map(({ Name, Icon }) => (Icon ? Name : `${Name} without`));
  await player.openOver('FunctionOpen', 1, 4);
  expect(shown('List_1')).toEqual(['Shop', 'Gems and packs', 'Top-up rewards', 'Free energy']);
  expect(player.heard()).toContain('Free energy ,Stars for staff ,');
  await player.openOver('FunctionOpen', 1, 3);
  expect(shown('List_2').at(-1)).toBe('Stars for staff without');
  expect(player.heard()).toContain('Free energy ,Stars for staff ,');
});

test('by ear: the last level that opens something says so, and how to close it', async () => {
  const player = await Player.blind();
  await player.openOver('FunctionOpen', 1, 36);
  expect(player.heard()).toMatch(/^Level 36!,New,Carousel ,.*,That's all for now. Well done!,Double tap to close$/);
});

test('by sight: the last level that opens something says so, and lists nothing to come', async () => {
  const player = await Player.sighted();
  await player.openOver('FunctionOpen', 1, 36);
  expect(player.texts()).toContain("That's all for now. Well done!");
  expect(player.texts()).toContain('New at level _');
  expect(player.node<Image>('FunctionOpen.Bottom.List_2').height).toBe(0);
});

// ---- limited lotteries ----

const LOTTERY = 101;
const prize = (id: number, itemId: number) => ({ id, itemType: 2, itemId, itemCount: id, lotteryCount: -1 });

/** A lottery with this many prizes, offered for this many seconds; level 6 announces it. */
async function withLottery(comes: typeof Player.blind, prizes: number, lotteryTime: number): Promise<Player> {
  const pool = [101001, 101007, 102004, 102007].slice(0, prizes).map((item, i) => prize(i + 1, item));
  const ids = pool.map(({ id }) => id);
  const lottery = { id: LOTTERY, lotterynameId: Show.youReceived, lotteryiconId: 20102, lotteryTime };
  const odds = { limitlotterypoolId: ids, limitlotterypoolWeight: ids };
  const price = { item2costType: [2], item2costId: [107004], item2costCount: [1] };
  useTables({ LimitLottery: [{ ...lottery, ...odds, ...price }], LimitLotteryPool: pool });
  const player = await comes();
  change(levelRow(6), { limitlotteryId: [LOTTERY] });
  return player;
}

/** The server announces this lottery, from which the player has drawn nothing yet. */
async function begins(player: Player): Promise<void> {
  await player.change(({ send }) =>
    send('S2C_pushLimitLotteryInfo', {
      lotteryList: [{ id: LOTTERY, st: 1, et: -1, total: 0, bn1: 0, ten: false, log: [] }],
    }),
  );
}

test('a level that opens features and a lottery announces first the features, then the lottery', async () => {
  const player = await withLottery(Player.sighted, 4, -1);
  await player.openOver('FunctionOpen', 1, 6);
  await player.tap('FunctionOpen.Bottom.BackButton');
  expect(player.texts()).toEqual(expect.arrayContaining(['What you can win', 'Take part']));
  expect(player.node('LimitLottery.Time').visible).toBe(false);
  await player.tap('LimitLottery.BackButton');
  expect(player.panel).toBe('MainUI');
});

test.each([
  [4, -1, '1 Timber,2 Bricks,3 Bowls of Rice and more,Double tap'],
  [2, 7260, '1 Timber,2 Bricks,It lasts 2 hours 1 minute,Double tap'],
])('by ear: a lottery of %i prizes for %i seconds is described, and opens', async (prizes, time, words) => {
  const player = await withLottery(Player.blind, prizes, time);
  await begins(player);
  await player.openOver('FunctionOpen', 2, 6, LOTTERY);
  await player.doubleTap();
  expect([player.panel, player.heard()]).toEqual(['FunctionOpen', 'New lucky baskets are here']);
  await player.wait(2000);
  expect(player.heard()).toContain(words);
  await player.heardOut();
  // After a break of the connection nothing is said again.
  player.servers.game.close();
  await player.wait(3000);
  expect(player.heard()).toBe('');
  await player.doubleTap();
  expect([player.panel, game.PanelManager.curCtrl?.openArgs]).toEqual(['LimitLottery', 0]);
  await player.swipe('up');
  expect(player.panel).toBe('MainUI');
});

test('by ear: the reward that came with a new level is read on the way back from the lottery', async () => {
  const player = await Player.blind({ level: 4 });
  player.servers.game.act('pat', ({ reward }) => reward([...currency(101, 700), ...currency(102, 5)]));
  await player.wait(9000);
  await player.doubleTap();
  await player.wait(9000);
  await player.doubleTap();
  expect(player.panel).toBe('LimitLottery');
  player.heard();
  await player.swipe('up');
  expect(player.heard()).toMatch(/^You received,700 Experience,5 Coins,/);
});

test('going back from the lottery leads to the town, not to the panel that was open before the level-up', async () => {
  const player = await Player.sighted({ level: 4 });
  await player.openOver('Dialog', 1, ['Sell items', 'Sell 12 bricks?']);
  player.servers.game.act('pat', place({ level: 5 }));
  await player.wait(300);
  await player.tap('FunctionOpen.Bottom.BackButton');
  await player.tap('LimitLottery.OpenLimitLotteryBtn');
  await player.tap('BackButton');
  expect(player.panel).toBe('MainUI');
});

test('a lottery that has ended can no longer be opened from its announcement', async () => {
  const player = await withLottery(Player.sighted, 4, 60);
  await begins(player);
  await player.openOver('FunctionOpen', 2, -1, LOTTERY);
  await player.wait(59_000);
  expect(player.texts('LimitLottery.Time')[0]).toMatch(/ 1s$/);
  await player.wait(1000);
  await player.tap('LimitLottery.OpenLimitLotteryBtn');
  expect([player.panel, player.toasts()]).toEqual(['FunctionOpen', ['This draw is over']]);
});

test('by ear: the announcement of a lottery that no longer exists says so and closes', async () => {
  const player = await withLottery(Player.blind, 4, -1);
  player.servers.game.say('S2C_pushLimitLotteryInfo', {});
  await player.openOver('FunctionOpen', 2, -1, LOTTERY);
  await player.wait(10_000);
  player.heard();
  await player.doubleTap();
  expect([player.panel, player.heard()]).toEqual(['FunctionOpen', 'This draw is over']);
  await player.wait(2000);
  expect(player.panel).toBe('MainUI');
});

/** A reward comes by itself, and the player closes it. */
async function winAndGoOn(player: Player): Promise<void> {
  await player.change((turn) => void tellSurely(turn, item(TIMBER, 1)));
  await player.wait(1000);
  expect(player.panel).toBe('RewardDialog');
  game.PanelManager.closePanelAndOpenParent('RewardDialog');
}

test.each([
  ['SelectGame', [101]],
  ['Stall', []],
  ['CumulativeActive', []],
] as const)('by ear, closing a reward that opened by itself returns to the same entry of %s', async (key, args) => {
  const player = await Player.blind({ level: 30 });
  await visit(player, key, args as never);
  await player.heardOut();
  await player.doubleTap();
  await player.heardOut();
  const place = () => [player.panel, game.PanelManager.curCtrl?.curLevel, game.PanelManager.curCtrl?.choice];
  const before = place();
  expect(before[1]).toBe(2);
  await winAndGoOn(player);
  expect(place()).toEqual(before);
});

test('by ear, a reward that comes by itself lets short news be heard to their end', async () => {
  const player = await Player.blind();
  game.TTSManager.publicTTS(Say.requestSent);
  await player.change((turn) => void tellSurely(turn, item(TIMBER, 1)));
  await player.wait(3000);
  expect(await player.heardOut()).toEqual([
    'Your request is on its way',
    expect.stringMatching(/^You received,1 Timber,/),
  ]);
});

test('closing a reward that opened by itself keeps the chosen amount', async () => {
  const player = await Player.sighted();
  await player.openOver('SpeedUp', 6e5, game.ServerTimeManager.serverTime, 0, () => {});
  await player.tap('SpeedUp.Number.MinBtn');
  const before = player.texts('SpeedUp.Number.Label');
  await winAndGoOn(player);
  expect(player.texts('SpeedUp.Number.Label')).toEqual(before);
});

test('closing a reward that opened by itself keeps a typed gift code', async () => {
  const player = await Player.sighted();
  await player.openOver('CDKInput');
  const field = player.node<TextInput>('Main.Input');
  field.text = 'WELCOME';
  await winAndGoOn(player);
  expect(field.text).toBe('WELCOME');
});

test('by ear, closing a reward asks nobody to wait for the shop below it', async () => {
  const player = await Player.blind({ level: 30 });
  await visit(player, 'Shop');
  await player.heardOut();
  player.servers.line.delay = 1500;
  await player.change((turn) => void tellSurely(turn, item(TIMBER, 1)));
  await player.wait(5000);
  expect(player.panel).toBe('RewardDialog');
  player.heard();
  await player.doubleTap();
  await player.wait(8000);
  expect([player.panel, player.heard()]).toEqual(['Shop', "Pedlar's Cart"]);
});
