import { type Language, languageOf } from '../rules/languages.ts';
import type { Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import { isComplete } from '../turn/standing.ts';

declare module '../turn/role.ts' {
  interface Role {
    /** The player's last login in seconds; `info` has the one before. */
    login: number;
    /** When the player was last known to be in the game, in seconds. Phones keep it open for days. */
    seen: number;
    language: Language;
  }
}

export const entering: Feature = {
  role: () => ({ login: 0, seen: 0, language: 'english' }),

  hears: {
    newDay({ role, now, isHere }) {
      if (isHere) role.seen = now;
    },
  },

  answers: {
    C2S_EnterGameRequest(turn, { relink, ai, language, vemo_language }) {
      const { role, now } = turn;
      if (!isComplete(role)) refuse('no such account');
      role.language = languageOf(language || vemo_language, ai === 'pannock');
      if (!relink) {
        role.info.lastLoginTime = role.login;
        role.login = now;
      }
      role.seen = now;
      turn.did('enter');
      turn.tellAll(relink);
    },
  },
};
