import { beforeEach, expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { startManagers, tell } from './startManagers.ts';

const pack = (id: number, buy = 0, day = [0, 0, 0]) => ({ id, buy, day });

beforeEach(async () => {
  await startManagers({
    ShortcutDeal: [1, 2, 3, 4].map((id) => ({ id })),
    RechargeGoodsCfg: [
      { id: 100, rechargeId: 0, dayLimit: 1, weekLimit: -1, monthLimit: -1 },
      { id: 101, rechargeId: 0, dayLimit: -1, weekLimit: 2, monthLimit: -1 },
      { id: 102, rechargeId: 160, dayLimit: 9, weekLimit: -1, monthLimit: -1 },
    ],
  });
});

test('each activity has its own packs, and one more that buys all of them', () => {
  const recharge = game.RechargeManager;
  const ids = (activity: number) => recharge.getConsecutiveRechargeItemList(activity).map(({ id }) => id);
  expect([recharge.getAllAvailableConsecutiveRechargeList(), ids(7)]).toEqual([undefined, []]);
  expect(recharge.getConsecutiveRechargeBuyAll(7).id).toBe(0);
  tell('S2C_GetContinuousTopUp', {
    activities: [
      { id: 7, items: [pack(1), pack(2), pack(3), pack(4)] },
      { id: 8, items: [pack(4), pack(1), pack(2), pack(3, 1)] },
    ],
  });
  expect([ids(7), ids(8)]).toEqual([
    [2, 3, 4],
    [1, 2, 3],
  ]);
  expect(recharge.getConsecutiveRechargeBuyAll(8)).toMatchObject({ id: 4, activeId: 8, tpl: { id: 4 } });
  expect([7, 8].map((id) => recharge.isHaveConsecutiveRechargePack(id))).toEqual([false, true]);
  expect(recharge.isHaveConsecutiveRechargeRewardByAll()).toBe(false);

  tell('S2C_GetContinuousReward', { id: 7, items: [pack(3, 1, [2, 1, 0])] });
  tell('S2C_GetContinuousReward', { id: 9, items: [pack(3, 1, [1, 0, 0])] });
  expect(recharge.isHaveConsecutiveRechargeRewardByAll()).toBe(true);
  expect([7, 8].map((id) => recharge.isHaveConsecutiveRechargeReward(id))).toEqual([true, false]);
  expect([2, 3].map((id) => recharge.isHaveConsecutiveRechargeRewardByPack(7, id))).toEqual([false, true]);
  expect(recharge.getAllAvailableConsecutiveRechargeList()?.size).toBe(2);
});

test('free packs have a red dot until all are at their limits', () => {
  const waits = (...goods: readonly [id: number, num: number][]) => {
    tell('S2C_DirectPurchase_Record', { goods_list: goods.map(([goods_id, num]) => ({ goods_id, num })) });
    return game.RechargeManager.showRedPoint();
  };
  expect([waits(), waits([100, 1]), waits([100, 1], [101, 1]), waits([100, 1], [101, 2])]).toEqual([
    true,
    true,
    true,
    false,
  ]);
});

test('purchases are kept until the connection ends', () => {
  tell('S2C_RechargeRecord', { recharge_id_list: [101] });
  expect(game.RechargeManager.getRechargeIdList()).toEqual([101]);
  game.RechargeManager.clearAll();
  expect(game.RechargeManager.getRechargeIdList()).toEqual([]);
});
