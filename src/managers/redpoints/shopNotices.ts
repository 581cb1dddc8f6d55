import { game } from '../../core/game.ts';
import { FEATURE } from '../../rules/features.ts';
import { checkFunctionOpen } from '../role/reach.ts';
import type { UnseenList } from './unseen.ts';

const isNewShop = (list: UnseenList, id?: number): boolean =>
  checkFunctionOpen(FEATURE.shops) && game.RedPointManager.unseen.has(list, id);

export const checkCommonShopRedPoint = (id?: number): boolean => isNewShop('firstOpenCommonShop', id);
/** A shop that has closed since isn't news. */
export const checkTimeLimitShopRedPoint = (id?: number): boolean =>
  game.ShopManager.getActiveShopList().some(
    (shop) => (id === undefined || shop.id === id) && isNewShop('firstOpenTimeLimitShop', shop.id),
  );
export const checkMysteriousShopRedPoint = (id?: number): boolean => isNewShop('firstOpenMysteriousShop', id);

export const checkRechargeRedPoint = (): boolean => game.RedPointManager.unseen.firstOpenRecharge;
