import type { Tables } from '../../src/core/tables.gen.ts';
import type { TotalChargeInfo } from '../../src/net/proto.gen.ts';
import { nextMonth } from '../../src/rules/days.ts';
import { type Thing, things } from '../../src/rules/things.ts';
import { rechargeTarget, TierState, tierState } from '../../src/rules/tiers.ts';
import type { Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { row } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { post } from './mails.ts';

declare module '../turn/role.ts' {
  interface Role {
    /** The money that the player has paid this month, with the rewards that were taken. */
    spending: TotalChargeInfo;
  }
}

/** The row of "ActivityCfg"; it runs each month. */
const ACTIVITY = 1;

function beginMonth(now: number): TotalChargeInfo {
  const et = nextMonth(now * 1000) / 1000;
  return { aid: `month_${et}`, id: ACTIVITY, st: now, et, flag: [], value: 0 };
}

/** The letter with rewards that weren't collected in their month, in "MailCfg". */
const LEFT = 63002;

const rewardOf = ({ rewardType, rewardId, rewardCount }: Tables['RechargeReward']): Thing[] =>
  things(rewardType, rewardId, rewardCount);

const stepOf = ({ flag, value }: TotalChargeInfo, id: number): TierState =>
  tierState(flag.includes(id), value / 100, rechargeTarget(row('RechargeReward', id)));

/** The tiers whose reward waits. */
const ready = (spending: TotalChargeInfo): number[] =>
  row('ActivityCfg', spending.id).invokeId.filter((id) => stepOf(spending, id) === TierState.Ready);

const spendingOf = ({ spending }: Role) => ({ TotalCharge: [spending] });

const tell = ({ role, send }: Turn): void => send('S2C_Activity_Info', spendingOf(role));

/** Rewards for the money that a player pays in a month. */
export const spending: Feature = {
  role: (now) => ({ spending: beginMonth(now) }),
  tells: { S2C_Activity_Info: ({ role }) => spendingOf(role) },

  hears: {
    buy(turn, offer) {
      turn.role.spending.value += row('RechargeCfg', offer).price;
      tell(turn);
    },
    newDay(turn) {
      if (turn.now < turn.role.spending.et) return;
      const left = ready(turn.role.spending).map((id) => row('RechargeReward', id));
      if (left.length) post(turn.role, turn.now, LEFT, left.flatMap(rewardOf));
      turn.role.spending = beginMonth(turn.now);
      tell(turn);
    },
  },

  answers: {
    C2S_Activity_GetRewards({ role: { spending }, reward, send }, { actName, id, idx }) {
      const isListed = row('ActivityCfg', spending.id).invokeId.includes(idx);
      if (actName !== spending.aid || id !== spending.id || !isListed) refuse('not there');
      const state = stepOf(spending, idx);
      if (state === TierState.Taken) refuse('already taken');
      if (state === TierState.Short) refuse('not ready');
      spending.flag.push(idx);
      reward(rewardOf(row('RechargeReward', idx)));
      send('S2C_Activity_Detail', { TotalCharge: spending });
    },
  },
};
