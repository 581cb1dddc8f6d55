import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill, inOneRow, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { portrait, uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, nameOf, soMany, spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { CURRENCY } from '../../rules/things.ts';
import { hop } from '../shared/hop.ts';
import { cardName, looksOf } from '../shared/staffCard.ts';
import { artIn, owned, thingCell } from '../shared/thing.ts';
import { drawAttributes, getAttributeTTS } from './bountyAttributes.ts';
import * as bounty from './bountyTasks.ts';
import { BountyState, type Task } from './bountyTasks.ts';

const COMMON = 1;
const stars = [
  Picture.bronzeStar,
  Picture.bronzeStar,
  Picture.silverStar,
  Picture.goldStar,
  Picture.rainbowStar,
] as const;

const inWords = (ms: number): string => game.Utilities.formatCountdownTwoUnits(ms);

export class BountyDetailMethod extends PanelMethod {
  static initBountyDetailUI(root: RootOf<'BountyOrder'>, task: Task, crew: readonly number[]): void {
    const page = root.find('BountyDetail');
    const { row } = task;
    const cost = bounty.costOf(task);
    const isCommon = task.task_type === COMMON;
    const star = uiPicture(isCommon ? (stars[row.starLevel - 1] ?? stars[0]) : Picture.specialStar);
    fill(page, {
      Image: uiPicture(isCommon ? Picture.road : Picture.specialRoad),
      'Title.Name': text(row.nameId),
      'Title.Time': inWords(row.waitTime * 1000),
      'Title.List_Star': Array.from({ length: row.starLevel }, () => ({ Star: star })),
      'State.Name': nameOf(cost?.table),
      ...artIn('State', cost),
      List_Card: Array.from({ length: row.dispatchNum }, (_, place) => memberCell(crew[place])),
    });
    BountyDetailMethod.initRewardListUI(page, task);
    drawAttributes(page.find('Attribute'), task, crew);
    BountyDetailMethod.drawState(root, task);
  }

  static initRewardListUI(page: Node, task: Task): void {
    const all = bounty.promisedBy(task).map(thingCell);
    fill(page, {
      'Reward.List_1': all.filter(({ data }) => data.type === CURRENCY),
      'Reward.List_2': all.filter(({ data }) => data.type !== CURRENCY),
    });
    inOneRow(page, 'Reward.List_1', 'Reward.List_2', 0);
  }

  /** In play by sight the crew hops, one card after the other, and leaves. */
  static playSetOff(root: RootOf<'BountyOrder'>): void {
    const crew = root.find('BountyDetail.List_Card');
    crew.array.forEach((_, i) => void hop(crew.cellAt(i)?.find('Head'), 120 * i));
  }

  /** Draws the parts that change with the time. */
  static drawState(root: RootOf<'BountyOrder'>, task: Task): void {
    const state = bounty.getBountyState(task);
    const isOpen = state === BountyState.Open;
    const cost = bounty.costOf(task);
    const price = cost ? owned(cost) : '';
    fill(root.find('BountyDetail'), {
      Time: { visible: isOpen },
      'Time.Label': bounty.clockText(bounty.replacedIn(task)),
      'State.Number': isOpen ? price : text(state === BountyState.Running ? Show.onTheRoad : Show.backHome),
      'State.Image': { visible: state === BountyState.Finished },
      'State.SupBtn': { visible: isOpen && !!cost && !bounty.isPayable(cost) },
      GiveUpBtn: { visible: isOpen },
      SetOffBtn: { visible: isOpen },
      SpeedUpBtn: {
        visible: state === BountyState.Running,
        label: `${text(Show.speedUp)}  ${bounty.clockText(bounty.backIn(task))}`,
      },
      RewardBtn: { visible: state === BountyState.Finished },
    });
  }

  static initBountyDetailByA11y(task: Task, crew: readonly number[]): FocusItem[] {
    const [risk, chance, gain] = getAttributeTTS(task, crew);
    const state = bounty.getBountyState(task);
    const names = crew.map((id) => spoken(Say.memberName, cardName(game.CardManager.getCard(id).table)));
    const next = state === BountyState.Open ? [spoken(crew.length ? Say.swipeToSetOff : Say.swipeToCrew)] : [];
    const last = {
      [BountyState.Open]: [entry('GiveUpBtn', spoken(Say.swapBounty)), entry('SetOffBtn', spoken(Say.setOff))],
      [BountyState.Running]: [],
      [BountyState.Finished]: [entry('RewardBtn', spoken(Say.seeHowItWent))],
    };
    return [
      entry('TaskBtn', BountyDetailMethod.getBountyFreshTTS(task), ...next),
      stateEntry(task, state),
      entry('TaskRewardBtn', spoken(Say.reward), game.ItemManager.getListTTSByItemList(bounty.promisedBy(task))),
      entry('YieldBtn', gain),
      entry('RiskBtn', risk),
      entry('ChanceBtn', chance),
      entry(
        'CardBtn',
        spoken(Say.crew),
        spoken(Say.roomForCrew, task.row.dispatchNum),
        ...(names.length ? names : [spoken(Say.nobody)]),
        ...(state === BountyState.Open ? [spoken(Say.tapToChooseCrew)] : []),
      ),
      ...last[state],
    ];
  }

  /** The task in words: its name, its duration, and the time until it is replaced. */
  static getBountyFreshTTS(task: Task): string {
    const { nameId, starLevel, waitTime } = task.row;
    const left = bounty.replacedIn(task);
    const words = [
      text(nameId),
      spoken(Say.bountyStars, starLevel),
      spoken(Say.bountyTakesTime, inWords(waitTime * 1000)),
    ];
    return [...words, ...(left > 0 ? [spoken(Say.replacedIn, inWords(left))] : [])].join(',');
  }
}

function memberCell(card?: number) {
  const { head } = card === undefined ? {} : looksOf(game.CardManager.getCard(card).table);
  return { Logo: { visible: !head }, Head: portrait(head) };
}

function stateEntry(task: Task, state: BountyState): FocusItem {
  if (state === BountyState.Finished) return entry('ItemBtn', spoken(Say.crewIsHome));
  if (state === BountyState.Running)
    return entry('SpeedUpBtn', spoken(Say.crewBackIn, inWords(bounty.backIn(task))) + spoken(Say.tapToSpeedTrip));
  const cost = bounty.costOf(task);
  if (!cost) return entry('ItemBtn');
  const words = [
    spoken(Say.bountyCosts, soMany(cost.count, cost.table)),
    spoken(Say.stockForBounty, cost.havingCount ?? 0),
  ];
  return entry('ItemBtn', ...words, ...(bounty.isPayable(cost) ? [] : [spoken(Say.tapToBuyRest)]));
}
