import type { S2C_RoleExtraInfo, S2C_RoleInfoResponse } from '../../src/net/proto.gen.ts';
import { HOME_CITY, MOVING_PRICE } from '../../src/rules/homes.ts';
import { RENAME_CARD } from '../../src/rules/names.ts';
import { currency, GEMS, item } from '../../src/rules/things.ts';
import { startUps } from '../rules/languages.ts';
import { checkName } from '../rules/names.ts';
import type { Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import { refuse } from '../turn/refusal.ts';
import { PLAIN_BUBBLE, PLAIN_FRAME } from '../turn/role.ts';
import { DAY } from '../turn/seconds.ts';
import { settings } from '../turn/settings.ts';
import { find, row } from '../turn/tables.ts';

declare module '../turn/role.ts' {
  interface Role {
    extra: S2C_RoleExtraInfo;
  }
}

/** Seconds until a new name can be changed again. */
const NAME_LOCK = 7 * DAY;

/** Kinds of regions in the column `isQuarrow`. */
const CITY = 1;
const DISTRICT = 2;

/** A player's name, home and card. */
export const profile: Feature = {
  role: () => ({
    info: whole<S2C_RoleInfoResponse>('S2C_RoleInfoResponse', {
      level: 1,
      breakthrough_level: 1,
      headFrameId: PLAIN_FRAME,
      chatBubbleId: PLAIN_BUBBLE,
    }),
    extra: whole('S2C_RoleExtraInfo'),
  }),
  tells: { S2C_RoleInfoResponse: ({ role }) => role.info, S2C_RoleExtraInfo: ({ role }) => role.extra },

  answers: {
    /** `change_name_time` in the answer is the time from which the name can be changed again. */
    C2S_ChangeName(turn, { name }) {
      const { role, now, pay, send } = turn;
      if (now < role.extra.change_name_time) refuse('not ready');
      const code = checkName(name, turn);
      if (code) return send('S2C_CheckName', { code });
      pay(item(RENAME_CARD, 1));
      role.info.name = name;
      role.extra.change_name_time = now + NAME_LOCK;
      send('S2C_RoleExtraInfo', role.extra);
      send('S2C_ChangeName', { name });
    },

    /** Moves within the home city are free; all others have a price. */
    C2S_UpdateLocation({ role: { info }, pay, send }, { city_id, region_id }) {
      if (region_id) {
        const isHome = String(info.city_id) === HOME_CITY;
        if (!isHome || row('RegionCityCfg', region_id).isQuarrow !== DISTRICT) refuse('not there');
        info.region_id = region_id;
      } else {
        if (!find('RegionCountryCfg', city_id) && row('RegionCityCfg', city_id).isQuarrow !== CITY) refuse('not there');
        pay(currency(GEMS, MOVING_PRICE));
        info.city_id = city_id;
        info.region_id = 0;
      }
      send('S2C_UpdateLocation', info);
    },

    /** This server runs on one machine, so invitations bring no players. */
    C2S_GetInviteInfo({ role, send }) {
      const page = settings.page + startUps[role.language];
      send('S2C_GetInviteInfo', { invite_url: `${page}#${role.info.role_id}` });
    },
  },
};
