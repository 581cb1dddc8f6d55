import { beforeEach, describe, expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { ItemType } from '../../src/managers/items/ItemType.ts';
import { expectConsole } from '../harness/console.ts';
import { notices, startManagers, tell } from './startManagers.ts';

const drop = {
  randomRewardType: [1, 2],
  randomRewardId: [102, 101007],
  randomRewardCount: [50, 0],
  randomRewardProbability: [10000, 50],
  weightRewardType: [2, 2, 1],
  weightRewardId: [101007, 108001, 102],
  weightRewardCount: [1, 1, 5],
  weightRewardProbability: [1, 1, 2],
  selectRewardType: [2],
  selectRewardId: [108001],
  selectRewardCount: [3],
};

beforeEach(() =>
  startManagers({
    TextItem: [
      { id: 1, english: 'coins' },
      { id: 2, english: 'energy' },
      { id: 3, english: 'rice' },
      { id: 4, english: 'sauce' },
      { id: 5, english: 'speed-up' },
      { id: 6, english: 'frying' },
    ],
    Text: [
      { id: 1, english: 'At ${0}' },
      { id: 2, english: 'the mill' },
    ],
    CurrencyCfg: [
      { id: 102, nameId: 1, icon: 10000, quality: 1 },
      { id: 107, nameId: 2, icon: 10000, quality: 1 },
      { id: 110, nameId: 1, icon: 10000, quality: 1 },
    ],
    ItemCfg: [
      { id: 101007, itemType: 101, nameId: 3, icon: 10000, quality: 2, jumpId: [5], jumpText: [1] },
      { id: 105001, itemType: 105, nameId: 3, icon: 10000, quality: 2 },
      { id: 107001, itemType: 107, nameId: 5, icon: 10000, quality: 1, jumpId: [], jumpText: [] },
      { id: 108001, itemType: 108, nameId: 4, icon: 10000, quality: 9, jumpId: [], jumpText: [] },
      { id: 102001, itemType: 102, nameId: 4, icon: 10000, quality: 1, jumpId: [], jumpText: [] },
    ],
    SubAttributeCfg: [{ id: 1, nameId: 6, icon: 10000, quality: 1 }],
    JumpPosition: [{ id: 5, ParamText: 2 }],
    TabType: [{ id: 5555, itemType: [102, 106, 108, 109] }],
    InventoryType: [{ id: 102, packageMax: 150 }],
    WarehouseExpansion: [1, 2, 3, 4].map((id) => ({ id, addNum: 20 })),
    DropRewardCfg: [
      { id: 1, ...drop },
      { id: 2, ...drop, randomRewardProbability: [10000] },
    ],
    ResourceItem: [{ id: 10000, url: 'icon.png' }, { id: 21800 }, { id: 21801 }],
  }),
);

const items = (...counts: [item_id: number, item_count: number][]) =>
  counts.map(([item_id, item_count]) => ({ item_id, item_count }));

const currencies = (...counts: [currency_id: number, currency_count: number][]) =>
  counts.map(([currency_id, currency_count]) => ({ currency_id, currency_count }));

describe('what the player owns', () => {
  test('is always the total that the server sent last', () => {
    expectConsole('索引名 999 不存在于文件 ItemCfg 中');
    expectConsole('索引名 998 不存在于文件 CurrencyCfg 中');
    expectConsole('无效货币ID: 998');
    tell('S2C_RoleItemPackageInfo', { item_list: items([107001, 5], [999, 1], [101007, 4]) });
    tell('S2C_RoleCurrencyInfo', { currency_list: currencies([102, 300], [998, 1], [107, -3]) });
    tell('S2C_ChangePackageInfo', { item_list: items([101007, 2], [107001, 0]), currency_list: currencies([102, 90]) });
    const own = game.ItemManager;
    expect([own.getItem(101007)?.count, own.getItem(107001), own.getItem(999)]).toEqual([2, undefined, undefined]);
    expect([own.getItemList(ItemType.Materials_Item), own.getAllItems().length]).toEqual([[], 1]);
    expect([102, 107, 998].map((id) => own.getCurrencyCount(id))).toEqual([90, 0, 0]);
    own.clearAll();
    expect([own.getAllItems(), own.getAllCurrencies()]).toEqual([[], []]);
  });

  test('is listed by category, within each in the order in which it came', () => {
    tell('S2C_RoleItemPackageInfo', { item_list: items([107001, 5], [101007, 1]) });
    tell('S2C_RoleWarehouseInfo', { warehouse_item_list: items([108001, 1], [102001, 1]) });
    expect(game.ItemManager.getAllItems().map(({ id }) => id)).toEqual([101007, 102001, 107001, 108001]);
  });

  test('is marked as new when there is more of it than in the message before', () => {
    const change = (...counts: Parameters<typeof items>) => {
      notices.length = 0;
      tell('S2C_ChangePackageInfo', { item_list: items(...counts) });
      return notices.map(([notice, about]) => [notice, ...(about as { id: number }[]).map(({ id }) => id)]);
    };
    expect(change([101007, 4], [107001, 9])).toEqual([['usable', 101007, 107001]]);
    expect(change([101007, 3])).toEqual([]);
    expect(change([107001, 8], [101007, 3])).toEqual([['usable', 107001, 101007]]);
    tell('S2C_RoleWarehouseInfo', { warehouse_item_list: items([108001, 5]) });
    expect(notices).toHaveLength(1);
  });
});

test('the warehouse has 370 places after three expansions, with 10 extra and a privilege of 150', () => {
  tell('S2C_RoleWarehouseInfo', { addTimes: 2, otherAdd: 10, warehouse_item_list: items([108001, 300]) });
  tell('S2C_WarehouseAddNum', { addTimes: 3, item_list: items([101007, 999]) });
  tell('S2C_PrivilegeFunctionInfo', { privilege_function_list: [{ function_type: 3, function_value: 150 }] });
  expect(game.ItemManager.getWarehouseMax()).toBe(370);
  tell('S2C_ChangePackageInfo', { warehouse_item_list: items([102001, 69]) });
  expect([game.ItemManager.getUsedWarehouseCount(), game.ItemManager.isWarehouseFull()]).toEqual([369, false]);
  tell('S2C_ChangePackageInfo', { warehouse_item_list: items([102001, 70]) });
  expect(game.ItemManager.isWarehouseFull()).toBe(true);
});

describe('a price', () => {
  const lacking = (types: number[], ids: number[], counts: number[]) =>
    game.ItemManager.checkConsumeItem({ types, ids, counts });

  beforeEach(() => {
    tell('S2C_RoleCurrencyInfo', { currency_list: currencies([102, 300], [107, 900], [110, 900]) });
    tell('S2C_RoleItemPackageInfo', { item_list: items([101007, 2]) });
  });

  test('reports what the player has too little of, and speaks the missing amount', () => {
    const short = lacking([1, 2, 5], [102, 101007, 1], [500, 2, 9]);
    expect(short).toMatchObject([{ type: 1, id: 102, count: 300, consumeCount: 500, table: { nameId: 1 } }]);
    expect(game.ItemManager.getListTTSByItemList(short)).toBe('200 coins');
  });

  test('in energy is compared with the role, and one in coin-shop currency with the shop', () => {
    tell('S2C_PushEnergyInfo', { energy: 5 });
    tell('S2C_TongBaoShop_Open', { score: 6 });
    expect(lacking([1, 1], [107, 110], [6, 7])).toMatchObject([{ count: 5 }, { count: 6 }]);
    expect(lacking([1, 1], [107, 110], [5, 6])).toEqual([]);
  });

  test('of zero still reports an item that the player has none of', () => {
    expect(lacking([1, 2], [102, 107001], [0, 0])).toMatchObject([{ id: 107001, count: 0, consumeCount: 0 }]);
  });
});

describe('a reward', () => {
  const reward = {
    reward_currency: currencies([102, 50], [102, 70]),
    reward_item: items([107001, 600], [101007, 2], [107001, 1200]),
    reward_sub_attributes: [{ sub_attributes_id: 1, sub_attributes_count: 3 }],
  };

  test('shows each entry by itself, with the art of its quality', () => {
    const shown = game.ItemManager.getListByRewardInfo(reward);
    expect(shown.map(({ type, id, count, uid }) => [type, id, count, uid])).toEqual([
      [1, 102, 50, undefined],
      [1, 102, 70, undefined],
      [107, 107001, 600, '107_107001'],
      [101, 101007, 2, '101_101007'],
      [107, 107001, 1200, '107_107001'],
      [5, 1, 3, undefined],
    ]);
    expect(shown[3]?.itemRes).toMatchObject({
      icon: 'icon.png',
      frame: 'resources/image/UI/gydiban/frame_2.png',
      colorName: "<font color='#9fcfec'>rice</font>",
    });
  });

  test('speaks each item once with its total, and speed-up as a time', () => {
    expect(game.ItemManager.getListTTSByRewardInfo(reward)).toBe('120 coins,30 minutes of speed-up,2 rice,3 frying,');
    expect(game.ItemManager.getListTTSByRewardInfo(null)).toBe('');
  });

  test('from a data row shows how much of each the player has', () => {
    tell('S2C_RoleCurrencyInfo', { currency_list: currencies([102, 300]) });
    const lists = { types: [1, 4, 2, 5], ids: [102, 201, 101007, 1], counts: [5, 1, 6, 7] };
    expect(game.ItemManager.getListByArray(lists)).toMatchObject([
      { type: 1, id: 102, count: 5, havingCount: 300 },
      { type: 2, id: 101007, count: 6, havingCount: 0 },
      { type: 5, id: 1, count: 7 },
    ]);
  });
});

test('items are spoken with their quality, or with the places where to get them', () => {
  const list = game.ItemManager.getListByArray({ types: [2, 2], ids: [101007, 107001], counts: [2, 1] });
  expect(game.ItemManager.getListQualityTTSByItemList(list)).toBe(
    '2 rice,Fine quality,1 second of speed-up,Common quality',
  );
  expect(game.ItemManager.getGainListTTSByItemList(list)).toBe(
    'Missing 2 rice: At the mill. 1 second of speed-up: None yet',
  );
});

test('a quality that does not exist looks like the first', () => {
  expectConsole('未知物品108001 品质 9');
  const [{ table } = {}] = game.ItemManager.getListByArray({ types: [2], ids: [108001], counts: [1] });
  expect(table && game.ItemManager.getItemResByQuality(table).colorName).toContain('#9ee380');
});

describe('a drop', () => {
  const chances = (list: readonly { id: number; type: number; prob?: number }[]) =>
    list.map(({ type, id, prob }) => [type, id, prob]);

  test('shows the weight of random items in one list, and their share in separate lists', () => {
    expect(chances(game.ItemManager.getItemListByDropId(1))).toEqual([
      [1, 102, 100],
      [101, 101007, 0.01],
      [108, 108001, 0.01],
      [1, 102, 0.02],
    ]);
    const { randomRewards, weightRewards, selectRewards } = game.ItemManager.getSeparatedRewardListByDropId(1);
    expect([randomRewards, weightRewards, selectRewards].map(chances)).toEqual([
      [[1, 102, 100]],
      [
        [101, 101007, 25],
        [108, 108001, 25],
        [1, 102, 50],
      ],
      [[108, 108001, 0]],
    ]);
  });

  test('loses only the part that is damaged', () => {
    expectConsole('Invalid drop config for id: 2');
    expectConsole('Invalid random reward config for id: 2');
    expect(game.ItemManager.getItemListByDropId(2)).toEqual([]);
    const { randomRewards, weightRewards } = game.ItemManager.getSeparatedRewardListByDropId(2);
    expect([randomRewards.length, weightRewards.length]).toEqual([0, 3]);
  });
});
