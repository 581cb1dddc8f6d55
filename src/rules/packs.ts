import type { Tables } from '../core/tables.gen.ts';
import { nextDay, nextMonth, nextWeek } from './days.ts';

type Pack = Tables['RechargeGoodsCfg'];

/** Level ranges count only for packs with this kind of condition. */
const BY_LEVEL = 1;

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

export function isOffered({ functionType, levelRange: [from, to] }: Pack, level: number): boolean {
  if (from === undefined || to === undefined) return true;
  return functionType.length === 1 && functionType[0] === BY_LEVEL && from <= level && level <= to;
}
