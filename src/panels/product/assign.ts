import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { spoken, text } from '../../core/words.ts';
import { priceOf } from '../../managers/items/prices.ts';
import { percents } from '../../rules/percents.ts';
import { allowsPayment, firstMissing } from '../shared/allows.ts';
import type { Line } from './productionLine.ts';
import type { Member } from './staffOf.ts';

/** Sends a card to a line, takes it back, or hires a helper. */
export function assign(ctrl: PanelControl, line: Line, member: Member): void {
  const { card, isHire, where } = member;
  if (isHire && !member.isHired) {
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
  if (where === 'busy') ctrl.refuse('', spoken(10667));
  else if (where === 'here') {
    if (line.isWorking) ctrl.refuse(text(10486), spoken(10626));
    else game.SenderService.C2S_CardStationedCancel(work);
  } else if (line.worker) ctrl.refuse(text(10512), spoken(10625, line.worker.name));
  else game.SenderService.C2S_CardStationed(work);
}

/** The effect of the staff on a line, told after a change. */
export const staffNews = (change: number, line: Line): string =>
  [
    spoken(change),
    spoken(10668, game.SceneManager.getFollowScore(line.building.id)),
    spoken(10875, line.name, percents(line.speed)),
    spoken(11280, percents(line.gain)),
  ].join(',');

/** Tells the level from which a building has room for staff. */
export function tellStaffLevel(ctrl: PanelControl, { building }: Line): void {
  const { buildingId, level } = building;
  for (let next = level + 1; ; next++) {
    const row = game.SceneManager.getBuildingLevelTable(buildingId, next);
    if (!row) return;
    if (row.cardCount > 0) return ctrl.refuse(spoken(10686, next));
  }
}
