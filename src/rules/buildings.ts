import type { Tables } from '../core/tables.gen.ts';
import { BOARD } from './ranks.ts';
import { rowsBy } from './rowsBy.ts';

/** The work on a building, as messages number it. */
export const STANDING = 0;
export const UNDER_CONSTRUCTION = 1;
export const UPGRADING = 2;

/** The row of "BuildingLevel" for a level of a kind of building. */
export const levelId = (building: number, level: number): number => building * 1000 + level;

/** A building can be used unless it is being built or is a ruin. During an upgrade its old level counts. */
export const isUsable = ({ state, fixed }: { readonly state: number; readonly fixed: boolean }): boolean =>
  fixed && state !== UNDER_CONSTRUCTION;

/** Whether a building belongs to this career alone. */
export const isOnlyOf = (career: number | undefined, { careerId }: Tables['Building']): boolean =>
  career !== undefined && careerId.length === 1 && careerId[0] === career;

/**
 * Seconds that the construction of a building takes, or its upgrade from this level. 0 while nobody works there.
 * Buildings of the second career have times of their own.
 */
export function workTime(
  state: number,
  building: Tables['Building'],
  level: Tables['BuildingLevel'] | undefined,
  isSecond: boolean,
): number | undefined {
  const work = state === UNDER_CONSTRUCTION ? building : state === UPGRADING ? level : undefined;
  return isSecond ? work?.otherCareerTime : work?.time;
}

const boardsOf = rowsBy(({ rankType, buildingIdList }: Tables['RankConf']) =>
  rankType === BOARD.building ? buildingIdList : [],
);

/** The board on which a kind of building has its place; most have none. Only those earn something by themselves. */
export const rankBoard = (boards: readonly Tables['RankConf'][], building: number, server: number) =>
  boardsOf(boards, building).find(({ serverId }) => !serverId.length || serverId.includes(server));

/** The factor by which a building's place on its board raises its earnings. */
export function rankFactor(bands: Tables['BuildingAFK'] | undefined, place: number): number {
  const last = (band: number) => bands?.maxRank[band] ?? 0;
  const band = bands?.minRank.findIndex((first, i) => place >= first && (last(i) === -1 || place <= last(i))) ?? -1;
  return bands?.affectValue[band] ?? 1;
}

/** An idle reward can be collected after half an hour and stops growing after eight. Both are milliseconds. */
export const IDLE_READY = 1_800_000;
export const IDLE_FULL = 28_800_000;

/** The idle reward: `count` for each whole period, given in seconds, times the factor of the building's place. */
export const idleReward = (elapsed: number, period: number, count: number, factor = 1): number =>
  Math.floor(Math.floor(Math.min(Math.max(elapsed, 0), IDLE_FULL) / (period * 1000)) * count * factor);

/** The building's part of the town's score, in percent with two decimals. It is never shown as 0. */
export function rankShare(score: number, all: number): number {
  // In floating point, 0.07 % is a little more than 0.07, and would be rounded up.
  const hundredths = all ? Math.ceil(Number(((score / all) * 10_000).toFixed(6))) : 0;
  return Math.max(hundredths, 1) / 100;
}
