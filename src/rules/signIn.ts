import { nextDay } from './days.ts';

/** Days of a sign-in week. */
export const DAYS = 7;

/** A present waits each local day. Both times are milliseconds; 0 is never. */
export const isDue = (lastTime: number, now: number): boolean => !lastTime || now >= nextDay(lastTime);
