import { service } from '../core/game.ts';
import type { Heard } from '../net/heard.ts';
import { type ActivityLotteryInfo, type lotteryInfo, S2CMsgDefine } from '../net/proto.gen.ts';

/** Keeps the lotteries and how often the player has drawn. */
export class LotteryManager {
  limited: lotteryInfo[] = [];
  readonly activities = new Map<number, ActivityLotteryInfo>();

  updateLimitLotteryInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_pushLimitLotteryInfo) this.limited = record.lotteryList;
  }

  updateActivityLotteryInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_PushActivityLotteryInfo)
      for (const info of record.lottery_info) this.activities.set(info.activity_id, info);
    if (id === S2CMsgDefine.S2C_ActivityLottery && record.lottery_info)
      this.activities.set(record.lottery_info.activity_id, record.lottery_info);
  }
}

declare module '../core/game.ts' {
  interface Game {
    LotteryManager: LotteryManager;
  }
}
service('LotteryManager', () => new LotteryManager());
