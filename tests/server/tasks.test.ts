import { beforeEach, describe, expect, onTestFinished, test } from 'vitest';
import { type Place, place } from '../../server/host/place.ts';
import { rows } from '../../server/turn/tables.ts';
import type { Turn } from '../../server/turn/turn.ts';
import { useRandom } from '../../src/engine/random.ts';
import { KITCHEN, PANCAKES, THREAD } from '../harness/things.ts';
import { DAY } from '../harness/time.ts';
import { type Client, Machine } from './client.ts';

const REFUSED = ['S2C_ErrorResponse'];

let machine: Machine;
let ann: Client;

beforeEach(async () => {
  machine = new Machine();
  ann = await machine.ann();
  useRandom(() => 0);
  onTestFinished(() => useRandom());
});

const put = (where: Place) => machine.act(place(where));

/** Waits until an hour of today, or of a later day. */
async function waitFor(hour: number, days = 0): Promise<void> {
  const now = machine.time.now();
  await machine.wait(new Date(now).setHours(hour, 0, 0, 0) + days * DAY - now + 1000);
}

// ---- stories ----

describe('stories', () => {
  const openFor = async (task: number) => {
    await put({ task });
    return (await machine.enter('ann')).got('S2C_PlotTaskList')?.task_id_list;
  };

  test('open with the main tasks, and the last main task opens all that are left', async () => {
    expect(await openFor(1000012)).toEqual([]);
    expect(await openFor(1000013)).toEqual([1]);
    expect(await openFor(1000060)).toHaveLength(10);
    ann = await machine.enter('ann');
    const done = { finishFlag: 1 };
    await machine.act(({ role }) => void Object.assign(role.mainTask, done));
    expect(ann.got('S2C_PlotTaskList')?.task_id_list).toHaveLength(rows('PlotTaskCfg').length);
  });

  test('can be finished once, and the reward is sent last', async () => {
    const answers = await ann.ask('C2S_FinishPlotTask', { taskId: 1, selectId: 6 });
    expect([answers.includes('S2C_PlotTaskList'), answers.at(-1)]).toEqual([true, 'S2C_PushReward']);
    expect(ann.got('S2C_FinishPlotTask')).toEqual({ task_id_list: [2] });
    expect(ann.got('S2C_PushMainTaskInfo')?.finishPlot).toEqual([1]);
    expect(await ann.ask('C2S_FinishPlotTask', { taskId: 1 })).toEqual(REFUSED);
    expect(await ann.ask('C2S_FinishPlotTask', { taskId: 9 })).toEqual(REFUSED);
  });

  test('take the items that they ask for', async () => {
    await put({ task: 1000023, items: { [THREAD]: 2 } });
    expect(await ann.ask('C2S_FinishPlotTask', { taskId: 3 })).toEqual(REFUSED);
    await put({ items: { [THREAD]: 4 } });
    await ann.ask('C2S_FinishPlotTask', { taskId: 3 });
    expect(ann.got('S2C_ChangePackageInfo')?.item_list).toEqual([{ item_id: THREAD, item_count: 1 }]);
  });
});

// ---- visitors ----

