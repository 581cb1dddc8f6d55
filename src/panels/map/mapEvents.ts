import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { itemPicture, uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, nameFor, rowEntry, spoken, text } from '../../core/words.ts';
import type { CardRecord } from '../../managers/cards/CardManager.ts';
import type { MapEvent } from '../../managers/games/BigEventManager.ts';
import { ownedAmount, rowOf } from '../../managers/items/itemLists.ts';
import { rewardsOf } from '../../managers/items/prices.ts';
import { Ask, isDiceOver } from '../../rules/mapEvents.ts';
import { cardName, tradeOf } from '../shared/staffCard.ts';

/** The names of the scores follow this row of "TextEvent". */
const SCORE_NAMES = 103;

/** The picture before an option's demand, and the values for its words. */
interface Need {
  readonly picture: string;
  readonly values: readonly (string | number)[];
}

const staff = (...values: (string | number)[]): Need => ({
  picture: uiPicture(Picture.cards),
  values: [' ', ...values],
});

const cardOf = (id: number): string => cardName(game.JsonTool.getExcelData('Card', id) ?? {});

const needs: Readonly<Record<number, (first: number, second: number, third: number) => Need>> = {
  [Ask.Thing](kind, id, count) {
    const thing = rowOf(kind, id);
    return { picture: itemPicture(thing?.icon), values: [ownedAmount(kind, id), ' ', nameFor(count, thing), count] };
  },
  [Ask.Score](kind, least) {
    const name = game.StringUtil.getString('TextEvent', SCORE_NAMES + kind);
    return { picture: uiPicture(Picture.score), values: [game.RoleManager.getScoreByType(kind), name, least] };
  },
  [Ask.Stars]: (card, star, count) => (card ? staff(cardOf(card), star) : staff(' ', star, count)),
  [Ask.Trade](career, least, count) {
    const { name } = tradeOf({ career });
    return least ? staff(name, least, count) : staff(name, ' ', count);
  },
  [Ask.Cards]: (card, count) => staff(card ? cardOf(card) : ' ', count),
  [Ask.Dice]: (points) => ({ picture: uiPicture(Picture.dice), values: [' ', points] }),
  [Ask.Team]: (career, least, most) => staff(career ? tradeOf({ career }).name : ' ', least, most),
};

/** The demand of an option, shown and spoken; undefined if it has none. */
export function getEventNeedText({ needTextId, eventfunctionType, eventfunctionParam }: Choice): {
  need: string;
  needTTS: string;
} {
  const [first = 0, second = 0, third = 0] = eventfunctionParam;
  const need = needs[eventfunctionType]?.(first, second, third);
  if (!need) return { need: '', needTTS: '' };
  // Without a name in it, the text would contain two spaces.
  const words = game.StringUtil.getString('TextEvent', needTextId, ...need.values)
    .replace(/ +/g, ' ')
    .trim();
  const picture = `<img src='${need.picture}' width='40' height='40'/>`;
  return { need: `${text(Show.needs)}${picture} ${words}`, needTTS: `${text(Show.needs)}${words}` };
}

/** An option of an event, or its outcome. */
export type Choice = Tables['EventSelect'];

/** The points of the last throw of the dice, and the number of throws so far. */
export interface Throw {
  readonly points: number;
  readonly throws: number;
}

/** The state of an event, with the milliseconds until it changes. */
export interface Status {
  readonly state: 'waiting' | 'open' | 'underWay' | 'done';
  readonly left: number;
}

export const words = (id: number): string => game.StringUtil.getString('TextEvent', id);

export const contentOf = ({ eid }: MapEvent) => game.JsonTool.getExcelData('EventRefresh', eid);

export const titleOf = (event: MapEvent): string => words(contentOf(event)?.eventTitlleId ?? 0);

export const choiceOf = (id: number): Choice | undefined => game.JsonTool.getExcelData('EventSelect', id);

/** The common row of all events of a type. */
export const typeOf = ({ etype }: MapEvent) =>
  game.JsonTool.getExcelData('EventType').find(({ eventType }) => eventType === etype);

const known = (): MapEvent[] =>
  game.BigEventManager.getBigEventInfo()?.eventList.sort((a, b) => a.createT - b.createT) ?? [];

/** The number by which the server knows an event, from 1. */
export const indexOf = (seqId: number): number => known().findIndex((event) => event.seqId === seqId) + 1;

export const eventOf = (seqId: number): MapEvent | undefined => known().find((event) => event.seqId === seqId);

/** The events that show on the map. Of several at one place only the oldest shows. */
export function getCurEventList(): MapEvent[] {
  const events = known();
  return events.filter((event, i) => events.findIndex(({ po }) => po === event.po) === i).sort((a, b) => a.po - b.po);
}

/** Milliseconds until the end of something. Its start and length are seconds. */
const leftOf = (start: number, length: number): number => (start + length) * 1000 - game.ServerTimeManager.serverTime;

