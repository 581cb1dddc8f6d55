import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { stage } from '../../engine/index.ts';
import type { Heard } from '../../net/heard.ts';
import { S2CMsgDefine } from '../../net/proto.gen.ts';
import { openPools } from '../../rules/activityLottery.ts';
import {
  ActivityLotteries,
  type ActivityLotteryInfo,
  type ActivityLotteryRecordInfo,
  type ActivityLotteryRewardInfo,
} from './activityLottery.ts';
import {
  canDraw,
  chancesOf,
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
  readonly #activities = new ActivityLotteries();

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

  getLimitLotteryListById(id: number): LimitLotteryPoolInfo[] {
    const lottery = this.#lottery(id);
    return lottery ? poolOf(lottery) : [];
  }

  /** The chances of a lottery's prizes for this player, in percent, in the order of the table. */
  getLimitLotteryChances(table: Tables['LimitLottery']): number[] {
    return chancesOf(table, this.#lottery(table.id)?.record);
  }

  /** Draws that the player has left there. */
  getRemainCountById(id: number): number {
    const lottery = this.#lottery(id);
    return lottery ? drawsLeft(lottery) : 0;
  }

  /** Draws that the player makes there with one tap on "draw several". */
  getCanDrawCountById(id: number): number {
    const lottery = this.#lottery(id);
    return lottery ? drawsAtOnce(lottery) : 1;
  }

  #lottery(id: number): LimitLotteryInfo | undefined {
    return this.#limited.find((lottery) => lottery.id === id);
  }

  updateActivityLotteryInfo(...heard: Heard): void {
    this.#activities.update(...heard);
  }

  /** The pools from which the player can draw now, in the order of their tabs. */
  getActivityLimitLotteryList(): Tables['ActivityLotteryCfg'][] {
    return openPools(game.JsonTool.getExcelData('ActivityLotteryCfg'), game.ServerTimeManager.serverTime);
  }

  getActivityLotteryList(): readonly ActivityLotteryInfo[] {
    return this.#activities.infos;
  }

  getActivityLotteryRewardList(): readonly ActivityLotteryRewardInfo[] {
    return this.#activities.rewards;
  }

  getActivityLotteryRecordList(): readonly ActivityLotteryRecordInfo[] {
    return this.#activities.records;
  }

  clearAll(): void {
    this.#limited = [];
    this.#activities.clear();
  }
}
