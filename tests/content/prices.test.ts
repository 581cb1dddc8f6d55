import { expect, test } from 'vitest';
import { row, rows } from '../../server/turn/tables.ts';
import { COINS, GEMS, ITEM } from '../../src/rules/things.ts';

test('goods bring least when sold from the warehouse, more at the stall, and most for orders', () => {
  const wrong = rows('SaleShopCfg').filter(({ itemId, rewardId, rewardCount }) => {
    const ordered = rows('OrdersCfg').flatMap(({ costId, costCount, resourceRewardCount }) =>
      costId[0] === itemId ? Number(resourceRewardCount[0]) / Number(costCount[0]) : [],
    );
    const isInOrder = row('ItemCfg', itemId).sellPriceCount < rewardCount && rewardCount < Math.min(...ordered);
    return rewardId === COINS && !isInOrder;
  });
  expect(wrong.map(({ itemId }) => `The stall pays too little or too much for ${itemId}`)).toEqual([]);
});

test('nothing that a shop sells for coins can be sold again without a loss', () => {
  const bringsAtMost = (id: number) => {
    const stall = rows('SaleShopCfg').filter(({ itemId, rewardId }) => itemId === id && rewardId === COINS);
    return Math.max(row('ItemCfg', id).sellPriceCount, ...stall.map(({ rewardCount }) => rewardCount));
  };
  const wrong = rows('GoodsCfg').filter(({ rewardType: [kind], rewardId: [id = 0], rewardNum, costId, costCount }) => {
    const isForCoins = kind === ITEM && costId[0] === COINS;
    return isForCoins && Number(costCount[0]) <= bringsAtMost(id) * Number(rewardNum[0]);
  });
  expect(wrong.map(({ id }) => `GoodsCfg ${id} costs no more than the stall or the warehouse pays`)).toEqual([]);
});

test('a discount is true, and the same on the screen and in speech', () => {
  const wrong = rows('GoodsCfg').filter((goods) => {
    const { rewardId, rewardNum, costId, costCount, mystonsaletextId: shown, mystonsalettsId: said } = goods;
    if (!shown && !said) return false;
    const usual = row('ItemCfg', rewardId[0] ?? 0).diamondPrice * Number(rewardNum[0]);
    const price = Math.round(usual * (1 - Number(row('Text', shown).english)));
    return shown !== said || costId[0] !== GEMS || costCount[0] !== price;
  });
  expect(wrong.map(({ id }) => `GoodsCfg ${id} has another discount than it shows or says`)).toEqual([]);
});
