import { clock } from '../engine/index.ts';

/** Milliseconds between a moment and now. Players set the clock of their device back; gestures must not wait for it. */
export const since = (time: number): number => Math.abs(clock.now - time);
