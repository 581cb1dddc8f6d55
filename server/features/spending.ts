import type { TotalChargeInfo } from '../../src/net/proto.gen.ts';
import { nextMonth } from '../../src/rules/days.ts';
import { things } from '../../src/rules/things.ts';
import { rechargeTarget, TierState, tierState } from '../../src/rules/tiers.ts';
import type { Feature } from '../feature.ts';
import { refuse } from '../refusal.ts';
import type { Role } from '../role.ts';
import { row } from '../tables.ts';
import type { Turn } from '../turn.ts';

declare module '../role.ts' {
  interface Role {
    /** What the player has paid this month, and which rewards for it were taken. */
    spending: TotalChargeInfo;
  }
}

/** The row of "ActivityCfg"; it runs each month. */
const ACTIVITY = 1;

function beginMonth(now: number): TotalChargeInfo {
  const et = nextMonth(now * 1000) / 1000;
  return { aid: `month_${et}`, id: ACTIVITY, st: now, et, flag: [], value: 0 };
}

const stateOf = ({ spending }: Role) => ({ TotalCharge: [spending] });

const tell = ({ role, send }: Turn): void => send('S2C_Activity_Info', stateOf(role));

/** Rewards for what was paid in a month. */
export const spending: Feature = {
  role: (now) => ({ spending: beginMonth(now) }),
  tells: { S2C_Activity_Info: ({ role }) => stateOf(role) },

  hears: {
    buy(turn, offer) {
      turn.role.spending.value += row('RechargeCfg', offer).price;
      tell(turn);
    },
    newDay(turn) {
      if (turn.now < turn.role.spending.et) return;
      turn.role.spending = beginMonth(turn.now);
      tell(turn);
    },
  },

  answers: {
    C2S_Activity_GetRewards({ role: { spending }, reward, send }, { actName, id, idx }) {
      const isListed = row('ActivityCfg', spending.id).invokeId.includes(idx);
      if (actName !== spending.aid || id !== spending.id || !isListed) refuse('not there');
      const tier = row('RechargeReward', idx);
      const state = tierState(spending.flag.includes(idx), spending.value / 100, rechargeTarget(tier));
      if (state === TierState.Taken) refuse('already taken');
      if (state === TierState.Short) refuse('not ready');
      spending.flag.push(idx);
      reward(things(tier.rewardType, tier.rewardId, tier.rewardCount));
      send('S2C_Activity_Detail', { TotalCharge: spending });
    },
  },
};
