import { oneOf, random } from '../../src/engine/random.ts';
import type { BountyTaskInfo, S2C_BountyTaskResults } from '../../src/net/proto.gen.ts';
import { bountyRow, crewEffect, GAIN, type Member, promised, RISK } from '../../src/rules/bounties.ts';
import { summed, type Thing, things } from '../../src/rules/things.ts';
import { refuse } from '../turn/refusal.ts';
import * as tables from '../turn/tables.ts';

/** The part of the reward that an event takes or adds, in percent. */
const SHARE = 20;

/** Whether an event happens. 100 percent is certain, 0 is impossible. */
const happens = (percent: number): boolean => random() * 100 < percent;

/**
 * The events of a crew's trip, and its reward. Skills make a risk less likely and a gain more likely; if the event
 * happens all the same, they reduce the loss or increase the gain.
 */
export function travel(
  task: BountyTaskInfo,
  crew: readonly Member[],
): Omit<S2C_BountyTaskResults, 'task_reward'> & { readonly reward: readonly Thing[] } {
  const row = bountyRow(tables, task) ?? refuse('not there', `no bounty task ${task.task_id}`);
  const reward = promised(row, task.extra_reward);
  const { eventList, chanceValue } = crewEffect(tables, task.event_list, crew);
  const final_event_list: S2C_BountyTaskResults['final_event_list'] = [];
  const event_affect_list: S2C_BountyTaskResults['event_affect_list'] = [];

  for (const { event_type, event_info } of eventList) {
    const sign = event_type === GAIN ? 1 : -1;
    const came = event_info.filter((event) => happens(event.event_probability / 100 + sign * event.change_value));
    if (came.length)
      final_event_list.push({
        event_type,
        event_info: came.map((event) => ({ ...event, event_value: event_type === RISK ? 100 * SHARE : 0 })),
      });
    for (const { event_id, change_value } of came) {
      const thing = oneOf(reward.filter(({ count }) => count > 1));
      if (!thing) continue;
      const percentage = Math.min(Math.floor(change_value), SHARE);
      // Without a skill, every event changes at least one piece.
      const least = event_type === GAIN || !percentage ? 1 : 0;
      const count = Math.max(least, Math.round((thing.count * (SHARE + sign * percentage)) / 100));
      thing.count += sign * count;
      const { kind: type, id } = thing;
      event_affect_list.push({ event_type, event_id, skill_affect: percentage > 0, type, id, count, percentage });
    }
  }

  const found = happens(100 * row.chanceProbability + Math.floor(chanceValue)) ? oneOf(row.chanceLibrary) : undefined;
  const find = found && tables.row('BountyTaskChanceLibrary', found);
  return {
    task_index: task.task_index,
    seq_id: task.seq_id,
    reward: summed([...reward, ...(find ? things(find.rewardType, find.rewardId, find.rewardCount) : [])]),
    final_event_list,
    event_affect_list,
    chance_library_id: found ?? 0,
  };
}
