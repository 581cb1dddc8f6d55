import { beforeEach, describe, expect, test } from 'vitest';
import { lent } from '../../server/features/privileges.ts';
import { place } from '../../server/host/place.ts';
import { reasons } from '../../server/turn/refusal.ts';
import type { Role } from '../../server/turn/role.ts';
import { ENERGY, GEMS } from '../../src/rules/things.ts';
import { INVITATIONS, MEDALS, RICE_BOWL, SAND } from '../harness/things.ts';
import { DAY, MINUTE } from '../harness/time.ts';
import { type Client, Machine } from './client.ts';

/** Offers of "RechargeCfg". */
const [LOTUS, PHOENIX] = [123, 124];
const [BUILDER, COOK, TRAVELLER, ALL] = [138, 139, 141, 142];
const TOP_UP = 102;
/** The letter with the uncollected presents of a privilege card, in "MailCfg". */
const PRESENTS = 63004;

let machine: Machine;
let ann: Client;

beforeEach(async () => {
  machine = new Machine();
  await machine.login('ann');
  await machine.act((turn) => {
    place({ level: 10, gems: 0 })(turn);
    turn.role.items = {};
  });
  ann = await machine.enter('ann');
  machine.forget();
});

/** A payment has arrived. */
const buy = (offer: number) => machine.act(({ did }) => did('buy', offer));

const role = () => machine.servers.game.world.role('ann', 1) as Role;
const refusal = () => ann.refusal;

describe('privilege cards', () => {
  const taken = () => role().recharge.privilege_list.map(({ receive_reward }) => receive_reward);

  test('the privileges of two cards add up until one card ends', async () => {
    await buy(LOTUS);
    await machine.wait(DAY);
    await buy(PHOENIX);
    const kinds = ['places', 'refresh', 'helps', 'requests', 'sends', 'takes'] as const;
    const all = () => kinds.map((kind) => lent(role(), kind));
    expect(all()).toEqual([450, 5, 3, 3, 5, 5]);
    const told = ann.got('S2C_PrivilegeFunctionInfo')?.privilege_function_list ?? [];
    expect(told.map((one) => one.function_type).sort((a, b) => a - b)).toEqual([1, 2, 3, 6, 6, 7, 7, 9, 10, 11]);
    await buy(PHOENIX);
    await machine.wait(31 * DAY);
    expect(all()).toEqual([300, 5, 2, 2, 3, 3]);
    expect(role().recharge.privilege_list).toHaveLength(1);
    await machine.wait(30 * DAY);
    expect(all()).toEqual([0, 0, 0, 0, 0, 0]);
    expect(ann.got('S2C_PrivilegeFunctionInfo')?.privilege_function_list).toEqual([]);
  });

  test('every card gives its presents once a day', async () => {
    await buy(LOTUS);
    await buy(PHOENIX);
    expect(await ann.ask('C2S_ReceivePrivilegeReward')).toEqual([
      'S2C_ChangePackageInfo',
      'S2C_ReceivePrivilegeReward',
      'S2C_PushReward',
    ]);
    expect([role().currencies[GEMS], role().items[SAND], taken()]).toEqual([380, 5400, [true, true]]);
    await ann.ask('C2S_ReceivePrivilegeReward');
    expect(refusal()).toBe(reasons['already taken']);
    await machine.wait(DAY);
    expect(ann.got('S2C_RechargeRecord')?.privilege_list).toHaveLength(2);
    // They don't arrive by letter as well.
    expect([taken(), role().mails.filter(({ mail_cfg_id }) => mail_cfg_id === PRESENTS)]).toEqual([[false, false], []]);
  });

  test('a frame that a card lends is announced once, and taken back when the card ends', async () => {
    await buy(LOTUS);
    expect([ann.got('S2C_AddHeadFrame'), ann.got('S2C_AddChatBubble')]).toEqual([
      { frame_image_id: 404 },
      { chat_bubble_id: 504 },
    ]);
    await buy(PHOENIX);
    expect(ann.heard.filter(({ name }) => name === 'S2C_AddHeadFrame')).toHaveLength(1);
    await ann.ask('C2S_ChangeHeadFrame', { head_frame_id: 404 });
    expect(role().info.headFrameId).toBe(404);
    await machine.wait(30 * DAY);
    expect([role().info.headFrameId, ann.got('S2C_ChangeHeadFrame')]).toEqual([401, { head_frame_id: 401 }]);
  });

  test('a card that is bought now does not change how fast the stall has sold until now', async () => {
    const FASTER_SALE = 4;
    await machine.act(({ role, give }) => {
      give([{ kind: 2, id: RICE_BOWL, count: 50 }]);
      role.privileges = [{ function_type: FASTER_SALE, function_value: 50, expired_time: 1e10 }];
    });
    await ann.ask('C2S_PutGoods', { shop_type: 1, index: 1, item_info: { item_id: RICE_BOWL, item_count: 50 } });
    // One in 14 seconds instead of 28. The card that comes now brings no such privilege.
    await machine.wait(140_000);
    await buy(LOTUS);
    expect(ann.got('S2C_GetAllSaleShopInfo')?.shop_goods_list[0]?.item_info?.item_count).toBe(40);
    await machine.wait(140_000);
    await ann.ask('C2S_RemoveGoods', { shop_type: 1, index: 1 });
    expect(role().items[RICE_BOWL]).toBe(35);
  });
});

