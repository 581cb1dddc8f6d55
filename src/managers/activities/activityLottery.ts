import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { Heard } from '../../net/heard.ts';
import * as messages from '../../net/proto.gen.ts';
import { merged } from '../merged.ts';

/** The player's draws from a pool. */
export interface ActivityLotteryInfo {
  readonly id: number;
  readonly count: number;
  /** Draws since the first prize came. */
  readonly pitySystemCount: number;
  readonly table?: Tables['ActivityLotteryCfg'];
}

/** The rewards for many draws that were taken, rows of "ActivityLotteryCountReward". */
export interface ActivityLotteryRewardInfo {
  readonly id: number;
  readonly rewardList: readonly number[];
}

/** A prize that was drawn, a row of "ActivityLotteryLibrary", and when, in milliseconds. */
export interface ActivityLotteryRecordInfo {
  readonly id: number;
  readonly time: number;
}

const { S2CMsgDefine } = messages;

const infoOf = (info: messages.ActivityLotteryInfo): ActivityLotteryInfo => ({
  id: info.activity_id,
  count: info.lottery_count,
  pitySystemCount: info.pity_system_count,
  table: game.JsonTool.findRow('ActivityLotteryCfg', info.activity_id),
});

const rewardsOf = (record: messages.ActivityLotteryCountReward): ActivityLotteryRewardInfo => ({
  id: record.activity_id,
  rewardList: record.count_id_list,
});

const idOf = ({ id }: { readonly id: number }): number => id;

/** Keeps what the player has drawn from the pools of the activities. */
export class ActivityLotteries {
  infos: readonly ActivityLotteryInfo[] = [];
  rewards: readonly ActivityLotteryRewardInfo[] = [];
  /** Prizes from the pool whose records were asked for last. */
  records: readonly ActivityLotteryRecordInfo[] = [];

  update(...[record, id]: Heard): void {
    switch (id) {
      case S2CMsgDefine.S2C_PushActivityLotteryInfo:
        this.infos = record.lottery_info.map(infoOf);
        this.rewards = record.reward_receive_record.map(rewardsOf);
        break;
      case S2CMsgDefine.S2C_ActivityLottery:
        if (record.lottery_info) this.infos = merged(this.infos, [infoOf(record.lottery_info)], idOf);
        break;
      case S2CMsgDefine.S2C_ActivityLotteryCountReward:
        if (record.reward_receive_record)
          this.rewards = merged(this.rewards, [rewardsOf(record.reward_receive_record)], idOf);
        break;
      case S2CMsgDefine.S2C_ActivityLotteryRecord:
        this.records = record.lottery_record.map(({ lottery_library_id: id, lottery_time }) => ({
          id,
          time: lottery_time * 1000,
        }));
    }
  }

  clear(): void {
    this.infos = [];
    this.rewards = [];
    this.records = [];
  }
}
