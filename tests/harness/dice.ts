/** Random numbers that are the same for the same seed. */
export function dice(seed: number): () => number {
  let last = (seed * 7919) % 2_147_483_647;
  return () => {
    last = (last * 48_271) % 2_147_483_647;
    return last / 2_147_483_647;
  };
}

/** A random entry. Its first value says how likely it is, compared to the others. */
export function choose<T extends readonly [often: number, ...unknown[]]>(from: readonly T[], random: () => number): T {
  let left = random() * from.reduce((sum, [often]) => sum + often, 0);
  for (const one of from) {
    left -= one[0];
    if (left < 0) return one;
  }
  return choose(from, random);
}
