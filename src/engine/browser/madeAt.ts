import { clock } from '../clock.ts';

/** Milliseconds by which the game's clock is ahead of the page's. */
let ahead = clock.now - performance.now();

/** The time of a gesture or key on the game's clock. A busy machine reports it later. */
export function madeAt({ type, timeStamp }: Event): number {
  // Nobody sets the clock while a finger moves.
  if (type !== 'pointermove') ahead = clock.now - performance.now();
  return Math.round(timeStamp + ahead);
}
