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

/** The price of a row, with the player's amount of each thing; without a row nothing. */
export const entriesOf = (row?: rules.Priced): readonly RewardEntry[] => (row ? getListByArray(priceOf(row)) : []);

export const entryOf = (thing: Thing): RewardEntry | undefined => getListByArray(listed([thing]))[0];

/** The price of a row for this player; the second career has prices of its own. */
export const careerPriceOf = (...asked: Parameters<typeof rules.careerPrice>): ThingLists =>
  listed(rules.careerPrice(...asked));

/** A row that gives things. Its counts have one of two names. */
type Rewarding = { readonly rewardType: readonly number[]; readonly rewardId: readonly number[] } & (
  | { readonly rewardCount: readonly number[] }
  | { readonly rewardNum: readonly number[] }
);

/** What a row gives; without a row nothing. */
export const rewardsOf = (row?: Rewarding): readonly RewardEntry[] =>
  row
    ? getListByArray({
        types: row.rewardType,
        ids: row.rewardId,
        counts: 'rewardCount' in row ? row.rewardCount : row.rewardNum,
      })
    : [];

/** What the columns of this name give: for "item" they are `itemRewardType`, `itemRewardId` and `itemRewardCount`. */
export const givenAs = <Name extends string>(
  name: Name,
  row?: Readonly<Record<`${Name}Reward${'Type' | 'Id' | 'Count'}`, readonly number[]>>,
): readonly RewardEntry[] =>
  rewardsOf(
    row && {
      rewardType: row[`${name}RewardType` as const],
      rewardId: row[`${name}RewardId` as const],
      rewardCount: row[`${name}RewardCount` as const],
    },
  );
