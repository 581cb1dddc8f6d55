import type { GoodsMessage } from '../../src/net/proto.gen.ts';
import { FRIENDS_SHOP } from '../../src/rules/friends.ts';
import { priceOf } from '../../src/rules/prices.ts';
import { isSoldOut, limitEnds } from '../../src/rules/shops.ts';
import { things } from '../../src/rules/things.ts';
import type { Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import { row } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { needRoom } from './items.ts';

declare module '../turn/role.ts' {
  interface Role {
    /** The player's purchases for hearts, each with the time until which it counts, in seconds. */
    heartPurchases: (GoodsMessage & { readonly until: number })[];
  }
}

const boughtBy = ({ role, now }: Turn) => role.heartPurchases.filter(({ until }) => until > now);

/** The shop for hearts. */
export const friendShop: Feature = {
  role: () => ({ heartPurchases: [] }),

  answers: {
    C2S_Friend_OpenShop: (turn) => turn.send('S2C_Friend_OpenShop', { goods_list: boughtBy(turn) }),

    C2S_FriendShopBuy(turn, { gid }) {
      const { role, now, pay, reward, send } = turn;
      const goods = row('GoodsCfg', gid);
      if (goods.sid !== FRIENDS_SHOP) refuse('not there');
      const bought = boughtBy(turn);
      const num = bought.find(({ goods_id }) => goods_id === gid)?.num ?? 0;
      if (isSoldOut(goods, num)) refuse('no more today');
      const given = things(goods.rewardType, goods.rewardId, goods.rewardNum);
      needRoom(role, given);
      pay(priceOf(goods));
      reward(given);
      const until = limitEnds(goods, now * 1000);
      const others = bought.filter(({ goods_id }) => goods_id !== gid);
      role.heartPurchases = until ? [...others, { goods_id: gid, num: num + 1, until: until / 1000 }] : others;
      send('S2C_FriendShopBuy', { goods_list: role.heartPurchases });
    },
  },
};
