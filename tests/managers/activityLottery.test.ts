import { beforeEach, expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import type { Tables } from '../../src/core/tables.gen.ts';
import { chanceOf, drawsToFirst, openPools } from '../../src/rules/activityLottery.ts';
import { Services } from '../core/services.ts';
import { heard } from './heard.ts';
import '../../src/managers/services.ts';

const pool = (fields: Partial<Tables['ActivityLotteryCfg']>) => fields as Tables['ActivityLotteryCfg'];

beforeEach(() => Services.start({ ActivityLotteryCfg: [{ id: 101 }, { id: 102 }] }));

const info = (activity_id: number, lottery_count: number) => ({ activity_id, lottery_count, pity_system_count: 0 });

test('a message about one pool updates or appends it, and a message about all pools replaces them', () => {
  const { LotteryManager: lotteries } = game;
  const counts = () => lotteries.getActivityLotteryList().map(({ id, count }) => [id, count]);
  const taken = () => lotteries.getActivityLotteryRewardList().map(({ id, rewardList }) => [id, ...rewardList]);
  lotteries.updateActivityLotteryInfo(
    ...heard('S2C_PushActivityLotteryInfo', {
      lottery_info: [info(101, 1)],
      reward_receive_record: [{ activity_id: 101, count_id_list: [5] }],
    }),
  );
  lotteries.updateActivityLotteryInfo(...heard('S2C_ActivityLottery', { lottery_info: info(102, 2) }));
  lotteries.updateActivityLotteryInfo(...heard('S2C_ActivityLottery', { lottery_info: info(101, 11) }));
  lotteries.updateActivityLotteryInfo(
    ...heard('S2C_ActivityLotteryCountReward', {
      reward_receive_record: { activity_id: 101, count_id_list: [5, 6] },
    }),
  );
  lotteries.updateActivityLotteryInfo(
    ...heard('S2C_ActivityLotteryRecord', { lottery_record: [{ lottery_library_id: 7, lottery_time: 9 }] }),
  );
  expect([counts(), taken()]).toEqual([
    [
      [101, 11],
      [102, 2],
    ],
    [[101, 5, 6]],
  ]);
  lotteries.updateActivityLotteryInfo(...heard('S2C_PushActivityLotteryInfo', {}));
  expect([counts(), taken(), lotteries.getActivityLotteryRecordList()]).toEqual([[], [], [{ id: 7, time: 9000 }]]);
});

test('a pool is open between its start and its end, or always if it has no end, and pools have the order of the tabs', () => {
  const pools = [
    pool({ id: 1, startTime: 0, endTime: 0, order: 100 }),
    pool({ id: 2, startTime: 10, endTime: 20, order: 1 }),
  ];
  const open = (seconds: number) => openPools(pools, seconds * 1000).map(({ id }) => id);
  expect([open(10), open(11), open(20)]).toEqual([[1], [2, 1], [1]]);
});

test('chances have two decimals, and the first prize comes by the fiftieth draw at the latest', () => {
  const weights = pool({ libraryWeight: [2, 600, 6035], pityThreshold: 49 });
  expect([2, 600].map((weight) => chanceOf(weight, weights))).toEqual([0.03, 9.04]);
  expect([0, 49].map((count) => drawsToFirst(weights, count))).toEqual([50, 1]);
});
