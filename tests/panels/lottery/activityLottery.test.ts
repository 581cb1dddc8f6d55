import { expect, onTestFinished, test } from 'vitest';
import { row } from '../../../server/turn/tables.ts';
import { game } from '../../../src/core/game.ts';
import type { Tables } from '../../../src/core/tables.gen.ts';
import { type Image, type List, stage } from '../../../src/engine/index.ts';
import { expectConsole } from '../../harness/console.ts';
import { Player } from '../../harness/player.ts';
import { LANTERN_TOKEN, TOKEN } from '../../harness/things.ts';
import '../../harness/exact.ts';

const FESTIVAL = 101;
const FAIR = 102;

/** Draws: ten prizes, the best of quality 3, then one of quality 2, and one of quality 4. */
const RARE = [7, 10, 11, 12, 13, 14, 15, 16, 18, 4];
const FINE = 11;
const GEMS = 3;

/** Gives a data row other values until the test ends, for the client and the server. */
function change<K extends 'ActivityLotteryCfg' | 'ActivityLotteryCountReward'>(
  table: K,
  id: number,
  values: Partial<Tables[K]>,
): void {
  for (const one of [row(table, id), game.JsonTool.getExcelData(table, id)]) {
    const before = { ...one };
    Object.assign(one ?? {}, values);
    onTestFinished(() => void Object.assign(one ?? {}, before));
  }
}

/** Opens the fair for another day. */
function openFair(player: Player): void {
  const now = Math.floor(player.time.now() / 1000);
  change('ActivityLotteryCfg', FAIR, { startTime: now - 3600, endTime: now + 24 * 3600 + 60 });
}

async function open(player: Player): Promise<void> {
  game.PanelManager.openPanel('ActivityList', { type: 0 }, 'MainUI');
  game.PanelManager.openPanel('ActivityLottery', undefined, 'ActivityList', { type: 0 });
  await player.wait(200);
  player.played();
}

/** Lets the server send these prizes, as after a draw. */
async function drawn(player: Player, ...prizes: number[]): Promise<void> {
  player.servers.game.say('S2C_ActivityLottery', {
    lottery_info: { activity_id: FESTIVAL, lottery_count: prizes.length, pity_system_count: prizes.length },
    lottery_library_list: prizes,
  });
  await player.wait(0);
}

/** The state of the screen, and whether it can be touched. */
function view() {
  const { x, y, scale } = game.Main.canvas;
  return [x, y, scale.x, game.AccessHandler.getTouchType(), game.TouchHandler.getTouchType()];
}

/** The sounds that are only heard while prizes come. */
const drawSounds = (player: Player) => player.played().filter((name) => /dive|circle|quality|card/.test(name));

const entries = () => game.PanelManager.curCtrl?.curButtonList.map(({ gameObj: { name } }) => name);

test('by ear, the player hears ten prizes once, in the order drawn, and returns to the button', async () => {
  const player = await Player.blind({ items: { [TOKEN]: 12 } });
  await open(player);
  expect(player.heard()).toMatch(/\nFestival Street,chosen,double tap to go there$/);
  await player.doubleTap();
  expect(player.heard()).toBe('Festival Token: 12,Gems: 300');
  expect(entries()).toEqual([
    ...['CostTTS', 'QueryBtn', 'Button_List_1', 'Button_List_1', 'LotteryTTS', 'OneBtn', 'TenBtn'],
  ]);
  await player.swipe('left');
  expect(player.heard()).toBe(
    '10 Festival Tokens,Draw ten times,Festival Token: 12,15 Invitations guaranteed in 50 draws',
  );
  player.sent();
  await player.learnPrice();
  await player.doubleTap();
  expect(player.asked('C2S_ActivityLottery')).toEqual({ activity_id: FESTIVAL, num: 10 });
  expect(player.heard()).toBe("Let's see what you get");
  await player.wait(20_000);
  const won = game.ItemManager.getListQualityTTSByItemList;
  const record = (role: { activityLotteries: Record<number, { record: { lottery_library_id: number }[] }> }) =>
    role.activityLotteries[FESTIVAL]?.record.map(({ lottery_library_id: id }) => id).reverse() ?? [];
  const prizes = record(player.servers.game.world.roles[0] as never);
  const words = prizes.map((id) => `${won(game.ItemManager.getActivityItemDataByRewardId(id))},`).join('');
  expect(player.heard()).toBe(`Let's see what you get\nYou received,${words}`);
  await player.doubleTap();
  expect(player.heard()).toMatch(
    /^10 Festival Tokens,Draw ten times,Festival Token: \d+,15 Invitations guaranteed in \d+ draws$/,
  );
  await player.doubleTap();
  expect([player.panel, player.heard()]).toEqual([
    'CostDialog',
    expect.stringMatching(/^\d+ Gems for what is missing,\d+ Festival Token/),
  ]);
});

