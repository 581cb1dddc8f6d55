import type { S2C_TutorialGuide } from '../../src/net/proto.gen.ts';
import { mostCoins } from '../../src/rules/pannock.ts';
import { COINS, currency, GEMS, item } from '../../src/rules/things.ts';
import { checkName } from '../rules/names.ts';
import type { Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { isComplete } from '../turn/standing.ts';
import { find, row } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { addCareer } from './careers.ts';
import { chooseAvatar } from './looks.ts';

declare module '../turn/role.ts' {
  interface Role {
    /** The townsperson who brought the player to town. */
    referrer: number;
    tutorial: S2C_TutorialGuide;
  }
}

/** The avatars of new players; others are bought. */
const firstAvatars = [101, 102];

/** The things of every new player, besides the coins that were earned in the tutorial. */
const luggage = [
  ...currency(COINS, 500),
  ...currency(GEMS, 30),
  ...item(401001, 12),
  ...item(401002, 12),
  ...item(102007, 4),
  ...item(101001, 2),
];

/** Refuses these steps for a role that was completed on another device. The player then starts again, and is let in. */
function stillNew(role: Role): void {
  if (isComplete(role)) refuse('logged in elsewhere');
}

/** Adds the first career, which completes the role. */
export function beginCareer(turn: Turn, id: number): void {
  const { role, give, did } = turn;
  addCareer(role, id);
  give([...luggage, ...currency(COINS, role.tutorial.currency_count)]);
  did('begin');
}

/** The steps that create a role. Each is kept, so that the player can continue at any time. */
export const creation: Feature = {
  role: () => ({ referrer: 0, tutorial: whole('S2C_TutorialGuide') }),

  answers: {
    C2S_InitRoleImage({ role, send }, { image_id }) {
      stillNew(role);
      if (!firstAvatars.includes(image_id)) refuse('not there');
      chooseAvatar(role, image_id);
      send('S2C_InitRoleImage', { image_id });
    },

    C2S_ReferralNpc({ role, send }, { npc_id }) {
      role.referrer = npc_id;
      send('S2C_ReferralNpc', { npc_id });
    },

    C2S_InitRoleName(turn, { role_name }) {
      const { role, send } = turn;
      stillNew(role);
      // Another player may have taken the name. The panel shows this code; as an error it would end the connection.
      const code = checkName(role_name, turn);
      if (code) return send('S2C_CheckName', { code });
      role.info.name = role_name;
      send('S2C_InitRoleName', { role_name });
    },

    /** Levels are won in order, and none pays more than its customers do. Other reports are corrected. */
    C2S_TutorialGuide({ role, send }, { guide_id, currency_count }) {
      const { guide_record, currency_count: before } = role.tutorial;
      const level = guide_id === guide_record + 1 && find('PannockLevel', guide_id);
      if (level) {
        const coins = Math.min(Math.max(currency_count, before), before + mostCoins(level));
        role.tutorial = { guide_record: guide_id, currency_count: coins };
      }
      send('S2C_TutorialGuide', role.tutorial);
    },

    /** The answer may have been lost. A second request gets the same career. */
    C2S_InitRoleProfession(turn, { profession }) {
      const { role, need, send } = turn;
      if (!role.careers.length) {
        if (!role.info.image_id || !role.info.name) refuse('not ready');
        need(row('RoleCareer', profession));
        beginCareer(turn, profession);
      }
      send('S2C_InitRoleProfession', { profession: role.careers[0]?.profession });
    },
  },
};
