import { SCORE } from '../../src/rules/scores.ts';
import { scoresOf } from '../rules/scores.ts';
import type { Feature } from '../turn/feature.ts';

export const scores: Feature = {
  updates: {
    S2C_PushScoreInfo(role) {
      const scores = scoresOf(role);
      const kinds = Object.keys(SCORE) as (keyof typeof SCORE)[];
      return { score_info: kinds.map((kind) => ({ score_type: SCORE[kind], score: scores[kind] })) };
    },
  },
};
