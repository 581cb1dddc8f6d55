import { THEATRE } from './buildingKinds.ts';
import { total } from './total.ts';

/** The kinds of conditions, as the column `functionType` numbers them. `content/tables/README.md` explains their values. */
export const CONDITION = {
  /** Ends a ladder. It counts as met, but no level follows. */
  end: -1,
  level: 1,
  mainTask: 2,
  story: 3,
  /** The level of the card that the row is about. */
  ownLevel: 4,
  cardStar: 5,
  cardStory: 6,
  buildingScore: 9,
  /** Cards of one trade. */
  tradeLevel: 11,
  tradeStar: 12,
  recipes: 13,
  orders: 14,
  /** The levels of all cards together. */
  levelSum: 16,
  cardsAtLevel: 17,
  cards: 18,
  craftLevel: 19,
  contribution: 20,
  buildingLevel: 21,
  /** Points of all crafts, of one craft, and of one of its skills. */
  allPoints: 22,
  craftPoints: 23,
  skillPoints: 24,
  privilege: 25,
  building: 26,
} as const;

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
  [CONDITION.level]: { asks: 0, has: ({ level }) => level },
  [CONDITION.ownLevel]: { asks: 1, has: (player, _, { cardId }) => cardOf(player, cardId).level },
  [CONDITION.cardStar]: { asks: 1, has: (player, [card]) => cardOf(player, card).star },
  [CONDITION.buildingScore]: { asks: 0, has: ({ buildings }) => total(buildings, ({ score }) => score) },
  [CONDITION.tradeLevel]: {
    asks: 0,
    has: ({ cards }, [, level, trade]) => cards.filter((card) => card.level >= level && card.trade === trade).length,
  },
  [CONDITION.tradeStar]: {
    asks: 0,
    has: ({ cards }, [, star, trade]) => cards.filter((card) => card.star >= star && card.trade === trade).length,
  },
  [CONDITION.orders]: { asks: 0, has: ({ orders }) => orders },
  [CONDITION.levelSum]: { asks: 0, has: ({ cards }) => total(cards, ({ level }) => level) },
  [CONDITION.cardsAtLevel]: {
    asks: 0,
    has: ({ cards }, [, level]) => cards.filter((card) => card.level >= level).length,
  },
  [CONDITION.cards]: { asks: 0, has: ({ cards }) => cards.length },
  [CONDITION.craftLevel]: { asks: 1, has: (player, [career]) => careerOf(player, career)?.level },
  [CONDITION.contribution]: { asks: 0, has: ({ contribution }) => contribution },
  [CONDITION.buildingLevel]: {
    asks: 1,
    has({ buildings }, [id]) {
      const standing = buildings.filter((building) => building.id === id && (id !== THEATRE || building.isRepaired));
      return Math.max(...standing.map(({ level }) => level));
    },
  },
  [CONDITION.allPoints]: { asks: 0, has: ({ careers }) => total(careers, points) },
  [CONDITION.craftPoints]: {
    asks: 1,
    has(player, [id]) {
      const career = careerOf(player, id);
      return career && points(career);
    },
  },
  [CONDITION.skillPoints]: {
    asks: 1,
    has: ({ careers }, [id]) => careers.flatMap(({ skills }) => skills).find((skill) => skill.id === id)?.value,
  },
};

/** Conditions that are met or not, without a number. */
const settled: Readonly<
  Record<number, (player: Standing, values: Condition['values'], condition: Condition) => boolean>
> = {
  [CONDITION.mainTask]: ({ mainTask }, [task]) =>
    !!mainTask && (mainTask.id > task || (mainTask.id === task && mainTask.isDone)),
  [CONDITION.story]: (player, [storyTask]) => player.hasDone(storyTask),
  [CONDITION.cardStory]: (player, [, order], { cardId }) =>
    cardOf(player, cardId).level > 0 && player.hasStory(cardId, order),
  [CONDITION.recipes]: (player, _, { careerId }) => player.hasRecipes(careerId),
  [CONDITION.building]: ({ buildings }, [id]) => buildings.some((building) => building.id === id),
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
