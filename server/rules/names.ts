import { longestName } from '../../src/rules/names.ts';
import { type Reason, reasons } from '../turn/refusal.ts';
import { remembered } from '../turn/remembered.ts';
import type { Role } from '../turn/role.ts';
import { isComplete } from '../turn/standing.ts';
import { isTownName } from './townspeople.ts';

/** The player who asks for a name. */
interface Asker {
  readonly isInChina: boolean;
  readonly roles: readonly Role[];
  mayOwn(role: Role): boolean;
}

/** Words that would let a player pose as staff of the game. */
const forbidden = ['admin', 'game master', 'gamemaster', 'official', 'support', '官方', '客服', '管理', '系统', '系統'];

/**
 * Letters and digits of any script, each with two accents at most, and with single signs between them. An iPhone writes
 * ’ for an apostrophe.
 */
const plain = /^([\p{L}\p{N}]\p{M}{0,2})+([ .'’·_-]([\p{L}\p{N}]\p{M}{0,2})+)*$/u;

/** What was typed, in one spelling: phones write "Ann" for "ann", and some ’ for an apostrophe. */
export const spelt = (typed: string): string => typed.toLowerCase().replaceAll('’', "'");

/** Invisible characters, though some count as letters. */
const unseen = /\p{Default_Ignorable_Code_Point}/u;

/** Alphabets with similar letters, which a word can't mix. */
const alphabets = [/\p{Script=Latin}/u, /\p{Script=Cyrillic}/u, /\p{Script=Greek}/u, /\p{Script=Armenian}/u];
const isMixed = (word: string): boolean => alphabets.filter((letter) => letter.test(word)).length > 1;

/** Signs that count as letters but have no sound, such as ʹ and ˈ. In Japanese ー makes a vowel long. */
const silent = /(?!ー)(?=\p{Lm})\p{Script=Common}/u;

/** The words of a name. Together they are the same for all names that look or sound alike. */
const wordsOf = (name: string): string[] =>
  name
    .normalize('NFKC')
    .replace(new RegExp(`${unseen.source}|${silent.source}`, 'gu'), '')
    .toLowerCase()
    .split(/[ .'’·_-]/);

const soundOfRole = remembered(({ info }: Role) => wordsOf(info.name).join(''));

/** The error code for a name that isn't possible, or 0. */
export function checkName(name: string, asker: Asker): number {
  const fault = faultOf(name, asker);
  return fault ? reasons[fault] : 0;
}

function faultOf(name: string, asker: Asker): Reason | undefined {
  const { length } = [...name];
  if (length < 2) return 'too short';
  if (length > longestName(asker.isInChina)) return 'name too long';
  const words = wordsOf(name);
  // By ear a name of silent signs alone would be none.
  const sound = words.join('');
  if (!plain.test(name) || unseen.test(name) || !sound || words.some(isMixed)) return 'special characters';
  if (forbidden.some((word) => words.join(' ').includes(word))) return 'forbidden word';
  return isTownName(sound) || asker.roles.some((role) => holds(role, sound, asker)) ? 'name taken' : undefined;
}

/** A role that isn't complete doesn't block its name for its own player, who may not know that the name is set. */
const holds = (role: Role, sound: string, asker: Asker): boolean =>
  soundOfRole(role) === sound && (isComplete(role) || !asker.mayOwn(role));
