import type { Tables } from '../../src/core/tables.gen.ts';
import { random } from '../../src/engine/random.ts';
import type { ActivityLotteryInfo, ActivityLotteryRecord } from '../../src/net/proto.gen.ts';
import { DRAWS, drawsToFirst, luckOf, openPools } from '../../src/rules/activityLottery.ts';
import { drawByWeight } from '../../src/rules/drops.ts';
import { FEATURE } from '../../src/rules/features.ts';
import { type Thing, things } from '../../src/rules/things.ts';
import type { Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { find, row, rows } from '../turn/tables.ts';
import { needRoom } from './items.ts';
import { post } from './mails.ts';
import { tellSurely } from './winnings.ts';

type Pool = Tables['ActivityLotteryCfg'];

/** A player's draws from a pool. */
interface Drawn {
  count: number;
  /** Draws since the first prize of the pool came. */
  sinceFirst: number;
  /** The rewards for many draws that were taken. */
  taken: number[];
  /** The last prizes, the newest first. */
  record: ActivityLotteryRecord[];
}

declare module '../turn/role.ts' {
  interface Role {
    /** By the pools of "ActivityLotteryCfg". */
    activityLotteries: Record<number, Drawn>;
  }
}

/** The letter with gifts that weren't collected before a pool closed, in "MailCfg". */
const LEFT = 63003;

const giftOf = ({ rewardType, rewardId, rewardCount }: Tables['ActivityLotteryCountReward']): Thing[] =>
  things(rewardType, rewardId, rewardCount);

/** The prizes that the record keeps. */
const RECORDS = 100;

function drawnFrom({ activityLotteries }: Role, pool: number): Drawn {
  activityLotteries[pool] ??= { count: 0, sinceFirst: 0, taken: [], record: [] };
  return activityLotteries[pool];
}

/** Draws by the chances that players see. The first prize comes within the promised number of draws. */
function drawOnce(pool: Pool, drawn: Drawn): number {
  const [first = 0, ...others] = pool.library;
  const isFirst = drawsToFirst(pool, drawn.sinceFirst) <= 1 || random() < luckOf(pool);
  const prize = isFirst ? first : (drawByWeight(others, pool.libraryWeight.slice(1), random) ?? first);
  drawn.count++;
  drawn.sinceFirst = prize === first ? 0 : drawn.sinceFirst + 1;
  return prize;
}

const infoOf = (activity_id: number, { count, sinceFirst }: Drawn): ActivityLotteryInfo => ({
  activity_id,
  lottery_count: count,
  pity_system_count: sinceFirst,
});

/** The gifts for many draws that wait in a pool. */
const waiting = ({ activityLotteries }: Role, pool: number): Tables['ActivityLotteryCountReward'][] =>
  rows('ActivityLotteryCountReward').filter(({ id, activityId, lotteryCount }) => {
    const drawn = activityId === pool && activityLotteries[pool];
    return drawn && drawn.count >= lotteryCount && !drawn.taken.includes(id);
  });

/** The next pool that closes with waiting gifts. */
const nextToClose = (role: Role): Pool | undefined =>
  Object.keys(role.activityLotteries)
    .flatMap((id) => find('ActivityLotteryCfg', Number(id)) ?? [])
    .filter(({ id, endTime }) => endTime && waiting(role, id).length)
    .sort((a, b) => a.endTime - b.endTime)[0];

/** Pools from which players draw with tokens, one or ten at a time. */
export const activityLottery: Feature = {
  role: () => ({ activityLotteries: {} }),

  tells: {
    S2C_PushActivityLotteryInfo({ role }) {
      const known = Object.entries(role.activityLotteries).map(([id, drawn]) => [Number(id), drawn] as const);
      return {
        lottery_info: known.map(([id, drawn]) => infoOf(id, drawn)),
        reward_receive_record: known.map(([activity_id, { taken }]) => ({ activity_id, count_id_list: taken })),
      };
    },
  },

  due: [
    {
      when: (role) => nextToClose(role)?.endTime,
      happen({ role, now, send }) {
        const { id = 0 } = nextToClose(role) ?? {};
        const left = waiting(role, id);
        drawnFrom(role, id).taken.push(...left.map((gift) => gift.id));
        post(role, now, LEFT, left.flatMap(giftOf));
        send('S2C_GetMailList', { mail_list: role.mails });
      },
    },
  ],

  answers: {
    C2S_ActivityLottery(turn, { activity_id, num }) {
      const { role, now, need, pay, give, send } = turn;
      need(row('FunctionOpen', FEATURE.lotteries));
      const pool = row('ActivityLotteryCfg', activity_id);
      if (!openPools(rows('ActivityLotteryCfg'), now * 1000).includes(pool)) refuse('not there');
      if (!DRAWS.includes(num)) refuse('not there', `no ${num} draws at once`);
      const [price] = things(pool.costType, pool.costId, pool.costCount);
      if (price) pay([{ ...price, count: price.count * num }]);

      const drawn = drawnFrom(role, activity_id);
      const prizes = Array.from({ length: num }, () => drawOnce(pool, drawn));
      for (const prize of prizes) drawn.record.unshift({ lottery_library_id: prize, lottery_time: now });
      drawn.record.splice(RECORDS);
      // The client shows these prizes in its own way, so they aren't sent as a reward.
      const won = prizes.flatMap((prize) => {
        const { rewardType, rewardId, rewardCount } = row('ActivityLotteryLibrary', prize);
        return things(rewardType, rewardId, rewardCount);
      });
      give(won);
      const lottery_info = infoOf(activity_id, drawn);
      send('S2C_ActivityLottery', { lottery_info, lottery_library_list: prizes, note: tellSurely(turn, won) });
    },

    C2S_ActivityLotteryRecord({ role, send }, { activity_id }) {
      const lottery_record = role.activityLotteries[activity_id]?.record ?? [];
      send('S2C_ActivityLotteryRecord', { lottery_record, activity_id });
    },

    C2S_ActivityLotteryCountReward({ role, reward, send }, { activity_id, count_id }) {
      const { activityId, lotteryCount, ...earned } = row('ActivityLotteryCountReward', count_id);
      if (activityId !== activity_id) refuse('not there', `no reward ${count_id} in pool ${activity_id}`);
      const drawn = drawnFrom(role, activity_id);
      if (drawn.count < lotteryCount) refuse('not open yet');
      if (drawn.taken.includes(count_id)) refuse('already taken');
      const gift = giftOf({ activityId, lotteryCount, ...earned });
      needRoom(role, gift);
      drawn.taken.push(count_id);
      reward(gift);
      send('S2C_ActivityLotteryCountReward', {
        reward_receive_record: { activity_id, count_id_list: drawn.taken },
      });
    },
  },
};
