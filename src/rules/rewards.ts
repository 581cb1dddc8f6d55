import { CURRENCY, ITEM, SKILL, type Thing } from './things.ts';

/** Things as messages list them. */
export interface RewardLists {
  reward_currency: { currency_id: number; currency_count: number }[];
  reward_item: { item_id: number; item_count: number }[];
  reward_sub_attributes: { sub_attributes_id: number; sub_attributes_count: number }[];
}

export function asReward(things: readonly Thing[]): RewardLists {
  const given = (kind: number) => things.filter((thing) => thing.kind === kind);
  return {
    reward_currency: given(CURRENCY).map(({ id, count }) => ({ currency_id: id, currency_count: count })),
    reward_item: given(ITEM).map(({ id, count }) => ({ item_id: id, item_count: count })),
    reward_sub_attributes: given(SKILL).map(({ id, count }) => ({
      sub_attributes_id: id,
      sub_attributes_count: count,
    })),
  };
}

export const thingsOf = (reward: RewardLists | null | undefined): Thing[] =>
  reward
    ? [
        ...reward.reward_currency.map((one) => ({ kind: CURRENCY, id: one.currency_id, count: one.currency_count })),
        ...reward.reward_item.map((one) => ({ kind: ITEM, id: one.item_id, count: one.item_count })),
        ...reward.reward_sub_attributes.map((one) => ({
          kind: SKILL,
          id: one.sub_attributes_id,
          count: one.sub_attributes_count,
        })),
      ]
    : [];
