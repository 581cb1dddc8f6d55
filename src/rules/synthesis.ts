import type { Tables } from '../core/tables.gen.ts';
import { ITEM, type Thing, things } from './things.ts';

/** Recipes are made at once, or in the furnace out of what the player puts in. */
export const DIRECT = 1;
export const FURNACE = 2;

/** The period for which a recipe's limit counts: a day, a week, or for ever. */
export const LIMIT = { day: 1, week: 2, ever: 3 } as const;

type Recipe = Tables['CombinationCfg'];

/** A possible product of the furnace, with its chance in percent. */
export interface Outcome extends Thing {
  readonly chance: number;
  /** The lucky product doesn't depend on the materials. */
  readonly isLucky: boolean;
}

/** Chances of the lucky product are parts of this. */
const ALWAYS = 10_000;

/** The lucky product always comes. */
export const isCertain = ({ randomWeight }: Pick<Recipe, 'randomWeight'>): boolean => randomWeight >= ALWAYS;

/** The id under which "CombinationRelatedCfg" lists the products of a material. */
const related = ({ kind, id }: Pick<Thing, 'kind' | 'id'>): number => kind * 10_000_000 + id;

/** The possible products. The kinds of material count, not the amounts. */
export function outcomes(
  { randomWeight, fakeRewardIcon }: Pick<Recipe, 'randomWeight' | 'fakeRewardIcon'>,
  materials: readonly Pick<Thing, 'kind' | 'id'>[],
  find: (id: number) => Tables['CombinationRelatedCfg'] | undefined,
): Outcome[] {
  const products = materials.flatMap((material) => {
    const row = find(related(material));
    return row ? things(row.rewardType, row.rewardId, row.rewardCount) : [];
  });
  const chance = (ALWAYS - randomWeight) / products.length / 100;
  const lucky = { kind: ITEM, id: fakeRewardIcon, count: 1, chance: randomWeight / 100, isLucky: true };
  return [...products.map((thing) => ({ ...thing, chance, isLucky: false })), ...(randomWeight > 0 ? [lucky] : [])];
}

export const isOpenTab = ({ startTime, endTime }: Tables['CombinationTabCfg'], now: number): boolean =>
  startTime <= 0 || endTime <= 0 || (now >= startTime * 1000 && now <= endTime * 1000);

export const isWithinLimit = ({ limitType, limitCount }: Recipe, made: number): boolean =>
  !limitType || !limitCount || made < limitCount;
