import type { AttributeInfo, ProfessionInfo, UnlockRecipe } from '../../src/net/proto.gen.ts';
import type { Feature } from '../feature.ts';
import { whole } from '../messages.ts';
import type { Role } from '../role.ts';
import { isOpen } from '../standing.ts';
import { rows } from '../tables.ts';

declare module '../role.ts' {
  interface Role {
    /** A new role is complete when it has its first. */
    careers: ProfessionInfo[];
    recipes: UnlockRecipe[];
  }
}

/** A career begins with the skills that are open on its first level. */
export function addCareer(role: Role, id: number): void {
  const sort = role.careers.length + 1;
  const career = whole<ProfessionInfo>('ProfessionInfo', { profession: id, profession_level: 1, sort });
  role.careers.push(career);
  career.sub_attributes = rows('SubAttributeCfg')
    .filter((skill) => skill.professionId === id && isOpen(role, skill))
    .map((skill) => whole<AttributeInfo>('AttributeInfo', { sub_attribute_id: skill.id }));
}

export const careers: Feature = {
  role: () => ({ careers: [], recipes: [] }),
  tells: {
    S2C_PushProfessionInfo: ({ role }) => ({ profession_info: role.careers }),
    S2C_PushUnlockRecipe: ({ role }) => ({ unlock_recipe_list: role.recipes }),
  },
};
