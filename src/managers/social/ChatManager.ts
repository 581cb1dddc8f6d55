import { game } from '../../core/game.ts';
import type { Heard } from '../../net/heard.ts';
import { type chatMessage, type privateMessage, S2CMsgDefine } from '../../net/proto.gen.ts';
import { CHANNEL } from '../../rules/chat.ts';
import {
  type ChatMessage,
  chatHistory,
  detailsOf,
  type FriendChatInfo,
  holds,
  inTime,
  joined,
  MOST,
  newConversation,
  type Peer,
  type PlayerLine,
  playerLine,
} from './chatHistory.ts';
import { Marquee } from './Marquee.ts';
import { playerNews, townNews } from './newsTexts.ts';

const isOwn = (line: PlayerLine): boolean => line.roleId === game.RoleManager.getRoleId();

const sender = (said: chatMessage): Peer => ({ ...said, role_serverId: said.serverId });

const addressee = (said: chatMessage): Peer => ({
  role_id: said.target_role_id,
  role_name: said.target_role_name,
  role_serverId: said.target_serverId,
  role_image_id: said.target_role_image_id,
  role_head_image_id: said.target_role_head_image_id,
  role_headFrameId: said.target_role_headFrameId,
  role_chatBubbleId: said.target_role_chatBubbleId,
  guildId: said.target_guildId,
});

/** Keeps the lines of the chat, also on the device, and shows the news of the town. */
export class ChatManager extends Marquee {
  /** The lines of the town and the news. Undefined until the server has sent them, or something new has come. */
  #town?: readonly ChatMessage[];
  /** The same for conversations. The one with the latest letter comes first. */
  #letters?: readonly FriendChatInfo[];

  readonly convertProtoToChatMessage = playerLine;
  readonly convertProtoToFrienChatInfo = newConversation;

  updateChatInfo(...[record, id]: Partial<Heard>): void {
    if (!record) return;
    switch (id) {
      case S2CMsgDefine.S2C_WorldChat:
        if (record.messageInfo) this.#addToTown(playerLine(record.messageInfo, CHANNEL.town));
        break;
      case S2CMsgDefine.S2C_SystemChat:
        if (record.messageInfo) this.#tell(playerNews(record.messageInfo), record.messageInfo.send_time);
        break;
      case S2CMsgDefine.S2C_BroadcastCityMessage:
        if (record.city_param_info) this.#tell(townNews(record.city_param_info), record.city_param_info.send_time);
        break;
      case S2CMsgDefine.S2C_GetWorldChatMessage: {
        const told = record.message_list.map((said) => playerLine(said, CHANNEL.town));
        this.#setTown(joined(chatHistory.town, told));
        break;
      }
      case S2CMsgDefine.S2C_PrivateChat:
        if (record.messageInfo) this.#addLetter(record.messageInfo);
        break;
      case S2CMsgDefine.S2C_GetPrivateChatMessage:
        this.#joinLetters(record.message_list);
        break;
      case S2CMsgDefine.S2C_DelPrivateChatMessage:
        this.deleteFriendChatInfo(record.targetId);
    }
  }

  // ---- the town and its news ----

  /** Lines of blocked players are left out. */
  get worldChatList(): ChatMessage[] {
    const blocked = new Set<number | undefined>(game.FriendManager.getBlacklist().map(({ roleId }) => roleId));
    return (this.#town ?? []).filter((line) => line.type || !blocked.has(line.roleId));
  }
  /** Always empty: news stand among the lines of the town. */
  get systemChatList(): ChatMessage[] {
    return [];
  }

  readonly getLastWorldChatMessage = () => this.#town?.at(-1);
  readonly getLastSystemChatMessage = () => this.systemChatList.at(-1);

  #tell(content: string, seconds: number): void {
    if (!content) return;
    this.showSystemNotice(content);
    this.#addToTown({ type: CHANNEL.news, content, sendTime: seconds * 1000, chatType: CHANNEL.news });
  }

