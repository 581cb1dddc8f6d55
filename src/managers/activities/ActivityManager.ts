import { game } from '../../core/game.ts';
import type { Heard } from '../../net/heard.ts';
import {
  type PrivilegeFunctionInfo,
  type PrivilegeInfo,
  S2CMsgDefine,
  type TotalChargeInfo,
  type TotalCostInfo,
} from '../../net/proto.gen.ts';
import { PRIVILEGE } from '../../rules/privileges.ts';
import { rechargeTarget, TierState, tierState } from '../../rules/tiers.ts';

export interface SevenDaySignInInfo {
  /** Days signed. */
  readonly count: number;
  /** The last sign-in in milliseconds; 0: none yet. */
  readonly lastTime: number;
  /** Days whose extra reward was taken. */
  readonly extraReward: readonly number[];
}

/** Rewards for the sum that a player spends while the activity runs. */
export interface ActivityTotalInfo {
  /** The server's own name of the activity. */
  readonly aId: string;
  readonly id: number;
  /** Start and end in seconds. */
  readonly st: number;
  readonly et: number;
  /** Tiers whose reward was taken. */
  readonly flag: readonly number[];
  readonly total: number;
}

/** One reward of such an activity. */
export interface ActivityTierInfo {
  readonly aId: string;
  readonly id: number;
  readonly tId: number;
  readonly stage: number;
  /** The sum that must be spent, and the sum so far. */
  readonly amountTpl: number;
  readonly amount: number;
  readonly rewardType: readonly number[];
  readonly rewardId: readonly number[];
  readonly rewardCount: readonly number[];
  /** The thing whose spending is counted; only for consumption. */
  readonly consumeType?: number;
  readonly consumeId?: number;
  readonly consumeCount?: number;
  readonly receive: boolean;
  readonly type: TierState;
}

export interface ActivityTierGroup {
  readonly total: number;
  readonly st: number;
  readonly et: number;
  readonly info: readonly ActivityTierInfo[];
}

export interface PrivilegeReceiveEntry {
  readonly id: number;
  /** Whole seconds left. */
  readonly time: number;
  /** Today's reward was taken. */
  readonly reward: boolean;
}

/** Other screens show these types of activities. */
const shownElsewhere = [201, 202];

/** Keeps the sign-ins, the activities that reward spending, and the privileges. */
export class ActivityManager {
  #signIn: SevenDaySignInInfo | null = null;
  #charges: readonly ActivityTotalInfo[] = [];
  #costs: readonly ActivityTotalInfo[] = [];
  #privileges: readonly PrivilegeInfo[] = [];
  #functions: readonly PrivilegeFunctionInfo[] = [];

