import * as calendar from '../../src/rules/days.ts';
import type { Feature } from '../turn/feature.ts';
import type { Turn } from '../turn/turn.ts';

declare module '../turn/role.ts' {
  interface Role {
    /** The last day that the player's features have heard of, in seconds. */
    day: number;
  }
}

/** The start of the next local day, in seconds. */
export const nextDay = (now: number): number => calendar.nextDay(now * 1000) / 1000;

/** False for past days, which are caught up when a player returns. */
export const isToday = ({ now, until }: Turn): boolean => nextDay(now) > until;

/** A day begins at local midnight. */
export const days: Feature = {
  role: (now) => ({ day: now }),
  due: [
    {
      when: ({ day }) => nextDay(day),
      happen({ role, now, did }) {
        role.day = now;
        did('newDay');
      },
    },
  ],
};
