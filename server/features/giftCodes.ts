import { RENAME_CARD } from '../../src/rules/names.ts';
import { SPEED_UP_ITEM } from '../../src/rules/speedUp.ts';
import { COINS, currency, GEMS, item, type Thing } from '../../src/rules/things.ts';
import type { Feature } from '../turn/feature.ts';
import { HOUR } from '../turn/seconds.ts';

declare module '../turn/role.ts' {
  interface Role {
    /** The codes that the player has used. */
    giftCodes: string[];
  }
}

/** The gift codes of this server. Each player can use each code once. */
const gifts = new Map<string, readonly Thing[]>([
  ['WELCOME', [...currency(COINS, 5000), ...currency(GEMS, 50)]],
  ['HURRYUP', item(SPEED_UP_ITEM, HOUR)],
  ['NEWNAME', item(RENAME_CARD, 1)],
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
