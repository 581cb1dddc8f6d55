import { game } from '../../core/game.ts';
import { buildingName, entry, type FocusItem, nameOf, rowEntry, spoken, text } from '../../core/words.ts';
import type { CardHire, CardRecord } from '../../managers/cards/CardManager.ts';
import { entriesOf, type priceOf } from '../../managers/items/prices.ts';
import { percents } from '../../rules/percents.ts';
import type { Line } from './productionLine.ts';
import { placeOf, timeOfHire } from './productStaff.ts';
import { GIVEN, type Member } from './staffOf.ts';

/** The entries of the staff for a line, after their common effect. */
export const staffEntries = (line: Line, staff: readonly Member[]): FocusItem[] => [
  ...staff.map((member, index) => rowEntry('PostBtn', index, member, ...memberWords(member, line))),
  entry(
    'RepeatBtn',
    spoken(11586, line.name),
    spoken(11587, percents(line.speed)),
    spoken(11588, percents(line.gain)),
    spoken(11589),
    spoken(11590),
  ),
];

/** After the name comes the state and the possible action, so that players know it early. */
const memberWords = (member: Member, line: Line): string[] => [
  nameOf(member.card.table as { nameId: number }),
  ...stateOf(member, line),
  ...(member.isHire ? helperWords(member) : cardWords(member)),
];

function stateOf(member: Member, line: Line): string[] {
  if (member.where === 'busy') return [busyAt(member.card)];
  if (member.where === 'here') return [spoken(line.isWorking ? 78014 : 78013)];
  return member.isHire && !member.isHired ? [] : [spoken(10154)];
}

const qualityName = ({ quality = 0 }: Member['card']['table']): string => game.CardManager.getTextByQuality(quality);

const cardWords = ({ card }: Member & { isHire: false }): string[] => [
  spoken(11587, percents(card.speedUp)),
  spoken(11591, percents(card.yieldPercentage)),
  spoken(11601, card.table.productionCapacity),
  spoken(10153, qualityName(card.table), card.score, card.star),
];

function helperWords({ card, isHired }: Member & { isHire: true }): string[] {
  const { table } = card;
  const time = game.Utilities.formatCountdownTwoUnits(timeOfHire(card));
  return [
    spoken(11298, qualityName(table)),
    spoken(11587, percents(table.upPercentage ?? 0, 1)),
    spoken(11601, table.productionCapacity),
    ...(isHired ? [spoken(table.tempType === GIVEN ? 11223 : 10906, time)] : offer(card, time)),
  ];
}

function offer({ table }: CardHire, time: string): string[] {
  const price = entriesOf(table as Parameters<typeof priceOf>[0]);
  return [spoken(10902, time), spoken(10903, game.ItemManager.getListTTSByItemList(price)), spoken(10904)];
}

function busyAt(card: CardRecord | CardHire): string {
  if (card.bountyTaskId) return spoken(11377, bountyName(card));
  const { building, line } = placeOf(card);
  const name = building ? buildingName(building.id) : '';
  return line ? spoken(11492, name, text(line.nameId)) : spoken(10666, name);
}

/** Special bounty tasks have a table of their own. */
function bountyName({ bountyTaskId, bountyTaskType }: CardRecord | CardHire): string {
  const library = bountyTaskType === 2 ? 'SpecialBountyTaskLibrary' : 'BountyTaskLibrary';
  const row = game.JsonTool.findRow(library, bountyTaskId);
  return row ? text(row.nameId) : '';
}
