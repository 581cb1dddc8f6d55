import type { Role } from './role.ts';

/** Counts something of a role. As roles that are kept never change, it is counted once for each. */
export function remembered<T>(count: (role: Role) => T): (role: Role) => T {
  const known = new WeakMap<Role, T>();
  return (role) => {
    // In a turn it changes yet.
    if (!Object.isFrozen(role)) return count(role);
    if (!known.has(role)) known.set(role, count(role));
    return known.get(role) as T;
  };
}