test('by sight, a draw shows a dive, a circle in the colour of the best prize, and then card after card', async () => {
  const player = await Player.sighted();
  await open(player);
  const before = view();
  await drawn(player, ...RARE);
  await player.wait(1050);
  expect([view(), player.node('Image').visible]).toEqual([before, true]);
  await player.wait(4750);
  expect(player.node<Image>('Image.Front.Logo').color).toBe('#d686ff');
  await player.wait(1190);
  expect([player.node('Image').visible, player.played()]).toEqual([false, ['dive', 'circle', 'quality_3']]);
  expect(player.node('Reward').visible).toBe(false);
  await player.wait(20);
  expect([player.node('Reward.Ten').visible, player.node('Reward.Ten.ConfirmBtn').visible]).toEqual([true, false]);
  await player.wait(5980);
  expect(player.node('Reward.Ten.ConfirmBtn').visible).toBe(false);
  await player.wait(30);
  expect(player.node('Reward.Ten.ConfirmBtn').visible).toBe(true);
  await player.wait(1000);
  expect(player.played()).toEqual(Array(10).fill('card'));

  await player.tap('Reward.Ten.Item_9.ItemBtn_9');
  expect([player.panel, player.texts('GainBox')]).toEqual(['Dialog', expect.arrayContaining(['Invitation'])]);
  await player.tap('GainBox.CloseGainButton');
  expect(player.node('Reward.Ten').visible).toBe(true);
  await player.tap('Reward.Ten.ConfirmBtn');
  expect(player.node('Reward').visible).toBe(false);
});

test('the colour of the drum hides the street before it rushes past, so that the screen does not flash', async () => {
  const player = await Player.sighted();
  await open(player);
  await drawn(player, FINE);
  await player.wait(120);
  const cover = player.node('Target');
  const [from, to] = [cover.toStage(0, 0), cover.toStage(cover.width, cover.height)];
  const isWhole = from.x <= 0 && from.y <= 0 && to.x >= stage.width && to.y >= stage.height;
  expect([cover.alpha, isWhole]).toEqual([1, true]);
});

test('a tap skips the dive, the next one turns all cards, and no sound follows later', async () => {
  const player = await Player.sighted();
  await open(player);
  const before = view();
  await drawn(player, FINE, GEMS);
  await player.wait(500);
  expect(view()).not.toEqual(before);
  await player.tap('CloseImageBtn');
  expect([view(), player.node('Reward.Ten').visible]).toEqual([before, true]);
  await player.wait(210);
  await player.tap('Reward');
  expect(player.node('Reward.Ten.ConfirmBtn').visible).toBe(true);
  player.played();
  await player.wait(10_000);
  expect([drawSounds(player), player.node('Image').nodes.filter(({ name }) => name === 'Star')]).toEqual([[], []]);
});

test('by ear, a double tap during the circle says all prizes at once', async () => {
  const player = await Player.blind();
  await open(player);
  await drawn(player, GEMS);
  await player.wait(4000);
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toBe('You received,120 Gems,Epic quality,');
  await player.wait(20_000);
  expect(player.heard()).toBe('');
  await player.swipe('up');
  expect(player.heard()).toBe('Festival Token: 10,Gems: 300');
});

