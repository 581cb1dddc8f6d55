import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { tables } from '../../managers/cards/tables.ts';
import { getListByArray } from '../../managers/items/itemLists.ts';
import { listed } from '../../managers/items/prices.ts';
import type { BountyTaskInfo } from '../../net/proto.gen.ts';
import { type BountyRow, bountyRow, promised, START_TIME, startLimit, tripOf } from '../../rules/bounties.ts';
import { timeLeft } from '../../rules/speedUp.ts';

/** A bounty task with its row. Those without one are never shown. */
export type Task = BountyTaskInfo & { readonly row: BountyRow };

export enum BountyState {
  Open = 0,
  Running = 1,
  Finished = 2,
}

const now = (): number => game.ServerTimeManager.serverTime;

/** Milliseconds until the crew is back. */
export const backIn = (task: Task): number => Math.max(timeLeft(tripOf(task.row, task), now()), 0);

export function getBountyState(task: Task): BountyState {
  if (!task.start_time) return BountyState.Open;
  return backIn(task) > 0 ? BountyState.Running : BountyState.Finished;
}

/** Milliseconds until a task that wasn't begun is replaced. */
export const replacedIn = ({ refresh_time }: Task): number => Math.max(refresh_time * 1000 - now(), 0);

const allTasks = (): Task[] =>
  game.OrderManager.getBountyTaskTotalData().task_info_list.flatMap((task) => {
    const row = bountyRow(tables, task);
    return row ? { ...task, row } : [];
  });

/** Finished tasks come first, then those under way. */
export const tasksToShow = (): Task[] => allTasks().sort((a, b) => getBountyState(b) - getBountyState(a));

export const taskAt = (index?: number): Task | undefined => allTasks().find(({ task_index }) => task_index === index);

export const costOf = ({ cost_list: [cost] }: Task): RewardEntry | undefined =>
  cost && getListByArray({ types: [cost.type], ids: [cost.id], counts: [cost.count] })[0];

export const isPayable = ({ count, havingCount = 0 }: RewardEntry): boolean => havingCount >= count;

/** The promised reward of a task, each thing once. */
export const promisedBy = ({ row, extra_reward }: Task): readonly RewardEntry[] =>
  getListByArray(listed(promised(row, extra_reward)));

/** The starts that are left, their limit, and the milliseconds until the next one comes back. */
export function startsLeft(): { left: number; limit?: number; nextIn: number } {
  const { task_count: left, check_time } = game.OrderManager.getBountyCountInfo();
  const limit = startLimit(tables, game.RoleManager.getLevel());
  const nextIn = (check_time + START_TIME) * 1000 - now();
  return { left, limit, nextIn: limit !== undefined && left < limit ? Math.max(nextIn, 0) : 0 };
}

/** Markup for a picture that has no row. */
export const sign = (address: string, size = 34): string => `<img src='${address}' width='${size}' height='${size}'/>`;

/** A time beside a clock. */
export const clockText = (ms: number, size?: number): string =>
  `${sign('resources/image/kit/clock.png', size)} ${game.Utilities.shortCountdown(ms)}`;
