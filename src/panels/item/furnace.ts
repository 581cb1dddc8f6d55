import type { Material } from '../../managers/items/SynthesisManager.ts';
import { total } from '../../rules/total.ts';

/** The materials in the furnace, in the order in which their kinds were put in. */
export type Load = readonly Material[];

/** The limits of the furnace: kinds, and units in all. */
interface Room {
  readonly maxPutTypeCount: number;
  readonly maxPutCount: number;
}

type Kind = Pick<Material, 'type' | 'id'>;

export const isSame = (a: Kind, b: Kind): boolean => a.type === b.type && a.id === b.id;

export const unitsIn = (load: Load): number => total(load, ({ count }) => count);

/** Takes units out, the oldest first, but none of one kind. */
function takeOut(load: Load, units: number, spared: Kind): Load {
  return load.flatMap((material) => {
    if (isSame(material, spared)) return material;
    const taken = Math.min(units, material.count);
    units -= taken;
    return taken < material.count ? { ...material, count: material.count - taken } : [];
  });
}

/**
 * Puts more of a material in: `count` units, or as many as are left of those that the player has. Whatever is too much
 * leaves the furnace: the oldest kind where there are too many kinds, then the oldest units. Returns the new load and
 * how much was put in, or why nothing was.
 */
export function putIn(
  load: Load,
  { type, id, count, havingCount = 0 }: Material & { readonly havingCount?: number },
  { maxPutTypeCount, maxPutCount }: Room,
): { readonly load: Load; readonly added: number } | 'none left' | 'full' {
  const kind = { type, id };
  const isKnown = load.some((one) => isSame(one, kind));
  const has = load.find((one) => isSame(one, kind))?.count ?? 0;
  const step = Math.min(count, havingCount - has);
  if (step <= 0) return 'none left';
  const younger = load.slice(1);
  // The oldest kind leaves only if the rest then fills the furnace: else many small amounts never could.
  const leaves = !isKnown && load.length >= maxPutTypeCount && unitsIn(younger) + step >= maxPutCount;
  const kept = leaves ? younger : load;
  const left = takeOut(kept, Math.max(0, unitsIn(kept) + step - maxPutCount), kind);
  const added = Math.min(step, maxPutCount - unitsIn(left));
  if (added <= 0) return 'full';
  const material = { ...kind, count: has + added };
  // A kind that was there before keeps its place.
  return { load: isKnown ? left.map((one) => (isSame(one, kind) ? material : one)) : [...left, material], added };
}
