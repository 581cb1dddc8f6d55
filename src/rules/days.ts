import { clock } from '../engine/clock.ts';

/** The milliseconds of a usual day. Some are an hour longer or shorter, so the next midnight is `nextDay`. */
export const DAY_MS = 86_400_000;

/** The days from each day of the week to the next Monday, from Sunday on. */
const toMonday = [1, 7, 6, 5, 4, 3, 2];

function midnight(ms: number, days: number): number {
  const date = clock.date(ms);
  date.setDate(date.getDate() + days);
  return date.setHours(0, 0, 0, 0);
}

/** The start of the next local day, in milliseconds. */
export const nextDay = (ms: number): number => midnight(ms, 1);

/** The start of the next week, on a Monday. */
export const nextWeek = (ms: number): number => midnight(ms, toMonday[clock.date(ms).getDay()] ?? 7);

export function nextMonth(ms: number): number {
  const date = clock.date(ms);
  date.setMonth(date.getMonth() + 1, 1);
  return date.setHours(0, 0, 0, 0);
}
