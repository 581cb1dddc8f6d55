import { expect, test } from 'vitest';
import { hotSaleAt } from '../../server/features/stall.ts';
import { place } from '../../server/host/place.ts';
import type { Role } from '../../server/turn/role.ts';
import type { S2C_GetAllSaleShopInfo } from '../../src/net/proto.gen.ts';
import { COINS } from '../../src/rules/things.ts';
import { PANCAKES, RICE_BOWL } from '../harness/things.ts';
import { MINUTE } from '../harness/time.ts';
import { Machine } from './client.ts';

async function enter(items: Record<number, number>) {
  const machine = new Machine();
  await machine.login('ann');
  machine.servers.game.act('ann', (turn) => {
    place({ level: 10, coins: 0, items })(turn);
    turn.role.stall.tipsSince = turn.now;
  });
  const ann = await machine.enter('ann');
  const role = () => machine.servers.game.world.roles[0] as Role;
  const put = (item_id: number, item_count: number, index = 1, shop_type = 1) =>
    ann.ask('C2S_PutGoods', { shop_type, index, item_info: { item_id, item_count } });
  return { machine, ann, role, put, first: ann.got('S2C_GetAllSaleShopInfo') };
}

const stacks = (info?: S2C_GetAllSaleShopInfo) =>
  info?.shop_goods_list.map(({ index, item_info }) => [index, item_info?.item_id, item_info?.item_count]);

test('the stall sells while the player is away, gives back what is left, and keeps the money until it is collected', async () => {
  const { machine, ann, role, put, first } = await enter({ [RICE_BOWL]: 20, [PANCAKES]: 6 });
  expect(first).toMatchObject({ shop_goods_list: [], hot_update_time: expect.any(Number) });
  const names = await put(RICE_BOWL, 10);
  expect(names).toEqual(['S2C_ChangePackageInfo', 'S2C_GetAllSaleShopInfo', 'S2C_PutGoods']);
  machine.servers.game.act('ann', ({ role: { stall } }) => {
    for (const goods of stall.goods) goods.hot_cfg_id = 113;
  });
  await machine.time.advance(MINUTE);
  // Two are sold, and the 4 seconds spent on the third are kept.
  await put(PANCAKES, 5, 2);
  expect(stacks(ann.got('S2C_GetAllSaleShopInfo'))).toEqual([
    [1, RICE_BOWL, 8],
    [2, PANCAKES, 5],
  ]);
  expect([role().stall.coins, role().stall.goods[1]?.put_goods_time]).toEqual([
    28,
    (role().stall.goods[0]?.put_goods_time ?? 0) + 4,
  ]);
  await put(PANCAKES, 1, 1);
  expect(stacks(ann.got('S2C_GetAllSaleShopInfo'))).toHaveLength(2);
  await ann.ask('C2S_RemoveGoods', { shop_type: 1, index: 2 });
  expect(role().items).toMatchObject({ [RICE_BOWL]: 18, [PANCAKES]: 5 });

  // With the tip of the first minute.
  const collected = await ann.ask('C2S_ReceiveSaleReward');
  expect([collected.includes('S2C_GetAllSaleShopInfo'), collected.at(-1)]).toEqual([true, 'S2C_PushReward']);
  expect([role().currencies[COINS], role().stall.coins]).toEqual([38, 0]);
  await ann.ask('C2S_ReceiveSaleReward');
  expect(role().currencies[COINS]).toBe(38);
});

test.each([
  { name: 'more than there is', item: RICE_BOWL, count: 3 },
  { name: 'a negative number', item: RICE_BOWL, count: -1 },
  { name: 'a fifth place', item: RICE_BOWL, count: 1, index: 5 },
  { name: 'a dish among the treasures', item: RICE_BOWL, count: 1, kind: 2 },
])('$name is refused', async ({ item, count, index, kind }) => {
  const { role, put } = await enter({ [RICE_BOWL]: 2 });
  await put(item, count, index, kind);
  expect([role().stall.goods, role().items[RICE_BOWL]]).toEqual([[], 2]);
});

test('the goods that sell best change by the hour, and smaller bonuses are more common', () => {
  const hours = Array.from({ length: 2000 }, (_, hour) => hotSaleAt(1.7e9 + hour * 3600));
  const share = (...ids: number[]) => hours.filter((id) => ids.includes(id)).length / hours.length;
  expect(share(101, 105, 109)).toBeGreaterThan(2 * share(104, 108, 112));
  expect(new Set(hours).size).toBeGreaterThan(11);
});
