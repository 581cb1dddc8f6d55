import type { Tables } from '../core/tables.gen.ts';
import { CONDITION } from './conditions.ts';
import { nextDay, nextMonth, nextWeek } from './days.ts';

/** The gift for the first purchase, a row of "RechargeCfg", and the card that comes with it. */
export const FIRST_GIFT = 125;
export const GIFT_CARD = 1012;

type Pack = Tables['RechargeGoodsCfg'];

/** The limits of a pack. The first one that is set counts. */
const limits = [
  { column: 'dayLimit', ends: nextDay },
  { column: 'weekLimit', ends: nextWeek },
  { column: 'monthLimit', ends: nextMonth },
] as const;

const limitOf = (pack: Pack) => limits.find(({ column }) => pack[column] !== -1);

export function isSoldOut(pack: Pack, bought: number): boolean {
  const limit = limitOf(pack);
  return limit !== undefined && bought >= pack[limit.column];
}

/** The time in milliseconds from which a pack's purchases are counted anew; undefined without a limit. */
export const periodEnds = (pack: Pack, now: number): number | undefined => limitOf(pack)?.ends(now);

/** Level ranges count only for packs whose one condition is a level. */
export function isOffered({ functionType, levelRange: [from, to] }: Pack, level: number): boolean {
  if (from === undefined || to === undefined) return true;
  return functionType.length === 1 && functionType[0] === CONDITION.level && from <= level && level <= to;
}
