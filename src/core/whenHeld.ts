import { clock, type Stop } from '../engine/index.ts';

/** Milliseconds by which a busy machine may report the lifting of a finger too late. */
const LATE = 50;

/**
 * Runs once a finger has rested for this many milliseconds. It waits in two steps: after a busy time a device runs the
 * timer before it reports that the finger has lifted, and a tap would count as held.
 */
export function whenHeld(ms: number, run: () => void): Stop {
  let stop = clock.after(ms - LATE, () => {
    stop = clock.after(LATE, run);
  });
  return () => stop();
}
