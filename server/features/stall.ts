import type { Tables } from '../../src/core/tables.gen.ts';
import type { PrivilegeFunctionInfo, S2C_GetAllSaleShopInfo, SaleShopGoodsInfo } from '../../src/net/proto.gen.ts';
import { drawByWeight } from '../../src/rules/drops.ts';
import { asReward } from '../../src/rules/rewards.ts';
import * as rules from '../../src/rules/stall.ts';
import { COINS, currency, GEMS, item } from '../../src/rules/things.ts';
import type { Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { HOUR } from '../turn/seconds.ts';
import { find, rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { lent } from './privileges.ts';

declare module '../turn/role.ts' {
  interface Role {
    stall: {
      goods: SaleShopGoodsInfo[];
      /** Coins for goods that were sold before the last count. */
      coins: number;
      gems: number;
      /** The time since which tips have been coming, in seconds. */
      tipsSince: number;
    };
  }
}

/** A number from 0 up to 1 that is the same for all players in an hour. */
function chanceOf(hour: number): number {
  let hash = Math.imul(hour / HOUR, 0x9e3779b1);
  hash = Math.imul(hash ^ (hash >>> 15), 0x85ebca6b);
  hash = Math.imul(hash ^ (hash >>> 13), 0xc2b2ae35);
  return ((hash ^ (hash >>> 16)) >>> 0) / 2 ** 32;
}

/** The hot sale in the hour of a time. */
export function hotSaleAt(seconds: number): number {
  const sales = rows('SaleShopHotCfg');
  const weights = sales.map(({ weight }) => weight);
  return drawByWeight(sales, weights, () => chanceOf(rules.hourOf(seconds)))?.id ?? rules.NO_HOT_SALE;
}

export const rowFor = (kind: number, id: number) =>
  rows('SaleShopCfg').find(({ shopType, itemId }) => shopType === kind && itemId === id);

/** Seconds until one piece is sold. */
export const timeOfOne = (offer: Tables['SaleShopCfg'], privileges: readonly PrivilegeFunctionInfo[]): number =>
  rules.sellingTime(offer, lent({ privileges }, 'sale') / 100);

/** Pays for all pieces that are sold by now. The next one keeps its progress. */
function settle({ role, now, did }: Turn, privileges: readonly PrivilegeFunctionInfo[] = role.privileges): void {
  const { stall } = role;
  for (const goods of stall.goods) {
    const { item_id = 0, item_count = 0 } = goods.item_info ?? {};
    const offer = rowFor(goods.shop_type, item_id);
    if (!offer || !goods.item_info) continue;
    const unit = timeOfOne(offer, privileges);
    const sold = rules.soldAfter(item_count, unit, (now - goods.put_goods_time) * 1000);
    if (!sold) continue;
    const bonus = rules.bonusOf(find('SaleShopHotCfg', goods.hot_cfg_id), find('ItemCfg', item_id)?.itemType);
    const paid = rules.takings(offer, sold, bonus);
    if (offer.rewardId === GEMS) stall.gems += paid;
    if (offer.rewardId === COINS) stall.coins += paid;
    goods.item_info.item_count -= sold;
    goods.put_goods_time += sold * unit;
    did('sell', item_id, sold);
  }
  stall.goods = stall.goods.filter(({ item_info }) => item_info?.item_count);
}

/** Clears a place, and returns the goods that aren't sold. */
function clear({ role, give }: Turn, kind: number, place: number): void {
  const { stall } = role;
  const goods = stall.goods.find(({ shop_type, index }) => shop_type === kind && index === place);
  if (!goods?.item_info) return;
  stall.goods = stall.goods.filter((one) => one !== goods);
  give(item(goods.item_info.item_id, goods.item_info.item_count));
}

const stallOf = ({ stall }: Role, now: number): S2C_GetAllSaleShopInfo => ({
  shop_goods_list: stall.goods,
  reward_info: asReward([...currency(COINS, stall.coins), ...currency(GEMS, stall.gems)]),
  current_hot_cfg_id: hotSaleAt(now),
  next_hot_cfg_id: hotSaleAt(now + HOUR),
  hot_update_time: rules.hourOf(now),
  gratuity_start_time: stall.tipsSince,
});

const tell = ({ role, now, send }: Turn): void => send('S2C_GetAllSaleShopInfo', stallOf(role, now));

/** Sells the player's goods, piece by piece, also during an absence. */
export const stall: Feature = {
  role: (now) => ({ stall: { goods: [], coins: 0, gems: 0, tipsSince: now } }),
  tells: { S2C_GetAllSaleShopInfo: ({ role, now }) => stallOf(role, now) },

  hears: {
    /** Goods until now were sold at the old speed. */
    lend(turn, before) {
      if (!turn.role.stall.goods.length) return;
      settle(turn, before);
      tell(turn);
    },
  },

  answers: {
    C2S_GetSaleShopInfo: tell,

    C2S_PutGoods(turn, { shop_type, index, item_info }) {
      const { item_id, item_count } = item_info ?? refuse('not there');
      const isPlace = index >= 1 && index <= (rules.stallPlaces[shop_type] ?? 0);
      const offer = rowFor(shop_type, item_id);
      if (!isPlace || !offer || item_count < 1 || item_count > rules.FULL_STACK) return refuse('not there');
      turn.need(offer);
      settle(turn);
      clear(turn, shop_type, index);
      turn.pay(item(item_id, item_count));
      turn.role.stall.goods.push({
        shop_type,
        index,
        item_info: { item_id, item_count },
        put_goods_time: turn.now,
        hot_cfg_id: hotSaleAt(turn.now),
      });
      tell(turn);
      turn.send('S2C_PutGoods');
    },

    C2S_RemoveGoods(turn, { shop_type, index }) {
      settle(turn);
      clear(turn, shop_type, index);
      tell(turn);
      turn.send('S2C_RemoveGoods');
    },

    C2S_ReceiveSaleReward(turn) {
      const { role, now, reward } = turn;
      settle(turn);
      const { stall, info } = role;
      const coins =
        stall.coins + rules.tips(find('SaleShopGratuityCfg', info.server_id), stall.tipsSince * 1000, now * 1000);
      const { gems } = stall;
      if (!coins && !gems) refuse('not ready');
      Object.assign(stall, { coins: 0, gems: 0, tipsSince: now });
      tell(turn);
      reward([...(coins ? currency(COINS, coins) : []), ...(gems ? currency(GEMS, gems) : [])]);
    },
  },
};