test.each([
  ['the connection is gone for good', 'ErrorDialog'],
  ['another panel opens', 'Dialog'],
])('the screen is back in its place if, during the dive, %s', async (_, panel) => {
  const player = await Player.sighted();
  await open(player);
  const before = view();
  await drawn(player, FINE);
  await player.wait(500);
  if (panel === 'Dialog') await player.openOver('Dialog', 1, ['', 'Really?']);
  else {
    expectConsole('"error_code":6');
    expectConsole('Maximum reconnection attempts reached');
    player.servers.game.say('S2C_ErrorResponse', { error_code: 6 });
    await player.wait(0);
  }
  expect([player.panel, view()]).toEqual([panel, before]);
  player.played();
  await player.wait(10_000);
  expect(drawSounds(player)).toEqual([]);
  if (panel !== 'Dialog') return;
  await player.tap('TextBox.Confirm');
  expect(player.texts('Reward.One')).toContain('20');
});

test('no second draw is paid before the reply to the first one, or a new connection', async () => {
  const player = await Player.sighted({ items: { [TOKEN]: 5 } });
  await open(player);
  player.sent();
  player.servers.game.hold('S2C_ActivityLottery');
  await player.learnPrice();
  await player.tap('Main.Detail.OneBtn');
  await player.tap('Main.Detail.OneBtn');
  expect(player.sent()).toEqual(['C2S_ActivityLottery']);
  player.servers.game.close();
  await player.wait(5000);
  // The prizes are shown all the same.
  expect(player.panel).toBe('RewardDialog');
  await player.fingers.longPress(50, { x: 20, y: 20 });
  expect(player.texts('Main.Detail')).toEqual(expect.arrayContaining(['4']));
  await player.learnPrice();
  player.sent();
  await player.tap('Main.Detail.OneBtn');
  expect(player.sent()).toEqual(['C2S_ActivityLottery']);
});

test('an error about another request does not let a second draw go out before the reply', async () => {
  const player = await Player.sighted({ items: { [TOKEN]: 5 } });
  await open(player);
  await player.learnPrice();
  expectConsole('Received Error Message');
  player.servers.line.delay = 300;
  game.SenderService.C2S_MailReceiveReward({ mail_id: 99 });
  await player.time.advance(400);
  player.sent();
  await player.tap('Main.Detail.OneBtn');
  expect(player.toasts()).not.toEqual([]);
  await player.tap('Main.Detail.OneBtn');
  expect(player.sent()).toEqual(['C2S_ActivityLottery']);
});

test('by ear, the gifts for drawing say how many draws are missing, and can be collected once reached', async () => {
  const player = await Player.blind({ items: { [LANTERN_TOKEN]: 1 } });
  openFair(player);
  for (const [id, lotteryCount] of [
    [1021, 60],
    [1022, 120],
    [1023, 300],
  ] as const)
    change('ActivityLotteryCountReward', id, { lotteryCount });
  const have = async (count: number) => {
    player.servers.game.act('pat', ({ role, send }) => {
      role.activityLotteries[FAIR] ??= { count, sinceFirst: 0, taken: [], record: [] };
      role.activityLotteries[FAIR].count = count;
      send('S2C_ActivityLottery', {
        lottery_info: { activity_id: FAIR, lottery_count: count, pity_system_count: 0 },
      });
    });
    await player.wait(10);
  };
  await have(59);
  await open(player);
  await player.doubleTap();
  for (let i = 0; i < 4; i++) await player.swipe('right');
  expect(player.heard()).toMatch(/\nGifts for drawing,draws so far: 59,1 to go until the next gift$/);
  await player.doubleTap();
  expect(player.heard()).toBe('For 60 draws,draws so far: 59,brings 2 Lantern Tokens,not enough draws yet');
  const gift = player.node<List>('Exchange.List_5').array[0];
  expect([gift.Count, gift.Button_List_5.gray]).toEqual(["<font color='#de4f2e'>59</font>/60", true]);
  player.sent();
  await player.doubleTap();
  expect([player.sent(), player.toasts()]).toEqual([[], ['Not enough draws yet']]);

  await have(130);
  player.heard();
  await player.wait(30_000);
  expect(player.heard()).toBe('For 60 draws,draws so far: 130,brings 2 Lantern Tokens,double tap to collect');
  await player.swipe('up');
  expect(player.heard()).toBe('Gifts for drawing,draws so far: 130,2 gifts wait for you');
  await player.doubleTap();
  player.heard();
  for (const reached of [60, 120]) {
    await player.doubleTap();
    expect(player.panel).toBe('RewardDialog');
    await player.doubleTap();
    expect(player.heard()).toMatch(/\nFor 60 draws,draws so far: 130,brings 2 Lantern Tokens,collected$/);
    if (reached === 60) await player.swipe('right');
  }
  expect(player.node('Exchange.List_5.1.Label').visible).toBe(true);
  await player.doubleTap();
  expect(player.heard()).toMatch(/collected$/);
  await player.swipe('up');
  expect(player.heard()).toBe('Gifts for drawing,draws so far: 130,170 to go until the next gift');
});

