import { beforeEach, expect, test } from 'vitest';
import { type Place, place } from '../../server/host/place.ts';
import { reasons } from '../../server/turn/refusal.ts';
import { useRandom } from '../../src/engine/index.ts';
import type { BuildingInfoMessage } from '../../src/net/proto.gen.ts';
import {
  CHESTNUT,
  COOK_FOR_HIRE,
  EGGS,
  GARDEN,
  GREENS,
  KITCHEN,
  PANCAKES,
  PLUM,
  RICE,
  RICE_BOWL,
  SAND,
} from '../harness/things.ts';
import { type Client, Machine } from './client.ts';

const busy = { error_code: 211 };

let machine: Machine;
let pat: Client;

/** Pat has a kitchen and a garden, with one of her staff at work in each. */
async function start(more: Place = {}, staff: readonly number[] = [CHESTNUT, PLUM]): Promise<void> {
  machine = new Machine();
  const whole = { avatar: 102, name: 'Pat', career: 101, level: 5, coins: 5000, gems: 100 };
  const town = { buildings: { [KITCHEN]: 1, [GARDEN]: 1 }, cards: { [CHESTNUT]: 1, [PLUM]: 1 } };
  machine.servers.game.act(
    'pat',
    place({ ...whole, ...town, items: { [RICE]: 30, [EGGS]: 30, [SAND]: 100 }, ...more }),
  );
  pat = await machine.enter('pat');
  for (const [i, card_id] of staff.entries())
    await pat.ask('C2S_CardStationed', { ...[cooking(), growing()][i], card_id, hire_stationed: false });
}

const record = (kind: number): BuildingInfoMessage => {
  const role = machine.servers.game.world.role('pat', 1);
  return role?.buildings.find(({ building_id }) => building_id === kind) as BuildingInfoMessage;
};
const at = (kind: number) => ({ building_seq_id: record(kind).building_seq_id, produce_line_id: 100 * kind + 1 });
const cooking = () => at(KITCHEN);
const growing = () => at(GARDEN);
const cook = (products_id: number) => pat.ask('C2S_ProductProduction', { ...cooking(), products_id });
const queue = (kind = KITCHEN) =>
  record(kind).produce_line[0]?.produce_queue.map((item) => [item.products_id, item.produce_state]);
const wait = (seconds: number) => machine.time.advance(seconds * 1000);
const owned = (id: number) => machine.servers.game.world.role('pat', 1)?.items[id] ?? 0;

beforeEach(() => start());

test('a kitchen goes on with its queue while the player is offline', async () => {
  for (const _ of [1, 2]) await pat.ask('C2S_UnlockProductionQueue', cooking());
  for (const _ of [1, 2, 3]) await cook(RICE_BOWL);
  expect(queue()).toEqual([
    [RICE_BOWL, 1],
    [RICE_BOWL, 3],
    [RICE_BOWL, 3],
  ]);
  machine.servers.game.cut();
  await wait(150);
  pat = await machine.enter('pat');
  expect(queue()).toEqual([
    [RICE_BOWL, 2],
    [RICE_BOWL, 2],
    [RICE_BOWL, 1],
  ]);
  pat.heard = [];
  await wait(29);
  expect(pat.names).toEqual([]);
  await wait(1);
  expect(pat.names).toEqual(['S2C_PushBuildingInfo']);
});

test('collecting finished dishes brings an extra one by chance', async () => {
  machine.servers.game.act('pat', ({ role }) => {
    const kitchen = role.buildings.find(({ building_id }) => building_id === KITCHEN);
    // Two more in a hundred for each level: 0.3 of a piece on three.
    if (kitchen) kitchen.level = 6;
  });
  const collect = async (luck: number) => {
    useRandom(() => luck);
    await cook(RICE_BOWL);
    // The client's clock may be a little ahead.
    await wait(59);
    const names = await pat.ask('C2S_ProductHarvest', { building_seq_id: cooking().building_seq_id });
    expect(names).toEqual(['S2C_ChangePackageInfo', 'S2C_ProductHarvest', 'S2C_PushReward']);
    return pat.got('S2C_PushReward')?.reward_info?.reward_item;
  };
  expect(await collect(0.69)).toEqual([{ item_id: RICE_BOWL, item_count: 3 }]);
  expect(await collect(0.71)).toEqual([{ item_id: RICE_BOWL, item_count: 4 }]);
  expect(queue()).toEqual([]);
});

