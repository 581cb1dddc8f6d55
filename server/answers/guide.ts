import type { Answering } from '../turn.ts';

/** How far the player has been shown around. */
export const guide: Answering = {
  C2S_Role_SetGuide({ role, send }, { guideId }) {
    role.info.guideId = guideId;
    send('S2C_Role_SetGuide', { guideId });
  },

  C2S_Role_SetGameIntro({ role, send }, { id }) {
    const { gameIntro } = role.info;
    if (!gameIntro.includes(id)) gameIntro.push(id);
    send('S2C_Role_SetGameIntro', { gameIntro });
  },

  /** The end of the main task was announced. */
  C2S_MainTask_SetStatus({ role, send }) {
    role.mainTask.status = 1;
    send('S2C_PushMainTaskInfo', role.mainTask);
  },
};
