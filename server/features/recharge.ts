import type { S2C_RechargeRecord } from '../../src/net/proto.gen.ts';
import { CURRENCY, things } from '../../src/rules/things.ts';
import type { Feature } from '../feature.ts';
import { whole } from '../messages.ts';
import { refuse } from '../refusal.ts';
import { row } from '../tables.ts';

declare module '../role.ts' {
  interface Role {
    recharge: S2C_RechargeRecord;
  }
}

const bonus = (ids: readonly number[], counts: readonly number[]) =>
  ids.map((id, i) => ({ kind: CURRENCY, id, count: counts[i] ?? 0 }));

/** What is sold for money. On this server nothing costs any. */
export const recharge: Feature = {
  role: () => ({ recharge: whole('S2C_RechargeRecord') }),
  tells: { S2C_RechargeRecord: ({ role }) => role.recharge },

  answers: {
    C2S_GmRecharge({ did, isTyped, role, reward, send }, { recharge_id }) {
      if (!isTyped) refuse('not now');
      const offer = row('RechargeCfg', recharge_id);
      const bought = role.recharge.recharge_id_list;
      const isFirst = !bought.includes(recharge_id);
      if (isFirst) bought.push(recharge_id);
      reward([
        ...things(offer.rewardType, offer.rewardId, offer.rewardCount),
        ...(isFirst ? bonus(offer.firstRewardId, offer.firstRewardCount) : []),
        ...bonus(offer.extraRewardId, offer.extraRewardCount),
      ]);
      did('buy', recharge_id);
      send('S2C_RechargeRecord', role.recharge);
      send('S2C_PushRecharge');
    },
  },
};
