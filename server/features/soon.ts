import type { Feature } from '../feature.ts';

const silence = (): void => {};

/**
 * What the client needs of features that are still to come. As soon as one has its own answer it counts, and the line
 * here can go.
 */
export const soon: Feature = {
  answers: {
    // Asked by the client itself, on entering or beside a panel that opens: a refusal would only disturb.
    C2S_GetWorldChatMessage: ({ send }) => send('S2C_GetWorldChatMessage'),
    C2S_GetPrivateChatMessage: ({ send }) => send('S2C_GetPrivateChatMessage'),
    C2S_MainTaskView: silence,
  },
};
