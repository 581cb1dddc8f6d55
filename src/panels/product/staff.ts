import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { buildingName, entry, type FocusItem, nameOf, rowEntry, spoken, text } from '../../core/words.ts';
import type { CardHire, CardRecord } from '../../managers/cards/CardManager.ts';
import { entriesOf, priceOf } from '../../managers/items/prices.ts';
import { percents } from '../../rules/percents.ts';
import { allowsPayment, firstMissing } from '../shared/allows.ts';
import { bountyName } from '../shared/staffCard.ts';
import type { Line } from './productionLine.ts';

/** The place of a worker, for one line: free, on this line, or busy elsewhere. */
export type Where = 'free' | 'here' | 'busy';

/** A card or a helper for a line. */
export type Member = { readonly where: Where } & (
  | { readonly isHire: false; readonly card: CardRecord }
  | { readonly isHire: true; readonly card: CardHire; readonly isHired: boolean }
);

export const isForHire = (member: Member): boolean => member.isHire && !member.isHired;

/** The type of helpers that are given. All others are hired. */
export const GIVEN = 2;

/** Cards on a bounty task have no building, but are busy. */
function whereIs({ buildingId, productionLineId, bountyTaskId }: CardRecord | CardHire, line: Line): Where {
  if (bountyTaskId || (buildingId && buildingId !== line.building.id)) return 'busy';
  if (productionLineId && productionLineId !== line.id) return 'busy';
  return buildingId ? 'here' : 'free';
}

/** The player's cards with a trade of the building, first those who aren't busy, the best ones first; then the helpers. */
export function staffOf(line: Line): Member[] {
  const { cardCareer } = line.building.table;
  const own = game.CardManager.getAllCards()
    .filter(({ table }) => cardCareer.includes(table.career ?? 0))
    .map((card): Member => ({ card, isHire: false, where: whereIs(card, line) }))
    .sort((a, b) => Number(a.where === 'busy') - Number(b.where === 'busy') || b.card.score - a.card.score);
  const helpers = game.CardManager.getAllCardHire()
    .map((card) => ({ card, isHire: true as const, isHired: card.expiredTime > 0, where: whereIs(card, line) }))
    .filter(({ card, isHired }) => isHired || card.table.tempType !== GIVEN)
    .sort((a, b) => (a.card.table.order ?? 0) - (b.card.table.order ?? 0));
  return [...own, ...helpers];
}

/** The time that a hired helper has left; for others the time that they would stay. */
export const timeOfHire = ({ expiredTime, table }: CardHire): number =>
  expiredTime ? Math.max(expiredTime - game.ServerTimeManager.serverTime, 0) : (table.validityDate ?? 0) * 1000;

/** The place where a card is busy: the building, and its line if there is one. */
export function workplaceOf({ buildingId, productionLineId }: CardRecord | CardHire) {
  const building = game.SceneManager.getBuildingInfoById(buildingId)?.table;
  const line = productionLineId ? game.JsonTool.getExcelData('BuildingProduceLine', productionLineId) : undefined;
  return { building, line };
}

// ---- what is heard ----

/** The entries of the staff for a line, after their common effect. */
export const staffEntries = (line: Line, staff: readonly Member[]): FocusItem[] => [
  ...staff.map((member, index) => rowEntry('PostBtn', index, member, ...memberWords(member, line))),
  entry(
    'RepeatBtn',
    spoken(Say.lineTotal, line.name),
    spoken(Say.speedBonus, percents(line.speed)),
    spoken(Say.yieldBonus, percents(line.gain)),
    spoken(Say.whatSpeedDoes),
    spoken(Say.whatYieldDoes),
  ),
];

/** After the name comes the state and the possible action, so that players know it early. */
const memberWords = (member: Member, line: Line): string[] => [
  nameOf(member.card.table as { nameId: number }),
  ...dutyWords(member, line),
  ...(member.isHire ? helperWords(member) : cardWords(member)),
];

