import type { Tables } from '../../src/core/tables.gen.ts';
import { CONTRIBUTION, EXPERIENCE } from '../../src/rules/things.ts';
import { fromDrop } from '../rules/drops.ts';
import type { Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { find, row } from '../turn/tables.ts';

export const levelOf = ({ info }: Role): Tables['RoleLevelCfg'] => row('RoleLevelCfg', info.level);

/** Raises the role as far as its experience and its stage allow. */
export function rise(role: Role): void {
  const { roleLevelLimit } = row('RoleBreakthroughLevelCfg', role.info.breakthrough_level);
  while (role.info.level < roleLevelLimit && role.info.experience >= levelOf(role).needExp) role.info.level++;
}

/** Experience raises the role's level, contribution its stage. */
export const levels: Feature = {
  currencies: {
    [EXPERIENCE]({ role }, count) {
      role.info.experience += count;
      rise(role);
    },
    [CONTRIBUTION]({ role }, count) {
      role.info.contribute += count;
    },
  },
  updates: {
    S2C_UpdateRoleExp: ({ info }) => ({ level: info.level, experience: info.experience }),
    S2C_UpdateContribute: ({ info }) => ({ contribute: info.contribute }),
  },

  answers: {
    /** Experience beyond the limit of the last stage counts now. */
    C2S_RoleBreakthroughLevel({ role, need, did, send }) {
      const { breakthrough_level: stage } = role.info;
      if (!find('RoleBreakthroughLevelCfg', stage + 1)) refuse('full');
      need(row('RoleBreakthroughLevelCfg', stage));
      role.info.breakthrough_level++;
      rise(role);
      did('stage', role.info.breakthrough_level);
      send('S2C_RoleBreakthroughLevel', { breakthrough_level: role.info.breakthrough_level });
    },

    C2S_ReceiveLevelReward({ role, reward, send }, { level }) {
      const { levelReward } = row('RoleLevelCfg', level);
      const { level_reward_record: taken } = role.extra;
      if (!levelReward) refuse('not there');
      if (role.info.level < level) refuse('not open yet');
      if (taken.includes(level)) refuse('already taken');
      taken.push(level);
      send('S2C_RoleExtraInfo', role.extra);
      reward(fromDrop(levelReward));
    },
  },
};
