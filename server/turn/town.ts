/**
 * The data that the players of a game server share. Each feature declares its part beside its code: `declare module
 * '../turn/town.ts' { interface Town { firstMakers: Counts } }`.
 */
// biome-ignore lint/suspicious/noEmptyInterface: features add their parts
export interface Town {}
