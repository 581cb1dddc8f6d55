import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { stage } from '../../engine/index.ts';
import type { Heard } from '../../net/heard.ts';
import * as messages from '../../net/proto.gen.ts';
import { openPools } from '../../rules/activityLottery.ts';
import { merged } from '../merged.ts';
import * as limited from './limitedLottery.ts';

const { S2CMsgDefine } = messages;

/** The player's draws from a pool of an activity. */
const infoOf = (info: messages.ActivityLotteryInfo) => ({
  id: info.activity_id,
  count: info.lottery_count,
  /** Draws since the first prize came. */
  pitySystemCount: info.pity_system_count,
  table: game.JsonTool.findRow('ActivityLotteryCfg', info.activity_id),
});

/** The rewards for many draws that were taken, rows of "ActivityLotteryCountReward". */
const rewardsOf = (record: messages.ActivityLotteryCountReward) => ({
  id: record.activity_id,
  rewardList: record.count_id_list,
});

/** A prize that was drawn, a row of "ActivityLotteryLibrary", and when, in milliseconds. */
const recordOf = ({ lottery_library_id: id, lottery_time }: messages.ActivityLotteryRecord) => ({
  id,
  time: lottery_time * 1000,
});

const idOf = ({ id }: { readonly id: number }): number => id;

/** Keeps the lotteries and how often the player has drawn. */
export class LotteryManager {
  #limited: readonly limited.LimitLotteryInfo[] = [];
  #infos: readonly ReturnType<typeof infoOf>[] = [];
  #rewards: readonly ReturnType<typeof rewardsOf>[] = [];
  /** Prizes from the pool whose records were asked for last. */
  #records: readonly ReturnType<typeof recordOf>[] = [];

  readonly getLimitLotteryList = () => this.#limited;
  readonly getActivityLotteryList = () => this.#infos;
  readonly getActivityLotteryRewardList = () => this.#rewards;
  readonly getActivityLotteryRecordList = () => this.#records;

  constructor() {
    stage.on('RoleManager_OtherRole', this.clearAll, this);
  }

  // ---- lotteries whose best prizes are few ----

  updateLimitLotteryInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_pushLimitLotteryInfo) this.#limited = record.lotteryList.map(limited.readLottery);
  }

  /** Those in which the player can draw now, the oldest first. */
  getAvailableLimitLotteryList(): limited.LimitLotteryInfo[] {
    const now = game.ServerTimeManager.serverTime;
    return this.#limited
      .filter((lottery) => limited.canDraw(lottery, now))
      .sort((a, b) => a.startTime - b.startTime || a.id - b.id);
  }

  getLimitLotteryListById(id: number): limited.LimitLotteryPoolInfo[] {
    const lottery = this.#lottery(id);
    return lottery ? limited.poolOf(lottery) : [];
  }

  /** The chances of a lottery's prizes for this player, in percent, in the order of the table. */
  getLimitLotteryChances(table: Tables['LimitLottery']): number[] {
    return limited.chancesOf(table, this.#lottery(table.id)?.record);
  }

  /** Draws that the player has left there. */
  getRemainCountById(id: number): number {
    const lottery = this.#lottery(id);
    return lottery ? limited.drawsLeft(lottery) : 0;
  }

  /** Draws that the player makes there with one tap on "draw several". */
  getCanDrawCountById(id: number): number {
    const lottery = this.#lottery(id);
    return lottery ? limited.drawsAtOnce(lottery) : 1;
  }

  #lottery(id: number): limited.LimitLotteryInfo | undefined {
    return this.#limited.find((lottery) => lottery.id === id);
  }

  // ---- the pools of activities ----

  updateActivityLotteryInfo(...[record, id]: Heard): void {
    switch (id) {
      case S2CMsgDefine.S2C_PushActivityLotteryInfo:
        this.#infos = record.lottery_info.map(infoOf);
        this.#rewards = record.reward_receive_record.map(rewardsOf);
        break;
      case S2CMsgDefine.S2C_ActivityLottery:
        if (record.lottery_info) this.#infos = merged(this.#infos, [infoOf(record.lottery_info)], idOf);
        break;
      case S2CMsgDefine.S2C_ActivityLotteryCountReward:
        if (record.reward_receive_record)
          this.#rewards = merged(this.#rewards, [rewardsOf(record.reward_receive_record)], idOf);
        break;
      case S2CMsgDefine.S2C_ActivityLotteryRecord:
        this.#records = record.lottery_record.map(recordOf);
    }
  }

  /** The pools from which the player can draw now, in the order of their tabs. */
  getActivityLimitLotteryList(): Tables['ActivityLotteryCfg'][] {
    return openPools(game.JsonTool.getExcelData('ActivityLotteryCfg'), game.ServerTimeManager.serverTime);
  }

  clearAll(): void {
    this.#limited = [];
    this.#infos = [];
    this.#rewards = [];
    this.#records = [];
  }
}
