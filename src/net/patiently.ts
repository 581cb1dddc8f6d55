import { clock, type Stop } from '../engine/index.ts';

/** A timer this late, in milliseconds, says that the page itself stood still. */
const STALL = 500;

/**
 * Waits for something that the line may bring. When the page stood still meanwhile, it may lie here unread, so the
 * wait begins anew.
 */
export function patiently(ms: number, run: () => void): Stop {
  const due = clock.now + ms;
  let stop = clock.after(ms, () => {
    if (clock.now - due < STALL) run();
    else stop = patiently(ms, run);
  });
  return () => stop();
}
