import { game } from '../../core/game.ts';
import type { Heard } from '../../net/heard.ts';
import {
  type BountyTaskCountInfo,
  type BountyTaskInfo,
  type S2C_BountyTaskResults,
  type S2C_PushBountyTask,
  S2CMsgDefine,
} from '../../net/proto.gen.ts';
import { bountyRow, type CrewEffect, crewEffect, type EventGroup, tripOf } from '../../rules/bounties.ts';
import { FEATURE } from '../../rules/features.ts';
import { timeLeft } from '../../rules/speedUp.ts';
import { tables } from '../cards/tables.ts';
import { checkFunctionOpen } from '../role/reach.ts';
import { handleBountyTaskTimer, PAUSE } from './orderTimers.ts';

/** Keeps the bounty tasks as the server sends them: times are seconds. */
export class BountyRecords {
  #tasks: S2C_PushBountyTask = { task_info_list: [] };
  /** Finished tasks whose reward was not taken yet. */
  #results: readonly S2C_BountyTaskResults[] = [];
  #count: BountyTaskCountInfo = { task_count: 0, check_time: 0 };

  updateOrderInfo(...[record, id]: Heard): void {
    switch (id) {
      case S2CMsgDefine.S2C_PushBountyTask:
        this.#tasks = record;
        for (const task of record.task_info_list) handleBountyTaskTimer(task);
        break;
      case S2CMsgDefine.S2C_GetBountyTask:
        for (const task of record.task_info_list) this.#set(task);
        break;
      case S2CMsgDefine.S2C_RefreshBountyTask:
        this.#change(record.task_info, PAUSE);
        break;
      case S2CMsgDefine.S2C_BountyTaskStart:
      case S2CMsgDefine.S2C_BountyTaskRefresh:
      case S2CMsgDefine.S2C_BountyTaskSpeedup:
        this.#change(record.task_info);
        break;
      case S2CMsgDefine.S2C_BountyTaskReceiveReward: {
        this.#change(record.task_info);
        const told = this.#results.find((result) => result.task_index === record.task_info?.task_index);
        this.#results = this.#results.filter((result) => result !== told);
        break;
      }
      case S2CMsgDefine.S2C_BountyTaskResults:
        this.#results = [...this.#results, record];
        break;
      case S2CMsgDefine.S2C_PushBountyTaskCount:
        if (record.task_count_info) this.#count = record.task_count_info;
    }
  }

  readonly getBountyTaskTotalData = () => ({ ...this.#tasks });
  readonly getBountyTaskResultsList = () => [...this.#results];
  /** The starts that are left, and the time since which the next one has been coming. */
  readonly getBountyCountInfo = () => ({ ...this.#count });

  hasBountyOrderTimes(): boolean {
    return checkFunctionOpen(FEATURE.bounties) && this.#count.task_count > 0;
  }

  hasBountyOrderFinish(): boolean {
    const now = game.ServerTimeManager.serverTime;
    const isFinished = (task: BountyTaskInfo): boolean => {
      const row = task.start_time ? bountyRow(tables, task) : undefined;
      return !!row && timeLeft(tripOf(row, task), now) <= 0;
    };
    return checkFunctionOpen(FEATURE.bounties) && this.#tasks.task_info_list.some(isFinished);
  }

  /** The changes that a crew brings to the events of a task. Cards that the player doesn't have change nothing. */
  getCardEffectEvent(events: readonly EventGroup[], cards: readonly number[]): CrewEffect {
    const crew = cards.map((id) => game.CardManager.getCard(id)).filter(({ level }) => level > 0);
    return crewEffect(tables, events, crew);
  }

  clearAll(): void {
    this.#tasks = { task_info_list: [] };
    this.#results = [];
    this.#count = { task_count: 0, check_time: 0 };
  }

  /** A place without a task gets its first one. */
  #set(task: BountyTaskInfo): void {
    const { task_info_list: tasks } = this.#tasks;
    if (tasks.some(({ task_index }) => task_index === task.task_index)) return this.#change(task);
    this.#tasks = { ...this.#tasks, task_info_list: [...tasks, task] };
    handleBountyTaskTimer(task);
  }

  #change(task: BountyTaskInfo | null, pause?: number): void {
    const { task_info_list: tasks } = this.#tasks;
    if (!task || !tasks.some(({ task_index }) => task_index === task.task_index)) return;
    const task_info_list = tasks.map((other) => (other.task_index === task.task_index ? task : other));
    this.#tasks = { ...this.#tasks, task_info_list };
    handleBountyTaskTimer(task, pause);
  }
}
