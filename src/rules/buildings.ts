import type { Tables } from '../core/tables.gen.ts';
import { rowsBy } from './rowsBy.ts';

/** The rank boards on which buildings compete. */
const BUILDING_BOARD = 6;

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

const boardsOf = rowsBy(({ rankType, buildingIdList }: Tables['RankConf']) =>
  rankType === BUILDING_BOARD ? buildingIdList : [],
);

/** The board on which a kind of building has its place; most have none. Only those earn something by themselves. */
export const rankBoard = (
  boards: readonly Tables['RankConf'][],
  building: number,
  server: number,
): Tables['RankConf'] | undefined =>
  boardsOf(boards, building).find(({ serverId }) => !serverId.length || serverId.includes(server));

/** How much more a building earns by its place. */
export function rankFactor(bands: Tables['BuildingAFK'] | undefined, place: number): number {
  const last = (band: number) => bands?.maxRank[band] ?? 0;
  const band = bands?.minRank.findIndex((first, i) => place >= first && (last(i) === -1 || place <= last(i))) ?? -1;
  return bands?.affectValue[band] ?? 1;
}

/** An idle reward can be collected after half an hour and stops growing after eight. Both are milliseconds. */
export const IDLE_READY = 1_800_000;
export const IDLE_FULL = 28_800_000;

/** What has come together since an idle reward was last collected: so much for each whole period, given in seconds. */
export const idleReward = (elapsed: number, period: number, count: number): number =>
  Math.floor(Math.min(Math.max(elapsed, 0), IDLE_FULL) / (period * 1000)) * count;

/** The part of the town's score that a building has, in percent with two decimals. It is never quite nothing. */
export function rankShare(score: number, all: number): number {
  // Computers count 0.07 % as a little more.
  const hundredths = all ? Math.ceil(Number(((score / all) * 10_000).toFixed(6))) : 0;
  return Math.max(hundredths, 1) / 100;
}