test('by ear, the player meets the star guest of a fair, and hears its prizes with their chances', async () => {
  const player = await Player.blind({ items: { [LANTERN_TOKEN]: 1 } });
  openFair(player);
  // It ends at midnight.
  change('ActivityLotteryCfg', FAIR, { endTime: Date.UTC(2026, 2, 7) / 1000 });
  await open(player);
  expect(player.heard()).toMatch(
    /\nSpring Lantern Fair,chosen,from 5 March 2026 to 6 March 2026,1 day 11 hours left,double/,
  );
  await player.explore('Main.List_7.1.Button_List_7', 'Main.Detail.CardBtn');
  expect(player.heard()).toMatch(
    /\nSpring Lantern Fair,from .*,star guest: Master Ember,Cook,quality SSR,double tap to meet/,
  );
  // A player who has delivered enough orders can invite the guest.
  await player.change(({ role }) => void Object.assign(role.mainTask, { privateOrderNum: 85 }));
  await player.wait(0);
  player.heard();
  await player.swipe('left');
  await player.swipe('right');
  expect(player.heard()).toMatch(/,20 Invitations guaranteed in 50 draws,enough to invite Master Ember,/);
  await player.doubleTap();
  expect([player.panel, player.heard()]).toEqual(['CardInfo', expect.stringContaining('Master Ember')]);
  await player.swipe('up');
  expect(player.heard()).toMatch(/^Spring Lantern Fair,from/);
  await player.explore('Main.Detail.List_1.0.DetailBtn');
  await player.doubleTap();
  expect(player.heard()).toMatch(
    /\nGuests to invite: Master Ember,Cook,quality SSR,Lady Osmanthus,Cook,quality SSR\+,$/,
  );
  await player.swipe('right');
  await player.doubleTap();
  expect(player.heard()).toMatch(/\n20 Invitations,chance 2.6%$/);
  await player.swipe('up');
  await player.swipe('up');
  expect(player.heard()).toMatch(/\nPrizes and chances,double tap to look through them$/);
  await player.explore('Main.List_7.1.Button_List_7');
  await player.doubleTap();
  expect(player.heard()).toMatch(/\nFestival Street,double tap to go there\nWelcome to Festival Street, swipe/);
});

test('by ear, the record lists the last draws; without any, it only says what it is for', async () => {
  const player = await Player.blind({ items: { [TOKEN]: 1 } });
  await open(player);
  const openRecord = async () => {
    player.heard();
    await player.explore('Main.Detail.List_1.1.DetailBtn');
    await player.doubleTap();
    return player.heard().split('\n').at(-1);
  };
  expect(await openRecord()).toBe('Here are your last 100 draws');
  await player.swipe('up');
  await player.explore('Main.Detail.OneBtn');
  await player.learnPrice();
  await player.doubleTap();
  await player.wait(4000);
  await player.doubleTap();
  const [, prize] = /received,(.*?),/.exec(player.heard()) ?? [];
  await player.doubleTap();
  expect(await openRecord()).toBe(`${prize},5 March, 12:00`);
});

