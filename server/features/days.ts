import { clock } from '../../src/engine/clock.ts';
import type { Feature } from '../feature.ts';

declare module '../role.ts' {
  interface Role {
    /** When the player's latest day was noticed, in seconds. */
    day: number;
  }
}

/** When the local day after this time begins, in seconds. */
export const nextDay = (now: number): number => clock.date(now * 1000).setHours(24, 0, 0, 0) / 1000;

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
