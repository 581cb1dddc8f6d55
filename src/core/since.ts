import { clock } from '../engine/index.ts';

/**
 * Milliseconds between two moments. If players set back the clock of their device, gestures must not wait until it has
 * caught up.
 */
export const since = (time: number, now = clock.now): number => Math.abs(now - time);
