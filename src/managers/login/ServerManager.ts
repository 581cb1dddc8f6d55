import type { Heard } from '../../net/heard.ts';
import { S2CMsgDefine } from '../../net/proto.gen.ts';
import { TOWN_VALUES } from '../../rules/things.ts';

/** A point of the day's curve. */
export interface HotSpot {
  /** Ten minutes since midnight; 144 is the end of the day. */
  readonly index: number;
  readonly count: number;
}

/** One of the values that all players of the server raise together. */
const noValue = (id: number) => ({
  id,
  count: 0,
  level: 1,
  /** On the way to the next level. */
  result: 0,
  /** The present activity of the players. */
  hotspot: 0,
});

export type GlobalCurrencyInfo = Readonly<ReturnType<typeof noValue>>;

/** The town index: values that all players of a server raise together. No reset forgets it. */
export class ServerManager {
  /** 0 until the server has sent the data. */
  globalCityLevel = 0;
  /** When the curves are out of date, in milliseconds. */
  nextHotSpotTime = 0;
  #values = TOWN_VALUES.map(noValue);
  readonly #curves = new Map<number, readonly HotSpot[]>();

  updateInfo(...[record, id]: Heard): void {
    if (!record) return;
    if (id === S2CMsgDefine.S2C_GetGlobalCurrency) {
      this.globalCityLevel = record.level;
      const told = new Map(
        record.global_currency_list.map(({ currency_id: id, count, level, result, hotspot }) => [
          id,
          { id, count, level, result, hotspot: hotspot / 100 },
        ]),
      );
      this.#values = this.#values.map(({ id }) => told.get(id) ?? noValue(id));
    }
    // Only news of the town have a level.
    if (id === S2CMsgDefine.S2C_BroadcastCityMessage)
      this.globalCityLevel = record.city_param_info?.city_level || this.globalCityLevel;
    if (id === S2CMsgDefine.S2C_GetHotGraph) {
      this.nextHotSpotTime = record.next_hotspot_timestamp * 1000;
      for (const { currency_id, hot_spots } of record.hot_graphs) {
        const spots = hot_spots.map(({ index, count }) => ({ index, count: count / 100 }));
        this.#curves.set(
          currency_id,
          spots.sort((a, b) => a.index - b.index),
        );
      }
    }
  }

  /** Ordered by id. */
  readonly getGlobalCurrencyList = () => [...this.#values];
  /** The curve of each value that has one, ordered by id. */
  readonly getHotSpotList = () => [...this.#curves].sort(([a], [b]) => a - b).map(([, curve]) => curve);
  readonly getHotSpots = (id: number) => this.#curves.get(id) ?? [];
}
