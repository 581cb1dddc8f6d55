import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { itemPicture } from '../../core/uiPicture.ts';
import type { Label } from '../../engine/index.ts';
import * as rules from '../../rules/cards.ts';
import { rowsBy } from '../../rules/rowsBy.ts';
import type { CardRecord } from './cardRecords.ts';
import { tables } from './tables.ts';

const storiesOf = rowsBy((row: Tables['CardStoryCfg']) => row.cardId);

/** An empty record beyond the last level. */
export const getLevelTable = (level: number, cardId: number): Partial<Tables['CardLevel']> =>
  rules.levelRow(tables, cardId, level) ?? {};

/** An empty record beyond the last star. */
export const getStarTable = (star: number, cardId: number): Partial<Tables['CardStarLevel']> =>
  rules.starRow(tables, cardId, star) ?? {};

/** One story of a card by its number, or without that all of them in their order. */
export function getStoryTable(cardId: number): readonly Tables['CardStoryCfg'][];
export function getStoryTable(cardId: number, order: number): Tables['CardStoryCfg'] | undefined;
export function getStoryTable(cardId: number, order?: number): unknown {
  const stories = storiesOf(game.JsonTool.getExcelData('CardStoryCfg'), cardId);
  return order === undefined
    ? [...stories].sort((a, b) => a.order - b.order)
    : stories.find((story) => story.order === order);
}

/** A card that the player doesn't have yet will begin with level 1. */
export const getCardLvDataByLvAndId = (level: number, cardId: number): Tables['CardLevel'] | undefined =>
  rules.levelRow(tables, cardId, Math.max(level, 1));

export const getCardScoreByLvAndId = (level: number, star: number, cardId: number): number =>
  rules.cardScore(tables, cardId, level, star);

/** The card's experience within its level, and the length of that level. */
export const getLevelProgress = ({ id, level, exp }: CardRecord): { done: number; span: number } =>
  rules.levelProgress(tables, id, level, exp);

/** The experience that a level takes; 0 beyond the last one. */
export const getNeedExpIncrement = (cardId: number, level: number): number =>
  rules.levelProgress(tables, cardId, level, 0).span;

/** The last level that a star opens; 0 when no level is closed to it. */
export const getCardLevelLimit = (star: number, cardId: number): number => rules.levelLimit(tables, cardId, star);

/** For each quality the colour of its name, the frame and the ground of a card. */
const qualities = [
  { color: '#ffffff', frame: 10085, bg: 90008 },
  { color: '#7bb0ff', frame: 10084, bg: 90009 },
  { color: '#d686ff', frame: 10086, bg: 90010 },
  { color: '#ffd631', frame: 10083, bg: 90011 },
  { color: '#ff4949', frame: 10082, bg: 90012 },
] as const;

const lookOf = (quality: number) => qualities[quality - 1] ?? qualities[0];

/** The name of a quality. If a label is given, it shows the name in its colour. */
export function getTextByQuality(quality: number, label?: Label): string {
  const text = game.StringUtil.getString('TextStage', 910000 + quality);
  label?.fill({ text, color: lookOf(quality).color });
  return text;
}

export function getCardResByQuality({ id, quality }: Tables['Card']): { frame: string; bg: string } {
  if (!qualities[quality - 1]) console.warn(`Card ${id} has the unknown quality ${quality}`);
  const { frame, bg } = lookOf(quality);
  return {
    frame: game.JsonTool.getExcelData('ResourceImage', frame)?.url ?? '',
    bg: itemPicture(bg),
  };
}
