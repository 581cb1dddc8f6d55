import type { Tables } from '../../src/core/tables.gen.ts';
import { random } from '../../src/engine/random.ts';
import type { lotteryInfo } from '../../src/net/proto.gen.ts';
import { drawByWeight } from '../../src/rules/drops.ts';
import { FEATURE } from '../../src/rules/features.ts';
import { FIRST_PRICE, firstDrawsLeft, firstPrice, secondPrice, weightsLeft } from '../../src/rules/limitedLottery.ts';
import { SEASONAL } from '../../src/rules/shops.ts';
import type { Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { isOpen } from '../turn/standing.ts';
import { row, rows } from '../turn/tables.ts';
import { tellSurely } from './winnings.ts';

declare module '../turn/role.ts' {
  interface Role {
    /** The open lotteries with the player's wins. */
    limitLotteries: lotteryInfo[];
  }
}

/** One lottery is always open, and another one during each fair. */
const FESTIVAL_BASKET = 101;
const LANTERN_RIDDLES = 102;

export const begin = (id: number, st: number, et = -1): lotteryInfo =>
  whole<lotteryInfo>('lotteryInfo', { id, st, et });

/** The shops of the fairs, the earliest first. */
const fairs = (): Tables['ShopCfg'][] =>
  rows('ShopCfg')
    .filter(({ type, st }) => type === SEASONAL && st > 0)
    .sort((a, b) => a.st - b.st);

/** The lottery of the present fair, if there is one. It begins with all prizes. */
const lanternRiddles = (now: number): lotteryInfo[] =>
  fairs()
    .filter(({ st, et }) => st <= now && now < et)
    .map(({ st, et }) => begin(LANTERN_RIDDLES, st, et));

const openTo = (role: Role): lotteryInfo[] =>
  isOpen(role, row('FunctionOpen', FEATURE.lotteries)) ? role.limitLotteries : [];

const lotteryOf = (role: Role, id: number): lotteryInfo =>
  openTo(role).find((lottery) => lottery.id === id) ?? refuse('not there', `no lottery ${id}`);

/** Draws a prize by the chances that the player sees. */
export function draw({ id, log }: lotteryInfo): Tables['LimitLotteryPool'] {
  const table = row('LimitLottery', id);
  const prizes = table.limitlotterypoolId.map((prize) => row('LimitLotteryPool', prize));
  const prize =
    drawByWeight(prizes, weightsLeft(table, prizes, log), random) ?? refuse('not there', 'no prize is left');
  const won = log.find((one) => one.id === prize.id);
  if (won) won.num++;
  else log.push({ id: prize.id, num: 1 });
  return prize;
}

/** Lotteries whose best prizes are few. */
export const limitLottery: Feature = {
  role: (now) => ({ limitLotteries: [begin(FESTIVAL_BASKET, now), ...lanternRiddles(now)] }),
  updates: { S2C_pushLimitLotteryInfo: (role) => ({ lotteryList: openTo(role) }) },

  due: [
    {
      when({ limitLotteries }) {
        const latest = Math.max(...limitLotteries.map(({ st }) => st));
        return fairs().find(({ st }) => st > latest)?.st;
      },
      happen({ role, now }) {
        const others = role.limitLotteries.filter(({ id }) => id !== LANTERN_RIDDLES);
        role.limitLotteries = [...others, ...lanternRiddles(now)];
      },
    },
  ],

  answers: {
    C2S_LimitLottery_Lottery(turn, { ltype, lotteryId, num }) {
      const { role, now, pay, give, send } = turn;
      const lottery = lotteryOf(role, lotteryId);
      const table = row('LimitLottery', lotteryId);
      const isFirst = ltype === FIRST_PRICE;
      const most = isFirst ? Math.min(firstDrawsLeft(table, lottery.bn1), 1) : table.button2maxCount;
      const price = isFirst ? firstPrice(table, lottery.bn1) : secondPrice(table);
      if (lottery.et !== -1 && lottery.et <= now) refuse('not there', `lottery ${lotteryId} is over`);
      if (!price || num < 1 || num > most) return refuse('not now');
      pay([{ ...price, count: price.count * num }]);
      const prizes = Array.from({ length: num }, () => draw(lottery));
      lottery.total += num;
      if (isFirst) lottery.bn1 += num;
      // A reward would be shown before the cards have turned.
      const things = prizes.map(({ itemType: kind, itemId: id, itemCount: count }) => ({ kind, id, count }));
      give(things);
      send('S2C_LimitLottery_Lottery', { lotteryLog: prizes.map(({ id }) => id), note: tellSurely(turn, things) });
    },

    C2S_LimitLottery_selectTen({ role }, { lotteryId, value }) {
      lotteryOf(role, lotteryId).ten = value;
    },
  },
};
