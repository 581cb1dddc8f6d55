import { type Thing, things } from './things.ts';

export interface Priced {
  readonly costType: readonly number[];
  readonly costId: readonly number[];
  readonly costCount: readonly number[];
}

export const priceOf = ({ costType, costId, costCount }: Priced): Thing[] => things(costType, costId, costCount);

/** A price in one text: "kind,id,count;kind,id,count", or nothing. */
const parsePrice = (text: string): Thing[] =>
  text
    ? text.split(';').map((thing) => {
        const [kind = 0, id = 0, count = 0] = thing.split(',').map(Number);
        return { kind, id, count };
      })
    : [];

/** The price of a row. The player's second career has prices of its own. */
export const careerPrice = (row: Priced & { readonly otherCareerCostParam: string }, isSecond: boolean): Thing[] =>
  isSecond ? parsePrice(row.otherCareerCostParam) : priceOf(row);
