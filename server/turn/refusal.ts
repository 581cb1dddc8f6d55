import { settings } from './settings.ts';

/** The reasons for refusals: rows of the table "TextErrorCode", whose words the player hears. */
export const reasons = {
  'logged in elsewhere': 6,
  'forbidden word': 17,
  'name taken': 18,
  'name too long': 19,
  'special characters': 20,
  'no such account': 92,
  'no more friends': 101,
  'they have no more room': 112,
  'server closed': 151,
  'not enough': 201,
  'already taken': 202,
  'not there': 203,
  'not open yet': 204,
  full: 205,
  'too long': 206,
  'too short': 207,
  'wrong code': 208,
  'not ready': 209,
  'no more today': 210,
  busy: 211,
  'not now': 212,
  'for developers': 213,
  'friends already': 214,
  'no friends': 215,
  'nobody works here': 216,
  'helper has left': 217,
  'already done': 218,
  'not saved': 219,
} as const;

export type Reason = keyof typeof reasons;

export class Refusal extends Error {
  constructor(
    readonly reason: Reason,
    /** Details for the log. */
    readonly detail?: string,
  ) {
    super(reason);
  }
}

/** Refuses players who aren't developers. */
export function needDeveloper(): void {
  if (!settings.areAllDevelopers) refuse('for developers');
}

/** Refuses a request about a thing that was replaced since the player saw it. */
export function mustBe(there: number, seen: number): void {
  if (seen && there !== seen) refuse('not there');
}

/** Ends a request without any effect. */
export function refuse(reason: Reason, detail?: string): never {
  throw new Refusal(reason, detail);
}
