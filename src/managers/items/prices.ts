import type { RewardEntry } from '../../core/needs.ts';
import * as rules from '../../rules/prices.ts';
import type { Thing } from '../../rules/things.ts';
import { getListByArray, type ThingLists } from './itemLists.ts';

export type { Priced } from '../../rules/prices.ts';

export const listed = (price: readonly Thing[]): ThingLists => ({
  types: price.map(({ kind }) => kind),
  ids: price.map(({ id }) => id),
  counts: price.map(({ count }) => count),
});

export const priceOf = (row: rules.Priced): ThingLists => listed(rules.priceOf(row));

/** The price of a row, with the player's amount of each thing. */
export const entriesOf = (row: rules.Priced): readonly RewardEntry[] => getListByArray(priceOf(row));

/** The price of a row for this player; the second career has prices of its own. */
export const careerPriceOf = (...asked: Parameters<typeof rules.careerPrice>): ThingLists =>
  listed(rules.careerPrice(...asked));
