import { longestName } from '../src/rules/names.ts';
import { type Reason, reasons } from './refusal.ts';
import type { Role } from './role.ts';
import { isComplete } from './standing.ts';
import { isTownName } from './townspeople.ts';

/** Who wants to have a name. */
interface Asker {
  readonly isInChina: boolean;
  readonly roles: readonly Role[];
  mayOwn(role: Role): boolean;
}

/** Words with which somebody would pose as the people who run the town. */
const forbidden = ['admin', 'game master', 'gamemaster', 'official', 'support', '官方', '客服', '管理', '系统', '系統'];

/** Letters and digits of any script, with single signs between them. */
const plain = /^[\p{L}\p{M}\p{N}]+([ .'·_-][\p{L}\p{M}\p{N}]+)*$/u;

/** The error code for a name that can't be had, or 0. */
export function checkName(name: string, asker: Asker): number {
  const fault = faultOf(name.toLowerCase(), asker);
  return fault ? reasons[fault] : 0;
}

function faultOf(name: string, asker: Asker): Reason | undefined {
  const { length } = [...name];
  if (length < 2) return 'too short';
  if (length > longestName(asker.isInChina)) return 'name too long';
  if (!plain.test(name)) return 'special characters';
  if (forbidden.some((word) => name.includes(word))) return 'forbidden word';
  return isTownName(name) || asker.roles.some((role) => holds(role, name, asker)) ? 'name taken' : undefined;
}

/** A role that isn't complete yet doesn't hold its name against its own player, who may not know that she got it. */
const holds = (role: Role, name: string, asker: Asker): boolean =>
  role.info.name.toLowerCase() === name && (isComplete(role) || !asker.mayOwn(role));
