import type { Craft } from '../core/named.ts';
import type { Tables } from '../core/tables.gen.ts';
import { CONDITION } from './conditions.ts';
import { exact, percents } from './percents.ts';
import { type Timer, timeLeft } from './speedUp.ts';

/** The two crafts, rows of "RoleCareer". */
export const CRAFT = { sugar: 101, dough: 102 } as const satisfies Readonly<Record<string, Craft>>;

type SkillLevel = Tables['SubAttributeSkillLevelCfg'];

/** Seconds that a study takes. The player's second career has times of its own. */
export const studyTime = (study: Tables['SubAttributeSchoolCfg'], isSecond: boolean): number =>
  isSecond ? study.otherCareerLearnTime : study.learnTime;

export interface SkillSum {
  readonly level: SkillLevel;
  readonly values: readonly number[];
}

/** The values of a skill that grow with its levels, by the skill's type. For all other types it is the first value. */
const growing: Readonly<Record<number, readonly number[]>> = { 4: [0, 1], 5: [1] };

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

/** Types of career skills on which rules depend. */
const LIKELIER = 1;
export const AFTER_FAILURE = 2;
const LEARNS_MORE = 4;

const valuesOf = (skills: readonly SkillSum[], kind: number): readonly number[] =>
  skills.find(({ level }) => level.skillType === kind)?.values ?? [];

/** Points that a study brings, with the skills of its career. */
export function studyGain({ addValue }: Tables['SubAttributeSchoolCfg'], skills: readonly SkillSum[]): number {
  const [, more = 0] = valuesOf(skills, LEARNS_MORE);
  return addValue + Math.floor(exact(addValue * more));
}

export const isLastLevel = ({ functionType }: Pick<Tables['CareerLevel'], 'functionType'>): boolean =>
  functionType.includes(CONDITION.end);

/** The chance that a career reaches its next level, and the parts that it is made of. All in percent. */
export interface LevelUpChance {
  /** Depends on the career's level, and on the failures since it was reached. */
  readonly basis: number;
  /** Comes from a skill. */
  readonly skill: number;
  /** Comes from another skill, for some time after a failure. */
  readonly consolation: number;
  /** Milliseconds until the consolation ends. */
  readonly left: number;
  readonly total: number;
}

/** `failed` is the time of the last failure, in milliseconds like `now`. */
export function levelUpChance(
  { baseSuccessProbability: base, mercyProbability: mercy }: Tables['CareerLevel'],
  failures: { readonly count: number; readonly failed: number },
  skills: readonly SkillSum[],
  now: number,
): LevelUpChance {
  const [likelier = 0] = valuesOf(skills, LIKELIER);
  const [seconds = 0, after = 0] = valuesOf(skills, AFTER_FAILURE);
  const window: Timer = { total: seconds * 1000, start: failures.failed, skipped: 0 };
  const left = Math.max(timeLeft(window, now), 0);
  const basis = Math.round(exact(10_000 * (base + failures.count * mercy))) / 100;
  const skill = exact(percents(likelier, 2) * base);
  const consolation = left > 0 ? percents(after, 2) : 0;
  return { basis, skill, consolation, left, total: exact(Math.min(basis + skill + consolation, 100)) };
}