test('a full warehouse takes no dishes, but vegetables still go into the backpack', async () => {
  await cook(PANCAKES);
  await pat.ask('C2S_ProductProduction', { ...growing(), products_id: GREENS });
  await wait(3600);
  machine.servers.game.act('pat', ({ give }) => void give([{ kind: 2, id: PANCAKES, count: 150 }]));
  await pat.ask('C2S_ProductHarvest', { building_seq_id: cooking().building_seq_id });
  expect(pat.got('S2C_ProductHarvest')?.harvest_state).toBe(false);
  expect(queue()).toEqual([[PANCAKES, 2]]);
  await pat.ask('C2S_ProductHarvest', { building_seq_id: growing().building_seq_id });
  expect(pat.got('S2C_ProductHarvest')?.harvest_state).toBe(true);
  expect(owned(GREENS)).toBeGreaterThanOrEqual(12);
});

test('sand and gems shorten the work, and no more is taken than needed', async () => {
  await cook(RICE_BOWL);
  const speedUp = (count: number, use_currency = false) =>
    pat.ask('C2S_SpeedUpProduction', { ...cooking(), produce_seq_id: 1, count, use_currency });
  await speedUp(20);
  expect(pat.got('S2C_SpeedUpProduction')?.cost_info).toEqual({ type: 2, id: SAND, count: 20 });
  await speedUp(5, true);
  expect(pat.got('S2C_SpeedUpProduction')?.cost_info).toEqual({ type: 1, id: 104, count: 1 });
  expect(queue()).toEqual([[RICE_BOWL, 2]]);
  expect(await speedUp(1)).toEqual(['S2C_ErrorResponse']);
});

test('staff work in one place at a time, and can leave only when the work is done', async () => {
  const where = { ...cooking(), card_id: CHESTNUT, hire_stationed: false };
  const refusal = async (name: 'C2S_CardStationed' | 'C2S_CardStationedCancel', card = where) => {
    await pat.ask(name, card);
    return pat.got('S2C_ErrorResponse');
  };
  expect(await refusal('C2S_CardStationed')).toEqual(busy);
  await cook(RICE_BOWL);
  expect(await refusal('C2S_CardStationedCancel')).toEqual(busy);
  await wait(60);
  expect(await pat.ask('C2S_CardStationedCancel', where)).toEqual(['S2C_ChangePackageInfo', 'S2C_CardStationedCancel']);
  expect(pat.got('S2C_ChangePackageInfo')?.card_list).toMatchObject([{ card_id: CHESTNUT, stationed_building: 0 }]);
  await cook(RICE_BOWL);
  expect(pat.got('S2C_ErrorResponse')).toEqual({ error_code: reasons['nobody works here'] });
});

