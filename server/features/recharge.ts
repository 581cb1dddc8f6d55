import type { Tables } from '../../src/core/tables.gen.ts';
import type { S2C_DirectPurchase_Record, S2C_RechargeRecord } from '../../src/net/proto.gen.ts';
import { FIRST_GIFT, GIFT_CARD, isOffered, isSoldOut, periodEnds } from '../../src/rules/packs.ts';
import { priceOf } from '../../src/rules/prices.ts';
import { CURRENCY, type Thing, things } from '../../src/rules/things.ts';
import type { Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import { needDeveloper, refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { find, row, rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { addCard } from './cards.ts';
import { tellSurely } from './winnings.ts';

type Offer = Tables['RechargeCfg'];
type Pack = Tables['RechargeGoodsCfg'];

declare module '../turn/role.ts' {
  interface Role {
    recharge: S2C_RechargeRecord;
    /** The purchases of packs, each with the time until which it counts, in seconds. */
    packCounts: Record<number, { num: number; until: number }>;
    /** Orders with the time at which their payment arrives, in seconds. */
    payments: { offer: number; time: number }[];
  }
}

/** The type of the offers that bring gems. */
const TOP_UP = 1;

/** Seconds until a payment arrives. */
const PAYING = 2;

const bonus = (ids: readonly number[], counts: readonly number[]): Thing[] =>
  ids.map((id, i) => ({ kind: CURRENCY, id, count: counts[i] ?? 0 }));

// ---- packs ----

const packOf = (offer: number): Pack | undefined =>
  rows('RechargeGoodsCfg').find(({ rechargeId }) => rechargeId === offer);

const countsOf = ({ packCounts }: Role): S2C_DirectPurchase_Record => ({
  goods_list: Object.entries(packCounts).map(([id, { num }]) => ({ goods_id: Number(id), num })),
});

const timesBought = ({ packCounts }: Role, { id }: Pack): number => packCounts[id]?.num ?? 0;

function checkPack({ role }: Turn, pack: Pack): void {
  if (!isOffered(pack, role.info.level)) refuse('not there', `no pack ${pack.id} at this level`);
  if (isSoldOut(pack, timesBought(role, pack))) refuse('no more today');
}

function givePack({ role, now, reward }: Turn, pack: Pack): void {
  const until = periodEnds(pack, now * 1000);
  if (until) role.packCounts[pack.id] = { num: timesBought(role, pack) + 1, until: until / 1000 };
  reward(things(pack.rewardType, pack.rewardId, pack.rewardNum));
}

// ---- payments ----

/** Refuses an order for something that can't be sold now, so that nobody pays in vain. */
function check(turn: Turn, offer: number): void {
  const { id } = row('RechargeCfg', offer);
  const pack = packOf(id);
  if (pack) checkPack(turn, pack);
  if (id === FIRST_GIFT && turn.role.info.firstBuyGift) refuse('already taken');
}

/** Gives the contents of an offer. */
function giveOffer(turn: Turn, offer: Offer, isFirst: boolean): void {
  turn.reward([
    ...things(offer.rewardType, offer.rewardId, offer.rewardCount),
    ...(isFirst ? bonus(offer.firstRewardId, offer.firstRewardCount) : []),
    ...bonus(offer.extraRewardId, offer.extraRewardCount),
  ]);
}

/** Adds the card of the gift. A player who has it already gets its price. Returns the new card. */
function giveCard({ role, reward }: Turn): number {
  if (!role.cards.some(({ card_id }) => card_id === GIFT_CARD)) return addCard(role, GIFT_CARD).card_id;
  reward(priceOf(row('Card', GIFT_CARD)));
  return 0;
}

/** Delivers an order whose payment has arrived. */
function deliver(turn: Turn, id: number): void {
  let card = 0;
  const things = turn.apart(() => {
    card = give(turn, id);
  });
  tellSurely(turn, things, { card, isPaid: true });
}

/** Gives an offer. Privilege cards and packs of several days belong to other features. Returns a new card. */
function give(turn: Turn, id: number): number {
  const { role, did, send } = turn;
  const offer = row('RechargeCfg', id);
  const pack = packOf(id);
  const bought = role.recharge.recharge_id_list;
  const isFirst = !bought.includes(id);
  if (isFirst) bought.push(id);
  if (pack) givePack(turn, pack);
  if (offer.rechargeType === TOP_UP || id === FIRST_GIFT) giveOffer(turn, offer, isFirst);
  const card = id === FIRST_GIFT ? giveCard(turn) : 0;
  did('buy', id);
  send('S2C_RechargeRecord', role.recharge);
  if (id === FIRST_GIFT) {
    role.info.firstBuyGift = true;
    send('S2C_Role_FirstBuyGift');
  }
  send('S2C_PushRecharge');
  return card;
}

/** Offers for money. This server plays the stores, which always pay, so nothing costs real money. */
export const recharge: Feature = {
  role: () => ({ recharge: whole('S2C_RechargeRecord'), packCounts: {}, payments: [] }),
  tells: { S2C_RechargeRecord: ({ role }) => role.recharge },
  updates: {
    S2C_DirectPurchase_Record: countsOf,
  },

  due: [
    {
      when: ({ payments }) => payments[0]?.time,
      happen(turn) {
        const { offer = 0 } = turn.role.payments.shift() ?? {};
        if (find('RechargeCfg', offer)) deliver(turn, offer);
      },
    },
  ],

  hears: {
    newDay({ role, now }) {
      const still = Object.entries(role.packCounts).filter(([, { until }]) => until > now);
      role.packCounts = Object.fromEntries(still);
    },
  },

  answers: {
    C2S_GmRecharge(turn, { recharge_id }) {
      needDeveloper();
      check(turn, recharge_id);
      deliver(turn, recharge_id);
    },

    /** A new order replaces the last open one. */
    C2S_BuildRechargeOrders(turn, { recharge_id }) {
      check(turn, recharge_id);
      const { role, now, send } = turn;
      const others = role.payments.filter(({ offer }) => offer !== recharge_id);
      const same_recharge = others.length < role.payments.length;
      role.payments = [...others, { offer: recharge_id, time: now + PAYING }];
      const orderNo = `${role.info.role_id}-${recharge_id}-${now}`;
      const param_info = JSON.stringify({ orderNo, clientSdkInfo: `play-${orderNo}` });
      send('S2C_BuildRechargeOrders', { state: 0, recharge_orders_info: { recharge_id, same_recharge, param_info } });
    },

    C2S_DirectPurchase_Open: ({ role, send }) => send('S2C_DirectPurchase_Record', countsOf(role)),

    C2S_DirectPurchase_FreeBuy(turn, { gid }) {
      const pack = row('RechargeGoodsCfg', gid);
      if (pack.rechargeId) refuse('not there', `pack ${gid} is not free`);
      checkPack(turn, pack);
      givePack(turn, pack);
    },
  },
};
