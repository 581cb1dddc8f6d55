import type { Feature } from '../feature.ts';
import { refuse } from '../refusal.ts';
import { isComplete } from '../standing.ts';

declare module '../role.ts' {
  interface Role {
    /** When the player last came, in seconds; `info` tells the time before. */
    login: number;
  }
}

export const entering: Feature = {
  role: () => ({ login: 0 }),

  answers: {
    C2S_EnterGameRequest(turn, { relink }) {
      const { role, now } = turn;
      if (!isComplete(role)) refuse('no such account');
      if (!relink) {
        role.info.lastLoginTime = role.login;
        role.login = now;
      }
      turn.tellAll(relink);
    },
  },
};
