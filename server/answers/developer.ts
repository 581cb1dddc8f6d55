import { CURRENCY, things } from '../../src/rules/things.ts';
import { row } from '../tables.ts';
import type { Answering } from '../turn.ts';

/** Gifts for developers: on this server nothing costs money. */
export const developer: Answering = {
  C2S_GmCommand: ({ give }, { type: kind, id, count }) => void give([{ kind, id, count }]),

  C2S_GmRecharge({ role, give, send }, { recharge_id }) {
    const offer = row('RechargeCfg', recharge_id);
    const bought = role.recharge.recharge_id_list;
    const bonus = (ids: readonly number[], counts: readonly number[]) =>
      ids.map((id, i) => ({ kind: CURRENCY, id, count: counts[i] ?? 0 }));
    const reward_info = give([
      ...things(offer.rewardType, offer.rewardId, offer.rewardCount),
      ...(bought.includes(recharge_id) ? [] : bonus(offer.firstRewardId, offer.firstRewardCount)),
      ...bonus(offer.extraRewardId, offer.extraRewardCount),
    ]);
    if (!bought.includes(recharge_id)) bought.push(recharge_id);
    send('S2C_RechargeRecord', role.recharge);
    send('S2C_PushRecharge');
    send('S2C_PushReward', { reward_info });
  },
};
