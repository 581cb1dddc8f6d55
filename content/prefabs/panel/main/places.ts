import { screen, space } from '../../kit/index.ts';

/** How far everything stays from the sides. */
export const edge = space.m;

/** Where the rows of the main screen begin. */
export const rows = { role: screen.top, sides: 216 } as const;

/** Heights of the bar at the lower edge, and of the task above it. */
export const bar = 168;
export const task = 104;
