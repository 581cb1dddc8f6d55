import * as calendar from '../../src/rules/days.ts';
import type { Feature } from '../feature.ts';
import type { Turn } from '../turn.ts';

declare module '../role.ts' {
  interface Role {
    /** When the player's latest day was noticed, in seconds. */
    day: number;
  }
}

/** When the local day after this time begins, in seconds. */
export const nextDay = (now: number): number => calendar.nextDay(now * 1000) / 1000;

/** Whether this is the present day, and not one of those that pass unseen when a player comes back. */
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
