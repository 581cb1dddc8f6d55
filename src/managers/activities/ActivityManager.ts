import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { Heard } from '../../net/heard.ts';
import {
  type PrivilegeFunctionInfo,
  type PrivilegeInfo,
  type S2C_RoleSignInSevenInfo,
  S2CMsgDefine,
  type TotalChargeInfo,
  type TotalCostInfo,
} from '../../net/proto.gen.ts';
import { PRIVILEGE } from '../../rules/privileges.ts';
import { rechargeTarget, TierState, tierState } from '../../rules/tiers.ts';

const signIn = ({ signCount, stime }: Pick<S2C_RoleSignInSevenInfo, 'signCount' | 'stime'>) => ({
  /** Days signed. */
  count: signCount,
  /** The last sign-in in milliseconds; 0: none yet. */
  lastTime: stime * 1000,
});

export interface SevenDaySignInInfo extends Readonly<ReturnType<typeof signIn>> {
  /** Days whose extra reward was taken. */
  readonly extraReward: readonly number[];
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
        this.#signIn = { ...signIn(record), extraReward: record.extraLog };
        break;
      case S2CMsgDefine.S2C_SignInSeven_Sign:
        this.#signIn = { extraReward: [], ...this.#signIn, ...signIn(record) };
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

  /** Null until the server has sent the data. */
  readonly getSevenDaySignInInfo = () => this.#signIn;
  /** The rewards for recharging, activity by activity; what can be taken comes first. */
  readonly getChargeInfo4UI = () => groups(this.#charges, chargeTier);
  /** The rewards for spending currency, likewise. */
  readonly getCostInfo4UI = () => groups(this.#costs, costTier);
  readonly checkReceiveReward4Charge = () => hasReward(this.#charges, chargeTier);
  readonly checkReceiveReward4Cost = () => hasReward(this.#costs, costTier);
  /** The privilege cards, ended ones too. */
  readonly getPrivilegeInfo = () => this.#privileges;

  /** The privilege cards that still run; by default, only those whose reward of today waits. */
  getPrivilegeReceiveList(waiting = true) {
    const now = game.ServerTimeManager.serverTime / 1000;
    return this.#privileges
      .filter((card) => card.expired_time >= now && !(waiting && card.receive_reward))
      .map((card) => ({
        id: card.privilege_id,
        /** Whole seconds left. */
        time: Math.floor(card.expired_time - now),
        /** Today's reward was taken. */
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

/** Rewards for the sum that a player spends while the activity runs. */
const activity = ({ aid, id, st, et, flag }: TotalChargeInfo | TotalCostInfo, total: number) => ({
  /** The server's own name of the activity. */
  aId: aid,
  id,
  /** Start and end in seconds. */
  st,
  et,
  /** Tiers whose reward was taken. */
  flag,
  total,
});

type ActivityTotalInfo = Readonly<ReturnType<typeof activity>>;

const withFlags = (info: ActivityTotalInfo, detail: TotalChargeInfo | TotalCostInfo | null): ActivityTotalInfo =>
  detail?.id === info.id ? { ...info, flag: detail.flag } : info;

type Reward = Pick<Tables['RechargeReward'], 'stage' | 'rewardType' | 'rewardId' | 'rewardCount'>;

const rewardOf = ({ stage, rewardType, rewardId, rewardCount }: Reward) => ({
  stage,
  rewardType,
  rewardId,
  rewardCount,
});

/** The reward of a tier, and the sum that it asks for; undefined for one without a row. */
function chargeTier(id: number) {
  const row = game.JsonTool.getExcelData('RechargeReward', id);
  return row && { ...rewardOf(row), amountTpl: rechargeTarget(row) };
}

/** The same, with the thing whose spending is counted. */
function costTier(id: number) {
  const row = game.JsonTool.getExcelData('ConsumptionReward', id);
  if (!row) return undefined;
  const { consumeType, consumeId, consumeCount } = row;
  return { ...rewardOf(row), amountTpl: consumeCount, consumeType, consumeId, consumeCount };
}

const tiersOf = ({ id }: ActivityTotalInfo): readonly number[] =>
  game.JsonTool.getExcelData('ActivityCfg', id)?.invokeId ?? [];

function groups(activities: readonly ActivityTotalInfo[], tier: typeof chargeTier | typeof costTier) {
  // A reward taken in one activity is taken in every activity that lists it.
  const taken = new Set(activities.flatMap(({ flag }) => flag));
  return activities.map((activity) => {
    const { aId, id, total, st, et } = activity;
    const info = tiersOf(activity).flatMap((tId) => {
      const found = tier(tId);
      if (!found) return [];
      const receive = taken.has(tId);
      return { aId, id, tId, ...found, amount: total, receive, type: tierState(receive, total, found.amountTpl) };
    });
    return { total, st, et, info: info.sort((a, b) => b.type - a.type) };
  });
}

/** One reward of an activity, with the sum that must be spent, and the sum so far. */
export type ActivityTierInfo = Readonly<ReturnType<typeof groups>[number]['info'][number]>;

const hasReward = (...asked: Parameters<typeof groups>): boolean =>
  groups(...asked).some(({ info }) => info.some(({ type }) => type === TierState.Ready));
