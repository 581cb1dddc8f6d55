import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { isOffered } from '../../rules/packs.ts';

export type Pack = Tables['RechargeGoodsCfg'];
export type TopUp = Tables['RechargeCfg'];

/** The type of offers for gems. */
const TOP_UP = 1;

/** The packs for players of this level. */
export const packs = (): Pack[] =>
  game.JsonTool.getExcelData('RechargeGoodsCfg')
    .filter((pack) => isOffered(pack, game.RoleManager.getLevel()))
    .sort((a, b) => a.order - b.order);

export const contentsOf = ({ rewardType: types, rewardId: ids, rewardNum: counts }: Pack): readonly RewardEntry[] =>
  game.ItemManager.getListByArray({ types, ids, counts });

/** The offer that sells a pack; undefined for a free one. */
export function saleOf({ id, rechargeId }: Pack): TopUp | undefined {
  const sale = game.JsonTool.findRow('RechargeCfg', rechargeId);
  if (rechargeId && !sale) console.error(`Pack ${id} has no price: there is no offer ${rechargeId}`);
  return sale;
}

export const topUps = (): readonly TopUp[] =>
  game.JsonTool.getExcelData('RechargeCfg').filter(({ rechargeType }) => rechargeType === TOP_UP);

export const isFirst = ({ rechargeId }: TopUp): boolean =>
  !game.RechargeManager.getRechargeIdList().includes(rechargeId);

export function bonusOf(offer: TopUp): number {
  const first = isFirst(offer) && offer.firstRewardId.length ? (offer.firstRewardCount[0] ?? 0) : 0;
  return first + (offer.extraRewardId.length ? (offer.extraRewardCount[0] ?? 0) : 0);
}
