/** An amount of one thing. Its kind says which table the id belongs to. */
export interface Thing {
  readonly kind: number;
  readonly id: number;
  readonly count: number;
}

export const CURRENCY = 1;
export const ITEM = 2;
export const HEAD = 4;
export const SKILL = 5;

/** Currencies that rules name. Players buy gems with money. */
export const EXPERIENCE = 101;
export const COINS = 102;
export const CONTRIBUTION = 103;
export const GEMS = 104;
export const ENERGY = 107;

/** The values that all players of a town raise together, in the order in which buildings add to them. */
export const TOWN_VALUES: readonly number[] = [201, 202, 203];

/** Joins the three lists of a data row, kinds, ids and counts, to one list. */
export const things = (kinds: readonly number[], ids: readonly number[], counts: readonly number[]): Thing[] =>
  kinds.map((kind, i) => ({ kind, id: ids[i] ?? 0, count: counts[i] ?? 0 }));

export const currency = (id: number, count: number): Thing[] => [{ kind: CURRENCY, id, count }];

export const item = (id: number, count: number): Thing[] => [{ kind: ITEM, id, count }];

export function summed(all: readonly Thing[]): { kind: number; id: number; count: number }[] {
  const sums = new Map<string, { kind: number; id: number; count: number }>();
  for (const { kind, id, count } of all) {
    const sum = sums.get(`${kind} ${id}`);
    if (sum) sum.count += count;
    else sums.set(`${kind} ${id}`, { kind, id, count });
  }
  return [...sums.values()];
}
