import type { Tables } from '../../src/core/tables.gen.ts';
import type { ProfessionInfo } from '../../src/net/proto.gen.ts';
import { type SkillSum, sumSkills } from '../../src/rules/careers.ts';
import { refuse } from './refusal.ts';
import type { Role } from './role.ts';
import { find, rows } from './tables.ts';

export const craftLevel = ({ profession, profession_level }: ProfessionInfo): Tables['CareerLevel'] =>
  rows('CareerLevel').find(({ careerId, level }) => careerId === profession && level === profession_level) ??
  refuse('not there', `career ${profession} has no level ${profession_level}`);

/** Whether some lesson still brings points. When all are full, a craft has to rise first. */
export const canLearn = ({ careers }: Role): boolean =>
  careers.some((career) =>
    career.sub_attributes.some((skill) => skill.sub_attribute_value < craftLevel(career).subAttributesMax),
  );

/** The sum of all skills of a career. */
export const skillsOf = ({ sub_attributes }: ProfessionInfo): SkillSum[] =>
  sumSkills(
    sub_attributes
      .flatMap(({ skill_id_list }) => skill_id_list)
      .flatMap((id) => find('SubAttributeSkillLevelCfg', id) ?? []),
  );

/** Changes the value of a sub-attribute within the limit of its career's level, and updates its skills. Returns the change. */
export function train({ careers }: Role, id: number, points: number): number {
  const career = careers.find(({ sub_attributes }) => sub_attributes.some((one) => one.sub_attribute_id === id));
  const skill = career?.sub_attributes.find(({ sub_attribute_id }) => sub_attribute_id === id);
  if (!career || !skill) return refuse('not there', `no skill ${id} yet`);
  const limit = craftLevel(career).subAttributesMax;
  const before = skill.sub_attribute_value;
  skill.sub_attribute_value = Math.max(0, Math.min(before + points, limit));
  skill.skill_id_list = rows('SubAttributeSkillLevelCfg')
    .filter(({ functionParam1: [of], functionParam2: [least = 0] }) => of === id && skill.sub_attribute_value >= least)
    .map((level) => level.id);
  return skill.sub_attribute_value - before;
}
