import { afterEach, expect, test } from 'vitest';
import { begin, draw } from '../../server/features/limitLottery.ts';
import { place } from '../../server/host/place.ts';
import type { Role } from '../../server/turn/role.ts';
import { row } from '../../server/turn/tables.ts';
import { useRandom } from '../../src/engine/index.ts';
import { LANTERN_TOKEN, TOKEN } from '../harness/things.ts';
import { type Client, Machine } from './client.ts';

const BASKET = 101;
const RIDDLES = 102;

/** The spring fair of 2026, in seconds. */
const FAIR = { st: 1773936000, et: 1775145600 };

afterEach(() => useRandom());

async function enter(more: object = {}): Promise<{ machine: Machine; ann: Client; role: () => Role }> {
  const machine = new Machine();
  await machine.login('ann');
  machine.servers.game.act('ann', place({ level: 5, items: { [TOKEN]: 12 }, ...more }));
  return { machine, ann: await machine.enter('ann'), role: () => machine.servers.game.world.roles[0] as Role };
}

const lotteries = (client: Client) => client.got('S2C_pushLimitLotteryInfo')?.lotteryList;

test('draws cost tokens, and the prizes arrive before the message that shows them', async () => {
  const { ann, role } = await enter();
  useRandom(() => 0);
  await ann.ask('C2S_LimitLottery_Lottery', { ltype: 2, lotteryId: BASKET, num: 3 });
  expect(ann.names).toEqual([
    'S2C_ChangePackageInfo',
    'S2C_pushLimitLotteryInfo',
    'S2C_LimitLottery_Lottery',
    'S2C_PushReward',
  ]);
  expect(ann.got('S2C_PushReward')).toMatchObject({
    note: ann.got('S2C_LimitLottery_Lottery')?.note,
    reward_info: { reward_item: [{ item_count: 1 }, { item_count: 20 }] },
  });
  // The first prize can be won once, the second three times.
  expect(ann.got('S2C_LimitLottery_Lottery')?.lotteryLog).toEqual([101, 102, 102]);
  expect(lotteries(ann)).toMatchObject([
    {
      id: BASKET,
      total: 3,
      bn1: 0,
      et: -1,
      log: [
        { id: 101, num: 1 },
        { id: 102, num: 2 },
      ],
    },
  ]);
  expect([TOKEN, 107010, 107005].map((id) => role().items[id])).toEqual([9, 1, 20]);
  await ann.ask('C2S_LimitLottery_selectTen', { lotteryId: BASKET, value: true });
  expect(lotteries(ann)?.[0]?.ten).toBe(true);
});

test.each([
  ['more than ten times at once', { items: { [TOKEN]: 50 } }, { num: 11 }],
  ['zero times', {}, { num: 0 }],
  ['a negative number of times', {}, { num: -1 }],
  ['more often than the tokens allow', { items: { [TOKEN]: 2 } }, { num: 3 }],
  ['with an unknown button', {}, { ltype: 1 }],
  ['in a closed lottery', { items: { [LANTERN_TOKEN]: 5 } }, { lotteryId: RIDDLES }],
  ['before level 5', { level: 4 }, {}],
])('a player cannot draw %s', async (_, more, request) => {
  const { ann, role } = await enter(more);
  const before = role();
  expect(await ann.ask('C2S_LimitLottery_Lottery', { ltype: 2, lotteryId: BASKET, num: 1, ...request })).toEqual([
    'S2C_ErrorResponse',
  ]);
  expect(role()).toEqual(before);
});

test('the lotteries open at level 5', async () => {
  const { machine, ann } = await enter({ level: 4 });
  expect(lotteries(ann)).toEqual([]);
  machine.servers.game.act('ann', ({ role }) => void Object.assign(role.info, { level: 5 }));
  await machine.time.advance(0);
  expect(lotteries(ann)?.map(({ id }) => id)).toEqual([BASKET]);
});

test('the lottery of a fair opens with each fair, with all prizes in it again', async () => {
  const { machine, role } = await enter({ items: { [LANTERN_TOKEN]: 5 } });
  const until = (time: number) => machine.time.advance(time * 1000 - machine.time.now());
  await until(FAIR.st - 5);
  const ann = await machine.enter('ann');
  expect(lotteries(ann)).toHaveLength(1);
  await until(FAIR.st + 1);
  expect(lotteries(ann)?.[1]).toMatchObject({ id: RIDDLES, ...FAIR, log: [] });
  await ann.ask('C2S_LimitLottery_Lottery', { ltype: 2, lotteryId: RIDDLES, num: 1 });
  expect(lotteries(ann)?.[1]?.log).toHaveLength(1);
  await until(FAIR.et);
  const late = await machine.enter('ann');
  expect(await late.ask('C2S_LimitLottery_Lottery', { ltype: 2, lotteryId: RIDDLES, num: 1 })).toEqual([
    'S2C_ErrorResponse',
  ]);
  expect(role().items[LANTERN_TOKEN]).toBe(4);
  await until(1781884800);
  expect(lotteries(await machine.enter('ann'))?.[1]).toMatchObject({ id: RIDDLES, st: 1781884800, log: [] });
});

/** How often each prize comes in 100,000 draws from the same pool, with evenly spread chances. */
function shares(id: number, log: { id: number; num: number }[] = []): Record<number, number> {
  const draws = 100_000;
  const counts: Record<number, number> = {};
  for (let i = 0; i < draws; i++) {
    useRandom(() => (i + 0.5) / draws);
    const prize = draw({ ...begin(id, 0), log: structuredClone(log) }).id;
    counts[prize] = (counts[prize] ?? 0) + 1;
  }
  return counts;
}

test.each([BASKET, RIDDLES])('lottery %i draws at its published rates', (id) => {
  const { limitlotterypoolId: prizes, limitlotterypoolWeight: weights } = row('LimitLottery', id);
  expect(shares(id)).toEqual(Object.fromEntries(prizes.map((prize, i) => [prize, 10 * (weights[i] ?? 0)])));
});

test('the share of a prize that has run out goes to the other prizes', () => {
  // All limited prizes are gone, which had 4.5 % in all.
  const gone = [101, 102, 103].map((id) => ({ id, num: 3 }));
  const left = shares(BASKET, gone);
  expect(Object.keys(left)).toHaveLength(9);
  expect((left[104] ?? 0) / 1000).toBeCloseTo(7.5 / 0.955, 2);
});
