import type { S2C_PushMainTaskInfo } from '../../src/net/proto.gen.ts';
import type { Feature } from '../feature.ts';
import { whole } from '../messages.ts';

declare module '../role.ts' {
  interface Role {
    mainTask: S2C_PushMainTaskInfo;
  }
}

const FIRST_TASK = 1000001;

export const tasks: Feature = {
  role: () => ({
    mainTask: whole<S2C_PushMainTaskInfo>('S2C_PushMainTaskInfo', { currTaskId: FIRST_TASK }),
  }),
  updates: { S2C_PushMainTaskInfo: ({ mainTask }) => mainTask },

  answers: {
    /** The end of the main task was announced. */
    C2S_MainTask_SetStatus({ role }) {
      role.mainTask.status = 1;
    },
  },
};
