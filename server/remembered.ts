/** Counts something of what may be frozen, as all roles are that are kept: then it never changes, and is counted once. */
export function remembered<K extends object, T>(count: (one: K) => T): (one: K) => T {
  const known = new WeakMap<K, T>();
  return (one) => {
    if (!Object.isFrozen(one)) return count(one);
    if (!known.has(one)) known.set(one, count(one));
    return known.get(one) as T;
  };
}
