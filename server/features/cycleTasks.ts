import type { Tables } from '../../src/core/tables.gen.ts';
import { clock } from '../../src/engine/clock.ts';
import { random } from '../../src/engine/random.ts';
import type { Answers, CycleTaskInfo } from '../../src/net/proto.gen.ts';
import { DAY_POINTS, Kind, State, WEEK_POINTS } from '../../src/rules/cycleTasks.ts';
import { FEATURE } from '../../src/rules/features.ts';
import { GOAL } from '../../src/rules/goals.ts';
import { priceOf } from '../../src/rules/prices.ts';
import { type Thing, things } from '../../src/rules/things.ts';
import { total } from '../../src/rules/total.ts';
import { fromDrop } from '../rules/drops.ts';
import { afterDeed, deedsThatCount } from '../rules/goals.ts';
import type { Deeds } from '../turn/deeds.ts';
import type { Feature } from '../turn/feature.ts';
import { isSame } from '../turn/records.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { canLearn } from '../turn/skills.ts';
import { isOpen } from '../turn/standing.ts';
import { row, rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { canUpgrade } from './construction.ts';
import { isToday } from './days.ts';
import { post } from './mails.ts';

/** The tasks of a day or a week, with the player's progress. */
interface Cycle {
  /** When it began, in seconds. */
  since: number;
  tasks: CycleTaskInfo[];
  /** The random tasks of the day, and the number of tasks that the player has bought. */
  more: CycleTaskInfo[];
  bought: number;
  points: number;
  /** The points whose chests were opened. */
  chests: number[];
}

declare module '../turn/role.ts' {
  interface Role {
    today: Cycle;
    week: Cycle;
  }
}

const kinds = [Kind.Day, Kind.Random, Kind.Week];

/** The fixed tasks of a day, and the random ones. Together they open the last chest. */
const FIXED = 6;
const ADDED = 2;

/** The letter with rewards that weren't collected, in "MailCfg". */
const LEFT = 63005;

type Task = Tables['CycleTaskCfg'];

const tasksFor = (points: number): Task[] => rows('CycleTaskCfg').filter(({ rewardId }) => rewardId.includes(points));

const begin = (tasks: readonly Task[], before = 0): CycleTaskInfo[] =>
  tasks.map(({ id, param1 }, i) => ({
    task_index: before + i + 1,
    task_id: id,
    task_progress: 0,
    task_state: State.Open,
    task_need_value: param1,
  }));

const cycle = (since: number, tasks: readonly Task[], more: readonly Task[] = []): Cycle => ({
  since,
  tasks: begin(tasks),
  more: begin(more),
  bought: 0,
  points: 0,
  chests: [],
});

const newDay = (now: number, tasks: readonly Task[]): Cycle =>
  cycle(now, tasks.slice(0, FIXED), tasks.slice(FIXED, FIXED + ADDED));

/**
 * The tasks in random order. Those that the player can't do yet come last: often no lesson brings anything for weeks,
 * and no building can be upgraded.
 */
function shuffled(role: Role, tasks: readonly Task[]): Task[] {
  const isLocked = ({ funcOpenId, taskType }: Task) =>
    (funcOpenId > 0 && !isOpen(role, row('FunctionOpen', funcOpenId))) ||
    (taskType === GOAL.studies && !canLearn(role)) ||
    (taskType === GOAL.upgrades && !canUpgrade(role));
  return tasks
    .map((task) => ({ task, rank: Number(isLocked(task)) + random() }))
    .sort((a, b) => a.rank - b.rank)
    .map(({ task }) => task);
}

const dayInfo = ({ today }: Role): Answers['S2C_PushCycleDayTaskInfo'] => ({
  day_task_list: today.tasks,
  day_random_task_list: today.more,
  random_task_add_num: today.bought,
  active_info: { id: DAY_POINTS, value: today.points },
  day_active_reward_record: today.chests,
});

const weekInfo = ({ week }: Role): Answers['S2C_PushCycleWeekTaskInfo'] => ({
  week_task_list: week.tasks,
  active_info: { id: WEEK_POINTS, value: week.points },
  week_active_reward_record: week.chests,
});

const cycleOf = (role: Role, kind: number): Cycle => (kind === Kind.Week ? role.week : role.today);

const listOf = (role: Role, kind: number): CycleTaskInfo[] =>
  cycleOf(role, kind)[kind === Kind.Random ? 'more' : 'tasks'];

/** Adds to the progress of all tasks for which an event counts. */
function advance(role: Role, progress: (task: Task, before: number) => number): void {
  if (!isOpen(role, row('FunctionOpen', FEATURE.cycleTasks))) return;
  for (const task of kinds.flatMap((kind) => listOf(role, kind))) {
    if (task.task_state !== State.Open) continue;
    const wanted = { ...row('CycleTaskCfg', task.task_id), param1: task.task_need_value };
    task.task_progress = Math.min(progress(wanted, task.task_progress), wanted.param1);
    if (task.task_progress === wanted.param1) task.task_state = State.Done;
  }
}

const note =
  <K extends keyof Deeds>(deed: K) =>
  ({ role }: Turn, ...about: Deeds[K]): void =>
    advance(role, (task, before) => afterDeed({ ...task, param2: 0, param3: 0 }, before, deed, ...about));

const known = ({ recipes }: Role): number => recipes.filter(({ time }) => time > 0).length;

/** The tasks that have changed in this turn. Answers and new days send theirs by themselves. */
function changes({ role, before }: Turn, kind: number): CycleTaskInfo[] {
  if (cycleOf(role, kind).since !== cycleOf(before, kind).since) return [];
  const old = listOf(before, kind);
  return listOf(role, kind).filter((task, i) => old[i] && task.task_state !== State.Taken && !isSame(task, old[i]));
}

const rewardOf = ({ task_id }: CycleTaskInfo): Thing[] => {
  const { rewardType, rewardId, rewardCount } = row('CycleTaskCfg', task_id);
  return things(rewardType, rewardId, rewardCount);
};

/** The closed chests that these points open: the points for each, and its drop. */
function chestsFor(kind: number, points: number, opened: readonly number[]): { needed: number; drop: number }[] {
  const table = kind === Kind.Week ? 'CycleTaskEveryWeekCfg' : 'CycleTaskEveryDayCfg';
  const { activeNeedCount, activeRewardDropId } = row(table, 1);
  return activeNeedCount
    .map((needed, i) => ({ needed, drop: activeRewardDropId[i] ?? 0 }))
    .filter(({ needed }) => points >= needed && !opened.includes(needed));
}

/** The rewards of a day or a week that weren't collected, with the chests that their points open. */
function leftOf(role: Role, kind: number): Thing[] {
  const { tasks, more, points, chests } = cycleOf(role, kind);
  const won = [...tasks, ...more].filter(({ task_state }) => task_state === State.Done).flatMap(rewardOf);
  const isPoint = ({ id }: Thing) => id === DAY_POINTS || id === WEEK_POINTS;
  const sum = points + total(won.filter(isPoint), ({ count }) => count);
  return [
    ...won.filter((thing) => !isPoint(thing)),
    ...chestsFor(kind, sum, chests).flatMap(({ drop }) => fromDrop(drop)),
  ];
}

/** The tasks of the day and of the week, and the chests that their points open. */
export const cycleTasks: Feature = {
  role: (now) => ({ today: newDay(now, tasksFor(DAY_POINTS)), week: cycle(now, tasksFor(WEEK_POINTS)) }),
  tells: {
    S2C_PushCycleDayTaskInfo: ({ role }) => dayInfo(role),
    S2C_PushCycleWeekTaskInfo: ({ role }) => weekInfo(role),
  },

  hears: {
    ...Object.fromEntries(deedsThatCount.map((deed) => [deed, note(deed)])),

    newDay(turn) {
      const { role, now, send } = turn;
      const isMonday = clock.date(now * 1000).getDay() === 1;
      const left = [...leftOf(role, Kind.Day), ...(isMonday ? leftOf(role, Kind.Week) : [])];
      if (left.length) post(role, now, LEFT, left);
      role.today = newDay(now, isToday(turn) ? shuffled(role, tasksFor(DAY_POINTS)) : []);
      send('S2C_PushCycleDayTaskInfo', dayInfo(role));
      if (!isMonday) return;
      role.week = cycle(now, tasksFor(WEEK_POINTS));
      send('S2C_PushCycleWeekTaskInfo', weekInfo(role));
    },
  },

  settles(turn) {
    const learned = known(turn.role) - known(turn.before);
    if (learned > 0) advance(turn.role, ({ taskType }, before) => before + (taskType === GOAL.recipes ? learned : 0));
    // The last lesson may come before the third one of the day.
    if (!canLearn(turn.role))
      advance(turn.role, ({ taskType, param1 }, before) => (taskType === GOAL.studies ? param1 : before));
    for (const task_type of kinds) {
      const task_info_list = changes(turn, task_type);
      if (task_info_list.length) turn.send('S2C_UpdateCycleTaskInfo', { task_type, task_info_list });
    }
  },

  currencies: {
    [DAY_POINTS]({ role, send }, count) {
      role.today.points += count;
      send('S2C_PushCycleTaskActive', { active_info: { id: DAY_POINTS, value: role.today.points } });
    },
    [WEEK_POINTS]({ role, send }, count) {
      role.week.points += count;
      send('S2C_PushCycleTaskActive', { active_info: { id: WEEK_POINTS, value: role.week.points } });
    },
  },

  answers: {
    C2S_ReceiveCycleTaskReward({ role, reward, send }, { task_type, task_id }) {
      const task = listOf(role, task_type).find((one) => one.task_id === task_id);
      if (!task) return refuse('not there', `no task ${task_id} of the kind ${task_type}`);
      if (task.task_state !== State.Done) refuse(task.task_state === State.Taken ? 'already taken' : 'not ready');
      task.task_state = State.Taken;
      reward(rewardOf(task));
      send('S2C_ReceiveCycleTaskReward', { task_type, task_info: task });
    },

    /** Opens all chests for which the points are enough. */
    C2S_ReceiveCycleTaskActiveReward({ role, reward, send }, { task_type }) {
      const { points, chests } = cycleOf(role, task_type);
      const due = chestsFor(task_type, points, chests);
      if (!due.length) refuse('not ready');
      reward(due.flatMap(({ drop }) => fromDrop(drop)));
      chests.push(...due.map(({ needed }) => needed));
      send('S2C_ReceiveCycleTaskActiveReward', { task_type, active_reward_record: chests });
    },

    /** Adds a task for today, for a price. */
    C2S_AddRandomCycleTask({ role, pay, send }) {
      const offer = row('CycleTaskEveryDayCfg', 1);
      const { tasks, more, bought } = role.today;
      const dealt = [...tasks, ...more].map(({ task_id }) => task_id);
      const [task] = shuffled(
        role,
        tasksFor(DAY_POINTS).filter(({ id }) => !dealt.includes(id)),
      );
      if (bought >= offer.everyDayAddNum || !task) return refuse('no more today');
      pay(priceOf(offer));
      more.push(...begin([task], more.length));
      role.today.bought++;
      send('S2C_AddRandomCycleTask', { random_task_add_num: role.today.bought, task_info: more.at(-1) });
    },
  },
};
