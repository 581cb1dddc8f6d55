import { clock, type Stop } from '../engine/index.ts';

/** How long a busy machine may take to tell that a finger has lifted, in milliseconds. */
const LATE = 50;

/**
 * Runs when a finger has lain for so long. It waits in two steps: a machine that was busy all the time
 * comes to the first one before it hears that the finger has lifted, and a tap would count as held.
 */
export function whenHeld(ms: number, run: () => void): Stop {
  let stop = clock.after(ms - LATE, () => {
    stop = clock.after(LATE, run);
  });
  return () => stop();
}
