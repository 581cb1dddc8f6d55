import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { complete, place } from '../../server/host/place.ts';
import { forgetTables, row, rows } from '../../server/turn/tables.ts';
import type { Turn } from '../../server/turn/turn.ts';
import { CHENGDU, GARDEN, KITCHEN } from '../harness/things.ts';
import { DAY, HOUR } from '../harness/time.ts';
import { type Client, Machine } from './client.ts';

const VOUCHER = 107009;
const STARS = { kind: 1, id: 114, count: 0 };

let machine: Machine;
let ann: Client;

beforeEach(async () => {
  machine = new Machine();
  await machine.login('ann');
  act(place({ level: 20 }));
  ann = await machine.enter('ann');
});

const act = (does: (turn: Turn) => void, name = 'ann') => void machine.servers.game.act(name, does);

async function board(rank_id: number, building_id = 0) {
  await ann.ask('C2S_GetRankList', { rank_id, building_id });
  const answer = ann.got('S2C_GetRankList');
  if (!answer) throw new Error(`No board ${rank_id}: ${ann.names}`);
  return answer;
}

/** The letters with presents for ranks. */
async function letters() {
  await ann.ask('C2S_GetMailList');
  return (ann.got('S2C_GetMailList')?.mail_list ?? []).filter(({ mail_cfg_id }) => mail_cfg_id > 61000);
}

test('each rank board lists players and townspeople, the best first', async () => {
  for (const id of [101, 102, 103, 104, 109, 110, 111]) {
    const { rank_list } = await board(id);
    const scores = rank_list.map(({ score }) => score);
    expect([id, scores]).toEqual([id, scores.toSorted((a, b) => b - a)]);
    expect(rank_list.length).toBeGreaterThan(10);
  }
  const { self_rank, self_rank_score, rank_list } = await board(101);
  expect(rank_list[self_rank - 1]).toMatchObject({ name: 'Ann', level: 20, score: self_rank_score });
  // The board asks for ten points, and she has practised nothing yet.
  expect(await board(103)).toMatchObject({ self_rank: 0, self_rank_score: 0 });
});

test('a player who has played every day for half a year is not among the last', async () => {
  await board(101);
  machine.servers.game.world.shift += 180 * DAY;
  // Scripted players get this far in that time.
  act(place({ level: 45 }));
  const { self_rank, rank_list } = await board(101);
  expect(self_rank / rank_list.length).toBeLessThan(0.75);
});

test('the board of a city ranks only its residents, and is empty for a player without a city', async () => {
  expect(await board(106)).toMatchObject({ self_rank: 0, rank_list: [] });
  act(({ role }) => Object.assign(role.info, { city_id: CHENGDU }));
  const { rank_list } = await board(106);
  expect(new Set(rank_list.map(({ city_id }) => city_id))).toEqual(new Set([CHENGDU]));
  expect(rank_list.length).toBeLessThan((await board(102)).rank_list.length);
});

test('a building knows its rank, which is updated with each level', async () => {
  const kitchen = () => ann.got('S2C_PushSceneInfo')?.building_info.find(({ building_id }) => building_id === 1008);
  act(place({ buildings: { 1008: 1 } }));
  ann = await machine.enter('ann');
  const before = kitchen();
  act(place({ buildings: { 1008: 3 } }));
  ann = await machine.enter('ann');
  const after = kitchen();
  expect(after?.building_ranking_score).toBeGreaterThan(before?.building_ranking_score ?? 0);
  const { self_rank, self_rank_score, global_building_params, rank_list } = await board(115, 1008);
  expect(after).toMatchObject({
    building_ranking: self_rank,
    building_ranking_score: self_rank_score,
    global_building_params,
  });
  expect(global_building_params).toBe(rank_list.reduce((sum, { score }) => sum + score, 0));
  expect(await ann.ask('C2S_GetRankList', { rank_id: 115, building_id: 1001 })).toEqual(['S2C_ErrorResponse']);
});

test.each([{ minScore: 25 }, { regional: true }])('a building has the same rank as on its board: %o', async (cells) => {
  Object.assign(row('RankConf', 115), cells);
  onTestFinished(forgetTables);
  act(place({ buildings: { [GARDEN]: 2, [KITCHEN]: 6 } }));
  ann = await machine.enter('ann');
  const told = ann.got('S2C_PushSceneInfo')?.building_info ?? [];
  for (const kind of [GARDEN, KITCHEN]) {
    const { self_rank, self_rank_score, global_building_params } = await board(115, kind);
    expect(told.find(({ building_id }) => building_id === kind)).toMatchObject({
      building_ranking: self_rank,
      building_ranking_score: self_rank_score,
      global_building_params,
    });
  }
});

test('a building earns by the rank that its player was told, even after others have overtaken it', async () => {
  act(place({ level: 60, buildings: { [GARDEN]: 20, [KITCHEN]: 1 } }));
  ann = await machine.enter('ann');
  const garden = ann.got('S2C_PushSceneInfo')?.building_info.find(({ building_id }) => building_id === GARDEN);
  const earn = async () => {
    await machine.time.advance(8 * HOUR);
    await ann.ask('C2S_BuildingAFKReward', { building_seq_id: garden?.building_seq_id });
    return ann.got('S2C_PushReward')?.reward_info?.reward_currency[0]?.currency_count;
  };
  const first = await earn();
  expect([garden?.building_ranking, first]).toEqual([1, expect.any(Number)]);
  for (const name of ['Bob', 'Eve', 'Sam', 'Zoe'])
    act(place({ ...complete, name, level: 61, buildings: { [GARDEN]: 20 } }), name.toLowerCase());
  await board(115, KITCHEN);
  expect(await earn()).toBe(first);
  act(({ did }) => did('upgrade', KITCHEN, 2));
  // By now a new day has begun, too.
  expect(await earn()).toBe(first);
  expect((await board(115, GARDEN)).self_rank).toBe(5);
  expect(await earn()).toBeLessThan(first ?? 0);
});