describe('visitors', () => {
  const visitors = () => ann.got('S2C_pushVisitTaskInfo')?.task_list ?? [];

  /** Teacher Lin would like four pancakes, or ten to be made. */
  const lin = (id: number, pos = 2) =>
    machine.act(({ role }) => void role.visits.push({ id, plot: false, value: 0, pos, taskType: 0 }));

  test('come three times a day to free places, and are all different people', async () => {
    await waitFor(13);
    expect(ann.names).not.toContain('S2C_pushVisitTaskInfo');
    await waitFor(14);
    expect(visitors().map(({ pos }) => pos)).toEqual([1, 2, 3]);
    const people = visitors().map(({ id }) => id);
    expect(new Set(people).size).toBe(3);
    await ann.ask('C2S_VisitTask_GiveUp', { pos: 2 });
    expect(visitors().map(({ pos }) => pos)).toEqual([1, 3]);
    await waitFor(20);
    expect(visitors().map(({ pos }) => pos)).toEqual([1, 3, 2]);
    await waitFor(8, 1);
    expect(ann.names).not.toContain('S2C_pushVisitTaskInfo');
  });

  test('don’t come to a new player, whose few pancakes are for the first order', async () => {
    machine.servers.game.act('eve', place({ avatar: 101, name: 'Eve', career: 101 }));
    ann = await machine.enter('eve');
    expect(ann.got('S2C_RoleWarehouseInfo')?.warehouse_item_list).toContainEqual({ item_id: PANCAKES, item_count: 4 });
    await waitFor(14);
    expect(ann.names).not.toContain('S2C_pushVisitTaskInfo');
  });

  test('never ask for more feathers than the player has, because feathers can’t be made', async () => {
    const FEATHER = 101006;
    const FEATHERS = 22;
    const people = () => visitors().map(({ id }) => id);
    useRandom(() => 0.999);
    await put({ items: { [FEATHER]: 1 } });
    await waitFor(14);
    expect([people().length, people().includes(FEATHERS)]).toEqual([3, false]);
    await put({ items: { [FEATHER]: 2 } });
    await machine.act(({ role }) => void Object.assign(role, { visits: [] }));
    await waitFor(20);
    expect(people()).toContain(FEATHERS);
  });

  test('reward the items that they wished for, once', async () => {
    await lin(1);
    await put({ items: { [PANCAKES]: 3 } });
    await ann.ask('C2S_VisitTask_SetPlot', { pos: 2 });
    expect(visitors()).toMatchObject([{ id: 1, plot: true }]);
    expect(await ann.ask('C2S_VisitTask_Finish', { pos: 2 })).toEqual(REFUSED);
    await put({ items: { [PANCAKES]: 4 } });
    const answers = await ann.ask('C2S_VisitTask_Finish', { pos: 2 });
    expect([answers.at(-1), visitors()]).toEqual(['S2C_PushReward', []]);
    expect(ann.got('S2C_UpdateContribute')?.contribute).toBe(2);
    expect(await ann.ask('C2S_VisitTask_Finish', { pos: 2 })).toEqual(REFUSED);
  });

  test('who wish for work count what is made in that building from then on', async () => {
    await lin(11);
    await machine.act(({ did }) => did('harvest', PANCAKES, 9, KITCHEN));
    expect(visitors()).toMatchObject([{ value: 9 }]);
    expect(await ann.ask('C2S_VisitTask_Finish', { pos: 2 })).toEqual(REFUSED);
    await machine.act(({ did }) => did('harvest', PANCAKES, 2, KITCHEN));
    expect(await ann.ask('C2S_VisitTask_Finish', { pos: 2 })).toContain('S2C_PushReward');
  });
});

// ---- the tasks of the day and the week ----

