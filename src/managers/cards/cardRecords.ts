import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { CardHireInfo, CardInfoMessage } from '../../net/proto.gen.ts';
import { FASTER, MORE, skillEffect } from '../../rules/cards.ts';
import { tables } from './tables.ts';

/** The place where a card works; all are 0 for a card without work. */
const workOf = (message?: CardInfoMessage | CardHireInfo) => ({
  /** The building, by the id of its record, and the production line in it. */
  buildingId: message?.stationed_building ?? 0,
  productionLineId: message?.produce_line_id ?? 0,
  bountyTaskId: message?.bounty_task_id ?? 0,
  bountyTaskType: message?.bounty_task_type ?? 0,
});

/** A card that the player doesn't have. */
export const noCard = (id: number) => ({
  id,
  level: 0,
  /** All experience since the card came. */
  exp: 0,
  star: 0,
  score: 0,
  ...workOf(),
  /** Refreshes of orders and bounty tasks that the card has used. */
  refreshTimes: 0,
  /** Fractions by which the card speeds up and enlarges what its production line makes. */
  speedUp: 0,
  yieldPercentage: 0,
  /** Empty for a card that does not exist. */
  table: ((id > 0 && game.JsonTool.getExcelData('Card', id)) || {}) as Partial<Tables['Card']>,
});

export type CardRecord = Readonly<ReturnType<typeof noCard>>;

export function cardRecord(message: CardInfoMessage): CardRecord {
  const { card_id: id, level, star_level: star } = message;
  return {
    ...noCard(id),
    level,
    exp: message.exp,
    star,
    score: message.score,
    ...workOf(message),
    refreshTimes: message.refresh_last,
    speedUp: skillEffect(tables, id, level, star, FASTER),
    yieldPercentage: skillEffect(tables, id, level, star, MORE),
  };
}

/** The record of a helper who isn't hired. Times are milliseconds. */
export const noHire = (id: number) => ({
  id,
  /** 0: not hired. */
  startTime: 0,
  expiredTime: 0,
  ...workOf(),
  /** Always 0, so that a hire can stand in a list with cards. */
  level: 0,
  score: 0,
  speedUp: 0,
  table: (tables.find('TempCardCfg', id) ?? {}) as Partial<Tables['TempCardCfg']>,
});

export type CardHire = Readonly<ReturnType<typeof noHire>>;

export const cardHire = (message: CardHireInfo): CardHire => ({
  ...noHire(message.card_id),
  startTime: message.hire_time * 1000,
  expiredTime: message.expired_time * 1000,
  ...workOf(message),
});

/** `receive`: the reward was taken. */
export const cardStory = (id: number, receive = false) => ({
  id,
  receive,
  table: (tables.find('CardStoryCfg', id) ?? {}) as Partial<Tables['CardStoryCfg']>,
});

export type CardStory = Readonly<ReturnType<typeof cardStory>>;
