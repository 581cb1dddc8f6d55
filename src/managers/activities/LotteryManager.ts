import { game, service } from '../../core/game.ts';
import { stage } from '../../engine/index.ts';
import type { Heard } from '../../net/heard.ts';
import { type ActivityLotteryInfo, type lotteryInfo, S2CMsgDefine } from '../../net/proto.gen.ts';

/** Keeps the lotteries and how often the player has drawn. */
export class LotteryManager {
  limited: lotteryInfo[] = [];
  readonly activities = new Map<number, ActivityLotteryInfo>();

  constructor() {
    stage.on('RoleManager_OtherRole', this.clearAll, this);
  }

  /** The limited lotteries in which the player can draw now, the oldest first. */
  getAvailableLimitLotteryList(): lotteryInfo[] {
    const now = game.ServerTimeManager.serverTime / 1000;
    return this.limited
      .filter(({ st, et }) => et === -1 || (st < now && now < et))
      .filter(hasPrizes)
      .sort((a, b) => a.st - b.st || a.id - b.id);
  }

  updateLimitLotteryInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_pushLimitLotteryInfo) this.limited = record.lotteryList;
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
    this.limited = [];
    this.activities.clear();
  }
}

/** Whether the player can still win something; some prizes can be won any number of times. */
function hasPrizes({ id, log }: lotteryInfo): boolean {
  const prizes = game.JsonTool.getExcelData('LimitLottery', id)?.limitlotterypoolId ?? [];
  return prizes.some((prize) => {
    const most = game.JsonTool.getExcelData('LimitLotteryPool', prize)?.lotteryCount ?? 0;
    return most < 0 || most > (log.find((won) => won.id === prize)?.num ?? 0);
  });
}

declare module '../../core/game.ts' {
  interface Game {
    LotteryManager: LotteryManager;
  }
}
service('LotteryManager', () => new LotteryManager());
