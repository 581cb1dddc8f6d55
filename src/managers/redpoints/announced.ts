import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { ITEM } from '../../rules/things.ts';
import { BACKPACK, WAREHOUSE } from '../../rules/warehouse.ts';
import { isStored } from '../items/itemLists.ts';
import type { NoticeName } from './notices.ts';
import { boughtList, type UnseenList } from './unseen.ts';

/** A shop is announced a day and a half before it closes, in milliseconds. */
const LAST_CALL = 36 * 3_600_000;

const itself = (id: number): number[] => [id];

const idsOf = (rows: readonly { readonly id: number }[]): number[] => rows.map(({ id }) => id);

const closesSoon = ({ et }: Tables['ShopCfg']): boolean => et * 1000 - game.ServerTimeManager.serverTime <= LAST_CALL;

/** Notices that are announced once and stay until the player has looked: the list that keeps them, and their ids. */
export const announced: Readonly<
  Partial<Record<NoticeName, readonly [list: UnseenList, news: (about: never) => number[]]>>
> = {
  skin: ['roleImageList', itself],
  head: ['roleHeadList', itself],
  frame: ['roleHeadFrameList', itself],
  bubble: ['chatBubbleList', itself],
  newBuilding: ['unlockedBuildings', (id: number) => (game.JsonTool.findRow('Building', id)?.unlock ? [id] : [])],
  orderHelp: ['helpedOrders', itself],
  shop: ['firstOpenCommonShop', () => idsOf(game.ShopManager.getCommonShopList())],
  closingShop: ['firstOpenTimeLimitShop', () => idsOf(game.ShopManager.getActiveShopList().filter(closesSoon))],
  pedlar: ['firstOpenMysteriousShop', () => idsOf(game.ShopManager.getMysteriousShopList())],
  applicant: ['applicants', itself],
  usable: [
    'usableItems',
    (items: readonly { readonly id: number }[]) =>
      idsOf(items).filter((id) => game.JsonTool.findRow('ItemCfg', id)?.canUse),
  ],
};

export function boughtItems(goods: number): { readonly id: number; readonly list: UnseenList }[] {
  const { rewardType = [], rewardId = [] } = game.JsonTool.findRow('GoodsCfg', goods) ?? {};
  return rewardId.flatMap((id, i) => {
    const item = rewardType[i] === ITEM && game.JsonTool.findRow('ItemCfg', id);
    return item ? { id, list: boughtList(isStored(item.itemType) ? WAREHOUSE : BACKPACK) } : [];
  });
}
