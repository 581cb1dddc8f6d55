import type { Feature } from '../feature.ts';
import { type Language, languageOf } from '../languages.ts';
import { refuse } from '../refusal.ts';
import { isComplete } from '../standing.ts';

declare module '../role.ts' {
  interface Role {
    /** The player's last login in seconds; `info` has the one before. */
    login: number;
    language: Language;
  }
}

export const entering: Feature = {
  role: () => ({ login: 0, language: 'english' }),

  answers: {
    C2S_EnterGameRequest(turn, { relink, ai, language, vemo_language }) {
      const { role, now } = turn;
      if (!isComplete(role)) refuse('no such account');
      role.language = languageOf(language || vemo_language, ai === 'pannock');
      if (!relink) {
        role.info.lastLoginTime = role.login;
        role.login = now;
      }
      turn.tellAll(relink);
    },
  },
};