test("after weeks away buildings have today's ranks, and letters have come for each day", async () => {
  act(place({ buildings: { 1008: 1 } }));
  const enter = async () => {
    ann = await machine.enter('ann');
    const { building_info = [] } = ann.got('S2C_PushSceneInfo') ?? {};
    return building_info.find(({ building_id }) => building_id === 1008)?.global_building_params ?? 0;
  };
  const before = await enter();
  machine.servers.game.close();
  await machine.time.advance(20 * DAY);
  // The others have gone on building.
  expect(await enter()).toBeGreaterThan(before);
  expect((await letters()).filter(({ mail_cfg_id }) => mail_cfg_id < 62000)).toHaveLength(40);
});

test('the leaders of the boards are sent on entering, but not after a reconnect', async () => {
  const { rank_first_list } = ann.got('S2C_GetRankFirstInfo') ?? {};
  expect(rank_first_list?.map(({ rank_id }) => rank_id)).toEqual([101, 102, 103, 104]);
  expect((await machine.enter('ann', 1, true)).names).not.toContain('S2C_GetRankFirstInfo');
});

test('a player can praise six boards a day, each once', async () => {
  act(({ role }) => Object.assign(role.info, { city_id: CHENGDU }));
  const praise = async (rank_id: number) => (await ann.ask('C2S_Worship', { rank_id })).at(-1);
  expect(await praise(109)).toBe('S2C_ErrorResponse');
  for (const id of [101, 102, 103, 104, 105]) expect(await praise(id)).toBe('S2C_PushReward');
  expect(await praise(101)).toBe('S2C_ErrorResponse');
  expect(await praise(106)).toBe('S2C_PushReward');
  expect(ann.got('S2C_PushReward')?.reward_info?.reward_item).toMatchObject([{ item_id: VOUCHER, item_count: 1 }]);
  expect(await praise(107)).toBe('S2C_ErrorResponse');
  await machine.time.advance(DAY);
  expect(await praise(101)).toBe('S2C_PushReward');
  expect(ann.got('S2C_Worship')?.worship_info).toEqual([{ rank_id: 101, num: 1 }]);
});

test('two boards send their rewards by letter at midnight', async () => {
  expect(await letters()).toEqual([]);
  await machine.time.advance(DAY);
  // Ann has come far, but owns few houses.
  expect((await letters()).map(({ mail_cfg_id }) => mail_cfg_id)).toEqual([61004, 61015]);
});

test('a player who was away is rewarded for their rank at midnight, even if others have overtaken them since', async () => {
  act(place({ level: 61 }));
  act(place({ avatar: 101, name: 'Bob', career: 102, level: 60 }), 'bob');
  await machine.enter('bob');
  machine.servers.game.close('ann');
  await machine.time.advance(DAY);
  act(place({ level: 62 }), 'bob');
  ann = await machine.enter('ann');
  expect((await letters()).map(({ mail_cfg_id }) => mail_cfg_id)).toContain(61001);
});

test('a weekly board counts the stars of its week, and pays when it ends', async () => {
  const [week = 0, next = 0] = [...weeks()];
  const gain = (count: number) => act(({ give }) => void give([{ ...STARS, count }]));
  gain(5000);
  expect(await board(week)).toMatchObject({ self_rank: 1, self_rank_score: 5000 });
  await machine.time.advance(7 * DAY);
  gain(3);
  expect(await board(week)).toMatchObject({ self_rank_score: 5000 });
  expect(await board(next)).toMatchObject({ self_rank_score: 3 });
  const weekly = (await letters()).filter(({ mail_cfg_id }) => mail_cfg_id > 62000);
  expect(weekly.map(({ mail_cfg_id }) => mail_cfg_id)).toEqual([62001]);
});

test('the prize of a weekly board waits for a player who is away for forty days', async () => {
  act(({ give }) => void give([{ ...STARS, count: 5000 }]));
  machine.servers.game.close();
  await machine.time.advance(40 * DAY);
  ann = await machine.enter('ann');
  expect((await letters()).map(({ mail_cfg_id }) => mail_cfg_id)).toContain(62001);
});

/** The boards of this week and the next. */
function weeks(): number[] {
  const now = machine.time.now() / 1000;
  const boards = rows('RankConf').filter(({ rankType, endTime }) => rankType === 4 && endTime >= now);
  return boards.slice(0, 2).map(({ id }) => id);
}

test('each board follows the changes of other players, but not those that were undone', async () => {
  const { world } = machine.servers.game;
  act(place({ ...complete, name: 'Bob', level: 30, buildings: { [GARDEN]: 2 } }), 'bob');
  const scores = async () => {
    const boards = [await board(101), await board(102), await board(115, GARDEN)];
    return boards.map(({ rank_list }) => rank_list.find(({ name }) => name === 'Bob')?.score ?? 0);
  };
  const before = await scores();
  const rise = place({ level: 40, buildings: { [GARDEN]: 8 } });
  const fail = (turn: Turn) => {
    rise(turn);
    throw new Error('too late');
  };
  expect(() => world.play('bob', 1, fail)).toThrow('too late');
  expect(await scores()).toEqual(before);
  world.play('bob', 1, rise);
  for (const [i, score] of (await scores()).entries()) expect(score).toBeGreaterThan(before[i] ?? 0);
});
