import { game, service } from '../../core/game.ts';
import { stage } from '../../engine/index.ts';
import type { Heard } from '../../net/heard.ts';
import { type ActivityLotteryInfo, S2CMsgDefine } from '../../net/proto.gen.ts';
import {
  canDraw,
  drawsAtOnce,
  drawsLeft,
  type LimitLotteryInfo,
  type LimitLotteryPoolInfo,
  poolOf,
  readLottery,
} from './limitedLottery.ts';

/** Keeps the lotteries and how often the player has drawn. */
export class LotteryManager {
  #limited: readonly LimitLotteryInfo[] = [];
  readonly activities = new Map<number, ActivityLotteryInfo>();

  constructor() {
    stage.on('RoleManager_OtherRole', this.clearAll, this);
  }

  updateLimitLotteryInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_pushLimitLotteryInfo) this.#limited = record.lotteryList.map(readLottery);
  }

  getLimitLotteryList(): readonly LimitLotteryInfo[] {
    return this.#limited;
  }

  /** The limited lotteries in which the player can draw now, the oldest first. */
  getAvailableLimitLotteryList(): LimitLotteryInfo[] {
    const now = game.ServerTimeManager.serverTime;
    return this.#limited
      .filter((lottery) => canDraw(lottery, now))
      .sort((a, b) => a.startTime - b.startTime || a.id - b.id);
  }

  /** The prizes of a limited lottery; of one that isn't there, none. */
  getLimitLotteryListById(id: number): LimitLotteryPoolInfo[] {
    const lottery = this.#lottery(id);
    return lottery ? poolOf(lottery) : [];
  }

  /** How often the player can still draw there. */
  getRemainCountById(id: number): number {
    const lottery = this.#lottery(id);
    return lottery ? drawsLeft(lottery) : 0;
  }

  /** How often the player draws there when drawing several times at once. */
  getCanDrawCountById(id: number): number {
    const lottery = this.#lottery(id);
    return lottery ? drawsAtOnce(lottery) : 1;
  }

  #lottery(id: number): LimitLotteryInfo | undefined {
    return this.#limited.find((lottery) => lottery.id === id);
  }

  updateActivityLotteryInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_PushActivityLotteryInfo) {
      this.activities.clear();
      for (const info of record.lottery_info) this.activities.set(info.activity_id, info);
    }
    if (id === S2CMsgDefine.S2C_ActivityLottery && record.lottery_info)
      this.activities.set(record.lottery_info.activity_id, record.lottery_info);
  }

  clearAll(): void {
    this.#limited = [];
    this.activities.clear();
  }
}

declare module '../../core/game.ts' {
  interface Game {
    LotteryManager: LotteryManager;
  }
}
service('LotteryManager', () => new LotteryManager());
