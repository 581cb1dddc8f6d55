import type { Tables } from '../core/tables.gen.ts';
import { ITEM, type Thing, things } from './things.ts';

/** Recipes are made at once, or in the furnace out of what the player puts in. */
export const DIRECT = 1;
export const FURNACE = 2;

/** How often a recipe can be made: each day, each week, or at all. */
export const LIMIT = { day: 1, week: 2, ever: 3 } as const;

type Recipe = Tables['CombinationCfg'];

/** Something that may come out of the furnace, with its chance in percent. */
export interface Outcome extends Thing {
  readonly chance: number;
  /** The lucky one, which doesn't depend on what is put in. */
  readonly isLucky: boolean;
}

/** Chances of the lucky product are parts of this. */
const ALWAYS = 10_000;

/** Whatever is put in, the lucky product comes out. */
export const isCertain = ({ randomWeight }: Pick<Recipe, 'randomWeight'>): boolean => randomWeight >= ALWAYS;

/** What a material of a kind becomes, in "CombinationRelatedCfg". */
const related = ({ kind, id }: Pick<Thing, 'kind' | 'id'>): number => kind * 10_000_000 + id;

/** What can come of a making. The kinds of material count, not how much of each is put in. */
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

/** Whether a tab of recipes is open at a time, in milliseconds. */
export const isOpenTab = ({ startTime, endTime }: Tables['CombinationTabCfg'], now: number): boolean =>
  startTime <= 0 || endTime <= 0 || (now >= startTime * 1000 && now <= endTime * 1000);

/** Whether a recipe that was made so often can be made once more. */
export const isWithinLimit = ({ limitType, limitCount }: Recipe, made: number): boolean =>
  !limitType || !limitCount || made < limitCount;
