import { expect, onTestFinished, test } from 'vitest';
import { activityLottery } from '../../server/features/activityLottery.ts';
import { place } from '../../server/host/place.ts';
import type { Role } from '../../server/turn/role.ts';
import { row } from '../../server/turn/tables.ts';
import { useRandom } from '../../src/engine/index.ts';
import { chanceOf } from '../../src/rules/activityLottery.ts';
import { total } from '../../src/rules/total.ts';
import { LANTERN_TOKEN, TOKEN } from '../harness/things.ts';
import { type Client, Machine } from './client.ts';

const FESTIVAL = 101;
const FAIR = 102;

/** The first moment of the fair, and the last. */
const begins = row('ActivityLotteryCfg', FAIR).startTime * 1000;
const ends = row('ActivityLotteryCfg', FAIR).endTime * 1000;

async function enter(tokens: number, at?: number): Promise<{ machine: Machine; ann: Client; role: () => Role }> {
  const machine = new Machine();
  if (at) await machine.time.advance(at - machine.time.now());
  await machine.login('ann');
  machine.servers.game.act('ann', place({ level: 5, items: { [TOKEN]: tokens, [LANTERN_TOKEN]: tokens } }));
  return { machine, ann: await machine.enter('ann'), role: () => machine.servers.game.world.roles[0] as Role };
}

/** Makes chance the same in each run. */
function useSameNumbers(): void {
  let seed = 1;
  useRandom(() => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed / 2_147_483_647;
  });
  onTestFinished(() => useRandom());
}

test.each([FESTIVAL, FAIR])('in 100,000 draws pool %i gives each prize at its shown rate', async (activity_id) => {
  useSameNumbers();
  const { machine } = await enter(100_000, begins + 1000);
  const counts = new Map<number, number>();
  machine.servers.game.act('ann', (turn) => {
    for (let i = 0; i < 10_000; i++) {
      activityLottery.answers?.C2S_ActivityLottery?.(turn, { activity_id, num: 10 });
      const drawn = turn.role.activityLotteries[activity_id];
      for (const { lottery_library_id: id } of drawn?.record.slice(0, 10) ?? [])
        counts.set(id, (counts.get(id) ?? 0) + 1);
    }
  });
  const pool = row('ActivityLotteryCfg', activity_id);
  expect(total([...counts.values()], (count) => count)).toBe(100_000);
  for (const [i, prize] of pool.library.entries()) {
    const drawn = (counts.get(prize) ?? 0) / 1000;
    expect(Math.abs(drawn - chanceOf(pool.libraryWeight[i] ?? 0, pool)), `prize ${prize}`).toBeLessThan(0.3);
  }
});

test('the first prize comes by the fiftieth draw at the latest, and winning it restarts the count', async () => {
  // Chance always picks the last prize of the pool.
  useRandom(() => 0.9999);
  onTestFinished(() => useRandom());
  const { ann, role } = await enter(60);
  const [first] = row('ActivityLotteryCfg', FESTIVAL).library;
  const won: number[] = [];
  const counters: (number | undefined)[] = [];
  for (let i = 0; i < 6; i++) {
    expect((await ann.ask('C2S_ActivityLottery', { activity_id: FESTIVAL, num: 10 })).slice(-3)).toEqual([
      'S2C_ChangePackageInfo',
      'S2C_ActivityLottery',
      'S2C_PushReward',
    ]);
    const { lottery_info, lottery_library_list = [] } = ann.got('S2C_ActivityLottery') ?? {};
    won.push(...lottery_library_list);
    counters.push(lottery_info?.pity_system_count);
  }
  expect([won.indexOf(first ?? 0), won.lastIndexOf(first ?? 0)]).toEqual([49, 49]);
  expect(counters).toEqual([10, 20, 30, 40, 0, 10]);
  expect(role().items[TOKEN]).toBe(0);

  await ann.ask('C2S_ActivityLotteryRecord', { activity_id: FESTIVAL });
  const record = ann.got('S2C_ActivityLotteryRecord')?.lottery_record ?? [];
  expect([record.length, record.findIndex((one) => one.lottery_library_id === first)]).toEqual([60, 10]);
});

test('a draw that is closed, not offered or not affordable is refused and changes nothing', async () => {
  const { machine, ann, role } = await enter(9);
  const draw = async (activity_id: number, num: number, client = ann) => {
    await client.ask('C2S_ActivityLottery', { activity_id, num });
    return client.refusal;
  };
  expect([await draw(FAIR, 1), await draw(FESTIVAL, 10), await draw(FESTIVAL, 2), await draw(99, 1)]).toEqual([
    203, 201, 203, 203,
  ]);
  expect([role().activityLotteries, role().items[TOKEN]]).toEqual([{}, 9]);
  for (const [time, answer] of [
    [begins, 203],
    [begins + 1000, undefined],
    [ends, 203],
  ] as const) {
    await machine.time.advance(time - machine.time.now());
    expect(await draw(FAIR, 1, await machine.enter('ann'))).toBe(answer);
  }
  machine.servers.game.act('ann', place({ level: 4 }));
  expect(await draw(FESTIVAL, 1, await machine.enter('ann'))).toBe(204);
});

test('each gift for many draws can be taken once, and an entering player is sent the counts', async () => {
  const { machine, ann, role } = await enter(20, begins + 1000);
  const claim = async (count_id: number, activity_id = FAIR) => {
    const answers = await ann.ask('C2S_ActivityLotteryCountReward', { activity_id, count_id });
    return ann.refusal ?? answers.slice(-2);
  };
  for (let i = 0; i < 9; i++) await ann.ask('C2S_ActivityLottery', { activity_id: FAIR, num: 1 });
  expect(await claim(1021)).toBe(204);
  await ann.ask('C2S_ActivityLottery', { activity_id: FAIR, num: 1 });
  expect(await claim(1021, FESTIVAL)).toBe(203);
  const before = role().items[LANTERN_TOKEN] ?? 0;
  expect(await claim(1021)).toEqual(['S2C_ActivityLotteryCountReward', 'S2C_PushReward']);
  expect([await claim(1021), await claim(1022), role().items[LANTERN_TOKEN]]).toEqual([202, 204, before + 2]);

  const again = await machine.enter('ann');
  expect(again.got('S2C_PushActivityLotteryInfo')).toMatchObject({
    lottery_info: [{ activity_id: FAIR, lottery_count: 10 }],
    reward_receive_record: [{ activity_id: FAIR, count_id_list: [1021] }],
  });
});
