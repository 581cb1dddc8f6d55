import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { Tables } from '../../src/core/tables.gen.ts';
import { dailyBoards } from '../../src/rules/ranks.ts';

const rows = <K extends keyof Tables>(table: K): Tables[K][] =>
  Object.values(JSON.parse(readFileSync(`resources/excel/${table}.json`, 'utf8')));

const products = new Map(rows('ProductsCostCfg').map(({ id, itemId }) => [id, itemId]));

/** The items that can be had at some places, rows of "JumpPosition", and the column that lists them. */
const wares = new Map<number, readonly [column: string, items: readonly (number | undefined)[]]>([
  [1004, ['itemRewardId of OrdersCfg', rows('OrdersCfg').flatMap((order) => order.itemRewardId)]],
  [9001, ['rewardId of GoodsCfg', rows('GoodsCfg').flatMap((goods) => goods.rewardId)]],
  [1069, ['itemId of LimitLotteryPool', rows('LimitLotteryPool').map((prize) => prize.itemId)]],
]);
for (const house of rows('Building'))
  if (house.productList.length)
    for (const { id, BuildId } of rows('JumpPosition'))
      if (BuildId === house.id)
        wares.set(id, [
          `productList of Building ${house.id}`,
          house.productList.map((product) => products.get(product)),
        ]);

test('every item can be had at the places that it names, and each place has a name', () => {
  const named = new Set(rows('JumpPosition').flatMap(({ id, ParamText }) => (ParamText ? id : [])));
  const wrong = rows('ItemCfg').flatMap(({ id, jumpId }) =>
    jumpId.flatMap((place) => {
      const [column, items] = wares.get(place) ?? [];
      const way = `ItemCfg ${id}: its jumpId leads to ${place}, but`;
      if (!named.has(place)) return `${way} ParamText of JumpPosition ${place} is empty`;
      return items?.includes(id) === false ? `${way} ${column} lacks it` : [];
    }),
  );
  expect(wrong).toEqual([]);
});

test('every rank board that players can choose has a name and a picture', () => {
  const boards = dailyBoards(rows('RankConf'));
  const bare = boards.filter(({ chartsnameId, iconId }) => !chartsnameId || !iconId);
  expect(bare.map(({ id }) => `RankConf ${id} has no chartsnameId or no iconId`)).toEqual([]);
});
