import { keepBoard } from '../features/buildings.ts';
import { features } from '../features/index.ts';
import { findNewTask } from '../features/tasks.ts';
import { findNewLevels } from '../rules/skillGames.ts';
import type { Role } from '../turn/role.ts';
import type { Town } from '../turn/town.ts';
import { dropRemoved } from './removed.ts';

/** A saved role as the present features and tables have it: new parts are added, and lost rows are removed. */
export function roleWith(saved: Partial<Role>, now: number): Role {
  const role: Role = Object.assign({}, ...features.map(({ role }) => role?.(now)), saved);
  dropRemoved(role);
  keepBoard(role);
  findNewTask(role);
  findNewLevels(role);
  return role;
}

export function newRole(role_id: number, server_id: number, now: number): Role {
  const role = roleWith({}, now);
  Object.assign(role.info, { role_id, server_id });
  return role;
}

/** The same for a town. */
export const townWith = (saved: Partial<Town> = {}): Town =>
  Object.assign({}, ...features.map(({ town }) => town?.()), saved);
