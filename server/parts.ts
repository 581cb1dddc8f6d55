import { features } from './features/index.ts';
import type { Role } from './role.ts';
import type { Town } from './town.ts';

/** A role, with what features have gained since it was saved. */
export const roleWith = (saved: Partial<Role>, now: number): Role =>
  Object.assign({}, ...features.map(({ role }) => role?.(now)), saved);

export function newRole(role_id: number, server_id: number, now: number): Role {
  const role = roleWith({}, now);
  Object.assign(role.info, { role_id, server_id });
  return role;
}

/** A town, likewise. */
export const townWith = (saved: Partial<Town> = {}): Town =>
  Object.assign({}, ...features.map(({ town }) => town?.()), saved);
