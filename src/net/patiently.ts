import { clock, type Stop } from '../engine/index.ts';

/** A timer that is late by this many milliseconds shows that the page itself stood still. */
const STALL = 500;

/** Waits for a message. If the page stood still meanwhile, the message may lie here unread, so the wait begins anew. */
export function patiently(ms: number, run: () => void): Stop {
  const due = clock.now + ms;
  let stop = clock.after(ms, () => {
    if (clock.now - due < STALL) run();
    else stop = patiently(ms, run);
  });
  return () => stop();
}
