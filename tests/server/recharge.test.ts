import { expect, test, vi } from 'vitest';
import { Machine } from './client.ts';

/** An offer of 60 gems, with 60 more for the first purchase and 5 for every one. */
const offer = {
  ...{ rewardType: [1], rewardId: [104], rewardCount: [60] },
  ...{ firstRewardId: [104], firstRewardCount: [60], extraRewardId: [104], extraRewardCount: [5] },
};

vi.mock('../../server/tables.ts', async (original) => {
  const tables = await original<typeof import('../../server/tables.ts')>();
  const row = (...asked: Parameters<typeof tables.row>) => (asked[0] === 'RechargeCfg' ? offer : tables.row(...asked));
  return { ...tables, row };
});

test('an offer is bought without money; the first time there is more in it', async () => {
  const machine = new Machine();
  await machine.login('ann');
  const ann = await machine.enter('ann');
  const gems = [];
  for (const recharge_id of [3, 3, 4]) {
    await ann.ask('C2S_GmRecharge', { recharge_id });
    gems.push(ann.got('S2C_ChangePackageInfo')?.currency_list[0]?.currency_count);
  }
  expect(gems).toEqual([425, 490, 615]);
  expect(ann.got('S2C_RechargeRecord')?.recharge_id_list).toEqual([3, 4]);
  expect(ann.names.slice(1)).toEqual(['S2C_RechargeRecord', 'S2C_PushRecharge', 'S2C_PushReward']);
});
