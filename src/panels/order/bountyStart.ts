import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { spoken, text } from '../../core/words.ts';
import { clock } from '../../engine/index.ts';
import { START_TICKET, tripOf } from '../../rules/bounties.ts';
import { Cost } from '../shared/costArgs.ts';
import { speedUp } from '../shared/speedUp.ts';
import { getBountyRisk } from './bountyAttributes.ts';
import { costOf, isPayable, startsLeft, type Task, taskAt } from './bountyTasks.ts';
import { useTickets } from './tickets.ts';

/** The risk in percent from which the player is warned. */
const RISKY = 50;

/** Milliseconds for which a hand points at the crew's first place, and its colours. */
const POINTING = 830;
const HAND = { in: '#b0e84d', out: '#e2f49b' };

/** Sends a crew off if nothing is missing, after the player's confirmation. */
export function setOff(ctrl: PanelControl<'BountyOrder'>, task: Task, crew: readonly number[]): void {
  const cost = costOf(task);
  if (startsLeft().left < 1) return useTickets(ctrl, START_TICKET, Show.noTripsLeft, Say.noTripsLeft);
  if (!crew.length) {
    ctrl.refuse(text(Show.chooseCrewFirst), spoken(Say.chooseCrewFirst));
    return pointAtCrew(ctrl);
  }
  if (cost && !isPayable(cost)) return ctrl.openOver('CostDialog', [[cost], Cost.Order, [task.seq_id]]);
  const warning = getBountyRisk(task, crew) > RISKY ? text(Show.roadIsRisky) : '';
  const { task_index, seq_id } = task;
  const card_list = crew.map((card_id) => ({ card_id, hire_stationed: false }));
  // Meanwhile another task may have come.
  const send = () =>
    taskAt(task_index)?.seq_id === seq_id && game.SenderService.C2S_BountyTaskStart({ task_index, card_list, seq_id });
  ctrl.openOver('Dialog', [
    1,
    [text(Show.setOffTitle), text(Show.foodGoesWithThem) + text(Show.readyToGo), warning],
    send,
  ]);
}

function pointAtCrew({ panel }: PanelControl<'BountyOrder'>): void {
  const place = panel.find('BountyDetail.List_Card').cellAt(0);
  if (!place || game.RookieManager.cursorList.length) return;
  const cursor = game.RookieManager.addCursor(place, undefined, HAND);
  clock.after(POINTING, () => game.RookieManager.removeCursor(cursor));
}

/** Opens the box that brings a crew back sooner. */
export function hurry(ctrl: PanelControl, task: Task): void {
  const timer = tripOf(task.row, task);
  const { task_index } = task;
  const send = (count: number) => game.SenderService.C2S_BountyTaskSpeedup({ task_index, count, use_currency: false });
  const spend = () => ctrl.openOver('SpeedUp', [timer.total, timer.start, timer.skipped, send]);
  speedUp(ctrl, { timer, name: text(task.row.nameId), spend, cost: [Cost.Bounty, [task_index]] });
}