test('on a slow connection only the record that was asked for last opens', async () => {
  const player = await Player.sighted();
  openFair(player);
  await open(player);
  player.servers.line.delay = 900;
  const isOpen = () => player.node('Record').visible;
  await player.tap('Main.Detail.List_1.1.Button_List_1');
  await player.time.advance(500);
  await player.tap('Main.List_7.1.Button_List_7');
  await player.tap('Main.Detail.List_1.1.Button_List_1');
  await player.time.advance(700);
  expect(isOpen()).toBe(false);
  await player.time.advance(1000);
  expect(isOpen()).toBe(true);
});

test('the tab of a fair counts down, while the time below its name stays the same', async () => {
  const player = await Player.sighted({ items: { [LANTERN_TOKEN]: 9 } });
  openFair(player);
  await open(player);
  const times = () => [player.texts('Main.List_7.0.Time'), player.texts('Main.Time')];
  expect(times()).toEqual([['1d 0h left'], ['1d 0h left']]);
  await player.wait(120_000);
  expect(times()).toEqual([['23h 59m left'], ['1d 0h left']]);
  await player.tap('Main.Detail.TenBtn');
  expect([player.panel, player.texts('Cost')]).toEqual(['CostDialog', expect.arrayContaining(['Lantern Token'])]);
});

test('a player without enough gems for a draw is led to the shop for gems', async () => {
  const player = await Player.sighted({ gems: 5, level: 6 });
  await open(player);
  change('ActivityLotteryCfg', FESTIVAL, { costType: [1], costId: [104], costCount: [6] });
  await player.tap('Main.Detail.OneBtn');
  expect(player.texts('TextBox')).toEqual(expect.arrayContaining(['Not enough gems']));
  await player.tap('TextBox.Confirm');
  expect([player.panel, game.PanelManager.curCtrl?.openArgs]).toEqual(['Recharge', [2]]);
  game.PanelManager.closePanelAndOpenParent('Recharge');
  expect(player.panel).toBe('ActivityList');
});

test('an offer to buy tokens closes when the fair ends, and a message says why', async () => {
  const player = await Player.sighted();
  openFair(player);
  change('ActivityLotteryCfg', FAIR, { endTime: Math.floor(player.time.now() / 1000) + 10 });
  await open(player);
  await player.tap('Main.Detail.TenBtn');
  expect([player.panel, player.texts('Cost')]).toEqual(['CostDialog', expect.arrayContaining(['Lantern Token'])]);
  await player.wait(11_000);
  expect([player.panel, player.toasts()]).toEqual(['ActivityLottery', ['This draw is over']]);
});

test('a fair that is over takes no tokens and loses its tab; without any raffle, the panel closes at once', async () => {
  const player = await Player.sighted({ level: 6, items: { [LANTERN_TOKEN]: 1 } });
  openFair(player);
  await open(player);
  change('ActivityLotteryCfg', FAIR, { endTime: Math.floor(player.time.now() / 1000) - 1 });
  player.sent();
  await player.tap('Main.Detail.OneBtn');
  expect([player.sent(), player.toasts()]).toEqual([[], ['This draw is over']]);
  await player.openOver('Dialog', 1, ['', 'Really?']);
  await player.tap('TextBox.Confirm');
  expect([player.texts('Main.Detail')[0], player.node<List>('Main.List_7').array.length]).toEqual([
    'Festival Street',
    1,
  ]);
  change('ActivityLotteryCfg', FESTIVAL, { startTime: 1, endTime: 2 });
  await player.tap('BackButton');
  await open(player);
  expect(player.panel).toBe('ActivityList');
});
