import { beforeEach, expect, test } from 'vitest';
import { game } from '../../../src/core/game.ts';
import { type Case, check, hour, isDue, now, startTown } from './town.ts';

beforeEach(startTown);

const spent = (kind: 'TotalCharge' | 'TotalCost', value: number, ...flag: readonly number[]) => ({
  S2C_Activity_Info: { [kind]: [{ id: 1, value, flag }] },
});
const signedIn = (signCount: number, stime: number, ...extraLog: readonly number[]) => ({
  S2C_RoleSignInSevenInfo: { signCount, stime, extraLog },
});
const dayTasks = (points: number, ...taken: readonly number[]) => ({
  S2C_PushCycleDayTaskInfo: { active_info: { id: 116, value: points }, day_active_reward_record: taken },
});

test.each<Case>([
  ['a reward for recharging', spent('TotalCharge', 6900), [[37], [38]], [[39]]],
  ['a reward for spending, which can be taken nowhere', spent('TotalCost', 100), [], [[37], [38], [39]]],

  ['a meal', { S2C_EnergyReceiveReward: { receive_energy_time: now - 8 * hour - 1 } }, [[43]], []],
  ['a meal not yet', { S2C_EnergyReceiveReward: { receive_energy_time: now - 8 * hour } }, [], [[43]]],
  ['a bounty task', { S2C_PushBountyTaskCount: { task_count_info: { task_count: 1 } } }, [[43]], []],
  [
    'the end of a bounty task',
    { S2C_PushBountyTask: { task_info_list: [{ task_id: 1, task_type: 1, start_time: now - hour }] } },
    [[43]],
    [],
  ],

  ['the first sign-in', signedIn(0, 0), [[44]], []],
  ['the sign-in of today', signedIn(2, now - 24 * hour), [[44]], []],
  ['a sign-in that was made', signedIn(2, now), [], [[44]]],
  ['an extra reward', signedIn(3, now), [[44]], []],
  ['an extra reward of days ago', signedIn(7, now, 3, 7), [[44]], []],
  ['the end of the sign-in', signedIn(7, now - 24 * hour, 3, 5, 7), [], [[44]]],

  ['a daily task', { S2C_PushCycleDayTaskInfo: { day_task_list: [{ task_state: 1 }] } }, [[47]], []],
  ['an added daily task', { S2C_PushCycleDayTaskInfo: { day_random_task_list: [{ task_state: 1 }] } }, [[47]], []],
  ['a weekly task', { S2C_PushCycleWeekTaskInfo: { week_task_list: [{ task_state: 1 }] } }, [[47]], []],
  ['tasks without a reward', { S2C_PushCycleWeekTaskInfo: { week_task_list: [{ task_state: 2 }, {}] } }, [], [[47]]],
  ['a chest of the day', dayTasks(6, 2, 4), [[47]], []],
  ['chests of the day, all taken', dayTasks(9, 2, 4, 6, 8), [], [[47]]],
  ['a chest of the week', { S2C_PushCycleWeekTaskInfo: { active_info: { id: 117, value: 4 } } }, [[47]], []],
])('red dots: %s', check);

test('before any message arrives, only a card that can be recruited has a dot', () => {
  const due = Array.from({ length: 50 }, (_, notice) => notice).filter((notice) => isDue([notice]));
  expect(due).toEqual([11]);
});

test('the list of activities has a dot until it is opened, and again after a reset', () => {
  expect(isDue([46])).toBe(false);
  game.RedPointManager.clearAll();
  expect(isDue([46])).toBe(true);
});
