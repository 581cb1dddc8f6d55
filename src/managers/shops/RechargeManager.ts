import { game, service } from '../../core/game.ts';
import { stage } from '../../engine/index.ts';
import type { Heard } from '../../net/heard.ts';
import { type ContinuousItem, type GoodsMessage, type S2C_RechargeRecord, S2CMsgDefine } from '../../net/proto.gen.ts';

/** Keeps what the player has bought with money and what of it is still to be collected. */
export class RechargeManager {
  /** How often each pack was bought in its current period. */
  #goods: GoodsMessage[] = [];
  /** By activity; the first pack of each buys all the others. */
  #packs?: Map<number, ContinuousItem[]>;
  record?: S2C_RechargeRecord;

  constructor() {
    stage.on('RoleManager_OtherRole', this.#forgetPurchases, this);
  }

  updateRechargeInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_DirectPurchase_Record) this.#goods = record.goods_list;
    if (id === S2CMsgDefine.S2C_PushRecharge) this.cancelPay();
    if (id === S2CMsgDefine.S2C_GetContinuousTopUp) {
      this.#packs ??= new Map();
      for (const activity of record.activities) this.#packs.set(activity.id, activity.items);
    }
    if (id === S2CMsgDefine.S2C_GetContinuousReward) {
      const changed = (pack: ContinuousItem) => record.items.find((item) => item.id === pack.id) ?? pack;
      const packs = this.#packs?.get(record.id);
      if (packs) this.#packs?.set(record.id, packs.map(changed));
    }
  }

  updateRechargeRecordInfo(record: S2C_RechargeRecord): void {
    this.record = record;
  }

  /** Ends the wait for a payment. */
  cancelPay(): void {
    game.Utilities.showLoading(false);
    game.TimerManager.removeTask('Recharge_Timeout');
  }

  /** Nothing until the server has told. */
  getAllAvailableConsecutiveRechargeList(): ReadonlyMap<number, readonly ContinuousItem[]> | undefined {
    return this.#packs;
  }

  /** Whether a day's reward of an activity waits. */
  isHaveConsecutiveRechargeReward(activityId: number): boolean {
    const packs = this.#packs?.get(activityId) ?? [];
    return packs.slice(1).some((pack) => pack.day.includes(1));
  }

  isHaveConsecutiveRechargeRewardByAll(): boolean {
    return [...(this.#packs?.keys() ?? [])].some((id) => this.isHaveConsecutiveRechargeReward(id));
  }

  /** Whether a free pack waits. */
  showRedPoint(): boolean {
    return game.JsonTool.getExcelData('RechargeGoodsCfg').some((row) => {
      const limit = [row.dayLimit, row.weekLimit, row.monthLimit].find((times) => times !== -1);
      const bought = this.#goods.find((goods) => goods.goods_id === row.id)?.num ?? 0;
      return row.rechargeId === 0 && bought < (limit ?? Number.POSITIVE_INFINITY);
    });
  }

  /** The server tells the same role's purchases anew, so they stay until another role comes. */
  clearAll(): void {
    this.record = undefined;
  }

  #forgetPurchases(): void {
    this.#goods = [];
    this.#packs = undefined;
  }
}

type Own = RechargeManager;
declare module '../../core/needs.ts' {
  interface RechargeManager extends Own {}
}
service('RechargeManager', () => new RechargeManager());
