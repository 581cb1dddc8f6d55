import { clock } from '../clock.ts';

/** The time of a gesture or key on the game's clock. A busy machine reports it later. */
export const madeAt = ({ timeStamp }: Event): number => Math.round(clock.now + timeStamp - performance.now());
