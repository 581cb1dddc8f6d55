import { beforeEach, describe, expect, test } from 'vitest';
import { addBuilding } from '../../server/features/buildings.ts';
import { type Place, place } from '../../server/host/place.ts';
import { roleWith } from '../../server/host/restore.ts';
import { somePlace } from '../../server/rules/land.ts';
import { HOUR } from '../../server/turn/seconds.ts';
import type { BuildingInfoMessage, Requests } from '../../src/net/proto.gen.ts';
import { COINS, GEMS } from '../../src/rules/things.ts';
import { GARDEN, KITCHEN, LAMP, ORDER_BOARD, PAVILION, SUGAR_BENCH, THEATRE, TIMBER } from '../harness/things.ts';
import { type Client, Machine } from './client.ts';

const WORKSHOP = 1007;
const FIGURE_BENCH = 1026;

/** Ground that is free at first. */
const HERE = { x: 26, y: 26 };

let machine: Machine;
let pat: Client;

/** Pat is new in town, and may build anything that her level allows. */
async function start(more: Place = {}): Promise<void> {
  machine = new Machine();
  const role = { avatar: 102, name: 'Pat', career: 101, level: 5, coins: 5000, gems: 0, task: 1000021 };
  machine.servers.game.act('pat', place({ ...role, items: { [TIMBER]: 20 }, ...more }));
  pat = await machine.enter('pat');
}

const role = () => machine.servers.game.world.role('pat', 1);
const record = (kind: number) =>
  role()?.buildings.find(({ building_id }) => building_id === kind) as BuildingInfoMessage;
const owned = (currency: number) => role()?.currencies[currency] ?? 0;
const wait = (seconds: number) => machine.time.advance(seconds * 1000);

/** Sends a request. Returns the code of the refusal, if there was one. */
async function refusal<K extends keyof Requests>(name: K, request: Partial<Requests[K]>): Promise<number | undefined> {
  await pat.ask(name, request);
  return pat.refusal;
}

const build = (building_id: number, location = HERE) => refusal('C2S_BuildingConstruction', { building_id, location });
const cut = (kind: number, upgrade = false) =>
  refusal('C2S_ConstructionStop', { building_seq_id: record(kind).building_seq_id, upgrade });
const raise = (kind: number) => refusal('C2S_BuildingUpLevel', { building_seq_id: record(kind).building_seq_id });
const collect = (kind: number) => refusal('C2S_BuildingAFKReward', { building_seq_id: record(kind).building_seq_id });

beforeEach(() => start());

describe('a new building', () => {
  test('is paid for, takes time to build, and earns once its ribbon is cut', async () => {
    const names = await pat.ask('C2S_BuildingConstruction', { building_id: GARDEN, location: HERE });
    expect(names).toEqual(['S2C_ChangePackageInfo', 'S2C_PushScoreInfo', 'S2C_BuildingConstruction']);
    expect(pat.got('S2C_BuildingConstruction')?.building_info).toMatchObject({
      building_id: GARDEN,
      location: HERE,
      level: 1,
      state: 1,
      produce_line: [{ produce_line_id: 100901 }],
    });
    expect(owned(COINS)).toBe(4900);
    expect(await build(GARDEN, { x: 30, y: 22 })).toBe(202);
    await wait(15);
    expect(await cut(GARDEN)).toBe(209);
    await wait(600);
    expect(await cut(GARDEN)).toBeUndefined();
    expect(record(GARDEN).state).toBe(0);
    expect(await cut(GARDEN)).toBe(212);
    await wait(1700);
    expect(await collect(GARDEN)).toBe(209);
    await wait(100);
    expect(await collect(GARDEN)).toBeUndefined();
  });

  test('is ready at once if it takes no time to build', async () => {
    expect(await build(LAMP)).toBeUndefined();
    expect(record(LAMP).state).toBe(0);
  });

  test.each([
    ['where something stands', KITCHEN, { x: 27, y: 30 }, 205],
    ['where nobody can build', KITCHEN, { x: 20, y: 20 }, 205],
    ['on land that is not open', KITCHEN, { x: 38, y: 43 }, 205],
    ['of another craft', FIGURE_BENCH, HERE, 204],
    ['that comes later', 1044, HERE, 204],
    ['that nobody can build', 1003, HERE, 203],
  ])('%s is refused', async (_, kind, where, reason) => {
    expect(await build(kind, where)).toBe(reason);
    expect(owned(COINS)).toBe(5000);
  });

  test('of the second career costs more and takes longer', async () => {
    machine.servers.game.act('pat', ({ role }) => {
      role.careers.push({ ...(role.careers[0] as (typeof role.careers)[0]), profession: 102, sort: 2 });
    });
    expect(await build(FIGURE_BENCH)).toBeUndefined();
    expect(owned(COINS)).toBe(1000);
    await wait(60);
    expect(await cut(FIGURE_BENCH)).toBe(209);
    await wait(540);
    expect(await cut(FIGURE_BENCH)).toBeUndefined();
  });
});

