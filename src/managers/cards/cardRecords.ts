import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { CardHireInfo, CardInfoMessage } from '../../net/proto.gen.ts';
import { FASTER, MORE, skillEffect } from '../../rules/cards.ts';
import { tables } from './tables.ts';

/** The place where a card works; all are 0 for a card without work. */
interface Work {
  /** The building, by the id of its record, and the production line in it. */
  readonly buildingId: number;
  readonly productionLineId: number;
  readonly bountyTaskId: number;
  readonly bountyTaskType: number;
}

export interface CardRecord extends Work {
  readonly id: number;
  /** 0: the player doesn't have the card. */
  readonly level: number;
  /** All experience since the card came. */
  readonly exp: number;
  readonly star: number;
  readonly score: number;
  /** Refreshes of orders and bounty tasks that the card has used. */
  readonly refreshTimes: number;
  /** Fractions by which the card speeds up and enlarges what its production line makes. */
  readonly speedUp: number;
  readonly yieldPercentage: number;
  /** Empty for a card that does not exist. */
  readonly table: Partial<Tables['Card']>;
}

/** A helper who is hired for a while. Times are milliseconds. */
export interface CardHire extends Work {
  readonly id: number;
  /** 0: not hired. */
  readonly startTime: number;
  readonly expiredTime: number;
  /** Always 0, so that a hire can stand in a list with cards. */
  readonly level: 0;
  readonly score: 0;
  readonly speedUp: 0;
  readonly table: Partial<Tables['TempCardCfg']>;
}

export interface CardStory {
  readonly id: number;
  /** The reward was taken. */
  readonly receive: boolean;
  readonly table: Partial<Tables['CardStoryCfg']>;
}

const idle: Work = { buildingId: 0, productionLineId: 0, bountyTaskId: 0, bountyTaskType: 0 };

const workOf = (message: CardInfoMessage | CardHireInfo): Work => ({
  buildingId: message.stationed_building,
  productionLineId: message.produce_line_id,
  bountyTaskId: message.bounty_task_id,
  bountyTaskType: message.bounty_task_type,
});

/** A card that the player doesn't have. */
export const noCard = (id: number): CardRecord => ({
  id,
  level: 0,
  exp: 0,
  star: 0,
  score: 0,
  ...idle,
  refreshTimes: 0,
  speedUp: 0,
  yieldPercentage: 0,
  table: (id > 0 && game.JsonTool.getExcelData('Card', id)) || {},
});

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

/** The record of a helper who isn't hired. */
export const noHire = (id: number): CardHire => ({
  id,
  startTime: 0,
  expiredTime: 0,
  ...idle,
  level: 0,
  score: 0,
  speedUp: 0,
  table: tables.find('TempCardCfg', id) ?? {},
});

export const cardHire = (message: CardHireInfo): CardHire => ({
  ...noHire(message.card_id),
  startTime: message.hire_time * 1000,
  expiredTime: message.expired_time * 1000,
  ...workOf(message),
});

export const cardStory = (id: number, receive = false): CardStory => ({
  id,
  receive,
  table: tables.find('CardStoryCfg', id) ?? {},
});
