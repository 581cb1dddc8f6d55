import { clock } from '../clock.ts';

/** When a gesture or a key was made, by the game's clock: a machine that is busy drawing tells of it later. */
export const madeAt = ({ timeStamp }: Event): number => Math.round(clock.now + timeStamp - performance.now());
