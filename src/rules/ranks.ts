import type { Tables } from '../core/tables.gen.ts';

/** The kinds of boards, as "RankConf" numbers them. */
export const BOARD = { experience: 1, score: 2, career: 3, week: 4, town: 5, building: 6 } as const;

/** How many places a board shows. */
export const PLACES = 100;

/** What the players of a weekly board collect: a currency. */
export const STARS = 114;

/** How often somebody can praise the first of the boards in a day; each of them once. */
export const WORSHIPS = 6;

type Board = Tables['RankConf'];

/** The boards of every day that rank all players of a server. Those of buildings open in their houses. */
export const dailyBoards = (boards: readonly Board[]): Board[] =>
  boards.filter(({ rankType, regional }) => !regional && rankType !== BOARD.week && rankType !== BOARD.building);

/** The weekly board of a server that is open at a time, in milliseconds. There may be none. */
export const weeklyBoard = (boards: readonly Board[], server: number, now: number): Board | undefined =>
  boards.find(
    ({ rankType, currencyId, serverId, startTime, endTime }) =>
      rankType === BOARD.week &&
      currencyId === STARS &&
      (!serverId.length || serverId.includes(server)) &&
      (!startTime || (1000 * startTime <= now && now <= 1000 * endTime)),
  );