  updateActivityInfo(...[record, id]: Heard): void {
    switch (id) {
      case S2CMsgDefine.S2C_RoleSignInSevenInfo:
        this.#signIn = { count: record.signCount, lastTime: record.stime * 1000, extraReward: record.extraLog };
        break;
      case S2CMsgDefine.S2C_SignInSeven_Sign:
        this.#signIn = { extraReward: [], ...this.#signIn, count: record.signCount, lastTime: record.stime * 1000 };
        break;
      case S2CMsgDefine.S2C_SignInSeven_Extra:
        if (this.#signIn)
          this.#signIn = { ...this.#signIn, extraReward: [...new Set([...this.#signIn.extraReward, record.id])] };
        break;
      case S2CMsgDefine.S2C_Activity_Info:
        this.#charges = record.TotalCharge.filter(isShown).map((charge) => activity(charge, charge.value / 100));
        this.#costs = record.TotalCost.filter(isShown).map((cost) => activity(cost, cost.value));
        break;
      case S2CMsgDefine.S2C_Activity_Detail:
        this.#charges = this.#charges.map((charge) => withFlags(charge, record.TotalCharge));
        this.#costs = this.#costs.map((cost) => withFlags(cost, record.TotalCost));
        break;
      case S2CMsgDefine.S2C_RechargeRecord:
      case S2CMsgDefine.S2C_ReceivePrivilegeReward:
        this.#privileges = record.privilege_list;
        break;
      case S2CMsgDefine.S2C_PrivilegeFunctionInfo:
        this.#functions = record.privilege_function_list;
    }
  }

  /** Null until the server has told. */
  getSevenDaySignInInfo(): SevenDaySignInInfo | null {
    return this.#signIn;
  }

  /** The rewards for recharging, activity by activity; what can be taken comes first. */
  getChargeInfo4UI(): ActivityTierGroup[] {
    return groups(this.#charges, chargeTier);
  }

  /** The rewards for spending currency, likewise. */
  getCostInfo4UI(): ActivityTierGroup[] {
    return groups(this.#costs, costTier);
  }

  checkReceiveReward4Charge(): boolean {
    return hasReward(this.#charges, chargeTier);
  }

  checkReceiveReward4Cost(): boolean {
    return hasReward(this.#costs, costTier);
  }

  /** The privilege cards, ended ones too. */
  getPrivilegeInfo(): readonly PrivilegeInfo[] {
    return this.#privileges;
  }

  /** The privilege cards that still run; unless told otherwise, only those whose reward of today waits. */
  getPrivilegeReceiveList(waiting = true): PrivilegeReceiveEntry[] {
    const now = game.ServerTimeManager.serverTime / 1000;
    return this.#privileges
      .filter((card) => card.expired_time >= now && !(waiting && card.receive_reward))
      .map((card) => ({
        id: card.privilege_id,
        time: Math.floor(card.expired_time - now),
        reward: card.receive_reward,
      }));
  }

  /** The advantage of a kind of privilege; 0 without one. The server counts that of the stall in percent. */
  getPrivilegeFuncInfo(type: number): number {
    const value = this.#functions.find((each) => each.function_type === type)?.function_value ?? 0;
    return type === PRIVILEGE.sale ? value / 100 : value;
  }

  /** The rewards that privileges of a kind lend, each with its end in seconds. */
  getPrivilegeFuncInfoWithTime(type: number): { readonly id: number; readonly expired_time: number }[] {
    return this.#functions
      .filter((each) => each.function_type === type)
      .map(({ function_value: id, expired_time }) => ({ id, expired_time }));
  }

  /** The privileges stay until the server sends them anew. */
  clearAll(): void {
    this.#signIn = null;
    this.#charges = [];
    this.#costs = [];
  }
}

function isShown({ id }: { readonly id: number }): boolean {
  const kind = game.JsonTool.getExcelData('ActivityCfg', id)?.activityType;
  return kind === undefined || !shownElsewhere.includes(kind);
}

const activity = ({ aid, id, st, et, flag }: TotalChargeInfo | TotalCostInfo, total: number): ActivityTotalInfo => ({
  aId: aid,
  id,
  st,
  et,
  flag,
  total,
});

const withFlags = (info: ActivityTotalInfo, detail: TotalChargeInfo | TotalCostInfo | null): ActivityTotalInfo =>
  detail?.id === info.id ? { ...info, flag: detail.flag } : info;

/** The reward of a tier, and the sum that it asks for; undefined for one without a row. */
type Tier = (id: number) =>
  | {
      readonly reward: Pick<ActivityTierInfo, 'stage' | 'rewardType' | 'rewardId' | 'rewardCount'>;
      readonly target: Pick<ActivityTierInfo, 'amountTpl' | 'consumeType' | 'consumeId' | 'consumeCount'>;
    }
  | undefined;

const chargeTier: Tier = (id) => {
  const row = game.JsonTool.getExcelData('RechargeReward', id);
  return row && { reward: row, target: { amountTpl: rechargeTarget(row) } };
};

const costTier: Tier = (id) => {
  const row = game.JsonTool.getExcelData('ConsumptionReward', id);
  if (!row) return undefined;
  const { consumeType, consumeId, consumeCount } = row;
  return { reward: row, target: { amountTpl: consumeCount, consumeType, consumeId, consumeCount } };
};

const tiersOf = ({ id }: ActivityTotalInfo): readonly number[] =>
  game.JsonTool.getExcelData('ActivityCfg', id)?.invokeId ?? [];

/** A reward taken in one activity is taken in every activity that lists it. */
const takenIn = (activities: readonly ActivityTotalInfo[]) => new Set(activities.flatMap(({ flag }) => flag));

function groups(activities: readonly ActivityTotalInfo[], tier: Tier): ActivityTierGroup[] {
  const taken = takenIn(activities);
  return activities.map((activity) => {
    const { aId, id, total, st, et } = activity;
    const info = tiersOf(activity).flatMap((tId): readonly ActivityTierInfo[] => {
      const found = tier(tId);
      if (!found) return [];
      const { stage, rewardType, rewardId, rewardCount } = found.reward;
      const receive = taken.has(tId);
      const type = tierState(receive, total, found.target.amountTpl);
      return [
        { aId, id, tId, stage, ...found.target, amount: total, rewardType, rewardId, rewardCount, receive, type },
      ];
    });
    return { total, st, et, info: info.sort((a, b) => b.type - a.type) };
  });
}

function hasReward(activities: readonly ActivityTotalInfo[], tier: Tier): boolean {
  const taken = takenIn(activities);
  return activities.some((activity) =>
    tiersOf(activity).some((id) => {
      const target = tier(id)?.target;
      return target && tierState(taken.has(id), activity.total, target.amountTpl) === TierState.Ready;
    }),
  );
}
