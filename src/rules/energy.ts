/** Seconds until a point of energy comes back; a privilege takes some off. */
export const recoveryTime = (privilege: number): number => 600 - privilege;

/** A free meal: its row of "DropRewardCfg", and the milliseconds from one to the next. */
export const MEAL = 100113;
const MEAL_PAUSE = 8 * 3_600_000;

/** Milliseconds until the next free meal; below 0 when it is waiting. */
export const mealIn = (last: number, now: number): number => last + MEAL_PAUSE - now;
