/** The tables of the games that train a skill. Each serves two types: the first and the second craft have one each. */
const tables = ['MetronomeGame', 'CarveTapGame', 'FlopGame', 'DistractingGame'] as const;
export type GameTable = (typeof tables)[number];

/** The table with the levels of a type of game; undefined for a skill without a game. */
export const gameTable = (gameType: number): GameTable | undefined => tables[Math.ceil(gameType / 2) - 1];
