import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { MapEvent } from '../../managers/games/BigEventManager.ts';
import { isDiceOver } from '../../rules/mapEvents.ts';

/** An option of an event, or its outcome. */
export type Choice = Tables['EventSelect'];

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
