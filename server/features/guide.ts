import type { Feature } from '../feature.ts';

/** How far the player has been shown around. */
export const guide: Feature = {
  answers: {
    C2S_Role_SetGuide({ role, send }, { guideId }) {
      role.info.guideId = guideId;
      send('S2C_Role_SetGuide', { guideId });
    },

    C2S_Role_SetGameIntro({ role, send }, { id }) {
      const { gameIntro } = role.info;
      if (!gameIntro.includes(id)) gameIntro.push(id);
      send('S2C_Role_SetGameIntro', { gameIntro });
    },
  },
};
