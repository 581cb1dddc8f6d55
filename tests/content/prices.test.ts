import { expect, test } from 'vitest';
import { row, rows } from '../../server/tables.ts';
import { COINS } from '../../src/rules/things.ts';

test('goods bring least at once in the warehouse, more at the stall, and most when they are ordered', () => {
  const wrong = rows('SaleShopCfg').filter(({ itemId, rewardId, rewardCount }) => {
    const ordered = rows('OrdersCfg').flatMap(({ costId, costCount, resourceRewardCount }) =>
      costId[0] === itemId ? Number(resourceRewardCount[0]) / Number(costCount[0]) : [],
    );
    const isInOrder = row('ItemCfg', itemId).sellPriceCount < rewardCount && rewardCount < Math.min(...ordered);
    return rewardId === COINS && !isInOrder;
  });
  expect(wrong.map(({ itemId }) => itemId)).toEqual([]);
});
