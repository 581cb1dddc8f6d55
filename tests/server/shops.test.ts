import { expect, test } from 'vitest';
import { place } from '../../server/host/place.ts';
import type { Role } from '../../server/turn/role.ts';
import { useRandom } from '../../src/engine/index.ts';
import { TICKET } from '../harness/things.ts';
import { DAY } from '../harness/time.ts';
import { type Client, Machine } from './client.ts';

async function enter(more: object = {}): Promise<{ machine: Machine; ann: Client; role: () => Role }> {
  const machine = new Machine();
  await machine.login('ann');
  machine.servers.game.act('ann', place({ level: 10, coins: 10_000, gems: 200, items: {}, ...more }));
  const role = () => machine.servers.game.world.roles[0] as Role;
  return { machine, ann: await machine.enter('ann'), role };
}

test('the pedlar offers eight different goods, sells each once, and renews them free, for a ticket or for gems', async () => {
  const { machine, ann, role } = await enter({ items: { [TICKET]: 1 } });
  await ann.ask('C2S_OpenMysteriousShop');
  const first = ann.got('S2C_OpenMysteriousShop')?.goods_id_list ?? [];
  expect([first.length, new Set(first).size]).toEqual([8, 8]);

  await ann.ask('C2S_MysteriousShopBuy', { idx: 1 });
  expect(ann.got('S2C_MysteriousShopBuy')?.buylog).toEqual([1]);
  expect(ann.names.at(-1)).toBe('S2C_PushReward');
  const after = structuredClone(role().items);
  for (const idx of [1, 0, 9]) await ann.ask('C2S_MysteriousShopBuy', { idx });
  expect(role().items).toEqual(after);

  const gems = role().currencies[104] ?? 0;
  for (const rtype of [1, 1, 2, 2, 3, 3, 3, 3, 4]) await ann.ask('C2S_MysteriousShopRefresh', { rtype });
  const { freeNum, diamondNum, buylog } = role().pedlar;
  expect([freeNum, diamondNum, buylog, role().items[TICKET], gems - (role().currencies[104] ?? 0)]).toEqual([
    ...[1, 3, [], 0, 30],
  ]);

  await machine.time.advance(DAY);
  const late = await machine.enter('ann');
  await late.ask('C2S_OpenMysteriousShop');
  expect(late.got('S2C_OpenMysteriousShop')).toMatchObject({ freeNum: 0, diamondNum: 0, buylog: [] });
});

test('the pedlar offers a bargain one time in four', async () => {
  const { machine, ann, role } = await enter();
  const bargains = [102024, 102025, 102026];
  for (const [chance, count] of [
    [0.2, 1],
    [0.3, 0],
  ] as const) {
    useRandom(() => chance);
    machine.servers.game.act('ann', ({ role }) => {
      role.pedlar.goods_id_list = [];
    });
    await ann.ask('C2S_OpenMysteriousShop');
    expect(role().pedlar.goods_id_list.filter((id) => bargains.includes(id))).toHaveLength(count);
  }
  useRandom();
});

test('limits start again each day, and the substitute for goods is sold only when those are sold out', async () => {
  const { machine, ann, role } = await enter();
  const TIMBER = 103001;
  const buy = async (gid: number) => {
    await ann.ask('C2S_ActiveShopBuy', { gid });
    return ann.got('S2C_ActiveShopBuy')?.gid;
  };
  expect(await buy(TIMBER + 1)).toBeUndefined();
  for (const answer of [TIMBER, TIMBER, TIMBER, undefined]) expect(await buy(TIMBER)).toBe(answer);
  expect(await buy(TIMBER + 1)).toBe(TIMBER + 1);
  expect(role().currencies[102]).toBe(10_000 - 3 * 600 - 900);
  await ann.ask('C2S_OpenActiveShop', { sid: 103 });
  expect(ann.got('S2C_OpenActiveShop')?.goods_list).toEqual([
    { goods_id: TIMBER, num: 3 },
    { goods_id: TIMBER + 1, num: 1 },
  ]);
  await machine.time.advance(DAY);
  const late = await machine.enter('ann');
  await late.ask('C2S_OpenActiveShop', { sid: 103 });
  expect(late.got('S2C_OpenActiveShop')?.goods_list).toEqual([]);
});

test('a tenth of the gems spent comes back as tokens, which only the token shop takes', async () => {
  const { machine, ann, role } = await enter({ gems: 100 });
  machine.servers.game.act('ann', ({ role, pay }) => {
    role.tokens = { count: 0, spent: 0 };
    for (const count of [15, 15, 6]) pay([{ kind: 1, id: 104, count }]);
  });
  await ann.ask('C2S_TongBaoShop_Open');
  expect(ann.got('S2C_TongBaoShop_Open')).toEqual({ goods_list: [], score: 3, percent: 10 });
  await ann.ask('C2S_TongBaoShop_Buy', { gid: 105002 });
  expect(ann.got('S2C_TongBaoShop_Buy')).toMatchObject({ goods_list: [{ goods_id: 105002, num: 1 }], score: 0 });
  await ann.ask('C2S_TongBaoShop_Buy', { gid: 105001 });
  // The token shop doesn't sell the goods of other shops.
  await ann.ask('C2S_CommonShopBuy', { gid: 103001 });
  expect([role().tokens.count, Object.keys(role().purchases)]).toEqual([0, ['105002']]);
});
