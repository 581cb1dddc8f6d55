import type { Tables } from '../../src/core/tables.gen.ts';
import { CONTRIBUTION, EXPERIENCE } from '../../src/rules/things.ts';
import type { Feature } from '../feature.ts';
import type { Role } from '../role.ts';
import { row } from '../tables.ts';

export const levelOf = ({ info }: Role): Tables['RoleLevelCfg'] => row('RoleLevelCfg', info.level);

/** Takes all levels for which the experience is enough and which the role's stage allows. */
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
};
