import { longestName } from '../src/rules/names.ts';
import { type Reason, reasons } from './refusal.ts';
import type { Turn } from './turn.ts';

/** Words with which somebody would pose as the people who run the town. */
const forbidden = ['admin', 'game master', 'gamemaster', 'official', 'support', '官方', '客服', '管理', '系统', '系統'];

/** Letters and digits of any script, with single signs between them. */
const plain = /^[\p{L}\p{M}\p{N}]+([ .'·_-][\p{L}\p{M}\p{N}]+)*$/u;

/** The error code for a name that can't be had, or 0. */
export function checkName(name: string, turn: Pick<Turn, 'roles' | 'isInChina'>): number {
  const fault = faultOf(name.toLowerCase(), turn);
  return fault ? reasons[fault] : 0;
}

function faultOf(name: string, { roles, isInChina }: Pick<Turn, 'roles' | 'isInChina'>): Reason | undefined {
  const { length } = [...name];
  if (length < 2) return 'too short';
  if (length > longestName(isInChina)) return 'name too long';
  if (!plain.test(name)) return 'special characters';
  if (forbidden.some((word) => name.includes(word))) return 'forbidden word';
  return roles.some(({ info }) => info.name.toLowerCase() === name) ? 'name taken' : undefined;
}
