import { game } from '../../core/game.ts';
import { WAREHOUSE } from '../../rules/warehouse.ts';
import { boughtList, type UnseenList } from './unseen.ts';

/** The place of items: the backpack or the warehouse, then a tab, then an item. Tab and item may be left out. */
type Where = readonly (number | undefined)[];

function hasNew(list: UnseenList, [, tab, item]: Where): boolean {
  const { unseen } = game.RedPointManager;
  if (tab === undefined) return unseen.has(list, item);
  const types = game.JsonTool.findRow('TabType', tab)?.itemType ?? [];
  return unseen.ids(list).some((id) => types.includes(game.JsonTool.findRow('ItemCfg', id)?.itemType ?? 0));
}

export const checkBuyItemRedPoint = (where: Where = []): boolean => hasNew(boughtList(where[0]), where);

/** Items in the warehouse can't be used. */
export const checkUseItemRedPoint = (where: Where = []): boolean =>
  where[0] !== WAREHOUSE && hasNew('usableItems', where);
