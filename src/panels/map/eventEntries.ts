import { game } from '../../core/game.ts';
import { entry, type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import type { CardRecord } from '../../managers/cards/CardManager.ts';
import type { MapEvent } from '../../managers/games/BigEventManager.ts';
import { isDiceOver } from '../../rules/mapEvents.ts';
import { cardName, tradeOf } from '../shared/staffCard.ts';
import { type Question, questions, rewardsOf } from './BigEventMethod.ts';
import type { Throw } from './diceBox.ts';
import {
  type Choice,
  choiceOf,
  contentOf,
  eventWith,
  getCurEventList,
  getEventNeedText,
  statusOf,
  titleOf,
  typeOf,
  words,
} from './mapEvents.ts';

// The spoken entries of the events outside the town.

const inWords = (ms: number): string => game.Utilities.formatDurationBSeconds(Math.ceil(ms / 1000));

export const initEventListByA11y = (): FocusItem[] =>
  getCurEventList().map((event, index) => rowEntry(`EventBtn_${event.seqId}`, index, event, initEventTTS(event)));

export function initEventTTS(event: MapEvent): string {
  const { state, left } = statusOf(event);
  const status = {
    waiting: () => spoken(11230, inWords(left)),
    open: () => spoken(11232),
    underWay: () => spoken(11233, inWords(left)),
    done: () => spoken(11231),
  }[state];
  return [text(typeOf(event)?.typeNameId ?? 0), titleOf(event), status()].join(',');
}

/** The time that the work still takes. */
export const initEventSelectTTS = (event: MapEvent): string => spoken(11233, inWords(statusOf(event).left));

/** The story, its options or the time that the work still takes, and giving up. */
export function initOperationListByA11y(event: MapEvent): FocusItem[] {
  const content = contentOf(event);
  const story = entry('DetailBtn', words(content?.eventDesId ?? 0), spoken(11234));
  const choices = (content?.selectId ?? []).flatMap((id) => choiceOf(id) ?? []);
  const middle = event.disT
    ? [{ ...entry('SelectListBtn', initEventSelectTTS(event)), data: event }]
    : choices.map((choice, index) => rowEntry('Button_List_1', index, choice, choiceWords(choice, choices.length > 1)));
  return [story, ...middle, entry('GiveUpBtn', spoken(11239))];
}

function choiceWords(choice: Choice, isOneOfMany: boolean): string {
  const { needTTS } = getEventNeedText(choice);
  return [
    words(choice.textId),
    ...(needTTS ? [needTTS] : []),
    ...(choice.eventTime ? [spoken(11238, game.Utilities.formatDurationBSeconds(choice.eventTime))] : []),
    ...(isOneOfMany ? [spoken(11236)] : []),
  ].join(',');
}

export function initEventResultUIByA11y(outcome: Choice): FocusItem[] {
  const rewards = rewardsOf(outcome);
  const won = rewards.length ? [spoken(11242, game.ItemManager.getListTTSByItemList(rewards))] : [];
  return [entry('DetailBtn', words(outcome.textId)), ...won.map((prize) => entry('RewardBtn', prize))];
}

export function initOpenCardListByA11y(
  cards: readonly CardRecord[],
  choice: Choice,
  picked: readonly number[],
): FocusItem[] {
  const people = cards.map((card, index) =>
    rowEntry('Button_List_2', index, card, cardWords(card, picked.includes(card.id))),
  );
  const need = entry('NeedBtn', getEventNeedText(choice).needTTS, spoken(11243));
  return [need, ...people, entry('DispatchBtn', spoken(11245))];
}

function cardWords({ id, star, score, table }: CardRecord, isPicked: boolean): string {
  const away = eventWith(id);
  return [
    spoken(10245, cardName(table)),
    spoken(10249, tradeOf(table).name),
    spoken(10248, star),
    spoken(10246, score),
    away ? spoken(11246, titleOf(away)) : spoken(isPicked ? 11274 : 11256),
  ].join(',');
}

export function initGameUIByA11y(choice: Choice, { points, throws }: Throw): FocusItem[] {
  const [target = 0, most = 0] = choice.eventfunctionParam;
  const isOver = isDiceOver(choice, points, throws);
  const rest = points < target ? [spoken(11251), spoken(11250, most - throws)] : [spoken(11248)];
  if (!isOver) rest.push(spoken(11249));
  return [entry(isOver ? 'RepeatBtn' : 'AgainBtn', spoken(11247, target, points) + rest.join(','))];
}

export const initDialogUIByA11y = (question: Question): FocusItem[] => [
  entry('ConfirmBtn', ...questions[question].map((id) => text(id))),
];
