import { game } from '../../core/game.ts';
import { readStoredList, writeStored } from '../../core/storedRecord.ts';
import type { chatMessage, privateMessage } from '../../net/proto.gen.ts';
import { asLine, type CHANNEL } from '../../rules/chat.ts';
import { merged } from '../merged.ts';

/** A line that a player wrote. The words of others pass `escapeText` before they are shown. */
export const playerLine = (said: chatMessage, chatType: number) => ({
  roleId: said.role_id,
  name: said.role_name,
  serverId: said.serverId,
  content: asLine(said.message),
  imageId: said.role_image_id,
  headId: said.role_head_image_id,
  headFrameId: said.role_headFrameId,
  chatBubbleId: said.role_chatBubbleId,
  /** In milliseconds. */
  sendTime: said.sendTs * 1000,
  guildId: said.guildId,
  /** The receiver of a letter. */
  targetId: said.target_role_id,
  targetName: said.target_role_name,
  targetImageId: said.target_role_image_id,
  targetHeadId: said.target_role_head_image_id,
  targetHeadFrameId: said.target_role_headFrameId,
  targetChatBubbleId: said.target_role_chatBubbleId,
  targetGuildId: said.target_guildId,
  chatType,
});

export interface PlayerLine extends Readonly<ReturnType<typeof playerLine>> {
  readonly type?: undefined;
}

/** A line of news, without a writer. */
export interface NewsLine {
  readonly type: typeof CHANNEL.news;
  readonly content: string;
  readonly sendTime: number;
  readonly chatType: typeof CHANNEL.news;
}

export type ChatMessage = PlayerLine | NewsLine;

/** The other player of a conversation, as the server sends it. */
export type Peer = Omit<privateMessage, 'messagelist'>;

/** The other player's details, which may change from letter to letter. */
export const detailsOf = (peer: Peer) => ({
  roleId: peer.role_id,
  name: peer.role_name,
  serverId: peer.role_serverId,
  imageId: peer.role_image_id,
  headId: peer.role_head_image_id,
  headFrameId: peer.role_headFrameId,
  chatBubbleId: peer.role_chatBubbleId,
  guildId: peer.guildId,
});

/** The letters between the player and another one. */
export const newConversation = (peer: Peer) => ({
  ...detailsOf(peer),
  /** The lines of both players, the oldest first. */
  contentList: [] as readonly PlayerLine[],
  /** 0 while there are none. */
  lastSendTime: 0,
  /** The other player has written something that the player hasn't seen. */
  isNew: false,
});

export type FriendChatInfo = ReturnType<typeof newConversation>;

/** The most lines that each list keeps. */
export const MOST = 100;

/** The newest lines, in the order of time. */
export const inTime = <T extends ChatMessage>(lines: readonly T[]): T[] =>
  [...lines].sort((a, b) => a.sendTime - b.sendTime).slice(-MOST);

const keyOf = (line: ChatMessage): string => JSON.stringify([line.sendTime, line.type ?? line.roleId, line.content]);

export const holds = (lines: readonly ChatMessage[], line: ChatMessage): boolean =>
  lines.some((one) => keyOf(one) === keyOf(line));

/** Joins the lines on the device with those of the server, each line once. */
export const joined = <T extends ChatMessage>(stored: readonly T[], told: readonly T[]): T[] =>
  inTime(merged(stored, told, keyOf));

/** Each player on each game server has lists of their own. */
const place = (list: string): string => `${list}${game.RoleManager.getServerId()}_${game.RoleManager.getRoleId()}`;

const isLine = (line: Partial<ChatMessage> | null): boolean =>
  typeof line?.sendTime === 'number' && typeof line.content === 'string';

/** The chat's lists on the device. */
export const chatHistory = {
  get town(): ChatMessage[] {
    return readStoredList<ChatMessage>(place('_WorldChatList_')).filter(isLine);
  },
  set town(lines: readonly ChatMessage[]) {
    writeStored(place('_WorldChatList_'), lines);
  },

  get letters(): FriendChatInfo[] {
    return readStoredList<FriendChatInfo>(place('_FriendChatList_'))
      .filter(({ contentList }) => Array.isArray(contentList))
      .map((letters) => ({ ...letters, contentList: letters.contentList.filter(isLine) }));
  },
  set letters(conversations: readonly FriendChatInfo[]) {
    writeStored(place('_FriendChatList_'), conversations);
  },
};