  /** Lines that the device has kept stay, also when a new line comes before the history. */
  #addToTown(line: ChatMessage): void {
    this.#setTown([...(this.#town ?? chatHistory.town), line].slice(-MOST));
  }

  #setTown(lines: readonly ChatMessage[]): void {
    this.#town = lines;
    chatHistory.town = lines;
  }

  // ---- letters ----

  get friendChatList(): FriendChatInfo[] {
    return [...(this.#letters ?? [])];
  }

  /** The conversations as the device keeps them, for changes. */
  get #kept(): readonly FriendChatInfo[] {
    this.#letters ??= chatHistory.letters;
    return this.#letters;
  }

  /** The conversation with a player. A new one is kept once there is a letter. */
  getFriendChatInfo(roleId: number): FriendChatInfo {
    const known = this.#kept.find((letters) => letters.roleId === roleId);
    if (known) return known;
    const friend = game.FriendManager.getFriendData(roleId);
    const begun = newConversation({
      role_id: roleId,
      role_name: friend.name ?? String(roleId),
      role_serverId: game.RoleManager.getServerId(),
      role_image_id: friend.imageId ?? 0,
      role_head_image_id: friend.headId ?? 0,
      role_headFrameId: friend.headFrameId ?? 0,
      role_chatBubbleId: friend.chatBubbleId ?? 0,
      guildId: 0,
    });
    this.#letters = [begun, ...this.#kept];
    return begun;
  }

  deleteFriendChatInfo(roleId: number): void {
    this.#setLetters(this.#kept.filter((letters) => letters.roleId !== roleId));
  }

  /** The player has read the letters of somebody. They aren't new on the next day either. */
  clearNewMessage(roleId: number): void {
    const known = this.#letters?.find((letters) => letters.roleId === roleId);
    if (!known?.isNew) return;
    known.isNew = false;
    chatHistory.letters = this.#kept;
  }

  /** Whether a letter has come that the player hasn't seen. */
  readonly hasNewMessage = () => this.friendChatList.some(({ isNew }) => isNew);

  #addLetter(said: chatMessage): void {
    const line = playerLine(said, CHANNEL.letters);
    const peer = isOwn(line) ? addressee(said) : sender(said);
    const known = this.#kept.find(({ roleId }) => roleId === peer.role_id);
    // The last letter before the connection broke is sent once more.
    if (known && holds(known.contentList, line)) return;
    const letters = Object.assign(known ?? newConversation(peer), detailsOf(peer));
    letters.contentList = inTime([...letters.contentList, line]);
    // Times are whole seconds: two letters that cross may have the same.
    if (line.sendTime >= letters.lastSendTime) {
      letters.lastSendTime = line.sendTime;
      letters.isNew ||= !isOwn(line);
    }
    this.#setLetters(known ? this.#kept : [letters, ...this.#kept]);
  }

  /** The server lists all conversations. The device may know more lines of each. */
  #joinLetters(told: readonly privateMessage[]): void {
    const stored = new Map(chatHistory.letters.map((letters) => [letters.roleId, letters]));
    const conversations = told.map((peer) => {
      const known = stored.get(peer.role_id) ?? newConversation(peer);
      const lines = peer.messagelist.map((said) => playerLine(said, CHANNEL.letters));
      const contentList = joined(known.contentList, lines);
      return { ...known, ...detailsOf(peer), contentList, lastSendTime: contentList.at(-1)?.sendTime ?? 0 };
    });
    this.#setLetters(conversations);
  }

  #setLetters(conversations: readonly FriendChatInfo[]): void {
    this.#letters = [...conversations].sort((a, b) => b.lastSendTime - a.lastSendTime);
    chatHistory.letters = this.#letters;
  }

  // ---- all of them ----

  /** The newest lines of the channels that are open to the player, without their own letters. */
  getSortedChatList(count = 3): ChatMessage[] {
    const isOpen = (channel: number) => !game.RoleManager.checkCondition(game.JsonTool.getExcelData('Talk', channel));
    const letters = this.friendChatList.flatMap(({ contentList }) => contentList.filter((line) => !isOwn(line)));
    return [
      ...(isOpen(CHANNEL.town) ? this.worldChatList : []),
      ...this.systemChatList,
      ...(isOpen(CHANNEL.letters) ? letters : []),
    ]
      .sort((a, b) => b.sendTime - a.sendTime)
      .slice(0, count);
  }

  /** Lines that the device keeps stay there. */
  clearAll(): void {
    this.#town = undefined;
    this.#letters = undefined;
  }
}
