import { expect, test } from 'vitest';
import { game } from '../../../src/core/game.ts';
import type { PanelKey } from '../../../src/core/PanelConfig.ts';
import { goOnTo } from '../../harness/midnight.ts';
import { Player } from '../../harness/player.ts';

/** In seconds, with a few to spare. */
const TWO_HOURS = 7230;

/** Everything that the list can offer, in its order. */
const all: PanelKey[] = [
  'FirstRecharge',
  'SevenDaySginIn',
  'CycleTask',
  'ConsecutiveRecharge',
  'ConsecutiveRecharge',
  'ActivityLottery',
  'Recharge',
  'Privilege',
  'LimitLottery',
  'CumulativeActive',
  'BountyRank',
];

/** Limited lotteries that end after this many seconds; -1 never does. */
async function openLotteries(player: Player, ...ends: number[]): Promise<void> {
  const now = Math.floor(game.ServerTimeManager.serverTime / 1000);
  const lottery = { st: 1, total: 0, bn1: 0, ten: false, log: [] };
  player.servers.game.say('S2C_pushLimitLotteryInfo', {
    lotteryList: ends.map((end, i) => ({ ...lottery, id: 101 + i, et: end < 0 ? end : now + end })),
  });
  await player.wait(0);
}

async function open(player: Player): Promise<void> {
  await player.goTo('ActivityList', { type: 0 });
}

const entries = () => game.PanelManager.curCtrl?.curButtonList ?? [];
const panels = () => entries().map(({ data }) => data.panel);

test('by ear, all offers are listed in order, each pack by itself, and going back returns to the same pack', async () => {
  const player = await Player.blind({ level: 7 });
  const pack = { id: 1, count: 0, day: [0, 1] } as never;
  player.servers.game.say('S2C_GetContinuousTopUp', {
    activities: [
      { id: 1, items: [pack] },
      { id: 9, items: [pack, pack] },
    ],
  });
  await openLotteries(player, -1, TWO_HOURS);
  await open(player);
  expect(panels()).toEqual(all);
  expect(entries().map(({ TTS }) => TTS)).toContain('Lucky baskets,2 hours left');
  // The coins that the player starts with have completed a daily task.
  game.RedPointManager.handleRedPointByA11y('ActivityList', entries());
  expect(entries().flatMap(({ RedPointTTS, data }) => (RedPointTTS ? data.panel : []))).toEqual([
    'SevenDaySginIn',
    'CycleTask',
    'ConsecutiveRecharge',
    'Recharge',
  ]);
  await player.explore('Main.List_1.3.Button_List_1');
  await player.doubleTap();
  expect([player.panel, game.PanelManager.curCtrl?.openArgs]).toEqual(['ConsecutiveRecharge', [1, true]]);
  player.heard();
  await player.swipe('up');
  expect([player.panel, player.heard()]).toEqual(['ActivityList', 'Three days of help']);
  await player.swipe('right');
  await player.doubleTap();
  expect(game.PanelManager.curCtrl?.openArgs).toEqual([9, true]);
});

test('the lucky baskets count down until only endless ones are left; with none left, a tap says so', async () => {
  const player = await Player.sighted({ level: 1 });
  await openLotteries(player, -1, TWO_HOURS);
  await open(player);
  expect(player.texts('Main.List_1')).toContain('2h');
  await goOnTo(player, game.ServerTimeManager.serverTime + TWO_HOURS * 1000);
  await player.wait(1000);
  expect(player.node('Main.List_1.0.DescBg').visible).toBe(false);
  await openLotteries(player);
  await player.tap('Main.List_1.0.Button_List_1');
  expect([player.panel, player.toasts()]).toEqual(['ActivityList', ['There are no lucky baskets right now']]);
});

test('"Gems and packs" opens once the server has sent the value of the shop tokens', async () => {
  const player = await Player.sighted({ level: 4 });
  await open(player);
  expect(panels()).toEqual(['Recharge', 'CumulativeActive', 'BountyRank']);
  await player.tap('Main.List_1.0.Button_List_1');
  expect([player.panel, player.sent()[0], game.PanelManager.curCtrl?.openArgs]).toEqual([
    'Recharge',
    'C2S_TongBaoShop_Open',
    [2],
  ]);
});

test('holding a banner shows its name', async () => {
  const player = await Player.sighted({ level: 6 });
  await open(player);
  const shown = player.texts().length;
  const touch = player.fingers.longPress(3000, { x: 360, y: 300 });
  await player.wait(800);
  expect(player.texts().slice(shown)).toEqual(['First purchase gift']);
  await touch;
});

test('a panel opened from a banner leads back to the list; an empty list leads back to the main screen', async () => {
  const player = await Player.sighted({ level: 6 });
  await open(player);
  await player.tap(`Main.List_1.${panels().indexOf('CycleTask')}.Button_List_1`);
  await player.tap('Main.ReturnBtn');
  await player.tap('BackButton');
  expect(player.panel).toBe('ActivityList');
  player.servers.game.act('pat', ({ role }) => void Object.assign(role.info, { level: 1 }));
  await player.wait(10);
  await open(player);
  expect(player.panel).toBe('MainUI');
});