function dutyWords(member: Member, line: Line): string[] {
  if (member.where === 'busy') return [busyAt(member.card)];
  if (member.where === 'here') return [spoken(line.isWorking ? Say.worksUntilDone : Say.worksHere)];
  // A line has one place.
  return isForHire(member) ? [] : [spoken(line.worker ? Say.lineFree : Say.tapToAssign)];
}

const qualityName = ({ quality = 0 }: Member['card']['table']): string => game.CardManager.getTextByQuality(quality);

const cardWords = ({ card }: Member & { isHire: false }): string[] => [
  spoken(Say.speedBonus, percents(card.speedUp)),
  spoken(Say.staffYield, percents(card.yieldPercentage)),
  spoken(Say.skill, card.table.productionCapacity),
  spoken(Say.staffSummary, qualityName(card.table), card.score, card.star),
];

function helperWords({ card, isHired }: Member & { isHire: true }): string[] {
  const { table } = card;
  const time = game.Utilities.formatCountdownTwoUnits(timeOfHire(card));
  return [
    spoken(Say.helperOfQuality, qualityName(table)),
    spoken(Say.speedBonus, percents(table.upPercentage ?? 0, 1)),
    spoken(Say.skill, table.productionCapacity),
    ...(isHired
      ? [spoken(table.tempType === GIVEN ? Say.presentStaysFor : Say.staysForAnother, time)]
      : offer(card, time)),
  ];
}

function offer({ table }: CardHire, time: string): string[] {
  const price = entriesOf(table as Parameters<typeof priceOf>[0]);
  return [
    spoken(Say.staysFor, time),
    spoken(Say.hiringCosts, game.ItemManager.getListTTSByItemList(price)),
    spoken(Say.tapToHire),
  ];
}

function busyAt(card: CardRecord | CardHire): string {
  if (card.bountyTaskId) return spoken(Say.awayOnBounty, bountyName(card));
  const { building, line } = workplaceOf(card);
  const name = building ? buildingName(building.id) : '';
  return line ? spoken(Say.worksAtLine, name, text(line.nameId)) : spoken(Say.worksAt, name);
}

// ---- what is done ----

/** Sends a card to a line, takes it back, or hires a helper. */
export function assign(ctrl: PanelControl, line: Line, member: Member): void {
  const { card, isHire, where } = member;
  if (isForHire(member)) {
    const price = priceOf(card.table as Tables['TempCardCfg']);
    if (allowsPayment(ctrl, price, undefined, firstMissing)) game.SenderService.C2S_CardHire({ card_id: card.id });
    return;
  }
  const work = {
    building_seq_id: line.building.id,
    card_id: card.id,
    hire_stationed: isHire,
    produce_line_id: line.id,
  };
  if (where === 'busy') ctrl.refuse('', spoken(Say.busyElsewhere));
  else if (where === 'here') {
    if (line.isWorking) ctrl.refuse(text(Show.waitUntilDone), spoken(Say.waitUntilDone));
    else game.SenderService.C2S_CardStationedCancel(work);
  } else if (line.worker) ctrl.refuse(text(Show.somebodyWorksHere), spoken(Say.callBackFirst, line.worker.name));
  else game.SenderService.C2S_CardStationed(work);
}

/** The effect of the staff on a line, said after a change. */
export const staffNews = (change: number, line: Line): string =>
  [
    spoken(change),
    spoken(Say.buildingStaffScore, game.SceneManager.getFollowScore(line.building.id)),
    spoken(Say.lineSpeed, line.name, percents(line.speed)),
    spoken(Say.lineYield, percents(line.gain)),
  ].join(',');

/** Tells the level from which a building has room for staff. */
export function tellStaffLevel(ctrl: PanelControl, { building }: Line): void {
  const { buildingId, level } = building;
  for (let next = level + 1; ; next++) {
    const row = game.SceneManager.getBuildingLevelTable(buildingId, next);
    if (!row) return;
    if (row.cardCount > 0) return ctrl.refuse(spoken(Say.staffRoomFromLevel, next));
  }
}
