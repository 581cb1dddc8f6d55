import { THEATRE } from './buildingKinds.ts';
import { total } from './total.ts';

/** The conditions of a data row: lists with one entry for each. */
export interface Conditions {
  readonly functionType?: readonly number[];
  /** The first value of each; some tables call it `functionParam1`. */
  readonly functionParam?: readonly number[];
  readonly functionParam1?: readonly number[];
  readonly functionParam2?: readonly number[];
  readonly functionParam3?: readonly number[];
  readonly functionParam4?: readonly number[];
  readonly cardId?: number;
  readonly careerId?: number | readonly number[];
}

/** One condition. The data name each value that its type takes. */
export interface Condition {
  readonly type: number;
  readonly values: readonly [number, number, number, number];
  /** The card that the row is about. */
  readonly cardId: number;
  readonly careerId: number;
}

/** The facts about a player that conditions ask for. */
export interface Standing {
  readonly level: number;
  readonly contribution: number;
  /** Private orders delivered; missing before the first main task. */
  readonly orders?: number;
  /** Missing before the first. */
  readonly mainTask?: { readonly id: number; readonly isDone: boolean };
  /** Only cards that the player has. */
  readonly cards: readonly { id: number; level: number; star: number; trade: number }[];
  readonly buildings: readonly { id: number; level: number; score: number; isRepaired: boolean }[];
  readonly careers: readonly { id: number; level: number; skills: readonly { id: number; value: number }[] }[];
  /** Also true of a story task that does not exist. */
  hasDone(storyTask: number): boolean;
  /** Whether the conditions of a card's story are met; also true when there is no such story. */
  hasStory(card: number, order: number): boolean;
  /** Whether all recipes of the career's level are researched. */
  hasRecipes(career: number): boolean;
}

/** Conditions that ask for a number: the place of that value, and the player's amount, if there is one yet. */
interface Counted {
  readonly asks: 0 | 1;
  has(player: Standing, values: Condition['values'], condition: Condition): number | undefined;
}

const points = (career: Standing['careers'][number]): number => total(career.skills, ({ value }) => value);

/** A card that the player doesn't have counts as one without levels and stars. */
const cardOf = ({ cards }: Standing, id: number) => cards.find((card) => card.id === id) ?? { level: 0, star: 0 };

const careerOf = ({ careers }: Standing, id: number) => careers.find((career) => career.id === id);

const counted: Readonly<Record<number, Counted>> = {
  1: { asks: 0, has: ({ level }) => level },
  4: { asks: 1, has: (player, _, { cardId }) => cardOf(player, cardId).level },
  5: { asks: 1, has: (player, [card]) => cardOf(player, card).star },
  9: { asks: 0, has: ({ buildings }) => total(buildings, ({ score }) => score) },
  11: {
    asks: 0,
    has: ({ cards }, [, level, trade]) => cards.filter((card) => card.level >= level && card.trade === trade).length,
  },
  12: {
    asks: 0,
    has: ({ cards }, [, star, trade]) => cards.filter((card) => card.star >= star && card.trade === trade).length,
  },
  14: { asks: 0, has: ({ orders }) => orders },
  16: { asks: 0, has: ({ cards }) => total(cards, ({ level }) => level) },
  17: { asks: 0, has: ({ cards }, [, level]) => cards.filter((card) => card.level >= level).length },
  18: { asks: 0, has: ({ cards }) => cards.length },
  19: { asks: 1, has: (player, [career]) => careerOf(player, career)?.level },
  20: { asks: 0, has: ({ contribution }) => contribution },
  21: {
    asks: 1,
    has({ buildings }, [id]) {
      const standing = buildings.filter((building) => building.id === id && (id !== THEATRE || building.isRepaired));
      return Math.max(...standing.map(({ level }) => level));
    },
  },
  22: { asks: 0, has: ({ careers }) => total(careers, points) },
  23: {
    asks: 1,
    has(player, [id]) {
      const career = careerOf(player, id);
      return career && points(career);
    },
  },
  24: {
    asks: 1,
    has: ({ careers }, [id]) => careers.flatMap(({ skills }) => skills).find((skill) => skill.id === id)?.value,
  },
};

/** Conditions that are met or not, without a number. */
const settled: Readonly<
  Record<number, (player: Standing, values: Condition['values'], condition: Condition) => boolean>
> = {
  2: ({ mainTask }, [task]) => !!mainTask && (mainTask.id > task || (mainTask.id === task && mainTask.isDone)),
  3: (player, [storyTask]) => player.hasDone(storyTask),
  6: (player, [, order], { cardId }) => cardOf(player, cardId).level > 0 && player.hasStory(cardId, order),
  13: (player, _, { careerId }) => player.hasRecipes(careerId),
  26: ({ buildings }, [id]) => buildings.some((building) => building.id === id),
};

/** A row's conditions in their order; nothing for a row without the lists, which is locked for everybody. */
export function conditionsOf(row: Conditions, cardId = row.cardId ?? 0): readonly Condition[] | undefined {
  const first = row.functionParam ?? row.functionParam1;
  if (!row.functionType || !first) return undefined;
  const { functionParam2: second, functionParam3: third, functionParam4: fourth } = row;
  return row.functionType.map((type, i) => ({
    type,
    values: [first[i], second?.[i], third?.[i], fourth?.[i]] as unknown as Condition['values'],
    cardId,
    careerId: typeof row.careerId === 'number' ? row.careerId : 0,
  }));
}

/** How much the player has of the thing that a condition asks for. */
export const amountOf = (player: Standing, condition: Condition): number =>
  counted[condition.type]?.has(player, condition.values, condition) ?? 0;

/** Whether a player meets a condition. Those that only say how to get a thing are always met. */
export function meets(player: Standing, condition: Condition): boolean {
  const { type, values } = condition;
  const number = counted[type];
  if (!number) return settled[type]?.(player, values, condition) ?? true;
  const has = number.has(player, values, condition);
  return has !== undefined && has >= values[number.asks];
}

export const meetsAll = (player: Standing, row: Conditions): boolean =>
  !!conditionsOf(row)?.every((condition) => meets(player, condition));
