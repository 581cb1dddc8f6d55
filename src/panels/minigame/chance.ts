import { random } from '../../engine/index.ts';

/** A whole number from the least to the most, both included. */
export const between = ([least = 0, most = 0]: readonly number[]): number =>
  least + Math.floor(random() * (most - least + 1));

/** The same things in any order, each as likely as the others. */
export function shuffled<T>(list: readonly T[]): T[] {
  const rest = [...list];
  return list.map(() => rest.splice(Math.floor(random() * rest.length), 1)[0] as T);
}
