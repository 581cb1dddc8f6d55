import type { Feature } from '../turn/feature.ts';
import { needDeveloper } from '../turn/refusal.ts';

export const developer: Feature = {
  answers: {
    /** Gives a developer anything. */
    C2S_GmCommand({ give }, { type: kind, id, count }) {
      needDeveloper();
      give([{ kind, id, count }]);
    },
  },
};
