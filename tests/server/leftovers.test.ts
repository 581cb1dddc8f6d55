import { beforeEach, expect, test } from 'vitest';
import { place } from '../../server/host/place.ts';
import type { Role } from '../../server/turn/role.ts';
import { row } from '../../server/turn/tables.ts';
import { thingsOf } from '../../src/rules/rewards.ts';
import { DAY } from '../harness/time.ts';
import { Machine } from './client.ts';

const FAIR = row('ActivityLotteryCfg', 102);
const [MONTH, GIFTS, CARDS, TASKS] = [63002, 63003, 63004, 63005];

let machine: Machine;
const role = () => machine.servers.game.world.role('ann', 1) as Role;

/** The items attached to letters of a kind. */
const left = (kind: number) =>
  role()
    .mails.filter((mail) => mail.mail_cfg_id === kind)
    .map(({ reward_info }) => thingsOf(reward_info).map(({ id, count }) => [id, count]));

const until = (ms: number) => machine.time.advance(ms - machine.time.now());

beforeEach(async () => {
  machine = new Machine();
  await machine.login('ann');
  machine.servers.game.act('ann', place({ level: 12 }));
});

test('an uncollected reward for a month’s payments arrives by letter, once', async () => {
  machine.servers.game.act('ann', ({ did }) => did('buy', 101));
  await machine.time.advance(70 * DAY);
  await machine.enter('ann');
  const { rewardId, rewardCount } = row('RechargeReward', 1);
  expect(left(MONTH)).toEqual([[[rewardId[0], rewardCount[0]]]]);
});

test('uncollected gifts for many draws arrive by letter when the fair ends', async () => {
  machine.servers.game.act('ann', ({ role }) => {
    role.activityLotteries[FAIR.id] = { count: 30, sinceFirst: 0, taken: [1021], record: [] };
  });
  await until(FAIR.endTime * 1000 - 1000);
  await machine.enter('ann');
  expect(left(GIFTS)).toEqual([]);
  await machine.time.advance(2000);
  expect(left(GIFTS)).toEqual([[[107007, 5]]]);
  const ann = await machine.enter('ann');
  await ann.ask('C2S_ActivityLotteryCountReward', { activity_id: FAIR.id, count_id: 1022 });
  expect(ann.refusal).toBe(202);
});

test('the uncollected presents of a privilege card come in one letter, which stays for a month after the player returns', async () => {
  machine.servers.game.act('ann', ({ did }) => did('buy', 123));
  await machine.time.advance(90 * DAY);
  const ann = await machine.enter('ann');
  expect(left(CARDS)).toEqual([
    [
      [104, 31 * 60],
      [107001, 31 * 1800],
    ],
  ]);
  await machine.time.advance(29 * DAY);
  await ann.ask('C2S_MailReceiveReward', { mail_id: 0 });
  expect(role().currencies[104]).toBeGreaterThanOrEqual(31 * 60);
});

test('uncollected rewards of finished daily tasks arrive in one letter, with the chests that their points open', async () => {
  machine.servers.game.act('ann', ({ role }) => {
    for (const task of [...role.today.tasks, ...role.today.more]) task.task_state = 1;
  });
  await machine.time.advance(DAY);
  await machine.enter('ann');
  const [won = []] = left(TASKS);
  const ids = won.map(([id]) => id);
  expect(ids).toContain(101);
  expect(ids).not.toContain(116);
  expect(ids).toEqual([...new Set(ids)]);
  const { activeRewardDropId } = row('CycleTaskEveryDayCfg', 1);
  expect(won.length).toBeGreaterThan(activeRewardDropId.length);
});
