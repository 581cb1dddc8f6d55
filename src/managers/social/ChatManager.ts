import { service } from '../../core/game.ts';
import type { Heard } from '../../net/heard.ts';

/** Keeps what players write to each other, and shows the notices of the town. */
export class ChatManager {
  updateChatInfo(..._heard: Heard): void {}

  closeSystemNotice(): void {}

  clearAll(): void {}
}

type Own = ChatManager;
declare module '../../core/needs.ts' {
  interface ChatManager extends Own {}
}
service('ChatManager', () => new ChatManager());