test('privileges allow more calls for help, and bring energy back sooner', async () => {
  const FASTER_ENERGY = 5;
  const ask = () => ann.ask('C2S_OrdersSeekHelp', { orders_type: 1, index: role().orders[0]?.index });
  await machine.act(({ role }) => void Object.assign(role.helps, { asked: 3 }));
  await ask();
  expect(refusal()).toBe(reasons['no more today']);
  await buy(LOTUS);
  expect(await ask()).toEqual(['S2C_OrdersSeekHelp']);

  await machine.act(({ role }) => {
    role.currencies[ENERGY] = 10;
    role.privileges = [{ function_type: FASTER_ENERGY, function_value: 300, expired_time: 1e10 }];
  });
  await machine.wait(10 * MINUTE);
  expect(role().currencies[ENERGY]).toBe(12);
});

describe('packs for three days', () => {
  const days = () => ann.got('S2C_GetContinuousTopUp')?.activities[0]?.items.map(({ buy, day }) => [buy, ...day]);
  const collect = (shortId: number, day: number) =>
    ann.ask('C2S_GetContinuousReward', { id: 1, oneShoot: 1, shortId, day });

  test('the first gift is due at once, the others at midnight; then the pack is on sale again', async () => {
    await ann.ask('C2S_GetContinuousTopUp');
    expect(days()).toEqual([1, 2, 3, 4].map(() => [0, 0, 0, 0]));
    await buy(COOK);
    expect(days()?.[2]).toEqual([1, 1, 0, 0]);
    expect(ann.got('S2C_PushReward')?.reward_info?.reward_item).toHaveLength(2);
    await machine.wait(DAY);
    expect(days()?.[2]).toEqual([1, 1, 1, 0]);
    expect(await collect(3, 2)).toEqual(['S2C_ChangePackageInfo', 'S2C_GetContinuousReward', 'S2C_PushReward']);
    expect(ann.got('S2C_GetContinuousReward')).toEqual({ id: 1, items: [{ id: 3, buy: 1, day: [1, 2, 0] }] });
    for (const day of [2, 3]) {
      await collect(3, day);
      expect(refusal()).toBe(reasons['not ready']);
    }
    await machine.wait(DAY);
    await ann.ask('C2S_GetContinuousReward', { id: 1, oneShoot: 0 });
    expect(ann.got('S2C_GetContinuousReward')?.items[0]?.day).toEqual([2, 2, 2]);
    await machine.wait(DAY);
    expect(days()?.[2]).toEqual([0, 0, 0, 0]);
  });

  test('one offer buys all packs', async () => {
    await buy(ALL);
    expect(days()).toEqual([[0, 0, 0, 0], ...[1, 2, 3].map(() => [1, 1, 0, 0])]);
    expect(role().items).toMatchObject({ 101007: 10, 107003: 60, 101014: 10 });
  });

  test('a player who pays twice for a pack loses nothing', async () => {
    await buy(BUILDER);
    await collect(2, 1);
    await buy(BUILDER);
    // Twice what comes at once, the gifts of all days, and the first day waits again.
    expect(role().items).toMatchObject({ 101007: 20, 101001: 30, 101002: 15, 101008: 15, 101003: 10 });
    expect(days()?.[1]).toEqual([1, 1, 0, 0]);
  });
});

test('payments open rewards, which can be taken until the month ends', async () => {
  const state = () => ann.got('S2C_Activity_Info')?.TotalCharge[0];
  const collect = (idx: number, actName = role().spending.aid) =>
    ann.ask('C2S_Activity_GetRewards', { actName, id: 1, idx });
  await buy(TOP_UP);
  await buy(TRAVELLER);
  expect(state()).toMatchObject({ id: 1, value: 3600, flag: [], et: new Date(2026, 3, 1).getTime() / 1000 });
  await collect(1);
  await collect(2);
  expect(ann.got('S2C_Activity_Detail')?.TotalCharge).toMatchObject({ id: 1, flag: [1, 2] });
  expect([role().items[MEDALS], role().items[INVITATIONS]]).toEqual([30, 3]);
  const refused = [];
  for (const [idx, name] of [[1], [3], [9], [3, 'another']] as const) {
    await collect(idx, name);
    refused.push(refusal());
  }
  const { 'already taken': taken, 'not ready': short, 'not there': unknown } = reasons;
  expect(refused).toEqual([taken, short, unknown, unknown]);
  await machine.wait(31 * DAY);
  expect(state()).toMatchObject({ value: 0, flag: [] });
});
