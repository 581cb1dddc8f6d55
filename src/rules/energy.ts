/** Seconds until a point of energy comes back; a privilege takes some off. */
export const recoveryTime = (privilege = 0): number => 600 - privilege;

/** A free meal: its row of "DropRewardCfg", and the milliseconds from one to the next. */
export const MEAL = 100113;
const MEAL_PAUSE = 8 * 3_600_000;

/** The energy, and the time since which the next point has been coming. Times are seconds. */
export interface Energy {
  readonly energy: number;
  readonly check_energy_time: number;
}

/** Adds the energy that has come back by now. None comes while the player has as much as the level allows, or more. */
export function recover({ energy, check_energy_time }: Energy, max: number, time: number, now: number): Energy {
  const points = Math.floor((now - check_energy_time) / time);
  if (energy + points >= max) return { energy: Math.max(energy, max), check_energy_time: now };
  return { energy: energy + points, check_energy_time: check_energy_time + points * time };
}

/** Milliseconds until the next free meal; below 0 when it is waiting. */
export const mealIn = (last: number, now: number): number => last + MEAL_PAUSE - now;
