import { clock } from '../engine/index.ts';

/** Milliseconds from one moment to another. Players set the clock of their device back; gestures must not wait for it. */
export const since = (time: number, now = clock.now): number => Math.abs(now - time);