export function statusOf(event: MapEvent): Status {
  const opens = leftOf(event.createT, contentOf(event)?.freshTime ?? 0);
  if (opens > 0) return { state: 'waiting', left: opens };
  const choice = event.selectId ? choiceOf(event.selectId) : undefined;
  if (!choice) return { state: 'open', left: 0 };
  if (event.disT) {
    const left = leftOf(event.disT, choice.eventTime);
    return left > 0 ? { state: 'underWay', left } : { state: 'done', left: 0 };
  }
  const isPlaying = event.diceN > 0 && !isDiceOver(choice, event.diceV, event.diceN);
  return { state: isPlaying ? 'open' : 'done', left: 0 };
}

export const eventWith = (card: number): MapEvent | undefined =>
  getCurEventList().find(({ disInfo }) => disInfo.includes(card));

/** Questions before something is sent. */
export const questions = {
  send: [Show.confirmSend, Show.awayUntilDone],
  callBack: [Show.confirmCallBack, Show.workNotDoneYet],
  giveUp: [Show.confirmGiveUp, Show.endsWithNothing],
} as const;
export type Question = keyof typeof questions;

// ---- what is heard ----

const inWords = (ms: number): string => game.Utilities.formatDurationBSeconds(Math.ceil(ms / 1000));

/** The events, or in their place that there are none; then the pancakes. */
export function initEventListByA11y(): FocusItem[] {
  const signs = getCurEventList().map((event) => ({
    ...entry(`EventBtn_${event.seqId}`, initEventTTS(event)),
    data: event,
  }));
  return [
    ...(signs.length ? signs : [entry('Quiet', spoken(Say.nothingToDoOutside))]),
    entry('OpenPannockBtn', spoken(Say.pancakesForFun)),
  ];
}

export function initEventTTS(event: MapEvent): string {
  const { state, left } = statusOf(event);
  const status = {
    waiting: () => spoken(Say.beginsIn, inWords(left)),
    open: () => spoken(Say.tapToLook),
    underWay: () => spoken(Say.underWayFor, inWords(left)),
    done: () => spoken(Say.eventDone),
  }[state];
  return [text(typeOf(event)?.typeNameId ?? 0), titleOf(event), status()].join(',');
}

/** The time that the work still takes. */
export const initEventSelectTTS = (event: MapEvent): string => spoken(Say.underWayFor, inWords(statusOf(event).left));

/** The story, its options or the time that the work still takes, and giving up. */
export function initOperationListByA11y(event: MapEvent): FocusItem[] {
  const content = contentOf(event);
  const story = entry('DetailBtn', words(content?.eventDesId ?? 0), spoken(Say.swipeForChoices));
  const choices = (content?.selectId ?? []).flatMap((id) => choiceOf(id) ?? []);
  const middle = event.disT
    ? [{ ...entry('SelectListBtn', initEventSelectTTS(event)), data: event }]
    : choices.map((choice, index) => rowEntry('Button_List_1', index, choice, choiceWords(choice, choices.length > 1)));
  return [story, ...middle, entry('GiveUpBtn', spoken(Say.tapToGiveUp))];
}

function choiceWords(choice: Choice, isOneOfMany: boolean): string {
  const { needTTS } = getEventNeedText(choice);
  return [
    words(choice.textId),
    ...(needTTS ? [needTTS] : []),
    ...(choice.eventTime ? [spoken(Say.eventTakes, game.Utilities.formatDurationBSeconds(choice.eventTime))] : []),
    ...(isOneOfMany ? [spoken(Say.swipeForOtherChoices)] : []),
  ].join(',');
}

export function initEventResultUIByA11y(outcome: Choice): FocusItem[] {
  const rewards = rewardsOf(outcome);
  const won = rewards.length ? [spoken(Say.eventReward, game.ItemManager.getListTTSByItemList(rewards))] : [];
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
  const need = entry('NeedBtn', getEventNeedText(choice).needTTS, spoken(Say.swipeToChooseCrew));
  return [need, ...people, entry('DispatchBtn', spoken(Say.tapToSendThem))];
}

function cardWords({ id, star, score, table }: CardRecord, isPicked: boolean): string {
  const away = eventWith(id);
  return [
    spoken(Say.staffName, cardName(table)),
    spoken(Say.staffTrade, tradeOf(table).name),
    spoken(Say.staffStars, star),
    spoken(Say.staffScore, score),
    away ? spoken(Say.busyWith, titleOf(away)) : spoken(isPicked ? Say.picked : Say.free),
  ].join(',');
}

export function initGameUIByA11y(choice: Choice, { points, throws }: Throw): FocusItem[] {
  const [target = 0, most = 0] = choice.eventfunctionParam;
  const isOver = isDiceOver(choice, points, throws);
  const rest =
    points < target ? [spoken(Say.diceTooLow), spoken(Say.throwsLeft, most - throws)] : [spoken(Say.diceHighEnough)];
  if (!isOver) rest.push(spoken(Say.tapToThrowAgain));
  return [entry(isOver ? 'RepeatBtn' : 'AgainBtn', spoken(Say.neededAndThrown, target, points) + rest.join(','))];
}

export const initDialogUIByA11y = (question: Question): FocusItem[] => [
  entry('ConfirmBtn', ...questions[question].map((id) => text(id))),
];
