import { beforeEach, describe, expect, test, vi } from 'vitest';
import { raise } from '../../server/features/cards.ts';
import { place } from '../../server/host/place.ts';
import { reasons } from '../../server/turn/refusal.ts';
import type { Turn } from '../../server/turn/turn.ts';
import { BRICKS, FISH, PLUM, RICE_BOWL } from '../harness/things.ts';
import { DAY, HOUR } from '../harness/time.ts';
import { type Client, Machine } from './client.ts';

let machine: Machine;
let ann: Client;

const act = (does: (turn: Turn) => void, name = 'ann') => machine.servers.game.act(name, does);
const refusal = () => ann.refusal;

beforeEach(async () => {
  machine = new Machine();
  ann = await machine.ann();
});

test('the warehouse takes items until it is full, and an expansion makes room for more', async () => {
  act(place({ items: { [RICE_BOWL]: 239, 102007: 0, 102019: 0, 106001: 0, [BRICKS]: 10 } }));
  act(({ role }) => {
    role.warehouse = { addTimes: 3, otherAdd: 10 };
    role.privileges = [{ function_type: 3, function_value: 20, expired_time: 0 }];
  });
  const buy = async () => {
    await ann.ask('C2S_BuyGoods', { goods_info: { item_id: RICE_BOWL, item_count: 1 } });
    return refusal() ?? 'bought';
  };
  expect([await buy(), await buy()]).toEqual(['bought', reasons.full]);
  expect(await ann.ask('C2S_WarehouseAddNum')).toEqual(['S2C_ChangePackageInfo', 'S2C_WarehouseAddNum']);
  expect(ann.got('S2C_WarehouseAddNum')?.addTimes).toBe(4);
  expect(ann.got('S2C_ChangePackageInfo')?.item_list).toEqual([{ item_id: BRICKS, item_count: 2 }]);
  expect(await buy()).toBe('bought');
  await ann.ask('C2S_WarehouseAddNum');
  expect(refusal()).toBe(reasons['not enough']);
  ann = await machine.enter('ann');
  expect(ann.got('S2C_RoleWarehouseInfo')).toMatchObject({ addTimes: 4, otherAdd: 10 });
});

test('experience gathered beyond the end of a stage counts when the next stage begins', async () => {
  act(place({ level: 10 }));
  await ann.ask('C2S_RoleBreakthroughLevel');
  expect(refusal()).toBe(reasons['not open yet']);
  act(({ role }) => void Object.assign(role.info, { contribute: 80, experience: 7000 }));
  await machine.time.advance(0);
  // A place for one more order may come with the level.
  const told = await ann.ask('C2S_RoleBreakthroughLevel');
  expect(told.slice(0, 2)).toEqual(['S2C_UpdateRoleExp', 'S2C_RoleBreakthroughLevel']);
  expect(ann.got('S2C_UpdateRoleExp')).toEqual({ level: 12, experience: 7000 });
});

test.each([
  ['once', 5, ['S2C_ChangePackageInfo', 'S2C_RoleExtraInfo', 'S2C_PushReward'], reasons['already taken']],
  ['only from that level on', 10, ['S2C_ErrorResponse'], reasons['not open yet']],
  ['only if the level has one', 4, ['S2C_ErrorResponse'], reasons['not there']],
])('the gift for a level can be taken %s', async (_, level, names, again) => {
  expect(await ann.ask('C2S_ReceiveLevelReward', { level })).toEqual(names);
  await ann.ask('C2S_ReceiveLevelReward', { level });
  expect(refusal()).toBe(again);
});

describe('looks', () => {
  test('a card that reaches or passes a certain level unlocks its head image', async () => {
    act(({ role }) => {
      for (const card of role.cards) raise(card, card.card_id === PLUM ? 10 : 12);
    });
    await machine.time.advance(0);
    expect(ann.heard.filter(({ name }) => name === 'S2C_AddeHeadImage')).toHaveLength(2);
    await ann.ask('C2S_ChangeHeadImage', { head_image_id: 203 });
    expect(ann.got('S2C_ChangeHeadImage')).toEqual({ head_image_id: 203 });
  });

  test.each([
    ['C2S_BuyRoleHeadFrame', { head_frame_id: 403 }, 'head_frame_list'],
    ['C2S_BuyRoleChatBubble', { chat_bubble_id: 503 }, 'chat_bubble_list'],
  ] as const)('%s buys a look for good, and only once', async (request, look, list) => {
    const answer = request.replace('C2S', 'S2C') as 'S2C_BuyRoleHeadFrame';
    expect(await ann.ask(request, look)).toEqual(['S2C_ChangePackageInfo', answer]);
    expect([ann.got(answer), ann.got('S2C_ChangePackageInfo')?.[list]]).toEqual([
      look,
      [{ ...look, expired_time: -1 }],
    ]);
    await ann.ask(request, look);
    expect(refusal()).toBe(reasons['already taken']);
  });

  test.each([
    ['C2S_ChangeImage', { image_id: 103 }],
    ['C2S_ChangeHeadFrame', { head_frame_id: 404 }],
    ['C2S_ChangeChatBubble', { chat_bubble_id: 502 }],
    ['C2S_BuyRoleHeadImage', { head_image_id: 203 }],
  ] as const)('%s %j is refused for a look that is not unlocked', async (request, look) => {
    await ann.ask(request, look);
    expect(refusal()).toBe(reasons['not open yet']);
  });
});

