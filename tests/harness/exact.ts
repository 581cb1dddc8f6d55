import { surroundings } from './player.ts';

/**
 * For the tests of a file that compare times to the second, or what shows in one certain moment: code takes no time,
 * and answers come at once.
 */
Object.assign(surroundings, { pace: 0, delay: 0 });
