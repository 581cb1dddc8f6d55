import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { lotteryInfo } from '../../net/proto.gen.ts';
import { secondPrice, weightsLeft, winsLeft, wonOf } from '../../rules/limitedLottery.ts';
import { total } from '../../rules/total.ts';
import { ownedAmount, rowOf } from '../items/itemLists.ts';

/** A prize without a limit counts as this many draws, which is more than can be made at once. */
const PLENTY = 11;

/** A lottery whose best prizes are few, and the player's wins there. */
export const readLottery = ({ id, total, bn1, st, et, log, ten }: lotteryInfo) => ({
  id,
  totalCount: total,
  /** Draws that were paid the first way. */
  coinCount: bn1,
  /** In milliseconds, like the next; an end of -1 never comes. */
  startTime: st * 1000,
  endTime: et > 0 ? et * 1000 : et,
  /** The player's wins, prize by prize. */
  record: log,
  /** The player wants to draw several times at once. */
  selectTen: ten,
  table: game.JsonTool.findRow('LimitLottery', id),
});

export type LimitLotteryInfo = Readonly<ReturnType<typeof readLottery>>;

const prizesOf = ({ table }: Pick<LimitLotteryInfo, 'table'>): Tables['LimitLotteryPool'][] =>
  (table?.limitlotterypoolId ?? []).flatMap((id) => game.JsonTool.getExcelData('LimitLotteryPool', id) ?? []);

const leftOf = ({ record }: LimitLotteryInfo, prize: Tables['LimitLotteryPool']): number =>
  winsLeft(prize, wonOf(record, prize.id));

/** All prizes of a lottery, also those that the player can win no more. */
export const poolOf = (lottery: LimitLotteryInfo) =>
  prizesOf(lottery)
    .sort((a, b) => a.order - b.order)
    .map((table) => {
      const itemTable = rowOf(table.itemType, table.itemId);
      return {
        id: table.id,
        itemCount: table.itemCount,
        /** How often the player can still win it; -1: any number of times. */
        remainCount: leftOf(lottery, table),
        resTable: itemTable && game.ItemManager.getItemResByQuality(itemTable),
        itemTable,
        table,
      };
    });

export type LimitLotteryPoolInfo = Readonly<ReturnType<typeof poolOf>[number]>;

/** The chances of the prizes in the next draw, in percent, in the order of the table. */
export function chancesOf(table: Tables['LimitLottery'], record: LimitLotteryInfo['record'] = []): number[] {
  const weights = weightsLeft(table, prizesOf({ table }), record);
  const all = total(weights, (weight) => weight);
  return weights.map((weight) => (all ? (100 * weight) / all : 0));
}

export function drawsLeft(lottery: LimitLotteryInfo): number {
  return total(prizesOf(lottery), (prize) => {
    const left = leftOf(lottery, prize);
    return left < 0 ? PLENTY : left;
  });
}

/** Draws that the player makes at once: as many as can be paid, with an empty purse as many as a full one could. */
export function drawsAtOnce(lottery: LimitLotteryInfo): number {
  const { table } = lottery;
  const price = table && secondPrice(table);
  if (!price) return 1;
  const affordable = Math.floor(ownedAmount(price.kind, price.id) / price.count);
  return Math.max(1, Math.min(drawsLeft(lottery), affordable || table.button2maxCount, table.button2maxCount));
}

/** Whether the player can draw there at a time, in milliseconds. One without an end may not have begun yet. */
export const canDraw = (lottery: LimitLotteryInfo, now: number): boolean =>
  drawsLeft(lottery) > 0 && (lottery.endTime === -1 || (lottery.startTime < now && now < lottery.endTime));
