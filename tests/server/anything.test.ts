import { expect, test } from 'vitest';
import { answers } from '../../server/host/answers.ts';
import { complete, place } from '../../server/host/place.ts';
import { World } from '../../server/host/world.ts';
import { Refusal } from '../../server/turn/refusal.ts';
import { rows } from '../../server/turn/tables.ts';
import type { Tables } from '../../src/core/tables.gen.ts';
import { clock } from '../../src/engine/clock.ts';
import { type Requests, types } from '../../src/net/proto.gen.ts';
import { HOUR } from '../harness/time.ts';
import '../harness/prices.ts';

/** `REQUESTS=100000 npm test -- tests/server/anything.test.ts` runs longer, `SEED=2` sends other requests. */
const { REQUESTS = 2500, SEED = 1 } = process.env;

let seed = Number(SEED);
const random = () => {
  seed = (seed * 48271) % 2147483647;
  return seed / 2147483647;
};
const pick = <T>(list: readonly T[]): T => list[Math.floor(random() * list.length)] as T;

/** The table that holds the ids for a field. Ids for other fields come from the player's own state. */
const tables: Readonly<Record<string, keyof Tables>> = {
  products_id: 'ProductsCostCfg',
  building_id: 'Building',
  item_id: 'ItemCfg',
  gid: 'GoodsCfg',
  recipe_id: 'RecipeCfg',
  combination_cfg_id: 'CombinationCfg',
  combination_tab_cfg_id: 'CombinationTabCfg',
  terrain_id: 'TerrainUnlock',
  story_id: 'CardStoryCfg',
  taskId: 'PlotTaskCfg',
  task_id: 'CycleTaskCfg',
  sub_attribute_id: 'SubAttributeSkillCfg',
  subAttType: 'SubAttributeCfg',
  head_image_id: 'RoleHead',
  head_frame_id: 'RoleHeadFrame',
  chat_bubble_id: 'RoleChatBubble',
  sid: 'ShopCfg',
  npc_id: 'OrderMainBodyCfg',
  card_id: 'Card',
  rank_id: 'RankConf',
  recharge_id: 'RechargeCfg',
};
/** The last four are the smallest and the largest that messages can carry, in 32 and 64 bits. */
const numbers = [
  0,
  1,
  1,
  1,
  1,
  2,
  2,
  3,
  4,
  5,
  10,
  -1,
  101,
  102,
  1e9,
  -(2 ** 31),
  2 ** 31 - 1,
  -(2 ** 63),
  2 ** 63 - 1024,
];
const strings = ['', 'Ann', '1009', '1001,1009', '100002', '<b>', '💥', 'toString', 'a'.repeat(300)];

/** All numbers in a state, by the names of their fields. */
function numbersIn(value: unknown, key = '', found: Record<string, number[]> = {}): typeof found {
  if (typeof value === 'number') {
    found[key] ??= [];
    found[key].push(value);
  } else if (value && typeof value === 'object')
    for (const [name, part] of Object.entries(value)) numbersIn(part, Array.isArray(value) ? key : name, found);
  return found;
}

/** Values accepted earlier, by request and field. They lead to requests that only make sense after others. */
const accepted: Record<string, number[]> = {};

function make(type: string, own: Record<string, number[]>): Record<string, unknown> {
  const number = (name: string): number => {
    const [choice, table] = [random(), tables[name]];
    if (choice < 0.35) return pick(accepted[`${type}.${name}`] ?? numbers);
    if (choice < 0.6) return pick(own[name] ?? numbers);
    return table && choice < 0.9 ? (pick(rows(table)) as { id: number }).id : pick(numbers);
  };
  const text = types[type] ?? '';
  const fields = text.split(' ').filter(Boolean);
  return Object.fromEntries(
    fields.map((field) => {
      const [name = '', kind = 'int'] = field.replace('*', '').split(':');
      const value = () => {
        if (kind === 'int') return number(name);
        if (kind === 'bool') return random() < 0.5;
        return kind === 'string' ? pick(strings) : make(kind, own);
      };
      return [name, field.includes('*') ? Array.from({ length: pick([0, 1, 1, 2, 5]) }, value) : value()];
    }),
  );
}

function learn(type: string, record: object): void {
  for (const [name, value] of Object.entries(record))
    if (typeof value === 'number') {
      accepted[`${type}.${name}`] ??= [];
      accepted[`${type}.${name}`]?.push(value);
    }
}

test('random requests never break the server or make an amount negative, and refused ones change nothing', {
  timeout: 1_000_000,
}, async () => {
  let now = Date.UTC(2026, 2, 5, 12);
  clock.use({ now: () => now, after: () => () => {} });
  const world = new World();
  const players = ['bea', 'cid', 'dot'];
  const items = Object.fromEntries(rows('ItemCfg').map(({ id }) => [id, 60]));
  for (const [i, name] of players.entries()) {
    world.login(name);
    const wealth = { coins: 3_000_000, gems: 50_000, items, task: 1000025 + 15 * i, level: 12 + 8 * i };
    world.play(name, 1, place({ ...complete, ...wealth, name }));
  }
  const names = Object.keys(answers) as (keyof Requests)[];
  const faults: string[] = [];
  let done = 0;
  for (let i = 0; i < Number(REQUESTS); i++) {
    // Lets the test runner see that the test is alive.
    if (i % 1000 === 0) await new Promise(setImmediate);
    if (i % 50 === 0) now += pick([0, 1000, 60_000, HOUR, 20_000_000]);
    const [player, name] = [pick(players), pick(names)];
    const answer = answers[name] as (turn: object, request: object) => void;
    // Applies what has fallen due, so that only the request can change the roles below.
    world.play(player, 1, () => {});
    const before = world.roles;
    const request = make(name, numbersIn(world.role(player, 1)));
    try {
      world.play(player, 1, (turn) => answer(turn, request));
      done++;
      learn(name, request);
    } catch (error) {
      if (!(error instanceof Refusal)) faults.push(`${name} ${JSON.stringify(request)}: ${(error as Error).stack}`);
      if (world.roles.some((role, at) => role !== before[at])) faults.push(`${name} is refused, but did something`);
    }
    for (const { currencies, items } of world.roles)
      for (const [id, count] of Object.entries({ ...currencies, ...items }))
        if (!Number.isInteger(count) || count < 0) faults.push(`${count} of ${id} after ${name}`);
    if (faults.length) break;
  }
  clock.use();
  expect(faults).toEqual([]);
  expect(done).toBeGreaterThan(Number(REQUESTS) / 5);
});
