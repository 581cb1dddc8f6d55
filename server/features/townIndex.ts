import type { GetHotGraph_Spot } from '../../src/net/proto.gen.ts';
import { isUsable, levelId } from '../../src/rules/buildings.ts';
import { nextDay } from '../../src/rules/days.ts';
import { HEAT } from '../../src/rules/heat.ts';
import { TOWN_VALUES } from '../../src/rules/things.ts';
import { total } from '../../src/rules/total.ts';
import type { Deeds } from '../turn/deeds.ts';
import type { Feature } from '../turn/feature.ts';
import { remembered } from '../turn/remembered.ts';
import type { Role } from '../turn/role.ts';
import { DAY } from '../turn/seconds.ts';
import { find, rows } from '../turn/tables.ts';
import type { Town } from '../turn/town.ts';
import type { Turn } from '../turn/turn.ts';

/** A value of the town that all players raise together. */
interface Value {
  level: number;
  /** On the way to the next level. */
  result: number;
  /** The activity of the players, in the last ten minutes and in the present ones. */
  before: number;
  heat: number;
  /** The heat of the last 24 hours, as messages contain it, the latest last. */
  curve: GetHotGraph_Spot[];
}

declare module '../turn/town.ts' {
  interface Town {
    index: { level: number; since: number; values: Value[] };
  }
}

/** The seconds between two values of the heat. */
const SPAN = DAY / HEAT.daily;
const EACH = 5;
/** After an absence of all players, at most this time is caught up. */
const LONGEST = 30 * DAY;

/** The activity of the townspeople, every two hours from midnight on: they eat at noon and meet in the evening. */
const bustle = [
  [2, 0, 0, 8, 16, 18, 46, 16, 12, 44, 24, 6],
  [8, 4, 4, 10, 18, 24, 44, 30, 26, 50, 68, 32],
  [4, 0, 0, 4, 12, 18, 46, 26, 24, 36, 60, 24],
];

const newValue = (): Value => ({ level: 1, result: 0, before: 0, heat: 0, curve: [] });

/** The sums that a player's buildings add to each value. */
const worth = remembered(({ buildings }: Role): readonly number[] => {
  const steps = buildings
    .filter(isUsable)
    .map(({ building_id: id, level }) => find('BuildingLevel', levelId(id, level))?.index ?? []);
  return TOWN_VALUES.map((_, i) => total(steps, (values) => values[i] ?? 0));
});

/** The sums that all buildings in town add to each value. */
function counts({ players, role, mayOwn }: Turn): number[] {
  const sums = [...worth(role)];
  for (const other of players)
    if (!mayOwn(other)) for (const [i, value] of worth(other).entries()) sums[i] = (sums[i] ?? 0) + value;
  return sums;
}

/** The number of the day's spans at the end of one. The day on which summer time ends begins with some more of them. */
const place = (begin: number): number =>
  Math.max(1, HEAT.daily + 1 - Math.round((nextDay(begin * 1000) / 1000 - begin) / SPAN));

/** The townspeople's part of a value in one span. */
function bustleAt(value: number, place: number): number {
  const hours = bustle[value] ?? [];
  const at = ((place - 1) / HEAT.daily) * hours.length;
  const [before = 0, after = 0] = [hours[Math.floor(at)], hours[Math.ceil(at) % hours.length]];
  return before + (after - before) * (at % 1);
}

/** The present values of the town. */
function townNow(turn: Turn): Town['index'] {
  const { index } = turn.town;
  const now = turn.now - (turn.now % SPAN);
  if (index.since === now) return index;
  // A new town begins with the activity of its townspeople.
  const begin = index.since ? Math.max(index.since, now - LONGEST) : now - DAY;
  const buildings = index.since ? counts(turn) : [];
  for (const [i, value] of index.values.entries()) {
    for (let time = begin; time < now; time += SPAN) {
      const spot = place(time);
      const heat = Math.min(value.heat + bustleAt(i, spot), HEAT.most);
      value.result += ((buildings[i] ?? 0) * heat) / 100;
      value.curve = value.curve.filter(({ index }) => index !== spot);
      value.curve.push({ index: spot, count: Math.round(100 * heat) });
      value.before = value.heat;
      value.heat = 0;
    }
    rise(turn, value, TOWN_VALUES[i] ?? 0);
  }
  index.since = now;
  while (isReady(index)) turn.did('townLevel', ++index.level);
  return index;
}

/** Whether all values have the level that the town's next level needs. */
function isReady({ level, values }: Town['index']): boolean {
  const needed = find('CityValueTitle', level)?.needParamLevel ?? [];
  return needed.length > 0 && needed.every((need, i) => need > 0 && (values[i]?.level ?? 0) >= need);
}

function rise({ did }: Turn, value: Value, id: number): void {
  const needed = () =>
    rows('CityParamCfg').find((one) => one.paramId === id && one.level === value.level)?.needExp ?? -1;
  for (let need = needed(); need > 0 && value.result >= need; need = needed()) {
    value.result -= need;
    did('townValue', id, ++value.level);
  }
}

/** Lets a deed of a player add to the activity of a value. */
const warm =
  (id: number) =>
  (turn: Turn): void => {
    const value = townNow(turn).values[TOWN_VALUES.indexOf(id)];
    if (value) value.heat = Math.min(value.heat + EACH, HEAT.most);
  };

const deeds: Partial<Record<keyof Deeds, number>> = {
  harvest: 201,
  visit: 202,
  upgrade: 202,
  gift: 202,
  play: 203,
  deliver: 203,
};

/** The values that all players of a game server raise together. */
export const townIndex: Feature = {
  town: () => ({ index: { level: 1, since: 0, values: TOWN_VALUES.map(newValue) } }),

  hears: Object.fromEntries(Object.entries(deeds).map(([deed, id]) => [deed, warm(id)])),

  answers: {
    C2S_GetGlobalCurrency(turn) {
      const { level, values, since } = townNow(turn);
      // The part of the last span that lies within the past ten minutes.
      const share = 1 - (turn.now - since) / SPAN;
      const buildings = counts(turn);
      turn.send('S2C_GetGlobalCurrency', {
        level,
        global_currency_list: values.map((value, i) => ({
          currency_id: TOWN_VALUES[i] ?? 0,
          count: buildings[i] ?? 0,
          level: value.level,
          result: Math.floor(value.result),
          hotspot: Math.round(100 * Math.min(value.heat + share * value.before + bustleAt(i, place(since)), HEAT.most)),
        })),
      });
    },

    C2S_GetHotGraph(turn) {
      const { values, since } = townNow(turn);
      turn.send('S2C_GetHotGraph', {
        next_hotspot_timestamp: since + SPAN,
        hot_graphs: values.map(({ curve }, i) => ({
          currency_id: TOWN_VALUES[i] ?? 0,
          hot_spots: curve,
        })),
      });
    },
  },
};
