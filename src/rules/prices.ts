import { type Thing, things } from './things.ts';

/** A data row that has a price. */
export interface Priced {
  readonly costType: readonly number[];
  readonly costId: readonly number[];
  readonly costCount: readonly number[];
}

export const priceOf = ({ costType, costId, costCount }: Priced): Thing[] => things(costType, costId, costCount);

/** A price in one text: "kind,id,count;kind,id,count", or nothing. */
export const parsePrice = (text: string): Thing[] =>
  text
    ? text.split(';').map((thing) => {
        const [kind = 0, id = 0, count = 0] = thing.split(',').map(Number);
        return { kind, id, count };
      })
    : [];

/** What a row costs. The player's second career pays a price of its own. */
export const careerPrice = (row: Priced & { readonly otherCareerCostParam: string }, isSecond: boolean): Thing[] =>
  isSecond ? parsePrice(row.otherCareerCostParam) : priceOf(row);
