import type { Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import { rows } from '../turn/tables.ts';

/** The player's step in the guide. */
export const guide: Feature = {
  answers: {
    C2S_Role_SetGuide({ role, send }, { guideId }) {
      role.info.guideId = guideId;
      send('S2C_Role_SetGuide', { guideId });
    },

    C2S_Role_SetGameIntro({ role, send }, { id }) {
      if (!rows('GameIntro').some(({ tipsGroup }) => tipsGroup === id)) refuse('not there', `no introduction ${id}`);
      const { gameIntro } = role.info;
      if (!gameIntro.includes(id)) gameIntro.push(id);
      send('S2C_Role_SetGameIntro', { gameIntro });
    },
  },
};
