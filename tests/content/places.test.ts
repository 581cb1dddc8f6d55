import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { Tables } from '../../src/core/tables.gen.ts';
import { dailyBoards } from '../../src/rules/ranks.ts';

const rows = <K extends keyof Tables>(table: K): Tables[K][] =>
  Object.values(JSON.parse(readFileSync(`resources/excel/${table}.json`, 'utf8')));

const products = new Map(rows('ProductsCostCfg').map(({ id, itemId }) => [id, itemId]));

/** The items that can be had at some places, rows of "JumpPosition". */
const wares = new Map<number, readonly (number | undefined)[]>([
  [1004, rows('OrdersCfg').flatMap((order) => order.itemRewardId)],
  [9001, rows('GoodsCfg').flatMap((goods) => goods.rewardId)],
  [1069, rows('LimitLotteryPool').map((prize) => prize.itemId)],
]);
for (const house of rows('Building'))
  if (house.productList.length)
    for (const { id, BuildId } of rows('JumpPosition'))
      if (BuildId === house.id)
        wares.set(
          id,
          house.productList.map((product) => products.get(product)),
        );

test('every item can be had at the places that it names, and each place has a name', () => {
  const named = new Set(rows('JumpPosition').flatMap(({ id, ParamText }) => (ParamText ? id : [])));
  const wrong = rows('ItemCfg').flatMap(({ id, jumpId }) =>
    jumpId
      .filter((place) => !named.has(place) || wares.get(place)?.includes(id) === false)
      .map((place) => `ItemCfg ${id}: its jumpId leads to ${place}, which has no name or doesn't offer this item`),
  );
  expect(wrong).toEqual([]);
});

test('every rank board that players can choose has a name and a picture', () => {
  const boards = dailyBoards(rows('RankConf'));
  const bare = boards.filter(({ chartsnameId, iconId }) => !chartsnameId || !iconId);
  expect(bare.map(({ id }) => `RankConf ${id} has no chartsnameId or no iconId`)).toEqual([]);
});
