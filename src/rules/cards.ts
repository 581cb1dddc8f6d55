import type { Tables } from '../core/tables.gen.ts';
import { CONDITION } from './conditions.ts';
import { rowsBy } from './rowsBy.ts';
import { total } from './total.ts';

/** The data tables. Client and server each read them in their own way. */
export interface DataTables {
  /** All rows, in the order of their ids. */
  rows<K extends keyof Tables>(table: K): readonly Tables[K][];
  find<K extends keyof Tables>(table: K, id: number): Tables[K] | undefined;
}

/** A skill that a card has, or will have from this level or star on. */
export interface SkillStep {
  /** The list holds one "CardSkill" id. */
  readonly skillId: readonly number[];
  readonly level: number;
  readonly type: typeof BY_LEVEL | typeof BY_STAR;
  readonly lock: boolean;
}

export const BY_LEVEL = 0;
const BY_STAR = 1;

/** Effects of skills, in "CardSkillEffect": fractions for the production line on which the card works. */
export const FASTER = 1;
export const MORE = 2;

/** An item that brings a card a point of experience. */
export const MEDAL = 107003;

/** The step that comes with a level, in "CardSkillTree"; all others come with a star. */
const LEVEL_STEP = 1;

const levelsOf = rowsBy((row: Tables['CardLevel']) => row.cardId);
const starsOf = rowsBy((row: Tables['CardStarLevel']) => row.cardId);
const stepsOf = rowsBy((row: Tables['CardSkillTree']) => row.cardId);

export const levelRow = (tables: DataTables, card: number, level: number): Tables['CardLevel'] | undefined =>
  levelsOf(tables.rows('CardLevel'), card).find((row) => row.level === level);

export const starRow = (tables: DataTables, card: number, star: number): Tables['CardStarLevel'] | undefined =>
  starsOf(tables.rows('CardStarLevel'), card).find((row) => row.level === star);

/** All skills of a card in the order of its steps; those that it doesn't have yet come last. */
export function skillSteps(tables: DataTables, card: number, level: number, star: number): SkillStep[] {
  const steps = stepsOf(tables.rows('CardSkillTree'), card).flatMap(({ skillType, starLevelId: at }): SkillStep[] => {
    const [type, row, reached] =
      skillType === LEVEL_STEP
        ? ([BY_LEVEL, levelRow(tables, card, at), level] as const)
        : ([BY_STAR, starRow(tables, card, at), star] as const);
    return row ? [{ skillId: row.cardSkillId, level: at, type, lock: at > reached }] : [];
  });
  return [...steps.filter(({ lock }) => !lock), ...steps.filter(({ lock }) => lock)];
}

/** The skill that a card uses by its level, if there is one, and then the one by its star. */
export function currentSkills(tables: DataTables, card: number, level: number, star: number): SkillStep[] {
  const own = skillSteps(tables, card, level, star).filter(({ lock }) => !lock);
  return [BY_LEVEL, BY_STAR].flatMap((type) => own.filter((step) => step.type === type).slice(-1));
}

/** The sum of one effect over a card's current skills. */
export function skillEffect(tables: DataTables, card: number, level: number, star: number, effect: number): number {
  const skills = currentSkills(tables, card, level, star).flatMap(({ skillId }) => skillId);
  const effects = skills.flatMap((skill) => tables.find('CardSkill', skill)?.skillEffectId ?? []);
  return total(effects, (id) => {
    const row = tables.find('CardSkillEffect', id);
    return row?.skillType === effect ? (row.skillParam[0] ?? 0) : 0;
  });
}

export const cardScore = (tables: DataTables, card: number, level: number, star: number): number =>
  total(
    [tables.find('Card', card), levelRow(tables, card, level), starRow(tables, card, star)],
    (row) => row?.score ?? 0,
  );

/** A card's experience within its level, and the length of that level, which is 0 for the last one. */
export function levelProgress(tables: DataTables, card: number, level: number, exp: number) {
  const start = levelRow(tables, card, level - 1)?.needExp ?? 0;
  const end = levelRow(tables, card, level + 1) && levelRow(tables, card, level)?.needExp;
  return { done: exp - start, span: (end ?? start) - start };
}

/** The last level that a star opens; 0 when no level is closed to it. */
export function levelLimit(tables: DataTables, card: number, star: number): number {
  const asked = ({ functionParam2 }: Tables['CardLevel']) => functionParam2[1] ?? 0;
  const levels = levelsOf(tables.rows('CardLevel'), card)
    .filter(({ functionType, functionParam1 }) => functionType[1] === CONDITION.cardStar && functionParam1[1] === card)
    .sort((a, b) => a.level - b.level);
  const last = levels.find((row, i) => {
    const next = levels[i + 1];
    return next && star >= asked(row) && star < asked(next);
  });
  return last ? Math.max(...levels.filter((row) => asked(row) === asked(last)).map(({ level }) => level)) : 0;
}
