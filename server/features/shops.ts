import type { Tables } from '../../src/core/tables.gen.ts';
import { random } from '../../src/engine/random.ts';
import type { GoodsMessage, S2C_OpenMysteriousShop, S2C_TongBaoShop_Open } from '../../src/net/proto.gen.ts';
import { FEATURE } from '../../src/rules/features.ts';
import { priceOf } from '../../src/rules/prices.ts';
import * as rules from '../../src/rules/shops.ts';
import { CURRENCY, currency, GEMS, item, things } from '../../src/rules/things.ts';
import type { Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import { mustBe, refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { row, rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { needRoom } from './items.ts';
import { lent } from './privileges.ts';

type Goods = Tables['GoodsCfg'];

declare module '../turn/role.ts' {
  interface Role {
    /** The purchases of limited goods, each with the time until which it counts, in seconds. */
    purchases: Record<number, { num: number; until: number }>;
    /** The pedlar's goods of today; empty before the player's first visit. */
    pedlar: S2C_OpenMysteriousShop;
    /** The player's shop tokens, and the gems that were spent since the last one. */
    tokens: { count: number; spent: number };
  }
}

/** The number of the pedlar's goods, and the chance of a bargain. */
const OFFERS = 8;
const BARGAINS = 1 / 4;

/** The part of all spent gems that comes back as shop tokens, in percent. */
const PERCENT = 10;

// ---- shops with goods of their own ----

const boughtOf =
  ({ purchases }: Role, now: number) =>
  (goods: number): number => {
    const known = purchases[goods];
    return known && known.until > now ? known.num : 0;
  };

/** The player's purchases in these shops. */
function countsIn({ role, now }: Turn, isHere: (shop: Tables['ShopCfg']) => boolean): GoodsMessage[] {
  const shops = rows('ShopCfg').filter(isHere);
  const bought = boughtOf(role, now);
  return rows('GoodsCfg')
    .filter(({ sid }) => shops.some(({ id }) => id === sid))
    .map(({ id }) => ({ goods_id: id, num: bought(id) }))
    .filter(({ num }) => num > 0);
}

const isOpen = (shop: Tables['ShopCfg'], now: number): boolean =>
  rules.openShops(rows('ShopCfg'), now * 1000).includes(shop);

/** Sells goods of an open shop of this type. */
function sell(turn: Turn, type: number, id: number): void {
  const { role, now } = turn;
  const goods = row('GoodsCfg', id);
  const shop = row('ShopCfg', goods.sid);
  const bought = boughtOf(role, now);
  if (shop.type !== type || !isOpen(shop, now)) refuse('not there');
  if (rules.isSoldOut(goods, bought(id))) refuse('no more today');
  if (!rules.goodsIn(rows('GoodsCfg'), shop.id, bought).includes(goods)) refuse('not there');
  hand(turn, goods);
  const until = rules.limitEnds(goods, now * 1000);
  if (until) role.purchases[id] = { num: bought(id) + 1, until: until / 1000 };
}

function hand(turn: Turn, goods: Goods): void {
  const given = things(goods.rewardType, goods.rewardId, goods.rewardNum);
  needRoom(turn.role, given);
  for (const thing of priceOf(goods))
    if (thing.kind === CURRENCY && thing.id === rules.SHOP_TOKEN) takeTokens(turn, thing.count);
    else turn.pay([thing]);
  turn.reward(given);
}

// ---- shop tokens ----

function takeTokens({ role: { tokens } }: Turn, count: number): void {
  if (tokens.count < count) refuse('not enough');
  tokens.count -= count;
}

const tokenShop = (turn: Turn): S2C_TongBaoShop_Open => ({
  goods_list: countsIn(turn, ({ type }) => type === rules.TOKENS),
  score: turn.role.tokens.count,
  percent: PERCENT,
});

// ---- the pedlar ----

const isBargain = ({ mystonsaletextId }: Goods): boolean => mystonsaletextId > 0;

const draw = <T>(from: T[]): T[] => from.splice(Math.floor(random() * from.length), 1);

/** New goods, all different. Bargains are rare, because the client asks before it replaces one. */
function newGoods({ pedlar }: Role): void {
  const shop = rows('ShopCfg').find(({ type }) => type === rules.PEDLAR);
  const all = rows('GoodsCfg').filter(({ sid }) => sid === shop?.id);
  const usual = all.filter((goods) => !isBargain(goods));
  const dealt = random() < BARGAINS ? draw(all.filter(isBargain)) : [];
  while (dealt.length < OFFERS && usual.length) dealt.push(...draw(usual));
  pedlar.goods_id_list = dealt.map(({ id }) => id).sort((a, b) => a - b);
  pedlar.buylog = [];
}

const refreshes: Readonly<Record<number, (turn: Turn) => void>> = {
  [rules.BY_TURN]({ role }) {
    if (role.pedlar.freeNum >= rules.freeRefreshes(lent(role, 'refresh'))) refuse('no more today');
    role.pedlar.freeNum++;
  },
  [rules.BY_TICKET]: ({ pay }) => pay(item(rules.REFRESH_TICKET, 1)),
  [rules.BY_GEMS]({ role, pay }) {
    if (role.pedlar.diamondNum >= rules.GEM_REFRESHES) refuse('no more today');
    pay(currency(GEMS, rules.REFRESH_GEMS));
    role.pedlar.diamondNum++;
  },
};

const nothing = (): S2C_OpenMysteriousShop => whole('S2C_OpenMysteriousShop');

/** All shops but the one for hearts. */
export const shops: Feature = {
  role: () => ({ purchases: {}, pedlar: nothing(), tokens: { count: 0, spent: 0 } }),

  currencies: {
    [rules.SHOP_TOKEN]({ role }, count) {
      role.tokens.count += count;
    },
  },

  hears: {
    newDay({ role }) {
      role.pedlar = nothing();
    },
    spend({ role: { tokens } }, { kind, id, count }) {
      if (kind !== CURRENCY || id !== GEMS) return;
      const spent = tokens.spent + count * PERCENT;
      tokens.count += Math.floor(spent / 100);
      tokens.spent = spent % 100;
    },
  },

  answers: {
    C2S_OpenMysteriousShop({ role, need, send }) {
      need(row('FunctionOpen', FEATURE.shops));
      if (!role.pedlar.goods_id_list.length) newGoods(role);
      send('S2C_OpenMysteriousShop', role.pedlar);
    },
    C2S_MysteriousShopRefresh(turn, { rtype }) {
      const refresh = refreshes[rtype] ?? refuse('not there');
      // Since midnight new goods wait, which the player hasn't seen yet.
      if (!turn.role.pedlar.goods_id_list.length) refuse('not there');
      refresh(turn);
      newGoods(turn.role);
      turn.send('S2C_MysteriousShopRefresh', turn.role.pedlar);
    },
    C2S_MysteriousShopBuy(turn, { idx, gid }) {
      const { goods_id_list, buylog } = turn.role.pedlar;
      const id = goods_id_list[idx - 1] ?? refuse('not there');
      mustBe(id, gid);
      if (buylog.includes(idx)) refuse('already taken');
      hand(turn, row('GoodsCfg', id));
      buylog.push(idx);
      turn.send('S2C_MysteriousShopBuy', turn.role.pedlar);
    },

    C2S_OpenCommonShop(turn) {
      turn.send('S2C_OpenCommonShop', { goods_list: countsIn(turn, ({ type }) => type === rules.EXCHANGE) });
    },
    C2S_CommonShopBuy(turn, { gid }) {
      sell(turn, rules.EXCHANGE, gid);
      turn.send('S2C_CommonShopBuy', { gid });
    },

    C2S_OpenActiveShop(turn, { sid }) {
      const shop = row('ShopCfg', sid);
      if (shop.type !== rules.SEASONAL || !isOpen(shop, turn.now)) refuse('not there');
      turn.send('S2C_OpenActiveShop', { goods_list: countsIn(turn, ({ id }) => id === sid) });
    },
    C2S_ActiveShopBuy(turn, { gid }) {
      sell(turn, rules.SEASONAL, gid);
      turn.send('S2C_ActiveShopBuy', { gid });
    },

    C2S_TongBaoShop_Open: (turn) => turn.send('S2C_TongBaoShop_Open', tokenShop(turn)),
    C2S_TongBaoShop_Buy(turn, { gid }) {
      sell(turn, rules.TOKENS, gid);
      turn.send('S2C_TongBaoShop_Buy', tokenShop(turn));
    },
  },
};
