import type { Feature } from '../feature.ts';
import { needDeveloper } from '../refusal.ts';

export const developer: Feature = {
  answers: {
    /** Developers give themselves anything. */
    C2S_GmCommand({ give }, { type: kind, id, count }) {
      needDeveloper();
      give([{ kind, id, count }]);
    },
  },
};
