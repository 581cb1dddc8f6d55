import { beforeEach, expect, test } from 'vitest';
import { place } from '../../server/host/place.ts';
import { reasons } from '../../server/turn/refusal.ts';
import { settings } from '../../server/turn/settings.ts';
import { row } from '../../server/turn/tables.ts';
import { GEMS } from '../../src/rules/things.ts';
import { INVITATIONS, SAND } from '../harness/things.ts';
import { DAY } from '../harness/time.ts';
import { type Client, Machine } from './client.ts';

const [SMALL, LARGE, GIFT] = [101, 103, 125];

/** Sells an hour of sand, ten times a day. */
const SAND_OFFER = 160;
const SAND_PACK = 101;
const FREE_PACK = 100;
/** Two a week. */
const WEEKLY_OFFER = 162;

Object.assign(row('RechargeCfg', SMALL), { rewardCount: [10], firstRewardCount: [10] });
Object.assign(row('RechargeCfg', LARGE), { rewardCount: [100], firstRewardCount: [100], extraRewardCount: [20] });

// Developers buy without a payment.
settings.areAllDevelopers = true;

let machine: Machine;
let ann: Client;

beforeEach(async () => {
  machine = new Machine();
  ann = await machine.ann({ level: 7, gems: 0, items: { [SAND]: 0, [INVITATIONS]: 0 } });
});

const buy = (recharge_id: number) => ann.ask('C2S_GmRecharge', { recharge_id });

const has = (id: number): number =>
  machine.servers.game.world.role('ann', 1)?.[id < 1000 ? 'currencies' : 'items'][id] ?? 0;

const counts = () => ann.got('S2C_DirectPurchase_Record')?.goods_list;

const refusal = () => ann.refusal;

test('the first purchase of an offer gives double gems, and every purchase its extra gems', async () => {
  const gems = [];
  for (const offer of [SMALL, SMALL, LARGE, LARGE]) {
    await buy(offer);
    gems.push(has(GEMS));
  }
  expect(gems).toEqual([20, 30, 30 + 220, 30 + 220 + 120]);
  expect(ann.got('S2C_RechargeRecord')?.recharge_id_list).toEqual([SMALL, LARGE]);
  expect(ann.names.at(-2)).toBe('S2C_PushRecharge');
  expect(ann.names.at(-1)).toBe('S2C_PushReward');
});

test('an order is paid after two seconds, and ordering again meanwhile does not pay twice', async () => {
  const order = () => ann.ask('C2S_BuildRechargeOrders', { recharge_id: SMALL, pay_type_sub: 1, pay_channel: 2 });
  const isRepeated = () => ann.got('S2C_BuildRechargeOrders')?.recharge_orders_info?.same_recharge;
  expect(await order()).toEqual(['S2C_BuildRechargeOrders']);
  const { orderNo, clientSdkInfo } = JSON.parse(
    ann.got('S2C_BuildRechargeOrders')?.recharge_orders_info?.param_info ?? '',
  );
  expect([orderNo.length > 0, clientSdkInfo.length > 0, isRepeated()]).toEqual([true, true, false]);
  await machine.time.advance(1000);
  await order();
  expect(isRepeated()).toBe(true);
  await machine.time.advance(1500);
  expect(has(GEMS)).toBe(0);
  await machine.time.advance(1000);
  expect(has(GEMS)).toBe(20);
  // The changes come first, then the confirmation of the payment, and the reward last.
  expect(ann.names.indexOf('S2C_RechargeRecord')).toBeGreaterThan(0);
  expect(ann.names.slice(-2)).toEqual(['S2C_PushRecharge', 'S2C_PushReward']);
  await machine.time.advance(10_000);
  expect(has(GEMS)).toBe(20);
});

test('purchases of a pack are counted per day or per week', async () => {
  await buy(SAND_OFFER);
  expect(has(SAND)).toBe(3600);
  expect(counts()).toEqual([{ goods_id: SAND_PACK, num: 1 }]);
  await ann.ask('C2S_DirectPurchase_FreeBuy', { gid: FREE_PACK });
  expect(counts()).toEqual([
    { goods_id: FREE_PACK, num: 1 },
    { goods_id: SAND_PACK, num: 1 },
  ]);
  await buy(WEEKLY_OFFER);
  await machine.time.advance(DAY);
  // The first day of the tests' clock is a Thursday.
  expect(counts()).toEqual([{ goods_id: 103, num: 1 }]);
  await machine.time.advance(7 * DAY);
  expect(counts()).toEqual([]);
});

test('the gift for the first purchase brings a staff card, or more invitations if the player has that card', async () => {
  await buy(GIFT);
  expect(ann.names.slice(-3)).toEqual(['S2C_Role_FirstBuyGift', 'S2C_PushRecharge', 'S2C_PushReward']);
  expect(ann.got('S2C_ChangePackageInfo')?.card_list).toMatchObject([{ card_id: 1012 }]);
  expect([has(GEMS), has(INVITATIONS)]).toEqual([60, 5]);
  await buy(GIFT);
  expect(refusal()).toBe(reasons['already taken']);

  await machine.login('bo');
  machine.servers.game.act('bo', place({ career: 101, name: 'Bo', avatar: 101, cards: { 1012: 1 } }));
  const bo = await machine.enter('bo');
  await bo.ask('C2S_GmRecharge', { recharge_id: GIFT });
  const won = bo.got('S2C_PushReward')?.reward_info?.reward_item.map(({ item_count }) => item_count);
  expect(won).toEqual([50]);
});

test.each([
  ['no more today', 'C2S_DirectPurchase_FreeBuy', { gid: FREE_PACK }],
  ['not there', 'C2S_DirectPurchase_FreeBuy', { gid: SAND_PACK }],
  ['not there', 'C2S_GmRecharge', { recharge_id: 999 }],
  // For higher levels.
  ['not there', 'C2S_BuildRechargeOrders', { recharge_id: 164 }],
] as const)('%s: %s with %o is refused', async (reason, name, request) => {
  await ann.ask('C2S_DirectPurchase_FreeBuy', { gid: FREE_PACK });
  await ann.ask(name, request);
  expect(refusal()).toBe(reasons[reason]);
});
