import { game } from '../../core/game.ts';
import { Say } from '../../core/named.gen.ts';
import { inSentences, soMany, spoken, text } from '../../core/words.ts';
import type { CostInfo, RewardInfo } from '../../net/proto.gen.ts';
import { thingsOf } from '../../rules/rewards.ts';
import { summed } from '../../rules/things.ts';
import { getTextByQuality } from './itemArt.ts';
import { rowOf, type ThingRow } from './itemLists.ts';

/** A thing of a reward, or one that a price lacks. */
interface Spoken {
  readonly count?: number;
  readonly consumeCount?: number;
  readonly table?: ThingRow;
}

/** Rewards are said in full, but only the missing part of prices. */
const amountAndName = ({ count = 0, consumeCount, table }: Spoken): string =>
  soMany(consumeCount === undefined ? count : consumeCount - count, table);

export const getListTTSByItemList = (entries: readonly Spoken[]): string => entries.map(amountAndName).join(',');

export const getListQualityTTSByItemList = (entries: readonly Spoken[]): string =>
  entries
    .map((entry) => `${amountAndName(entry)},${spoken(Say.ofQuality, getTextByQuality(entry.table?.quality ?? 1))}`)
    .join(',');

/** The places where a thing can be had. */
function sources(table?: ThingRow): string {
  if (!table || !('jumpText' in table) || !table.jumpText.length) return spoken(Say.noneYet);
  const places = table.jumpText.map((way, i) => {
    const place = game.JsonTool.getExcelData('JumpPosition', table.jumpId[i] ?? 0)?.ParamText;
    return text(way, place ? text(place) : '');
  });
  return places.join(',');
}

/** Missing things with the places where they can be had. "Missing" is said once. */
export const getGainListTTSByItemList = (entries: readonly Spoken[]): string =>
  inSentences(
    entries.map((entry, i) =>
      spoken(i ? Say.labelled : Say.missingWithSources, amountAndName(entry), sources(entry.table)),
    ),
  );

/** Spent things are said in pieces, as the player chose them by the piece. */
export const getListTTSByCostInfo = ({ type, id, count }: CostInfo): string => soMany(count, rowOf(type, id));

/** Tells a reward of the server, with the sum of each thing. */
export const getListTTSByRewardInfo = (reward: RewardInfo | null | undefined): string =>
  summed(thingsOf(reward))
    .map(({ kind, id, count }) => `${amountAndName({ count, table: rowOf(kind, id) })},`)
    .join('');
