import type { Tables } from '../../src/core/tables.gen.ts';
import type { S2C_PushMainTaskInfo } from '../../src/net/proto.gen.ts';
import { FIRST_TASK } from '../../src/rules/goals.ts';
import { priceOf } from '../../src/rules/prices.ts';
import { things } from '../../src/rules/things.ts';
import { afterDeed, deedsThatCount, progressNow } from '../rules/goals.ts';
import type { Deeds } from '../turn/deeds.ts';
import type { Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import { isSame } from '../turn/records.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { row, rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';

declare module '../turn/role.ts' {
  interface Role {
    mainTask: S2C_PushMainTaskInfo;
  }
}

/** The present main task; undefined after the last one. */
const current = ({ mainTask }: Role): Tables['MainTaskCfg'] | undefined =>
  mainTask.finishFlag ? undefined : row('MainTaskCfg', mainTask.currTaskId);

/** The task after this one; after the last one there is none. */
export function nextTask(task: number): Partial<S2C_PushMainTaskInfo> {
  const next = rows('MainTaskCfg').find(({ id }) => id > task);
  return next ? { currTaskId: next.id, currval: 0, status: 0 } : { finishFlag: 1 };
}

/** Players who had done all main tasks go on with those that have come since. */
export function findNewTask({ mainTask }: Role): void {
  if (mainTask.finishFlag) Object.assign(mainTask, { finishFlag: 0 }, nextTask(mainTask.currTaskId));
}

/** Adds a deed to the progress of the main task, if it counts there. */
const note =
  <K extends keyof Deeds>(deed: K) =>
  ({ role }: Turn, ...about: Deeds[K]): void => {
    const task = current(role);
    if (task) role.mainTask.currval = afterDeed(task, role.mainTask.currval, deed, ...about);
  };

/** Counts the progress anew, because the player may already have what the task asks for. */
function look(role: Role): S2C_PushMainTaskInfo {
  const task = current(role);
  if (task) role.mainTask.currval = progressNow(role, task, role.mainTask.currval);
  return role.mainTask;
}

/** The main tasks, one after the other. */
export const tasks: Feature = {
  role: () => ({
    mainTask: whole<S2C_PushMainTaskInfo>('S2C_PushMainTaskInfo', { currTaskId: FIRST_TASK }),
  }),

  tells: {
    S2C_PushMainTaskInfo: ({ role }) => look(role),
  },

  hears: Object.fromEntries(deedsThatCount.map((deed) => [deed, note(deed)])),

  answers: {
    C2S_FinishMainTask({ role, pay, reward, did, send }) {
      const task = current(role);
      if (!task || role.mainTask.currval < task.param1) return refuse('not ready');
      pay(priceOf(task));
      reward(things(task.rewardType, task.rewardId, task.rewardCount));
      Object.assign(role.mainTask, nextTask(task.id));
      did('mainTask', task.id);
      send('S2C_FinishMainTask', look(role));
    },

    /** The client has announced the end of the main task. */
    C2S_MainTask_SetStatus({ role }) {
      role.mainTask.status = 1;
    },

    C2S_MainTaskView: ({ did }) => did('viewPrivileges'),
    C2S_ViewBuildingInfo: ({ did }, { building_id }) => did('view', building_id),
  },

  settles({ before, role, send, answers }) {
    const isTold = answers.some(({ name }) => name === 'S2C_FinishMainTask' || name === 'S2C_PushMainTaskInfo');
    if (!isSame(look(role), before.mainTask) && !isTold) send('S2C_PushMainTaskInfo', role.mainTask);
  },
};
