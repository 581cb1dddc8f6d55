import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { merged } from '../merged.ts';

/** A piece of clothing. */
interface Worn {
  /** The end of ownership in milliseconds; below 0 there is none, and 0 means not owned. */
  readonly expireTime: number;
}

export interface HeadImageEntry extends Worn {
  readonly headImageId: number;
  readonly table?: Tables['RoleHead'];
}

export interface HeadFrameEntry extends Worn {
  readonly frameId: number;
  readonly table?: Tables['RoleHeadFrame'];
}

export interface ChatBubbleEntry extends Worn {
  readonly bubbleId: number;
  readonly table?: Tables['RoleChatBubble'];
}

// The server counts in seconds.

export const headImage = (headImageId: number, seconds: number): HeadImageEntry => ({
  headImageId,
  expireTime: seconds * 1000,
  table: game.JsonTool.getExcelData('RoleHead', headImageId),
});

export const headFrame = (frameId: number, seconds: number): HeadFrameEntry => ({
  frameId,
  expireTime: seconds * 1000,
  table: game.JsonTool.getExcelData('RoleHeadFrame', frameId),
});

export const chatBubble = (bubbleId: number, seconds: number): ChatBubbleEntry => ({
  bubbleId,
  expireTime: seconds * 1000,
  table: game.JsonTool.getExcelData('RoleChatBubble', bubbleId),
});

export const isOwned = ({ expireTime }: Worn): boolean =>
  expireTime < 0 || expireTime > game.ServerTimeManager.serverTime;

/** Joins changes into the list: a renewal replaces the old entry, and an end of 0 removes it. */
export const renewed = <T extends Worn>(held: readonly T[], changes: readonly T[], id: (entry: T) => number): T[] =>
  merged(held, changes, id).filter(({ expireTime }) => expireTime !== 0);
