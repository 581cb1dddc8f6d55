import { surroundings } from './player.ts';

/** For tests that compare exact times: code takes no time, and replies come at once. */
Object.assign(surroundings, { pace: 0, delay: 0 });
