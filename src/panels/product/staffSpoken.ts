import type { FocusItem } from '../../core/FocusItem.ts';
import { game } from '../../core/game.ts';
import { buildingName, entry, nameOf, spoken, text } from '../../core/words.ts';
import type { CardHire, CardRecord } from '../../managers/cards/CardManager.ts';
import { priceOf } from '../../managers/items/prices.ts';
import { percents } from '../../rules/percents.ts';
import type { Line } from './productionLine.ts';
import { placeOf, timeOfHire } from './productStaff.ts';
import { GIVEN, type Member } from './staffOf.ts';

/** Everybody who could work on a line, and what they do for it together. */
export const staffEntries = (line: Line, staff: readonly Member[]): FocusItem[] => [
  ...staff.map((member, index) => ({
    TTS: memberWords(member).join(','),
    gameObj: { name: 'PostBtn', index },
    data: member,
  })),
  entry(
    'RepeatBtn',
    spoken(11586, line.name),
    spoken(11587, percents(line.speed)),
    spoken(11588, percents(line.gain)),
    spoken(11589),
    spoken(11590),
  ),
];

const memberWords = (member: Member): string[] => (member.isHire ? helperWords(member) : cardWords(member));

function cardWords({ card, where }: Member & { isHire: false }): string[] {
  const { table, score, star, speedUp, yieldPercentage } = card;
  const quality = game.CardManager.getTextByQuality(table.quality ?? 0);
  return [
    spoken(10153, nameOf(table as { nameId: number }), quality, score, star, percents(speedUp)),
    spoken(11591, percents(yieldPercentage)),
    ...(where === 'busy' ? [busyAt(card)] : []),
    ...(where === 'free' ? [spoken(10154)] : []),
  ];
}

function helperWords({ card, where, isHired }: Member & { isHire: true }): string[] {
  const { table } = card;
  const quality = game.CardManager.getTextByQuality(table.quality ?? 0);
  const time = game.Utilities.formatCountdownTwoUnits(timeOfHire(card));
  return [
    spoken(11298, nameOf(table as { nameId: number }), quality, percents(table.upPercentage ?? 0, 1)),
    ...(where === 'busy' ? [busyAt(card)] : []),
    ...(where === 'free' && isHired ? [spoken(10154)] : []),
    ...(isHired ? [spoken(table.tempType === GIVEN ? 11223 : 10906, time)] : offer(card, time)),
  ];
}

function offer({ table }: CardHire, time: string): string[] {
  const price = game.ItemManager.getListByArray(priceOf(table as Parameters<typeof priceOf>[0]));
  return [spoken(10902, time), spoken(10903, game.ItemManager.getListTTSByItemList(price)), spoken(10904)];
}

function busyAt(card: CardRecord | CardHire): string {
  if (card.bountyTaskId) return spoken(11377, bountyName(card));
  const { building, line } = placeOf(card);
  const name = building ? buildingName(building.id) : '';
  return line ? spoken(11492, name, text(line.nameId)) : spoken(10666, name);
}

/** The second kind of bounties has a table of its own. */
function bountyName({ bountyTaskId, bountyTaskType }: CardRecord | CardHire): string {
  const library = bountyTaskType === 2 ? 'SpecialBountyTaskLibrary' : 'BountyTaskLibrary';
  const row = game.JsonTool.findRow(library, bountyTaskId);
  return row ? text(row.nameId) : '';
}
