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

/** A card. Without a message the player doesn't have it, and its level is 0. */
export function cardRecord(id: number, message?: CardInfoMessage) {
  const { level = 0, star_level: star = 0 } = message ?? {};
  const effect = (type: number) => (message ? skillEffect(tables, id, level, star, type) : 0);
  return {
    id,
    level,
    /** All experience since the card came. */
    exp: message?.exp ?? 0,
    star,
    score: message?.score ?? 0,
    ...workOf(message),
    /** Refreshes of orders and bounty tasks that the card has used. */
    refreshTimes: message?.refresh_last ?? 0,
    /** Fractions by which the card speeds up and enlarges what its production line makes. */
    speedUp: effect(FASTER),
    yieldPercentage: effect(MORE),
    /** Empty for a card that does not exist. */
    table: ((id > 0 && game.JsonTool.getExcelData('Card', id)) || {}) as Partial<Tables['Card']>,
  };
}

export type CardRecord = Readonly<ReturnType<typeof cardRecord>>;

/** A helper who is hired for a while. Without a message nobody is. */
export const cardHire = (id: number, message?: CardHireInfo) => ({
  id,
  /** Milliseconds; 0: not hired. */
  startTime: (message?.hire_time ?? 0) * 1000,
  expiredTime: (message?.expired_time ?? 0) * 1000,
  ...workOf(message),
  /** Always 0, so that a hire can stand in a list with cards. */
  level: 0,
  score: 0,
  speedUp: 0,
  table: (tables.find('TempCardCfg', id) ?? {}) as Partial<Tables['TempCardCfg']>,
});

export type CardHire = Readonly<ReturnType<typeof cardHire>>;

/** `receive`: the reward was taken. */
export const cardStory = (id: number, receive = false) => ({
  id,
  receive,
  table: (tables.find('CardStoryCfg', id) ?? {}) as Partial<Tables['CardStoryCfg']>,
});

export type CardStory = Readonly<ReturnType<typeof cardStory>>;
