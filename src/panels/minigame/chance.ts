import { random } from '../../engine/index.ts';

/** A random whole number between the two, both included. */
export const between = ([least = 0, most = 0]: readonly number[]): number =>
  least + Math.floor(random() * (most - least + 1));

export function shuffled<T>(list: readonly T[]): T[] {
  const rest = [...list];
  return list.map(() => rest.splice(Math.floor(random() * rest.length), 1)[0] as T);
}
