import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { tables } from '../../managers/cards/tables.ts';
import { getListByArray } from '../../managers/items/itemLists.ts';
import { listed } from '../../managers/items/prices.ts';
import type { BountyTaskInfo } from '../../net/proto.gen.ts';
import {
  type BountyRow,
  bountyRow,
  bountyTimeLeft,
  type CrewEffect,
  promised,
  START_TIME,
  startLimit,
} from '../../rules/bounties.ts';
import type { Timer } from '../../rules/speedUp.ts';

export type Task = BountyTaskInfo;

export enum BountyState {
  Open = 0,
  Running = 1,
  Finished = 2,
}

const now = (): number => game.ServerTimeManager.serverTime;

export const taskRow = (task: Task): BountyRow | undefined => bountyRow(tables, task);

/** Milliseconds until the crew is back. */
export function timeLeft(task: Task): number {
  const row = taskRow(task);
  return row ? Math.max(bountyTimeLeft(row, task, now()), 0) : 0;
}

export function getBountyState(task: Task): BountyState {
  if (!task.start_time) return BountyState.Open;
  return timeLeft(task) > 0 ? BountyState.Running : BountyState.Finished;
}

/** The length of a crew's trip, in milliseconds. */
export const timerOf = (task: Task): Timer => ({
  total: (taskRow(task)?.waitTime ?? 0) * 1000,
  start: task.start_time * 1000,
  skipped: task.speed_up_time * 1000,
});

/** Milliseconds until a task that wasn't begun is replaced. */
export const replacedIn = ({ refresh_time }: Task): number => Math.max(refresh_time * 1000 - now(), 0);

const allTasks = (): readonly Task[] => game.OrderManager.getBountyTaskTotalData().task_info_list;

/** The visible tasks: finished ones first, then those under way. */
export const tasksToShow = (): Task[] =>
  allTasks()
    .filter(taskRow)
    .sort((a, b) => getBountyState(b) - getBountyState(a));

export const taskAt = (index?: number): Task | undefined => allTasks().find(({ task_index }) => task_index === index);

/** The price of a task; there is always one thing. */
export const costOf = ({ cost_list: [cost] }: Task): RewardEntry | undefined =>
  cost && getListByArray({ types: [cost.type], ids: [cost.id], counts: [cost.count] })[0];

export const isPayable = ({ count, havingCount = 0 }: RewardEntry): boolean => havingCount >= count;

/** The promised reward of a task, each thing once. */
export function promisedBy(task: Task): readonly RewardEntry[] {
  const row = taskRow(task);
  return row ? getListByArray(listed(promised(row, task.extra_reward))) : [];
}

export const effectOf = ({ event_list }: Task, crew: readonly number[]): CrewEffect =>
  game.OrderManager.getCardEffectEvent(event_list, crew);

/** The starts that are left, their limit, and the milliseconds until the next one comes back. */
export function startsLeft(): { left: number; limit?: number; nextIn: number } {
  const { task_count: left, check_time } = game.OrderManager.getBountyCountInfo();
  const limit = startLimit(tables, game.RoleManager.getLevel());
  const nextIn = (check_time + START_TIME) * 1000 - now();
  return { left, limit, nextIn: limit !== undefined && left < limit ? Math.max(nextIn, 0) : 0 };
}

const inline = (skin: string, size: number): string => `<img src='${skin}' width='${size}' height='${size}'/>`;

/** Markup for a picture within a text. */
export const picture = (id: number, size = 34): string => inline(uiPicture(id), size);

/** Markup for a picture that has no row. */
export const sign = (name: string, size = 34): string => inline(`resources/image/UI/${name}.png`, size);

/** A time beside a clock. */
export const clockText = (ms: number, size?: number): string =>
  `${sign('jianzao/UI_jz_icon_sj', size)} ${game.Utilities.formatCountdownTwoUnits(ms)}`;
