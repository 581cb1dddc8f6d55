import type { Feature } from '../feature.ts';

export const developer: Feature = {
  answers: {
    /** Developers give themselves anything. */
    C2S_GmCommand: ({ give }, { type: kind, id, count }) => void give([{ kind, id, count }]),
  },
};
