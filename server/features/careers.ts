import type { AttributeInfo, GetProfessionStats_Stats, ProfessionInfo, UnlockRecipe } from '../../src/net/proto.gen.ts';
import { townspeopleIn } from '../rules/townspeople.ts';
import type { Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { isOpen } from '../turn/standing.ts';
import { row, rows } from '../turn/tables.ts';
import { settleIn } from './buildings.ts';

declare module '../turn/role.ts' {
  interface Role {
    /** A role is complete with its first career. */
    careers: ProfessionInfo[];
    recipes: UnlockRecipe[];
  }
}

/** Adds a career with the skills of its first level. */
export function addCareer(role: Role, id: number): void {
  const sort = role.careers.length + 1;
  const career = whole<ProfessionInfo>('ProfessionInfo', { profession: id, profession_level: 1, sort });
  role.careers.push(career);
  openSkills(role, career);
}

/** Adds the skills that the level of a career opens. */
export function openSkills(role: Role, { profession, sub_attributes }: ProfessionInfo): void {
  const open = rows('SubAttributeCfg').filter((skill) => skill.professionId === profession && isOpen(role, skill));
  for (const { id: sub_attribute_id } of open)
    if (!sub_attributes.some((skill) => skill.sub_attribute_id === sub_attribute_id))
      sub_attributes.push(whole<AttributeInfo>('AttributeInfo', { sub_attribute_id }));
}

/** The number of players in each career, townspeople among them. */
export const careerStats = (roles: readonly Role[]): GetProfessionStats_Stats[] =>
  rows('RoleCareer').map(({ id }) => ({
    profession_id: id,
    count:
      townspeopleIn(id) + roles.filter(({ careers }) => careers.some(({ profession }) => profession === id)).length,
  }));

export const careers: Feature = {
  role: () => ({ careers: [], recipes: [] }),
  tells: { S2C_PushProfessionInfo: ({ role }) => ({ profession_info: role.careers }) },
  updates: { S2C_PushUnlockRecipe: ({ recipes }) => ({ unlock_recipe_list: recipes }) },

  answers: {
    /** The player's stage opens a second career. Its studio is built at once, and the panel waits for the numbers. */
    C2S_UnlockProfession({ role, roles, before, send }, { profession_id }) {
      const { CareerSelect } = row('RoleBreakthroughLevelCfg', role.info.breakthrough_level);
      if (!CareerSelect.includes(profession_id)) refuse('not open yet');
      if (role.careers.some(({ profession }) => profession === profession_id)) refuse('already taken');
      addCareer(role, profession_id);
      settleIn(role, profession_id);
      send('S2C_PushProfessionInfo', { profession_info: role.careers });
      send('S2C_PushSceneInfo', { building_info: role.buildings, unlock_terrain_id_list: role.terrains });
      const others = roles.filter((one) => one !== before);
      send('S2C_GetProfessionStats', { stats_list: careerStats([...others, role]) });
    },
  },
};
