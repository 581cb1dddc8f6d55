import type { Heard } from '../../net/heard.ts';
import { type dayFinish, type eventInfo, S2CMsgDefine } from '../../net/proto.gen.ts';

/** An event outside the town. Times are seconds on the server's clock. */
export interface MapEvent {
  readonly seqId: number;
  /** Rows of "EventRefresh" and "EventPos". */
  readonly eid: number;
  readonly po: number;
  readonly etype: number;
  readonly createT: number;
  /** The option that was taken, a row of "EventSelect"; 0 for none. */
  readonly selectId: number;
  /** The time at which a crew set out, and its cards; 0 while no crew is away. */
  readonly disT: number;
  readonly disInfo: readonly number[];
  /** The points of the last throw of dice, and the number of throws. */
  readonly diceV: number;
  readonly diceN: number;
}

export interface MapEventInfo {
  /** Today's finished events, and those given up, by type. */
  readonly dayFinishNum: readonly dayFinish[];
  readonly giveUpNum: readonly dayFinish[];
  readonly eventList: MapEvent[];
}

const mapEvent = ({ seq_id: seqId, ...event }: eventInfo): MapEvent => ({ seqId, ...event });

/** Keeps the events outside the town, as the server told them last. */
export class BigEventManager {
  #info?: MapEventInfo;

  updateBigEventInfo(...[record, id]: Heard): void {
    if (id !== S2CMsgDefine.S2C_getEventInfo) return;
    const { dayFinishNum, giveUpNum, eventList } = record;
    this.#info = { dayFinishNum, giveUpNum, eventList: eventList.map(mapEvent) };
  }

  getBigEventInfo(): MapEventInfo | undefined {
    return this.#info;
  }
}
