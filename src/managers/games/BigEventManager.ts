import { service } from '../../core/game.ts';
import type { Heard } from '../../net/heard.ts';
import { type eventInfo, S2CMsgDefine } from '../../net/proto.gen.ts';

/** Keeps what is going on in the town. */
export class BigEventManager {
  eventList: eventInfo[] = [];

  updateBigEventInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_getEventInfo) this.eventList = record.eventList;
  }
}

declare module '../../core/game.ts' {
  interface Game {
    BigEventManager: BigEventManager;
  }
}
service('BigEventManager', () => new BigEventManager());
