/** Chances that are the same whenever a seed is. */
export function dice(seed: number): () => number {
  let last = (seed * 7919) % 2_147_483_647;
  return () => {
    last = (last * 48_271) % 2_147_483_647;
    return last / 2_147_483_647;
  };
}
