import { clock } from '../../src/engine/clock.ts';
import { features } from '../features/index.ts';
import { spelt } from '../rules/names.ts';
import type { Message } from '../turn/messages.ts';
import { isSame } from '../turn/records.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { seal } from '../turn/seal.ts';
import { Shelf } from '../turn/shelf.ts';
import type { Town } from '../turn/town.ts';
import { Moment, nextDue, type Turn } from '../turn/turn.ts';
import type { Account } from './account.ts';
import { complete, place } from './place.ts';
import { newRole, roleWith, townWith } from './restore.ts';
import { asRow, type Store } from './store.ts';
import { Visit } from './visit.ts';

const nowhere: Store = { read: () => [], write() {} };

const HOUR = 3_600_000;

/**
 * The town's time at a start, from its time and the machine's at the last save. The machine's clock may have been ahead
 * then. Until it has caught up, the town goes on by what has passed on it since.
 */
function timeAfter([town = 0, machine = town]: readonly number[]): number {
  const ahead = town - clock.now;
  if (ahead > HOUR) console.log(`The town is ${Math.round(ahead / HOUR)} hours ahead of the machine's clock.`);
  return ahead > 0 ? town + Math.max(clock.now - machine, 0) : town;
}

/** The data of all game servers of this machine. */
export class World {
  /** Whether the player of a role is in the game. */
  isHere: (role: number) => boolean = () => false;
  /** Milliseconds by which the servers' clock is ahead of the machine's. */
  shift = 0;
  /** The last time that was returned, in milliseconds. */
  #latest = 0;
  /** The steady clock's time at that moment. */
  #asked?: number;
  /** By name. */
  readonly #accounts = new Shelf<string, Account>();
  /** All roles, by number. */
  readonly people = new Shelf<number, Role>();
  /** By game server. */
  readonly #towns = new Shelf<number, Town>();
  /** Callbacks that wait until everything is saved. */
  #waiting: ((isSaved: boolean) => void)[] = [];

  /** Begins with the saved data, and saves all changes. */
  constructor(private readonly store: Store = nowhere) {
    this.#latest = timeAfter(Array.from(store.read('time'), ({ state }) => JSON.parse(state)));
    for (const { state } of store.read('account')) {
      const account: Account = JSON.parse(state);
      this.#accounts.set(account.name, account);
    }
    for (const { id, state } of store.read('role')) this.people.set(id, seal(roleWith(JSON.parse(state), this.now)));
    for (const { id, state } of store.read('town')) this.#towns.set(id, seal(townWith(JSON.parse(state))));
    for (const shelf of this.#shelves) shelf.keep();
  }

  /** The servers' time in seconds. It goes on steadily, even if the machine's clock is set back. */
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

  /** Returns an account, or begins one at the first login. Its name may be spelt as phones do. */
  login(typed: string, isInChina = false): Account {
    const isMeant = ({ name }: Account) => spelt(name) === spelt(typed);
    // Accounts of earlier versions kept their apostrophe, so there may be one for each.
    const known = this.account(typed) ?? this.account(typed.toLowerCase()) ?? this.#accounts.all.find(isMeant);
    const name = known?.name ?? spelt(typed);
    if (!known) {
      const id = (this.#accounts.all.at(-1)?.id ?? 10_000) + 1;
      this.#accounts.set(name, { name, id, lastServer: 0, roles: [] });
      if (name === 'ann') this.play(name, 1, place(complete));
    }
    return this.#note(name, { isInChina });
  }

  /** Notes the server that the player has chosen. */
  choose(name: string, lastServer: number): void {
    this.#note(name, { lastServer });
  }

  /** The roles of an account, at most one on each game server. */
  rolesOf({ roles }: Account): Role[] {
    return roles.flatMap((id) => this.people.get(id) ?? []);
  }

  role(name: string, server: number): Role | undefined {
    const account = this.account(name);
    return account && this.rolesOf(account).find(({ info }) => info.server_id === server);
  }

  /** The time of the next event of a role, in seconds. */
  nextDue(name: string, server: number): number | undefined {
    const role = this.role(name, server);
    return role && nextDue(features, role)?.time;
  }

  /** Answers a request that needs no role. */
  visit(ask: (visit: Visit) => void, name = ''): readonly Message[] {
    const visit = new Visit(this.now, this.people, this.account(name));
    ask(visit);
    return visit.messages;
  }

  /**
   * Runs a turn of a player's role, which may concern other roles: completely or, after an error, not at all. A player
   * without a role on this server gets a new one. The first turn is the player's own.
   */
  play(name: string, server: number, act: (turn: Turn) => void): Moment {
    const account = this.account(name) ?? refuse('no such account');
    const role = this.role(name, server) ?? newRole(this.#nextRole, server, this.now);
    const town = this.#towns.get(server) ?? townWith();
    const moment = new Moment(features, server, this.now, this.people, town, account, this.isHere);
    act(moment.turn(role));
    moment.finish();
    this.#keep(account, moment);
    return moment;
  }

  /** Calls back once the present changes are saved; with false if that failed. */
  whenSaved(tell: (isSaved: boolean) => void): void {
    if (!this.#waiting.length) clock.after(0, () => this.save());
    this.#waiting.push(tell);
  }

  /** Saves all changes, or undoes them if that fails. Returns whether they are saved. */
  save(): boolean {
    const isSaved = this.#write();
    for (const shelf of this.#shelves)
      if (isSaved) shelf.keep();
      else shelf.undo();
    for (const tell of this.#waiting.splice(0))
      try {
        tell(isSaved);
      } catch (error) {
        // An error in one callback doesn't stop the others.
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
      if (rows.length) this.store.write([...rows, asRow('time', 0, this.#latest), asRow('time', 1, clock.now)]);
      return true;
    } catch (error) {
      console.error(error instanceof Error ? error.message : error);
      return false;
    }
  }

  #note(name: string, news: Partial<Account>): Account {
    const account = this.account(name) ?? refuse('no such account');
    const noted = { ...account, ...news };
    if (isSame(noted, account)) return account;
    this.#accounts.set(name, noted);
    return noted;
  }

  /** The number of the next role. Devices keep chats by it, so a new town has others than the old one, also of six digits. */
  get #nextRole(): number {
    const last = this.roles.at(-1)?.info.role_id;
    return 1 + (last ?? 100_000 + 100 * (Math.floor(this.now / 60) % 9000));
  }

  /** Takes over the changes of a moment. */
  #keep(player: Account, { server, turns, newTown }: Moment): void {
    for (const { isChanged, role } of turns.values()) {
      const { role_id } = role.info;
      // The player has just begun here.
      if (!this.people.get(role_id)) this.#note(player.name, { roles: [...player.roles, role_id] });
      if (isChanged) this.people.set(role_id, role);
    }
    if (newTown) this.#towns.set(server, newTown);
  }
}
