import { beforeEach, expect, test } from 'vitest';
import { reasons } from '../../server/turn/refusal.ts';
import { find } from '../../server/turn/tables.ts';
import type { BuildingInfoMessage, Requests } from '../../src/net/proto.gen.ts';
import { GEMS } from '../../src/rules/things.ts';
import { COOK_FOR_HIRE, KITCHEN, LANTERN_TOKEN, RICE_BOWL, SAND } from '../harness/things.ts';
import { DAY } from '../harness/time.ts';
import { type Client, Machine } from './client.ts';

let machine: Machine;
let ann: Client;

beforeEach(async () => {
  machine = new Machine();
  ann = await machine.ann({ gems: 150, items: { [SAND]: 500, [RICE_BOWL]: 150 } });
});

const refusal = () => ann.refusal;

test.each([
  ['not there', { item_id: 201001, item_count: 1 }],
  ['not there', { item_id: 101001, item_count: -5 }],
  // No fair is open.
  ['not there', { item_id: LANTERN_TOKEN, item_count: 1 }],
  ['not enough', { item_id: 101001, item_count: 76 }],
  ['full', { item_id: RICE_BOWL, item_count: 1 }],
] as const)('a purchase is refused: %s', async (reason, goods_info) => {
  expect(await ann.ask('C2S_BuyGoods', { goods_info })).toEqual(['S2C_ErrorResponse']);
  expect(refusal()).toBe(reasons[reason]);
});

test.each<[what: string, name: keyof Requests, request: object]>([
  ['upgrade of a building', 'C2S_BuildingUpLevel', { building_seq_id: 99 }],
  ['land', 'C2S_TerrainUnlock', { terrain_id: 1003 }],
  ['helper', 'C2S_CardHire', { card_id: COOK_FOR_HIRE }],
  ['new name', 'C2S_ChangeName', { name: 'Anna' }],
  ['outfit', 'C2S_BuyRoleSkinImage', { skin_image_id: 103 }],
  ['item from the workshop', 'C2S_CombinationRequest', { combination_tab_cfg_id: 1, combination_cfg_id: 102001 }],
])('a player without money or items gets no %s', async (_, name, request) => {
  await machine.act(({ role }) => {
    Object.assign(role, { items: {}, currencies: {} });
    Object.assign(role.buildings.find(({ building_id }) => building_id === KITCHEN) ?? {}, { building_seq_id: 99 });
    role.info.level = 30;
  });
  await ann.ask(name, request);
  expect(refusal()).toBe(reasons['not enough']);
});

test('energy can be bought three times a day', async () => {
  for (const buyEnergy of [1, 2, 3]) {
    await ann.ask('C2S_Role_BuyEnergy');
    expect(ann.got('S2C_Role_BuyEnergy')).toEqual({ buyEnergy });
  }
  const [gems] = ann.got('S2C_ChangePackageInfo')?.currency_list ?? [];
  expect(gems).toEqual({ currency_id: GEMS, currency_count: 30 });
  await ann.ask('C2S_Role_BuyEnergy');
  expect(refusal()).toBe(reasons['no more today']);
  await machine.time.advance(DAY);
  await ann.ask('C2S_Role_BuyEnergy');
  expect(ann.got('S2C_Role_BuyEnergy')).toEqual({ buyEnergy: 1 });
});

/** The warehouse is being built for ten minutes, of which this many seconds are left. */
function build(left: number): void {
  Object.assign(find('Building', 1003) ?? {}, { time: 600 });
  machine.servers.game.act('ann', ({ role, now }) => {
    const warehouse = role.buildings.find(({ building_id }) => building_id === 1003) as BuildingInfoMessage;
    Object.assign(warehouse, { building_seq_id: 7, state: 1, build_time: now - 600 + left, speed_up_time: 0 });
  });
}

test.each([
  ['items', { count: 100 }, { type: 2, id: SAND, count: 100 }, 100],
  ['more items than needed', { count: 400 }, { type: 2, id: SAND, count: 200 }, 200],
  ['gems', { count: 1, use_currency: true }, { type: 1, id: GEMS, count: 1 }, 180],
  ['a price that has gone down', { count: 5, use_currency: true }, { type: 1, id: GEMS, count: 2 }, 200],
])('a construction is sped up with %s', async (_, offer, cost_info, speed_up_time) => {
  build(200);
  await ann.ask('C2S_BuildingSpeedUp', { building_seq_id: 7, ...offer });
  expect(ann.got('S2C_BuildingSpeedUp')).toMatchObject({ building_info: { speed_up_time }, cost_info });
});

test.each<[keyof typeof reasons, number, keyof Requests, object]>([
  ['already done', 0, 'C2S_BuildingSpeedUp', { building_seq_id: 7, count: 1 }],
  ['not now', 200, 'C2S_BuildingSpeedUp', { building_seq_id: 7, count: 1, upgrade: true }],
  ['not there', 200, 'C2S_BuildingSpeedUp', { building_seq_id: 99, count: 1 }],
  ['not there', 200, 'C2S_LearnSpeedUp', { profession_id: 101, sub_attribute_id: 1, count: 1 }],
])('%s: with %i seconds left %s is refused', async (reason, left, name, request) => {
  build(left);
  expect(await ann.ask(name, request)).toEqual(['S2C_ErrorResponse']);
  expect(refusal()).toBe(reasons[reason]);
});
