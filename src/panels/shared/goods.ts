import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { text } from '../../core/words.ts';
import { ItemType } from '../../managers/items/ItemType.ts';
import { entriesOf } from '../../managers/items/prices.ts';

/** Something that a shop sells. */
export type Goods = Tables['GoodsCfg'];

const gifts: readonly number[] = [ItemType.Gift_Package_1, ItemType.Gift_Package_2, ItemType.Gift_Package_3];

/** What is bought; the first thing stands for all. */
export const faceOf = ({ rewardType: types, rewardId: ids, rewardNum: counts }: Goods): RewardEntry | undefined =>
  game.ItemManager.getListByArray({ types, ids, counts })[0];

export const costOf = (goods: Goods): RewardEntry | undefined => entriesOf(goods)[0];

/** So many of a thing, as it is heard. */
export const amount = (thing?: RewardEntry): string => game.ItemManager.getListTTSByItemList(thing ? [thing] : []);

/** Whether there is more inside, which can be looked at. */
export function isGift(goods: Goods): boolean {
  const { table } = faceOf(goods) ?? {};
  return !!table && 'itemType' in table && gifts.includes(table.itemType ?? 0);
}

/** How often goods were bought and can be, in words; empty without a limit. The last one that is set counts. */
export function limitText({ dayLimit, weekLimit, monthLimit }: Goods, bought: number): string {
  if (monthLimit !== -1) return text(10256, bought, monthLimit);
  if (weekLimit !== -1) return text(10255, bought, weekLimit);
  return dayLimit === -1 ? '' : text(10254, bought, dayLimit);
}
