import { game } from '../../core/game.ts';
import { readStoredList, writeStored } from '../../core/storedRecord.ts';
import { merged } from '../merged.ts';

/** A line that a player wrote. The words of others pass `escapeText` before they are shown. */
export interface PlayerLine {
  readonly type?: undefined;
  readonly roleId: number;
  readonly name: string;
  readonly serverId: number;
  readonly content: string;
  readonly imageId: number;
  readonly headId: number;
  readonly headFrameId: number;
  readonly chatBubbleId: number;
  /** In milliseconds. */
  readonly sendTime: number;
  readonly guildId: number;
  /** The receiver of a letter. */
  readonly targetId: number;
  readonly targetName: string;
  readonly targetImageId: number;
  readonly targetHeadId: number;
  readonly targetHeadFrameId: number;
  readonly targetChatBubbleId: number;
  readonly targetGuildId: number;
  readonly chatType: number;
}

/** A line of news, without a writer. */
export interface NewsLine {
  readonly type: 102;
  readonly content: string;
  readonly sendTime: number;
  readonly chatType: 102;
}

export type ChatMessage = PlayerLine | NewsLine;

/** The letters between the player and another one, whose details are those of the first letter. */
export interface FriendChatInfo {
  readonly roleId: number;
  readonly name: string;
  readonly serverId: number;
  readonly imageId: number;
  readonly headId: number;
  readonly headFrameId: number;
  readonly chatBubbleId: number;
  readonly guildId: number;
  /** The lines of both players, the oldest first. */
  contentList: readonly PlayerLine[];
  /** 0 while there are none. */
  lastSendTime: number;
  /** The other player has written something that the player hasn't seen. */
  isNew: boolean;
}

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

const isLine = (line: Partial<ChatMessage>): boolean =>
  typeof line.sendTime === 'number' && typeof line.content === 'string';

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
