import type { Answers } from '../src/net/proto.gen.ts';
import type { Deeds } from './deeds.ts';
import type { Role } from './role.ts';
import type { Told } from './told.ts';
import type { Town } from './town.ts';
import type { Answering, Turn } from './turn.ts';

/** Something that time brings to a role, whether the player is there or not. */
export interface Due {
  /** When it happens next, in seconds; nothing while nothing is on its way. */
  when(role: Role): number | undefined;
  /** `turn.now` is that time. Afterwards `when` has to name a later one, or none. */
  happen(turn: Turn): void;
}

/** All that the server knows of a feature, in one file. */
export interface Feature {
  /** Its part of a new role. Saved roles without it gain it too. */
  readonly role?: (now: number) => Partial<Role>;
  /** Its part of what the players of a game server share. */
  readonly town?: () => Partial<Town>;
  /** The requests that it answers. One that is refused changes nothing. */
  readonly answers?: Answering;
  /** What it tells an entering player. */
  readonly tells?: { readonly [K in Told]?: (turn: Turn) => Partial<Answers[K]> };
  /** The same, told again whenever it has changed. */
  readonly updates?: { readonly [K in keyof Answers]?: (role: Role) => Partial<Answers[K]> };
  readonly due?: readonly Due[];
  /** What it does when something has happened to a player. */
  readonly hears?: { readonly [K in keyof Deeds]?: (turn: Turn, ...about: Deeds[K]) => void };
  /** What it does at the end of every turn, when all else has happened. `turn.before` is how the role was. */
  readonly settles?: (turn: Turn) => void;
  /** Currencies that become something else as soon as they are given, and never enter the purse. */
  readonly currencies?: Readonly<Record<number, (turn: Turn, count: number) => void>>;
}
