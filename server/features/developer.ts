import type { Feature } from '../feature.ts';
import { refuse } from '../refusal.ts';

export const developer: Feature = {
  answers: {
    /** Developers give themselves anything; nobody who comes from a platform can. */
    C2S_GmCommand({ isTyped, give }, { type: kind, id, count }) {
      if (!isTyped) refuse('not now');
      give([{ kind, id, count }]);
    },
  },
};