describe('tasks of the day and the week', () => {
  const ORDERS = 101;
  const LESSONS = 103;
  const UPGRADE = 109;
  const order = ({ did }: Turn) => did('deliver', 1);
  const orders = (count: number) => (turn: Turn) => {
    for (let i = 0; i < count; i++) order(turn);
  };

  beforeEach(() => put({ level: 8 }));

  const today = async () => (await machine.enter('ann')).got('S2C_PushCycleDayTaskInfo');

  test('count what the player does, and send only what has changed', async () => {
    await machine.act(order);
    expect(ann.names).toEqual(['S2C_UpdateCycleTaskInfo', 'S2C_UpdateCycleTaskInfo']);
    expect(ann.got('S2C_UpdateCycleTaskInfo')).toMatchObject({
      task_type: 3,
      task_info_list: [{ task_id: 201, task_progress: 1, task_state: 0, task_need_value: 40 }],
    });
    await machine.act(orders(5));
    expect((await today())?.day_task_list[0]).toMatchObject({ task_id: ORDERS, task_progress: 5, task_state: 1 });
  });

  test('count a newly learned recipe, but none that was known before', async () => {
    await machine.act(({ role }) => void role.recipes.push({ recipe_id: 110004, time: 1 } as never));
    expect(ann.got('S2C_UpdateCycleTaskInfo')).toMatchObject({ task_info_list: [{ task_id: 209, task_state: 1 }] });
  });

  test.each([
    ['day', { task_type: 1, task_id: ORDERS }, 5, { id: 116, value: 1 }],
    ['week', { task_type: 3, task_id: 201 }, 40, { id: 117, value: 2 }],
  ])('a reward of the %s sends its points before the reply, not as currency', async (_, claim, needed, points) => {
    expect(await ann.ask('C2S_ReceiveCycleTaskReward', claim)).toEqual(REFUSED);
    await machine.act(orders(needed));
    const answers = await ann.ask('C2S_ReceiveCycleTaskReward', claim);
    // Coins from the reward count for another weekly task.
    expect(answers.filter((name) => !/Exp|Package|UpdateCycleTask/.test(name))).toEqual([
      'S2C_PushCycleTaskActive',
      'S2C_ReceiveCycleTaskReward',
      'S2C_PushReward',
    ]);
    expect(ann.got('S2C_PushCycleTaskActive')?.active_info).toEqual(points);
    expect(ann.got('S2C_ChangePackageInfo')?.currency_list.map((one) => one.currency_id)).not.toContain(points.id);
    expect(await ann.ask('C2S_ReceiveCycleTaskReward', claim)).toEqual(REFUSED);
  });

  test('one request opens all chests for which there are enough points', async () => {
    expect(await ann.ask('C2S_ReceiveCycleTaskActiveReward', { task_type: 1 })).toEqual(REFUSED);
    await machine.act(({ role }) => void Object.assign(role.today, { points: 5 }));
    expect((await ann.ask('C2S_ReceiveCycleTaskActiveReward', { task_type: 1 })).at(-1)).toBe('S2C_PushReward');
    expect(ann.got('S2C_ReceiveCycleTaskActiveReward')).toEqual({ task_type: 1, active_reward_record: [2, 4] });
    expect(await ann.ask('C2S_ReceiveCycleTaskActiveReward', { task_type: 1 })).toEqual(REFUSED);
    expect(await ann.ask('C2S_ReceiveCycleTaskActiveReward', { task_type: 3 })).toEqual(REFUSED);
  });

  test('daily tasks are replaced at midnight, weekly tasks on Monday', async () => {
    await machine.act(order);
    // It is Thursday.
    await waitFor(0, 1);
    const day = ann.got('S2C_PushCycleDayTaskInfo');
    const tasks = [...(day?.day_task_list ?? []), ...(day?.day_random_task_list ?? [])];
    expect(new Set(tasks.map(({ task_id }) => task_id)).size).toBe(8);
    expect(tasks.every(({ task_progress }) => task_progress === 0)).toBe(true);
    expect(ann.names).not.toContain('S2C_PushCycleWeekTaskInfo');
    await waitFor(0, 3);
    expect(ann.got('S2C_PushCycleWeekTaskInfo')?.week_task_list[0]?.task_progress).toBe(0);
  });

  test('never ask for lessons when all skills are full, or for an upgrade when no building can have one', async () => {
    const dealt = () => {
      const { day_task_list = [], day_random_task_list = [] } = ann.got('S2C_PushCycleDayTaskInfo') ?? {};
      return [...day_task_list, ...day_random_task_list].map(({ task_id }) => task_id);
    };
    await machine.act(({ role }) => {
      for (const skill of role.careers[0]?.sub_attributes ?? []) skill.sub_attribute_value = 1000;
    });
    expect(ann.got('S2C_UpdateCycleTaskInfo')?.task_info_list).toMatchObject([{ task_id: LESSONS, task_state: 1 }]);
    await waitFor(0, 1);
    expect([dealt().length, dealt().includes(LESSONS), dealt().includes(UPGRADE)]).toEqual([8, false, true]);
    await machine.act(({ role }) => {
      for (const building of role.buildings) building.level = 10;
    });
    await waitFor(0, 1);
    expect([dealt().length, dealt().includes(LESSONS), dealt().includes(UPGRADE)]).toEqual([8, false, false]);
  });

  test('the last weekly chest can be opened without the tasks for upgrades and recipes', async () => {
    const UPGRADES = 208;
    const RECIPE = 209;
    await machine.act(({ role }) => {
      for (const task of role.week.tasks) if (![UPGRADES, RECIPE].includes(task.task_id)) task.task_state = 1;
    });
    for (const { task_id } of ann.got('S2C_UpdateCycleTaskInfo')?.task_info_list ?? [])
      await ann.ask('C2S_ReceiveCycleTaskReward', { task_type: 3, task_id });
    await ann.ask('C2S_ReceiveCycleTaskActiveReward', { task_type: 3 });
    expect(ann.got('S2C_ReceiveCycleTaskActiveReward')?.active_reward_record).toEqual([4, 8, 12, 16]);
  });

  test('no extra task can be bought', async () => {
    expect(await ann.ask('C2S_AddRandomCycleTask')).toEqual(REFUSED);
  });
});
