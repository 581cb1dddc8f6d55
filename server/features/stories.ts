import { priceOf } from '../../src/rules/prices.ts';
import { things } from '../../src/rules/things.ts';
import type { Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { row, rows } from '../turn/tables.ts';

/** The main task that brings the first story. Then every fifth one brings another, and the last one all the rest. */
const FIRST = 1_000_012;
const EVERY = 5;

function openStories({ mainTask }: Role): number[] {
  const last = Math.max(...rows('MainTaskCfg').map(({ id }) => id));
  const done = mainTask.finishFlag ? last : mainTask.currTaskId - 1;
  return rows('PlotTaskCfg')
    .filter((_, i) => done >= Math.min(FIRST + EVERY * i, last))
    .map(({ id }) => id)
    .filter((id) => !mainTask.finishPlot.includes(id));
}

/** Stories of townspeople, with the things that they ask for. */
export const stories: Feature = {
  updates: { S2C_PlotTaskList: (role) => ({ task_id_list: openStories(role) }) },

  answers: {
    C2S_FinishPlotTask({ role, pay, reward, send }, { taskId }) {
      if (!openStories(role).includes(taskId)) refuse('not there', `no story ${taskId} waits`);
      const story = row('PlotTaskCfg', taskId);
      pay(priceOf(story));
      role.mainTask.finishPlot.push(taskId);
      reward(things(story.rewardType, story.rewardId, story.rewardCount));
      send('S2C_FinishPlotTask', { task_id_list: openStories(role) });
    },
  },
};
