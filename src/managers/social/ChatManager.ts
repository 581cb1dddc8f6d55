import { game, service } from '../../core/game.ts';
import type { Heard } from '../../net/heard.ts';
import { type chatMessage, S2CMsgDefine } from '../../net/proto.gen.ts';

/** A line of the chat. Its time is milliseconds. */
export interface ChatMessage {
  readonly roleId: number;
  readonly name: string;
  readonly content: string;
  readonly sendTime: number;
  /** The channel: 101 the town, 102 the news, 103 letters. */
  readonly chatType: number;
}

const TOWN = 101;
const LETTERS = 103;

/** So many lines are kept. */
const MOST = 100;

const line = (chatType: number, said: chatMessage): ChatMessage => ({
  roleId: said.role_id,
  name: said.role_name,
  content: said.message,
  sendTime: said.sendTs * 1000,
  chatType,
});

/** Keeps what players write to each other, and shows the notices of the town. */
export class ChatManager {
  #lines: readonly ChatMessage[] = [];
  #hasNew = false;

  updateChatInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_WorldChat && record.messageInfo) this.#add(line(TOWN, record.messageInfo));
    if (id === S2CMsgDefine.S2C_PrivateChat && record.messageInfo) {
      const letter = line(LETTERS, record.messageInfo);
      this.#hasNew ||= !isOwn(letter);
      this.#add(letter);
    }
    if (id === S2CMsgDefine.S2C_GetWorldChatMessage) {
      const others = this.#lines.filter(({ chatType }) => chatType !== TOWN);
      this.#lines = [...record.message_list.map((said) => line(TOWN, said)), ...others];
    }
  }

  /** The newest lines of the channels that are open to the player, without their own letters. */
  getSortedChatList(count = 3): ChatMessage[] {
    const isOpen = (channel: number) => !game.RoleManager.checkCondition(game.JsonTool.getExcelData('Talk', channel));
    return this.#lines
      .filter((said) => isOpen(said.chatType) && !(said.chatType === LETTERS && isOwn(said)))
      .sort((a, b) => b.sendTime - a.sendTime)
      .slice(0, count);
  }

  /** A letter has come that the player hasn't read. */
  hasNewMessage(): boolean {
    return this.#hasNew;
  }

  /** Those who have written to the player, the latest first. */
  get friendChatList(): { readonly roleId: number }[] {
    const writers = this.#lines.filter((said) => said.chatType === LETTERS && !isOwn(said)).map(({ roleId }) => roleId);
    return [...new Set(writers.reverse())].map((roleId) => ({ roleId }));
  }

  /** Forgets what somebody has written. */
  deleteFriendChatInfo(roleId: number): void {
    this.#lines = this.#lines.filter((said) => said.chatType !== LETTERS || said.roleId !== roleId);
  }

  closeSystemNotice(): void {}

  clearAll(): void {
    this.#lines = [];
    this.#hasNew = false;
  }

  #add(said: ChatMessage): void {
    this.#lines = [...this.#lines, said].slice(-MOST);
  }
}

const isOwn = ({ roleId }: ChatMessage): boolean => roleId === game.RoleManager.getRoleId();

type Own = ChatManager;
declare module '../../core/needs.ts' {
  interface ChatManager extends Own {}
}
service('ChatManager', () => new ChatManager());
