import { levelOf } from '../../server/features/levels.ts';
import type { Role } from '../../server/turn/role.ts';
import { isOpen } from '../../server/turn/standing.ts';
import { find } from '../../server/turn/tables.ts';
import { levelId } from '../../src/rules/buildings.ts';
import { COINS, ENERGY } from '../../src/rules/things.ts';
import { total } from '../../src/rules/total.ts';
import { opened } from './features.ts';

/** The levels that are promised after this many days. */
const promised: Readonly<Record<number, readonly [least: number, most: number]>> = {
  1: [5, 7],
  4: [10, 13],
  10: [13, 17],
  20: [17, 21],
  30: [20, 25],
  60: [28, 32],
  90: [33, 37],
};

/** Up to this day, no two in a row open nothing. Recipes and chapters don't count: there are many of them then. */
const FIRST = 9;

/**
 * The most days without a change in each of these: what has opened, an empty first day, the level, the main task, too
 * much energy, idle coins.
 */
const MOST = { news: 4, emptiness: 0, level: 4, task: 5, energy: 2, coins: 1 };

/** What the developer reads if it takes longer. */
const complaints = {
  news: 'nothing new has opened',
  emptiness: 'nothing but recipes and chapters has opened',
  level: 'the level has stayed the same',
  task: 'the main task has stayed the same',
  energy: 'there was more energy than the limit',
  coins: 'there were more coins than the next four upgrades cost',
};

/** After the first month all this may take longer. */
const MONTH = 30;
const LATER = { ...MOST, news: 5, level: 9, task: 20 };

/** The coins that the player's next four upgrades cost. What costs less comes first. */
function nextUpgrades(role: Role): number {
  const prices = role.buildings.flatMap(({ building_id: id, level }) => {
    const step = find('BuildingLevel', levelId(id, level));
    const isNext = step && find('BuildingLevel', step.id + 1) && isOpen(role, step);
    return isNext ? (step.costCount[step.costId.indexOf(COINS)] ?? 0) : [];
  });
  return total(prices.sort((a, b) => a - b).slice(0, 4), (price) => price);
}

/** Checks the pace of the month, which is neither too fast nor too slow. */
export class Pace {
  /** The promises that weren't kept. */
  readonly broken: string[] = [];
  /** All that has opened so far. */
  readonly #open = new Set<string>();
  /** The present value of each state, and the evening on which it was first seen. */
  readonly #since = new Map<string, { readonly state: unknown; readonly day: number }>();

  /** Looks at the player in the evening; returns what the day has opened. */
  look(role: Role, day: number, isByEar: boolean): string[] {
    const { info, mainTask, currencies } = role;
    const { [COINS]: coins = 0, [ENERGY]: energy = 0 } = currencies;
    const { energyMax } = levelOf(role);
    const news = opened(role).filter((name) => !this.#open.has(name));
    for (const name of news) this.#open.add(name);

    // What differs each day is never the same.
    const states = {
      news: [...this.#open].filter((name) => !name.startsWith('FunctionOpen')).length,
      emptiness: (day <= FIRST && news.every((name) => /^(RecipeCfg|chapter)/.test(name))) || day,
      level: info.level,
      task: mainTask.currTaskId,
      energy: (day > 10 && energy > energyMax) || day,
      coins: (day > 10 && (isByEar || day > MONTH) && coins > nextUpgrades(role)) || day,
    };
    const limits = day > MONTH ? LATER : MOST;
    for (const [what, state] of Object.entries(states) as [keyof typeof MOST, unknown][]) {
      if (this.#since.get(what)?.state !== state) this.#since.set(what, { state, day });
      const days = day - (this.#since.get(what)?.day ?? day);
      if (days > limits[what]) this.broken.push(`day ${day}: for ${days} days ${complaints[what]}`);
    }
    const [least, most] = promised[day] ?? [0, 100];
    const faults: Readonly<Record<string, boolean>> = {
      [`level ${info.level}, but it should be ${least} to ${most}`]: info.level < least || info.level > most,
      'no main task': mainTask.finishFlag !== 0,
      [`${energy} energy, more than twice the limit`]: energy > 2 * energyMax,
    };
    this.broken.push(...Object.keys(faults).flatMap((fault) => (faults[fault] ? `day ${day}: ${fault}` : [])));
    return news;
  }
}
