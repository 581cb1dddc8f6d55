import { beforeEach, expect, test } from 'vitest';
import { addBuilding } from '../../server/features/buildings.ts';
import { place } from '../../server/host/place.ts';
import { whole } from '../../server/turn/messages.ts';
import { row, rows } from '../../server/turn/tables.ts';
import type { Turn } from '../../server/turn/turn.ts';
import type { Tables } from '../../src/core/tables.gen.ts';
import type { ProduceLineInfo } from '../../src/net/proto.gen.ts';
import { type Client, Machine } from './client.ts';

type Task = Tables['MainTaskCfg'];

let machine: Machine;
let ann: Client;

beforeEach(async () => {
  machine = new Machine();
  ann = await machine.ann();
});

const times = <T>(count: number, does: (i: number) => T): T[] => Array.from({ length: count }, (_, i) => does(i));

/** A product that is a dough figure. */
const figure = rows('ProductsCostCfg').find(({ itemId }) => [108, 109].includes(row('ItemCfg', itemId).itemType));

/** How a player completes each kind of task. */
const ways: Readonly<Record<number, (turn: Turn, task: Task) => void>> = {
  0: () => {},
  1: (turn, { param1 }) => place({ level: param1 })(turn),
  2: ({ did }, { param1 }) => times(param1, () => did('study', 3)),
  3: ({ role }, { param1 }) =>
    times(param1, (i) => role.recipes.push({ recipe_id: i, receive_reward: false, time: 1, unlock_recipe_count: 0 })),
  4: ({ did }, { param1 }) => times(param1, () => did('deliver', 1)),
  5: ({ did }, { param1 }) => did('harvest', 102007, param1, 1008),
  6: (turn) =>
    place({ cards: { 1001: 1, 1003: 1, 1004: 1, 1005: 1, 1006: 1, 1007: 1, 1008: 1, 1009: 1, 1010: 1 } })(turn),
  7: ({ did }, { param1 }) => times(param1, () => did('play', 3, false)),
  10: ({ did }, { param1 }) => times(param1, () => did('bounty', 1)),
  11: ({ did }, { param1 }) => times(param1, () => did('sail', 1)),
  12: ({ role }, { param1 }) => times(param1, (i) => role.terrains.push(1003 + i)),
  13: ({ role }, { param1 }) => Object.assign(role.careers[0] ?? {}, { profession_level: param1 }),
  15({ role }, { param1, param2 }) {
    const building = role.buildings.find(({ building_id }) => building_id === param2) ?? addBuilding(role, param2);
    Object.assign(building, { level: param1, fixed: true });
  },
  16: ({ did }, { param1 }) => times(param1, () => did('mapEvent', 1)),
  19: ({ did }, { param1 }) => did('harvest', figure?.id ?? 0, param1, 1025),
  21: (turn, { param1 }) => place({ cards: { [param1]: 1 } })(turn),
  22: (turn, { param1, param2 }) => place({ cards: { [param2]: param1 } })(turn),
  28: ({ did }, { param1, param2, param3 }) => did('harvest', param3, param1, param2),
  60: ({ role }, { param1, param2 }) =>
    Object.assign(role.cards.find(({ card_id }) => card_id === param2) ?? {}, { star_level: param1 }),
  67: ({ did }, { param2 }) => did('view', param2),
  71({ role }, { param1, param3 }) {
    const building = role.buildings.find(({ building_id }) => building_id === param3);
    const stationed_card_list = [{ card_id: 1001, is_hire: false }];
    if (building)
      building.produce_line = times(param1, () => whole<ProduceLineInfo>('ProduceLineInfo', { stationed_card_list }));
  },
};

test('a main task counts up to its goal, and then gives coins and experience', async () => {
  await machine.act(place({ task: 1000002, coins: 0, level: 1 }));
  await machine.act(({ did }) => times(2, () => did('study', 3)));
  expect(ann.got('S2C_PushMainTaskInfo')).toMatchObject({ currTaskId: 1000002, currval: 2 });
  expect(await ann.ask('C2S_FinishMainTask')).toEqual(['S2C_ErrorResponse']);
  await machine.act(({ did }) => times(5, () => did('study', 3)));
  expect(ann.got('S2C_PushMainTaskInfo')?.currval).toBe(3);
  const experience = ann.got('S2C_RoleInfoResponse')?.experience;
  expect(await ann.ask('C2S_FinishMainTask')).toEqual([
    'S2C_ChangePackageInfo',
    'S2C_UpdateRoleExp',
    'S2C_FinishMainTask',
    'S2C_PushReward',
  ]);
  expect(ann.got('S2C_FinishMainTask')).toMatchObject({ currTaskId: 1000003, currval: 0, status: 0 });
  expect(ann.got('S2C_ChangePackageInfo')?.currency_list).toEqual([{ currency_id: 102, currency_count: 150 }]);
  expect(ann.got('S2C_UpdateRoleExp')).toEqual({ level: 1, experience: (experience ?? 0) + 25 });
});

test('a main task for lessons counts as done when no lesson is left', async () => {
  await machine.act(place({ task: 1000005, level: 1 }));
  const fill = (skills: number) =>
    machine.act(({ role }) => {
      for (const skill of role.careers[0]?.sub_attributes.slice(0, skills) ?? []) skill.sub_attribute_value = 10_000;
    });
  await fill(1);
  expect(ann.names).not.toContain('S2C_PushMainTaskInfo');
  await fill(9);
  expect(ann.got('S2C_PushMainTaskInfo')).toMatchObject({ currTaskId: 1000005, currval: 5 });
});

test('every main task can be completed', async () => {
  await machine.act(({ role }) => Object.assign(role.mainTask, { currTaskId: 1000001 }));
  for (const task of rows('MainTaskCfg')) {
    const way = ways[task.taskType];
    if (!way) throw new Error(`Nobody knows how to do task ${task.id} of the kind ${task.taskType}`);
    await machine.act((turn) => way(turn, task));
    const answers = await ann.ask('C2S_FinishMainTask');
    expect([task.id, answers]).toEqual([task.id, expect.arrayContaining(['S2C_FinishMainTask'])]);
    expect([answers.includes('S2C_PushMainTaskInfo'), answers.at(-1)]).toEqual([false, 'S2C_PushReward']);
  }
  expect(ann.got('S2C_FinishMainTask')).toMatchObject({ currTaskId: rows('MainTaskCfg').at(-1)?.id, finishFlag: 1 });
  expect(await ann.ask('C2S_FinishMainTask')).toEqual(['S2C_ErrorResponse']);
});