test('the studio of a second career is placed beside a building that already stands on its spot', async () => {
  const location = { x: 30, y: 27 };
  expect(await build(GARDEN, location)).toBeUndefined();
  machine.servers.game.act('pat', ({ role }) => {
    role.info.breakthrough_level = 4;
  });
  expect(await refusal('C2S_UnlockProfession', { profession_id: 102 })).toBeUndefined();
  for (const { building_seq_id, location: own } of [record(GARDEN), record(WORKSHOP)])
    expect(await refusal('C2S_BuildingChangePosition', { building_seq_id, location: own })).toBeUndefined();
});

test('an order board that was saved without a position keeps its usual one', () => {
  const saved = structuredClone(role());
  for (const building of saved?.buildings ?? []) building.location = null;
  const { buildings } = roleWith(saved ?? {}, machine.servers.game.world.now);
  expect(buildings.find(({ building_id }) => building_id === ORDER_BOARD)?.location).toEqual({ x: 26, y: 30 });
});

test('a town without free ground gets new land for the studio of a second career', async () => {
  machine.servers.game.act('pat', ({ role }) => {
    role.info.breakthrough_level = 4;
    for (let place = somePlace(role, GARDEN); place; place = somePlace(role, GARDEN)) addBuilding(role, GARDEN, place);
  });
  expect(await refusal('C2S_UnlockProfession', { profession_id: 102 })).toBeUndefined();
  const { building_seq_id, location } = record(WORKSHOP);
  expect(pat.got('S2C_PushSceneInfo')?.unlock_terrain_id_list).toEqual([1003]);
  expect(await refusal('C2S_BuildingChangePosition', { building_seq_id, location })).toBeUndefined();
});

test('the first upgrade of a building is immediate, later ones end when the ribbon is cut', async () => {
  await start({ buildings: { [KITCHEN]: 1, [SUGAR_BENCH]: 3 }, items: { 101008: 5, 101001: 5 } });
  const scores = () => pat.got('S2C_PushScoreInfo')?.score_info.find(({ score_type }) => score_type === 5)?.score;
  expect(await raise(KITCHEN)).toBeUndefined();
  expect([record(KITCHEN).level, record(KITCHEN).state, scores()]).toEqual([2, 0, 140]);
  expect(await raise(KITCHEN)).toBeUndefined();
  expect([record(KITCHEN).level, record(KITCHEN).state, scores()]).toEqual([2, 2, undefined]);
  expect([await raise(KITCHEN), await cut(KITCHEN), await cut(KITCHEN, true)]).toEqual([212, 212, 209]);
  await wait(60);
  expect(await cut(KITCHEN, true)).toBeUndefined();
  expect([record(KITCHEN).level, record(KITCHEN).state, scores()]).toEqual([3, 0, 150]);
  // The bench needs a higher player level, and the theatre lies in ruins.
  expect([await raise(SUGAR_BENCH), await raise(THEATRE)]).toEqual([204, 212]);
});

test('a building at its highest level cannot be upgraded', async () => {
  await start({ buildings: { [KITCHEN]: 20 } });
  expect(await raise(KITCHEN)).toBe(203);
});

test('a building earns for full periods, for eight hours at most, and more with a good rank', async () => {
  await start({ buildings: { [PAVILION]: 1, [THEATRE]: 1 }, coins: 0 });
  const stand = (place: number) =>
    machine.servers.game.act('pat', ({ role }) => {
      for (const building of role.buildings) building.building_ranking = place;
    });
  stand(0);
  await wait(0.5 * HOUR + 599);
  expect(await collect(PAVILION)).toBeUndefined();
  expect(owned(COINS)).toBe(6);
  await wait(9 * HOUR);
  expect(await collect(PAVILION)).toBeUndefined();
  expect(owned(COINS)).toBe(6 + 96);
  stand(2);
  await wait(HOUR);
  expect(await collect(PAVILION)).toBeUndefined();
  expect(owned(COINS)).toBe(6 + 96 + 18);
  // It has no rank board.
  expect(await collect(THEATRE)).toBe(203);
});

test('the gift for a building level can be taken once, as soon as the level is reached', async () => {
  await start({ buildings: { [PAVILION]: 2 } });
  const take = (building_level: number) =>
    refusal('C2S_BuildingLevelReward', { building_seq_id: record(PAVILION).building_seq_id, building_level });
  expect([await take(1), await take(1), await take(2), await take(3)]).toEqual([undefined, 202, 203, 209]);
  expect([owned(GEMS), record(PAVILION).reward_record]).toEqual([6, [1]]);
});
