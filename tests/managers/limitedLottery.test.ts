import { beforeEach, expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { TOKEN } from '../harness/things.ts';
import { startManagers, tell } from './startManagers.ts';
import '../../src/managers/services.ts';

/** Prizes by how often each can be won, in the lotteries 1 to 3. */
const pools = [[2, 3], [-1, 2], [1]];
const prizes = pools.flatMap((limits, i) =>
  limits.map((lotteryCount, j) => ({
    id: 10 * (i + 1) + j,
    itemType: 2,
    itemId: TOKEN,
    itemCount: 5,
    lotteryCount,
    order: 9 - j,
  })),
);

beforeEach(() =>
  startManagers({
    ItemCfg: [{ id: TOKEN, itemType: 501, nameId: 1, icon: 20402, quality: 1 }],
    TextItem: [{ id: 1, english: 'token' }],
    LimitLottery: pools.map((limits, i) => ({
      id: i + 1,
      limitlotterypoolId: limits.map((_, j) => 10 * (i + 1) + j),
      button2maxCount: 10,
      item2costType: [2],
      item2costId: [TOKEN],
      item2costCount: [i === 1 ? 1 : 2],
    })),
    LimitLotteryPool: prizes,
  }),
);

const now = () => Math.floor(game.ServerTimeManager.serverTime / 1000);

/** Lotteries with their start and end, counted from now; -1 and 0 are ends as they are. */
function begin(...lotteries: { id: number; st?: number; et?: number; log?: object[] }[]): void {
  const seconds = (time: number) => (time > 0 || time < -1 ? now() + time : time);
  const lotteryList = lotteries.map(({ id, st = -10, et = -1, log = [] }) => ({
    id,
    st: now() + st,
    et: seconds(et),
    log,
  }));
  tell('S2C_pushLimitLotteryInfo', { lotteryList });
}

test.each([
  ['without an end, even before its start', { st: 60, et: -1 }, true],
  ['before its start', { st: 60, et: 120 }, false],
  ['while it runs', { et: 60 }, true],
  ['after its end', { et: -5 }, false],
  ['with an end of 0', { et: 0 }, false],
  [
    'when all its prizes are won, one of them more often than it can be',
    {
      log: [
        { id: 10, num: 2 },
        { id: 11, num: 9 },
      ],
    },
    false,
  ],
])('a lottery is open %s: %s', (_, lottery, isOpen) => {
  begin({ id: 1, ...lottery });
  expect(game.LotteryManager.getAvailableLimitLotteryList()).toHaveLength(isOpen ? 1 : 0);
  expect(game.LotteryManager.getLimitLotteryList()).toHaveLength(1);
});

test('lotteries are sorted by their start, and then by number', () => {
  begin({ id: 3 }, { id: 2 }, { id: 1, st: -5 });
  expect(game.LotteryManager.getAvailableLimitLotteryList().map(({ id }) => id)).toEqual([2, 3, 1]);
});

test('prizes are listed in their order, with how often each can still be won', () => {
  begin({ id: 2, log: [{ id: 21, num: 1 }] });
  const left = (id: number) => game.LotteryManager.getLimitLotteryListById(id).map((one) => [one.id, one.remainCount]);
  expect([left(2), left(1)]).toEqual([
    [
      [21, 1],
      [20, -1],
    ],
    [],
  ]);
});

test.each([
  // A prize without a limit counts for 11 draws.
  { id: 2, won: 0, held: 0, left: 13, atOnce: 10 },
  { id: 2, won: 0, held: 3, left: 13, atOnce: 3 },
  { id: 2, won: 2, held: 99, left: 11, atOnce: 10 },
  { id: 1, won: 0, held: 0, left: 5, atOnce: 5 },
  // At a price of 2.
  { id: 1, won: 0, held: 7, left: 5, atOnce: 3 },
  { id: 1, won: 0, held: 1, left: 5, atOnce: 5 },
  { id: 3, won: 1, held: 99, left: 0, atOnce: 1 },
])('$held tokens, $left draws left: $atOnce at once', ({ id, won, held, left, atOnce }) => {
  const last = prizes.findLast((prize) => Math.floor(prize.id / 10) === id)?.id;
  tell('S2C_ChangePackageInfo', { item_list: [{ item_id: TOKEN, item_count: held }] });
  begin({ id, log: won ? [{ id: last, num: won }] : [] });
  const { LotteryManager: lotteries } = game;
  expect([lotteries.getRemainCountById(id), lotteries.getCanDrawCountById(id)]).toEqual([left, atOnce]);
});
