import { isDeepStrictEqual } from 'node:util';
import { clock } from '../src/engine/clock.ts';
import type { Account } from './account.ts';
import { features } from './features/index.ts';
import type { Message } from './messages.ts';
import { newRole, roleWith, townWith } from './parts.ts';
import { complete, place } from './place.ts';
import { refuse } from './refusal.ts';
import type { Role } from './role.ts';
import type { Town } from './town.ts';
import { Moment, nextDue, type Turn } from './turn.ts';
import { Visit } from './visit.ts';

/** All that is saved. It is never changed, but replaced: so what can't be saved is easily undone. */
interface State {
  readonly accounts: readonly Account[];
  /** By game server. */
  readonly towns: Readonly<Record<number, Town>>;
  /** When it was saved, in milliseconds of the servers' time. */
  readonly time: number;
}

/** Reads a saved state. Throws when it is damaged. */
export function readState(saved: string): State {
  const read = JSON.parse(saved);
  // At first the accounts were all.
  const state: State = { towns: {}, time: 0, ...(Array.isArray(read) ? { accounts: read } : read) };
  if (!state.accounts.every(({ name, roles }) => name && roles.every(({ info }) => info.role_id))) throw new Error();
  return state;
}

/** All that the game servers of this machine know. */
export class World {
  /** Whether the player of a role is in the game. */
  isHere: (role: number) => boolean = () => false;
  /** Milliseconds by which the servers' clock is ahead of the machine's. */
  shift = 0;
  /** Milliseconds by which the machine's clock was set back. */
  #behind = 0;
  #latest: number;
  #state: State;
  #saved: State;
  readonly #write: (state: string) => void;
  /** Who waits until all is saved. */
  #waiting: ((isSaved: boolean) => void)[] = [];

  /** Goes on from a saved state, and saves each new one. */
  constructor(saved = '[]', write: (state: string) => void = () => {}) {
    this.#write = write;
    const { accounts, towns, time } = readState(saved);
    this.#latest = time;
    this.#state = {
      accounts: accounts.map((account) => ({
        ...account,
        roles: account.roles.map((role) => roleWith(role, this.now)),
      })),
      towns: Object.fromEntries(Object.entries(towns).map(([server, town]) => [server, townWith(town)])),
      time,
    };
    this.#saved = freeze(this.#state);
  }

  /** The servers' time in seconds. It goes on steadily, even if the machine's clock is set back. */
  get now(): number {
    const time = clock.now + this.shift;
    this.#behind = Math.max(this.#behind, this.#latest - time);
    this.#latest = time + this.#behind;
    return Math.floor(this.#latest / 1000);
  }

  get roles(): Role[] {
    return this.#state.accounts.flatMap(({ roles }) => roles);
  }

  account(name: string): Account | undefined {
    return this.#state.accounts.find((account) => account.name === name);
  }

  /** An account begins with its first login. Phones write "Ann" when a player types "ann". */
  login(typed: string, isInChina = false): Account {
    const name = this.account(typed)?.name ?? typed.toLowerCase();
    if (!this.account(name)) {
      const account = { name, id: 10_001 + this.#state.accounts.length, lastServer: 0, roles: [] };
      this.#state = { ...this.#state, accounts: [...this.#state.accounts, account] };
      if (name === 'ann') this.play(name, 1, place(complete));
    }
    this.#note(name, { isInChina });
    return this.account(name) ?? refuse('no such account');
  }

  /** The player has turned to a game server. */
  choose(name: string, lastServer: number): void {
    this.#note(name, { lastServer });
  }

  role(name: string, server: number): Role | undefined {
    return this.account(name)?.roles.find(({ info }) => info.server_id === server);
  }

  /** When something falls due for a role, in seconds. */
  nextDue(name: string, server: number): number | undefined {
    const role = this.role(name, server);
    return role && nextDue(features, role)?.time;
  }

  /** Answers what anybody may ask, with a role or without. */
  visit(ask: (visit: Visit) => void, name = ''): readonly Message[] {
    const visit = new Visit(this.now, this.roles, this.account(name));
    ask(visit);
    return visit.messages;
  }

  /**
   * Lets something happen to a player's role on a game server, and through it to others: all of it or, when it fails
   * on the way, nothing. A player who has no role there begins one. The player's own turn is the first.
   */
  play(name: string, server: number, act: (turn: Turn) => void): Moment {
    const account = this.account(name) ?? refuse('no such account');
    const { now, roles } = this;
    const role = this.role(name, server) ?? newRole(100_001 + roles.length, server, now);
    const town = this.#state.towns[server] ?? townWith();
    const moment = new Moment(features, server, now, roles, town, account, this.isHere);
    act(moment.turn(role));
    for (const turn of moment.turns.values()) for (const { settles } of features) settles?.(turn);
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
    let isSaved = true;
    if (this.#state !== this.#saved)
      try {
        this.#write(JSON.stringify({ ...this.#state, time: this.#latest }));
        this.#saved = this.#state;
      } catch (error) {
        console.error(error instanceof Error ? error.message : error);
        isSaved = false;
        this.#state = this.#saved;
      }
    for (const tell of this.#waiting.splice(0)) tell(isSaved);
    return isSaved;
  }

  #note(name: string, news: Partial<Account>): void {
    const account = this.account(name);
    if (!account || isDeepStrictEqual({ ...account, ...news }, account)) return;
    this.#replace((other) => (other === account ? { ...account, ...news } : other));
  }

  /** Takes over what has changed. */
  #keep(player: Account, moment: Moment): void {
    const turns = [...moment.turns.values()];
    const changed = turns
      .filter(({ before, role }) => !isDeepStrictEqual(before, role))
      .map(({ role }) => freeze(role));
    const known = new Map(changed.map((role) => [role.info.role_id, role]));
    const begun = turns.filter(({ before }) => !this.roles.includes(before)).map(({ role }) => freeze(role));
    if (known.size || begun.length)
      this.#replace((account) => {
        const roles = account === player ? [...account.roles, ...begun] : account.roles;
        return { ...account, roles: roles.map((role) => known.get(role.info.role_id) ?? role) };
      });
    const { server, newTown } = moment;
    if (newTown) this.#state = { ...this.#state, towns: { ...this.#state.towns, [server]: freeze(newTown) } };
  }

  #replace(change: (account: Account) => Account): void {
    this.#state = { ...this.#state, accounts: this.#state.accounts.map(change) };
  }
}

/** Nobody changes this any more, by mistake or otherwise. */
function freeze<T>(value: T): T {
  if (typeof value !== 'object' || !value || Object.isFrozen(value)) return value;
  Object.values(value).forEach(freeze);
  return Object.freeze(value);
}