describe('synthesis', () => {
  const make = async (materials_info: object[], combination_cfg_id = 101000) => {
    const request = { combination_tab_cfg_id: 2, combination_cfg_id, materials_info: materials_info as never };
    await ann.ask('C2S_CombinationRequest', request);
    return refusal() ?? ann.got('S2C_CombinationRequest')?.combination_info?.count;
  };

  test('a daily limit starts again the next day', async () => {
    act(place({ items: { [FISH]: 100 } }));
    const fish = [{ type: 2, id: FISH, count: 15 }];
    expect([await make(fish), await make(fish), await make(fish)]).toEqual([1, 2, reasons['no more today']]);
    await machine.time.advance(DAY);
    ann = await machine.enter('ann');
    expect(ann.got('S2C_PushCombinationRecord')?.combination_record_list).toEqual([]);
    expect(await make(fish)).toBe(1);
  });

  test.each([
    ['too few materials', [{ type: 2, id: FISH, count: 14 }], reasons['not now']],
    ['materials that the recipe does not take', [{ type: 2, id: BRICKS, count: 15 }], reasons['not now']],
    [
      'a negative amount',
      [
        { type: 2, id: FISH, count: 16 },
        { type: 2, id: FISH, count: -1 },
      ],
      reasons['not now'],
    ],
    ['materials that the player does not have', [{ type: 2, id: FISH, count: 15 }], reasons['not enough']],
  ])('the furnace refuses %s', async (_, materials, reason) => {
    expect(await make(materials)).toBe(reason);
  });
});

describe('the town', () => {
  const values = async () => {
    await ann.ask('C2S_GetGlobalCurrency');
    return ann.got('S2C_GetGlobalCurrency')?.global_currency_list ?? [];
  };

  test('counts what all players have built', async () => {
    const [before] = await values();
    act(place({ avatar: 101, name: 'Bob', career: 101, buildings: { 1008: 2 } }), 'bob');
    const [after] = await values();
    expect((after?.count ?? 0) - (before?.count ?? 0)).toBeGreaterThan(0);
  });

  test('is busy at noon and in the evening and grows within two weeks, even without players', async () => {
    act(place({ buildings: { 1001: 6, 1008: 6, 1009: 4, 1010: 5, 1011: 3, 1025: 4, 1043: 4 } }));
    await values();
    await machine.time.advance(14 * DAY);
    expect((await values()).map(({ level = 0 }) => level > 1)).toEqual([true, true, true]);
    await ann.ask('C2S_GetHotGraph');
    for (const { hot_spots } of ann.got('S2C_GetHotGraph')?.hot_graphs ?? []) {
      const at = (hour: number) => hot_spots.find(({ index }) => index === 6 * hour + 1)?.count ?? 0;
      expect(hot_spots).toHaveLength(144);
      expect(at(12)).toBeGreaterThan(2 * at(4));
      expect(at(19)).toBeGreaterThan(at(15));
    }
  });

  test('has a complete curve of activity, never below zero, when summer time ends', async () => {
    vi.stubEnv('TZ', 'Europe/Berlin');
    const { world } = machine.servers.game;
    world.shift += Date.UTC(2026, 9, 24, 22) - 1000 * world.now;
    const heats = (await values()).map(({ hotspot }) => hotspot);
    await machine.time.advance(HOUR);
    await ann.ask('C2S_GetHotGraph');
    vi.unstubAllEnvs();
    expect(Math.min(...heats)).toBeGreaterThanOrEqual(0);
    expect(ann.got('S2C_GetHotGraph')?.hot_graphs.map(({ hot_spots }) => hot_spots.length)).toEqual([144, 144, 144]);
  });

  test('grows with what players do, and shows the day as a curve of activity', async () => {
    const [first] = await values();
    for (let i = 0; i < 30; i++) act(({ did }) => did('harvest', 102007, 1, 1008));
    expect((await values())[0]).toMatchObject({ result: 0, hotspot: 12_000 });
    await machine.time.advance(10 * 60_000);
    const [later] = await values();
    expect(later?.result).toBe(Math.floor((first?.count ?? 0) * 1.2));
    await ann.ask('C2S_GetHotGraph');
    const { hot_graphs = [], next_hotspot_timestamp = 0 } = ann.got('S2C_GetHotGraph') ?? {};
    expect(hot_graphs[0]?.hot_spots.at(-1)?.count).toBe(12_000);
    expect(next_hotspot_timestamp * 1000).toBeGreaterThan(machine.servers.game.world.now * 1000);
    act(({ town }) => {
      for (const value of town.index.values) Object.assign(value, { result: 17_999, heat: 120 });
    });
    await machine.time.advance(10 * 60_000);
    await ann.ask('C2S_GetGlobalCurrency');
    expect(ann.got('S2C_GetGlobalCurrency')).toMatchObject({ level: 2 });
  });
});
