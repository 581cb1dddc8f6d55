import { isDeepStrictEqual } from 'node:util';
import { clock } from '../src/engine/clock.ts';
import type { Account } from './account.ts';
import { features } from './features/index.ts';
import type { Message } from './messages.ts';
import { newRole, roleWith, townWith } from './parts.ts';
import { complete, place } from './place.ts';
import { refuse } from './refusal.ts';
import type { Role } from './role.ts';
import { seal } from './seal.ts';
import { Shelf } from './shelf.ts';
import { asRow, type Store } from './store.ts';
import type { Town } from './town.ts';
import { Moment, nextDue, type Turn } from './turn.ts';
import { Visit } from './visit.ts';

const nowhere: Store = { read: () => [], write() {} };

const HOUR = 3_600_000;

/** All that the game servers of this machine know. */
export class World {
  /** Whether the player of a role is in the game. */
  isHere: (role: number) => boolean = () => false;
  /** Milliseconds by which the servers' clock is ahead of the machine's. */
  shift = 0;
  /** The servers' time when it was last asked for, in milliseconds. */
  #latest = 0;
  /** The steady clock's time at that moment. */
  #asked?: number;
  /** By name. */
  readonly #accounts = new Shelf<string, Account>();
  /** All roles, by number. */
  readonly people = new Shelf<number, Role>();
  /** By game server. */
  readonly #towns = new Shelf<number, Town>();
  /** Calls that wait until everything is saved. */
  #waiting: ((isSaved: boolean) => void)[] = [];

  /** Goes on from what is kept, and keeps what changes. */
  constructor(private readonly store: Store = nowhere) {
    for (const { state } of store.read('time')) this.#latest = JSON.parse(state);
    for (const { state } of store.read('account')) {
      const account: Account = JSON.parse(state);
      this.#accounts.set(account.name, account);
    }
    for (const { id, state } of store.read('role')) this.people.set(id, seal(roleWith(JSON.parse(state), this.now)));
    for (const { id, state } of store.read('town')) this.#towns.set(id, seal(townWith(JSON.parse(state))));
    for (const shelf of this.#shelves) shelf.keep();
  }

  /** The servers' time in seconds. It goes on steadily, also while the machine's clock is behind. */
  get now(): number {
    const right = clock.now + this.shift;
    const { steady } = clock;
    const passed = this.#latest + steady - (this.#asked ?? steady);
    if (this.#asked && right - passed > HOUR)
      console.log(`The machine's clock is ${Math.round((right - passed) / HOUR)} hours further. The town follows it.`);
    this.#asked = steady;
    this.#latest = Math.max(right, passed);
    return Math.floor(this.#latest / 1000);
  }

  get roles(): readonly Role[] {
    return this.people.all;
  }

  account(name: string): Account | undefined {
    return this.#accounts.get(name);
  }

  /** An account begins with its first login. Phones write "Ann" when a player types "ann". */
  login(typed: string, isInChina = false): Account {
    const name = this.account(typed)?.name ?? typed.toLowerCase();
    if (!this.account(name)) {
      this.#accounts.set(name, { name, id: 10_001 + this.#accounts.all.length, lastServer: 0, roles: [] });
      if (name === 'ann') this.play(name, 1, place(complete));
    }
    return this.#note(name, { isInChina });
  }

  /** The player has turned to a game server. */
  choose(name: string, lastServer: number): void {
    this.#note(name, { lastServer });
  }

  /** The roles of an account: one for each game server on which the player has begun. */
  rolesOf({ roles }: Account): Role[] {
    return roles.flatMap((id) => this.people.get(id) ?? []);
  }

  role(name: string, server: number): Role | undefined {
    const account = this.account(name);
    return account && this.rolesOf(account).find(({ info }) => info.server_id === server);
  }

  /** When something falls due for a role, in seconds. */
  nextDue(name: string, server: number): number | undefined {
    const role = this.role(name, server);
    return role && nextDue(features, role)?.time;
  }

  /** Answers what anybody may ask, with a role or without. */
  visit(ask: (visit: Visit) => void, name = ''): readonly Message[] {
    const visit = new Visit(this.now, this.people, this.account(name));
    ask(visit);
    return visit.messages;
  }

  /**
   * Lets something happen to a player's role on a game server, and through it to others: all of it or, when it fails
   * on the way, nothing. A player who has no role there begins one. The player's own turn is the first.
   */
  play(name: string, server: number, act: (turn: Turn) => void): Moment {
    const account = this.account(name) ?? refuse('no such account');
    const role = this.role(name, server) ?? newRole(100_001 + this.roles.length, server, this.now);
    const town = this.#towns.get(server) ?? townWith();
    const moment = new Moment(features, server, this.now, this.people, town, account, this.isHere);
    act(moment.turn(role));
    moment.finish();
    this.#keep(account, moment);
    return moment;
  }

  /** Tells whether it was saved, as soon as all that happens in this moment is. */
  whenSaved(tell: (isSaved: boolean) => void): void {
    if (!this.#waiting.length) clock.after(0, () => this.save());
    this.#waiting.push(tell);
  }

  /** Saves what has happened. When that fails, none of it has happened. Answers whether all is well. */
  save(): boolean {
    const isSaved = this.#write();
    for (const shelf of this.#shelves)
      if (isSaved) shelf.keep();
      else shelf.undo();
    for (const tell of this.#waiting.splice(0))
      try {
        tell(isSaved);
      } catch (error) {
        // The others hear of it all the same.
        console.error(error);
      }
    return isSaved;
  }

  get #shelves() {
    return [this.#accounts, this.people, this.#towns];
  }

  #write(): boolean {
    const rows = [
      ...this.#accounts.changed.map(([, account]) => asRow('account', account.id, account)),
      ...this.people.changed.map(([id, role]) => asRow('role', id, role)),
      ...this.#towns.changed.map(([id, town]) => asRow('town', id, town)),
    ];
    try {
      if (rows.length) this.store.write([...rows, asRow('time', 0, this.#latest)]);
      return true;
    } catch (error) {
      console.error(error instanceof Error ? error.message : error);
      return false;
    }
  }

  #note(name: string, news: Partial<Account>): Account {
    const account = this.account(name) ?? refuse('no such account');
    const noted = { ...account, ...news };
    if (isDeepStrictEqual(noted, account)) return account;
    this.#accounts.set(name, noted);
    return noted;
  }

  /** Takes over what has changed. */
  #keep(player: Account, { server, turns, newTown }: Moment): void {
    for (const { isChanged, role } of turns.values()) {
      const { role_id } = role.info;
      // The player has just begun.
      if (!this.people.get(role_id)) this.#note(player.name, { roles: [...player.roles, role_id] });
      if (isChanged) this.people.set(role_id, role);
    }
    if (newTown) this.#towns.set(server, newTown);
  }
}
