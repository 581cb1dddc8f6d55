import type { Heard } from '../../net/heard.ts';
import { type eventInfo, type S2C_getEventInfo, S2CMsgDefine } from '../../net/proto.gen.ts';

const mapEvent = ({ seq_id: seqId, ...event }: eventInfo) => ({ seqId, ...event });

export type MapEvent = Readonly<ReturnType<typeof mapEvent>>;

const infoOf = ({ dayFinishNum, giveUpNum, eventList }: S2C_getEventInfo) => ({
  dayFinishNum,
  giveUpNum,
  eventList: eventList.map(mapEvent),
});

/** Keeps the events outside the town, as the server sent them last. */
export class BigEventManager {
  #info?: ReturnType<typeof infoOf>;

  updateBigEventInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_getEventInfo) this.#info = infoOf(record);
  }

  readonly getBigEventInfo = () => this.#info;
}