test('a hired helper works faster, and a dish they began is finished after they have left', async () => {
  await start({}, []);
  const helper = { ...cooking(), card_id: COOK_FOR_HIRE, hire_stationed: true };
  expect(await pat.ask('C2S_CardHire', { card_id: COOK_FOR_HIRE })).toContain('S2C_CardHire');
  expect(await pat.ask('C2S_CardStationed', helper)).toEqual(['S2C_GetAllCardHire', 'S2C_CardStationed']);
  await cook(RICE_BOWL);
  pat.heard = [];
  await wait(53);
  expect(queue()).toEqual([[RICE_BOWL, 1]]);
  await wait(1);
  expect(queue()).toEqual([[RICE_BOWL, 2]]);

  await pat.ask('C2S_ProductHarvest', { building_seq_id: helper.building_seq_id });
  await wait(12 * 3600 - 54 - 10);
  await cook(RICE_BOWL);
  pat.heard = [];
  await wait(10);
  // Midnight also brings the messages of a new day.
  expect(pat.names[0]).toBe('S2C_GetAllCardHire');
  expect(pat.names).toContain('S2C_PushBuildingInfo');
  expect(record(KITCHEN).produce_line[0]?.stationed_card_list).toEqual([]);
  for (const request of ['C2S_CardStationed', 'C2S_CardStationedCancel'] as const) {
    await pat.ask(request, helper);
    expect(pat.got('S2C_ErrorResponse')).toEqual({ error_code: reasons['helper has left'] });
  }
  await wait(50);
  expect(queue()).toEqual([[RICE_BOWL, 2]]);
});

test('a staff card that gains levels updates the building where it works', async () => {
  machine.servers.game.act('pat', ({ role }) => {
    const plum = role.cards.find(({ card_id }) => card_id === PLUM);
    if (plum) plum.level = 70;
  });
  await wait(0);
  // The client calculates with the staff that it knows.
  expect([pat.names[0], pat.names.at(-1)]).toEqual(['S2C_ChangePackageInfo', 'S2C_PushBuildingInfo']);
  expect(pat.got('S2C_PushBuildingInfo')?.building_info).toMatchObject([{ building_id: GARDEN }]);
});

test('a second production line and the places in its queue can each be bought once', async () => {
  await start({ level: 6 });
  const second = { ...cooking(), produce_line_id: 100 * KITCHEN + 2 };
  await pat.ask('C2S_UnlockProduceLine', second);
  expect(pat.got('S2C_UnlockProduceLine')?.building_info?.produce_line).toHaveLength(2);
  expect(await pat.ask('C2S_UnlockProduceLine', second)).toEqual(['S2C_ErrorResponse']);
  for (const _ of [1, 2])
    expect(await pat.ask('C2S_UnlockProductionQueue', second)).toContain('S2C_UnlockProductionQueue');
  expect(await pat.ask('C2S_UnlockProductionQueue', second)).toEqual(['S2C_ErrorResponse']);
  expect(machine.servers.game.world.role('pat', 1)?.currencies).toMatchObject({ 102: 5000 - 600, 104: 100 - 40 });
});

test.each([
  ['that the building does not make', GREENS, {}],
  ['whose ingredients are missing', PANCAKES, { items: { [RICE]: 3 } }],
  ['that opens later', 102008, { level: 3 }],
])('a product %s cannot be started', async (_, product, more) => {
  await start(more);
  expect(await cook(product)).toEqual(['S2C_ErrorResponse']);
  expect(queue()).toEqual([]);
});

test('a second career can be chosen once it is unlocked, and brings its studio', async () => {
  const choose = () => pat.ask('C2S_UnlockProfession', { profession_id: 102 });
  expect(await choose()).toEqual(['S2C_ErrorResponse']);
  machine.servers.game.act('pat', ({ role }) => {
    role.info.breakthrough_level = 4;
  });
  const names = await choose();
  expect(names.slice(-3)).toEqual(['S2C_PushProfessionInfo', 'S2C_PushSceneInfo', 'S2C_GetProfessionStats']);
  expect(pat.got('S2C_PushProfessionInfo')?.profession_info).toMatchObject([
    { profession: 101, sort: 1 },
    { profession: 102, sort: 2 },
  ]);
  expect(pat.got('S2C_PushSceneInfo')?.building_info.map(({ building_id }) => building_id)).toContain(1007);
  expect(pat.got('S2C_GetProfessionStats')?.stats_list).toEqual([
    { profession_id: 101, count: 29 },
    { profession_id: 102, count: 28 },
  ]);
  expect(await choose()).toEqual(['S2C_ErrorResponse']);
});
