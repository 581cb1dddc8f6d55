import { service } from '../../core/game.ts';
import type { Heard } from '../../net/heard.ts';
import { type GetGlobalCurrency_GlobalCurrency, S2CMsgDefine } from '../../net/proto.gen.ts';

/** The town index: what all players of the server have brought about together. */
export class ServerManager {
  level = 0;
  /** Ordered by id. */
  values: GetGlobalCurrency_GlobalCurrency[] = [201, 202, 203].map(none);
  /** When the hot spots change, in milliseconds. */
  nextHotspotTime = 0;

  updateInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_GetGlobalCurrency) {
      this.level = record.level;
      this.values = this.values.map(
        (known) =>
          record.global_currency_list.find((value) => value.currency_id === known.currency_id) ??
          none(known.currency_id),
      );
    }
    if (id === S2CMsgDefine.S2C_GetHotGraph) this.nextHotspotTime = record.next_hotspot_timestamp * 1000;
  }
}

function none(currency_id: number): GetGlobalCurrency_GlobalCurrency {
  return { currency_id, count: 0, level: 0, result: 0, hotspot: 0 };
}

declare module '../../core/game.ts' {
  interface Game {
    ServerManager: ServerManager;
  }
}
service('ServerManager', () => new ServerManager());
