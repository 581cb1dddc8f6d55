import type { Tables } from '../../src/core/tables.gen.ts';
import { oneOf, random } from '../../src/engine/random.ts';
import type { C2S_MapEvent_GiveUp, eventInfo } from '../../src/net/proto.gen.ts';
import { drawByWeight } from '../../src/rules/drops.ts';
import { Ask, type Candidate, flawOf, isDiceOver, lackOf, mostCards, namedCard } from '../../src/rules/mapEvents.ts';
import { SCORE } from '../../src/rules/scores.ts';
import { things } from '../../src/rules/things.ts';
import { scoresOf } from '../rules/scores.ts';
import type { Counts } from '../turn/counts.ts';
import { EARLY, type Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import { mustBe, refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { HOUR } from '../turn/seconds.ts';
import { row, rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';

declare module '../turn/role.ts' {
  interface Role {
    /** The oldest first. */
    mapEvents: eventInfo[];
    /** The number and the time of the last one, in seconds. */
    lastMapEvent: { id: number; time: number };
    /** Today's finished events, and those given up, by type. */
    mapEventsToday: { finished: Counts; givenUp: Counts };
  }
}

type Band = Tables['EventType'];
type Choice = Tables['EventSelect'];

/** Seconds between two new events, while there is room on the map. */
const PAUSE = HOUR;
/** The number of events for a new player. */
const FIRST = 3;

/** The drop after a lost game of dice. */
const CONSOLATION = 200004;

/** The longest list of cards in a request. */
const CREW_LENGTH = 200;

/** The events for players of this level. */
const bandOf = ({ info }: Role): Band | undefined =>
  rows('EventType').find(({ lvlInerval: [from = 0, to = 0] }) => info.level >= from && info.level <= to);

/** The common row of all events of a type. */
const typeRow = (type: number): Band =>
  rows('EventType').find(({ eventType }) => eventType === type) ?? refuse('not there');

const isFull = (role: Role): boolean => role.mapEvents.length >= (bandOf(role)?.eventMapMaxnum ?? 0);

/** Adds an event of a new kind in a free place. */
function happen({ role, now }: Turn): void {
  const { mapEvents, lastMapEvent } = role;
  lastMapEvent.time = now;
  const band = bandOf(role);
  if (!band) return;
  const weights = band.eventId.map((id, i) =>
    mapEvents.some(({ eid }) => eid === id) ? 0 : (band.eventWeight[i] ?? 0),
  );
  const places = band.eventposId.filter((place) => !mapEvents.some(({ po }) => po === place));
  const eid = drawByWeight(band.eventId, weights, random);
  const po = oneOf(places);
  if (!eid || !po) return;
  lastMapEvent.id++;
  const event = { seq_id: lastMapEvent.id, eid, etype: band.eventType, po, createT: now };
  mapEvents.push(whole<eventInfo>('eventInfo', event));
}

const counted = (counts: Counts) => Object.entries(counts).map(([etype, num]) => ({ etype: Number(etype), num }));

/** Sends the events only to players who look at the map, because the list opens it. */
function tell({ role, send }: Turn): void {
  const { finished, givenUp } = role.mapEventsToday;
  send('S2C_getEventInfo', {
    dayFinishNum: counted(finished),
    giveUpNum: counted(givenUp),
    eventList: role.mapEvents,
  });
}

/** Counts something for today, or refuses it at the limit. */
function count(counts: Counts, type: number, most: number): void {
  const times = (counts[type] ?? 0) + 1;
  if (times > most) refuse('no more today');
  counts[type] = times;
}

/** The place and the number of the event in a request; places count from 1. */
type EventPlace = Pick<C2S_MapEvent_GiveUp, 'idx' | 'seq_id'>;

function eventAt({ mapEvents }: Role, { idx, seq_id }: EventPlace): eventInfo {
  const event = mapEvents[idx - 1] ?? refuse('not there', `no event ${idx}`);
  mustBe(event.seq_id, seq_id);
  return event;
}

/** An open event with one of its options, or a refusal. */
function choiceAt({ role, now }: Turn, place: EventPlace, selectId: number): { event: eventInfo; choice: Choice } {
  const event = eventAt(role, place);
  const { freshTime, selectId: choices } = row('EventRefresh', event.eid);
  if (now + EARLY < event.createT + freshTime) refuse('not ready');
  if (!choices.includes(selectId)) refuse('not there', `no option ${selectId}`);
  // After sending cards, or after the last throw of dice, the option can't be changed.
  const isBound =
    event.disT > 0 || (event.diceN > 0 && isDiceOver(row('EventSelect', event.selectId), event.diceV, event.diceN));
  if (isBound && event.selectId !== selectId) refuse('not now');
  return { event, choice: row('EventSelect', selectId) };
}

/** The cards in a request. */
function crewOf({ cards }: Role, cardIdStr: string): Candidate[] {
  if (cardIdStr.length > CREW_LENGTH) refuse('not there');
  const ids = cardIdStr ? cardIdStr.split(',').map(Number) : [];
  if (new Set(ids).size < ids.length) refuse('not there', 'somebody is named twice');
  return ids.map((id) => {
    const card = cards.find(({ card_id, level }) => card_id === id && level > 0);
    if (!card) return refuse('not there', `no card ${id} yet`);
    return { id, star: card.star_level, score: card.score, trade: row('Card', id).career };
  });
}

/** Refuses an option whose demands aren't met, and takes its price. */
function take(turn: Turn, { event, choice }: { event: eventInfo; choice: Choice }, crew: readonly Candidate[]): void {
  const { role, pay } = turn;
  const [first = 0, second = 0, third = 0] = choice.eventfunctionParam;
  const away = role.mapEvents.flatMap(({ disInfo }) => disInfo);
  if (crew.some(({ id }) => away.includes(id))) refuse('busy');
  switch (choice.eventfunctionType) {
    case Ask.Thing:
      return pay(things([first], [second], [third]));
    case Ask.Score: {
      const scores = scoresOf(role);
      const kind = (Object.keys(SCORE) as (keyof typeof SCORE)[]).find((one) => SCORE[one] === first);
      if (!kind || scores[kind] < second) refuse('not enough');
      return;
    }
    case Ask.Dice:
      if (!isDiceOver(choice, event.diceV, event.diceN)) refuse('not ready');
      return;
    case Ask.Stars:
    case Ask.Trade:
    case Ask.Cards:
    case Ask.Team: {
      const named = namedCard(choice);
      if (crew.some((card) => flawOf(choice, card) || (named && card.id !== named))) refuse('not there');
      if (named ? !crew.length : crew.length > mostCards(choice) || lackOf(choice, crew)) refuse('not enough');
    }
  }
}

function outcomeOf({ diceV }: eventInfo, choice: Choice): Choice {
  const isLost = choice.eventfunctionType === Ask.Dice && diceV < (choice.eventfunctionParam[0] ?? 0);
  const outcomes = [choice.nextandweightId1, choice.nextandweightId2].filter(({ length }) => length);
  const weights = outcomes.map(([, weight = 0]) => weight);
  const [drawn = 0] = drawByWeight(outcomes, weights, random) ?? [];
  return row('EventSelect', isLost ? CONSOLATION : drawn);
}

/** Events outside the town. Each has options; some take time, in which the cards are away. */
export const mapEvents: Feature = {
  role: (now) => ({
    mapEvents: [],
    lastMapEvent: { id: 0, time: now - FIRST * PAUSE },
    mapEventsToday: { finished: {}, givenUp: {} },
  }),

  due: [{ when: (role) => (isFull(role) ? undefined : role.lastMapEvent.time + PAUSE), happen }],

  /** Before this turn the map was full, so no event was coming. */
  settles({ before, role, now }) {
    if (isFull(before) && !isFull(role)) role.lastMapEvent.time = now;
  },

  hears: {
    newDay({ role }) {
      role.mapEventsToday = { finished: {}, givenUp: {} };
    },
  },

  answers: {
    C2S_getEventInfo: tell,

    /** Sends cards to an event, or the player alone. */
    C2S_MapEvent_Dispath(turn, { cardIdStr, selectId, ...place }) {
      const chosen = choiceAt(turn, place, selectId);
      const { event, choice } = chosen;
      if (event.disT || !choice.eventTime) refuse('not now');
      const crew = crewOf(turn.role, cardIdStr);
      take(turn, chosen, crew);
      Object.assign(event, { selectId, disT: turn.now, disInfo: crew.map(({ id }) => id) });
      tell(turn);
    },

    C2S_MapEvent_Playdice(turn, { selectId, ...place }) {
      const { event, choice } = choiceAt(turn, place, selectId);
      if (choice.eventfunctionType !== Ask.Dice || isDiceOver(choice, event.diceV, event.diceN)) refuse('not now');
      const die = () => 1 + Math.floor(6 * random());
      Object.assign(event, { selectId, diceV: die() + die(), diceN: event.diceN + 1 });
      turn.send('S2C_MapEvent_Playdice', { randValue: event.diceV, diceN: event.diceN });
    },

    C2S_MapEvent_Finish(turn, { cardIdStr, selectId, ...place }) {
      const { role, now, did, send, reward } = turn;
      const chosen = choiceAt(turn, place, selectId);
      const { event, choice } = chosen;
      if (!event.disT) {
        if (choice.eventTime) refuse('not now');
        take(turn, chosen, crewOf(role, cardIdStr));
      } else if (now + EARLY < event.disT + choice.eventTime) refuse('not ready');
      const { eventCompMaxPerDay } = typeRow(event.etype);
      count(role.mapEventsToday.finished, event.etype, eventCompMaxPerDay);
      role.mapEvents.splice(place.idx - 1, 1);
      const outcome = outcomeOf(event, choice);
      did('mapEvent', event.eid);
      send('S2C_MapEvent_Finish', { nextandweightId: outcome.id });
      tell(turn);
      reward(things(outcome.rewardType, outcome.rewardId, outcome.rewardNum));
    },

    C2S_MapEvent_GiveUp(turn, place) {
      const { role } = turn;
      const { etype } = eventAt(role, place);
      count(role.mapEventsToday.givenUp, etype, typeRow(etype).eventAbanMaxnum);
      role.mapEvents.splice(place.idx - 1, 1);
      tell(turn);
    },
  },
};
