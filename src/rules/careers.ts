import type { Tables } from '../core/tables.gen.ts';

type SkillLevel = Tables['SubAttributeSkillLevelCfg'];

/** How many seconds a study takes. The player's second career has times of its own. */
export const studyTime = (study: Tables['SubAttributeSchoolCfg'], isSecond: boolean): number =>
  isSecond ? study.otherCareerLearnTime : study.learnTime;

/** A career skill, with what its levels come to. */
export interface SkillSum {
  /** The first of its levels. */
  readonly level: SkillLevel;
  readonly values: readonly number[];
}

/** Which of a skill's values grow with its levels, by type; of all other types it is the first. */
const growing: Readonly<Record<number, readonly number[]>> = { 4: [0, 1], 5: [1] };

/** Adds up the levels of career skills, skill by skill. */
export function sumSkills(levels: readonly SkillLevel[]): SkillSum[] {
  const sums = new Map<number, SkillSum>();
  for (const level of levels) {
    const sum = sums.get(level.skillId);
    const grows = growing[level.skillType] ?? [0];
    const add = (value: number, i: number) => (grows.includes(i) ? value + (level.skillParam[i] ?? 0) : value);
    sums.set(level.skillId, sum ? { ...sum, values: sum.values.map(add) } : { level, values: level.skillParam });
  }
  return [...sums.values()];
}
