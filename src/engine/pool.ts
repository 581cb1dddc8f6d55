const resting = new Map<string, unknown[]>();

/** Keeps things for reuse, by sign, if many are made and dropped in a short time. */
export const pool = {
  /** Takes a thing from the pool, or makes a new one. */
  take<T>(sign: string, make: () => T): T {
    return (resting.get(sign)?.pop() as T | undefined) ?? make();
  },

  /** Returns a thing. Returning it twice is harmless. */
  give(sign: string, thing: unknown): void {
    const things = resting.get(sign) ?? [];
    if (!things.includes(thing)) things.push(thing);
    resting.set(sign, things);
  },

  reset(): void {
    resting.clear();
  },
};
