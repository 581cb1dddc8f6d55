/** The tables of the games that train a skill. Each serves two types: one for each of the first two careers. */
const tables = ['MetronomeGame', 'CarveTapGame', 'FlopGame', 'DistractingGame'] as const;
export type GameTable = (typeof tables)[number];

/** Where the levels of a type of game stand; nothing for a skill without a game. */
export const gameTable = (gameType: number): GameTable | undefined => tables[Math.ceil(gameType / 2) - 1];
