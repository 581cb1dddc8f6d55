import { COINS, currency, GEMS, item, type Thing } from '../../src/rules/things.ts';
import type { Feature } from '../feature.ts';

declare module '../role.ts' {
  interface Role {
    /** The codes that the player has used. */
    giftCodes: string[];
  }
}

/** The gift codes of this server. Each player can use each code once. */
const gifts = new Map<string, readonly Thing[]>([
  ['WELCOME', [...currency(COINS, 5000), ...currency(GEMS, 50)]],
  ['HURRYUP', item(107001, 3600)],
  ['NEWNAME', item(105001, 1)],
]);

/** The results of a code, as the client knows them. */
const GIVEN = 0;
const UNKNOWN = 1;
const USED = 2;

export const giftCodes: Feature = {
  role: () => ({ giftCodes: [] }),

  answers: {
    C2S_CdkExchange({ role, reward, send }, { cdk_code }) {
      const code = cdk_code.trim().toUpperCase();
      const gift = gifts.get(code);
      if (!gift) return send('S2C_CdkExchange', { result: UNKNOWN });
      if (role.giftCodes.includes(code)) return send('S2C_CdkExchange', { result: USED });
      role.giftCodes.push(code);
      reward(gift);
      send('S2C_CdkExchange', { result: GIVEN });
    },
  },
};
