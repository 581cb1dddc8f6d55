/** Caches a value for each frozen object, such as all saved roles. */
export function remembered<K extends object, T extends {}>(count: (one: K) => T): (one: K) => T {
  const known = new WeakMap<K, T>();
  return (one) => {
    const before = known.get(one);
    if (before !== undefined) return before;
    const now = count(one);
    if (Object.isFrozen(one)) known.set(one, now);
    return now;
  };
}

/** The same for a whole list, in which only changed entries are computed again. */
export function allRemembered<K extends object, T>(count: (one: K) => T): (list: readonly K[]) => readonly T[] {
  let before: readonly K[] = [];
  let results: readonly T[] = [];
  return (list) => {
    if (list !== before) results = list.map((one, i) => (one === before[i] ? (results[i] as T) : count(one)));
    before = list;
    return results;
  };
}
