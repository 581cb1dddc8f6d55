import type { Answers } from '../../src/net/proto.gen.ts';
import type { Deeds } from './deeds.ts';
import type { EntryMessage } from './entryMessages.ts';
import type { Role } from './role.ts';
import type { Town } from './town.ts';
import type { Answering, Turn } from './turn.ts';

/** Seconds by which a request may come too early: the client only estimates the server's time. */
export const EARLY = 1;

/** An event that comes with the time, also while the player is away. */
export interface Due {
  /** The time of the next one in seconds; undefined while none is coming. */
  when(role: Role): number | undefined;
  /** `turn.now` is the time of the event. Afterwards `when` must return a later one, or undefined. */
  happen(turn: Turn): void;
}

/** A feature of the server, in one file. */
export interface Feature {
  /** Its part of a new role. Saved roles without it gain it too. */
  readonly role?: (now: number) => Partial<Role>;
  /** Its part of the data that the players of a game server share. */
  readonly town?: () => Partial<Town>;
  /** The requests that it answers. One that is refused changes nothing. */
  readonly answers?: Answering;
  /** Its messages for an entering player. */
  readonly tells?: { readonly [K in EntryMessage]?: (turn: Turn) => Partial<Answers[K]> };
  /** Messages for an entering player that are sent again after each change. */
  readonly updates?: { readonly [K in keyof Answers]?: (role: Role) => Partial<Answers[K]> };
  readonly due?: readonly Due[];
  /** Its reactions to the events of a player. */
  readonly hears?: { readonly [K in keyof Deeds]?: (turn: Turn, ...about: Deeds[K]) => void };
  /** Called at the end of every turn. `turn.before` is the role as it was at the start. */
  readonly settles?: (turn: Turn) => void;
  /** Currencies that are converted at once, and never enter the purse. */
  readonly currencies?: Readonly<Record<number, (turn: Turn, count: number) => void>>;
}
