import { afterEach, beforeEach, expect, test } from 'vitest';
import { useRandom } from '../../src/engine/index.ts';
import { COINS, GEMS } from '../../src/rules/things.ts';
import { BRICKS, MARKET_BASKET, SMALL_GIFT } from '../harness/things.ts';
import { type Client, Machine } from './client.ts';

const PARCEL = 202001;

let ann: Client;

beforeEach(async () => {
  const machine = new Machine();
  ann = await machine.ann();
});
afterEach(() => useRandom());

const reward = () => ann.got('S2C_PushReward')?.reward_info;

test('each gift gives its fixed contents and one random item', async () => {
  const chances = [0, 0.49, 0, 0.51, 0, 0.81];
  useRandom(() => chances.shift() ?? 0);
  await ann.ask('C2S_UseItem', { item_id: SMALL_GIFT, use_count: 3 });
  expect(reward()).toMatchObject({
    reward_currency: [{ currency_id: COINS, currency_count: 300 }],
    reward_item: [102004, 102007, 102019].map((item_id) => ({ item_id, item_count: 2 })),
  });
  expect(ann.got('S2C_ChangePackageInfo')?.item_list).toEqual([{ item_id: SMALL_GIFT, item_count: 247 }]);
});

test.each([
  [0.2, [COINS]],
  [0.19, [COINS, GEMS]],
])('with chance %d a red envelope gives the currencies %j', async (chance, won) => {
  useRandom(() => chance);
  await ann.ask('C2S_UseItem', { item_id: 201002, use_count: 1 });
  expect(reward()?.reward_currency.map(({ currency_id }) => currency_id)).toEqual(won);
});

test('each gift with a choice gives exactly the chosen items', async () => {
  const items = [{ item_id: 401004 }, { item_id: 401027 }];
  await ann.ask('C2S_ChooseItem', { item_id: MARKET_BASKET, use_count: 2, items });
  expect(reward()?.reward_item).toEqual(items.map((item) => ({ ...item, item_count: 6 })));
});

test('sold items bring their price', async () => {
  await ann.ask('C2S_SellItem', { item_id: BRICKS, count: 12 });
  expect(reward()?.reward_currency).toEqual([{ currency_id: COINS, currency_count: 120 }]);
});

const one = { item_id: 401004 };

test.each([
  ['C2S_UseItem', { item_id: PARCEL, use_count: 4 }, 201],
  ['C2S_UseItem', { item_id: PARCEL, use_count: 0 }, 212],
  ['C2S_UseItem', { item_id: PARCEL, use_count: -1 }, 212],
  ['C2S_UseItem', { item_id: BRICKS, use_count: 1 }, 212],
  ['C2S_UseItem', { item_id: MARKET_BASKET, use_count: 1 }, 212],
  ['C2S_ChooseItem', { item_id: MARKET_BASKET, use_count: 1, items: [one] }, 203],
  ['C2S_ChooseItem', { item_id: MARKET_BASKET, use_count: 1, items: [one, one] }, 203],
  ['C2S_ChooseItem', { item_id: MARKET_BASKET, use_count: 1, items: [one, { item_id: BRICKS }] }, 203],
  ['C2S_SellItem', { item_id: SMALL_GIFT, count: 1 }, 212],
  ['C2S_SellItem', { item_id: BRICKS, count: 13 }, 201],
] as const)('%s %j is refused', async (name, request, error_code) => {
  expect(await ann.ask(name, request)).toEqual(['S2C_ErrorResponse']);
  expect(ann.got('S2C_ErrorResponse')).toMatchObject({ error_code });
});
