import type { Tables } from '../core/tables.gen.ts';

/** Whether a building belongs to this career alone. */
export const isOnlyOf = (career: number | undefined, { careerId }: Tables['Building']): boolean =>
  career !== undefined && careerId.length === 1 && careerId[0] === career;

/**
 * How many seconds the work on a building takes: its construction (state 1), or the way up from its level (state 2).
 * Nothing while nobody works there. Buildings of the second career have times of their own.
 */
export function workTime(
  state: number,
  building: Tables['Building'],
  level: Tables['BuildingLevel'] | undefined,
  isSecond: boolean,
): number | undefined {
  const work = [undefined, building, level][state];
  return isSecond ? work?.otherCareerTime : work?.time;
}
