import { game } from '../../core/game.ts';
import { merged } from '../merged.ts';

/** The end of ownership in milliseconds; below 0 there is none, and 0 means not owned. The server counts in seconds. */
const until = (seconds: number) => ({ expireTime: seconds * 1000 });

type Worn = Readonly<ReturnType<typeof until>>;

export const headImage = (headImageId: number, seconds: number) => ({
  headImageId,
  ...until(seconds),
  table: game.JsonTool.getExcelData('RoleHead', headImageId),
});

export const headFrame = (frameId: number, seconds: number) => ({
  frameId,
  ...until(seconds),
  table: game.JsonTool.getExcelData('RoleHeadFrame', frameId),
});

export const chatBubble = (bubbleId: number, seconds: number) => ({
  bubbleId,
  ...until(seconds),
  table: game.JsonTool.getExcelData('RoleChatBubble', bubbleId),
});

export type HeadImageEntry = Readonly<ReturnType<typeof headImage>>;
export type HeadFrameEntry = Readonly<ReturnType<typeof headFrame>>;
export type ChatBubbleEntry = Readonly<ReturnType<typeof chatBubble>>;

export const isOwned = ({ expireTime }: Worn): boolean =>
  expireTime < 0 || expireTime > game.ServerTimeManager.serverTime;

/** Joins changes into the list: a renewal replaces the old entry, and an end of 0 removes it. */
export const renewed = <T extends Worn>(held: readonly T[], changes: readonly T[], id: (entry: T) => number): T[] =>
  merged(held, changes, id).filter(({ expireTime }) => expireTime !== 0);
