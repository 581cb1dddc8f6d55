import type { Tables } from '../core/tables.gen.ts';

/** The kinds of boards, as "RankConf" numbers them. */
export const BOARD = { experience: 1, score: 2, career: 3, week: 4, town: 5, building: 6 } as const;

/** The places that a board shows. */
export const PLACES = 100;

/** The currency that counts on a weekly board. The exchange shop takes it, and vouchers, which praises bring. */
export const STARS = 114;
export const VOUCHER = 107009;

/** The praises that a player can give in a day. Each first player of a board gets one. */
export const WORSHIPS = 6;

type Board = Tables['RankConf'];

/** The boards that rank all players of a server each day. Boards of buildings open in their houses. */
export const dailyBoards = (boards: readonly Board[]): Board[] =>
  boards.filter(({ rankType, regional }) => !regional && rankType !== BOARD.week && rankType !== BOARD.building);

/** The weekly board of a server that is open at a time, in milliseconds, if there is one. */
export const weeklyBoard = (boards: readonly Board[], server: number, now: number): Board | undefined =>
  boards.find(
    ({ rankType, currencyId, serverId, startTime, endTime }) =>
      rankType === BOARD.week &&
      currencyId === STARS &&
      (!serverId.length || serverId.includes(server)) &&
      (!startTime || (1000 * startTime <= now && now <= 1000 * endTime)),
  );
