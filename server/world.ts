import { clock } from '../src/engine/clock.ts';
import { complete, place } from './place.ts';
import { newRole, type Role } from './role.ts';
import { type Message, Turn } from './turn.ts';

export interface Account {
  /** What the player logs in with. */
  readonly name: string;
  readonly id: number;
  /** The player last logged in from the home market's app. */
  isInChina?: boolean;
  lastServer: number;
  /** One for each game server on which the player has begun. */
  readonly roles: Role[];
}

/** All that the game servers of this machine know. */
export class World {
  /** Milliseconds by which the servers' clock is ahead of the machine's. */
  shift = 0;
  #latest = 0;
  readonly #accounts: Account[];
  readonly #save: (state: string) => void;

  /** Goes on from a saved state, and saves each new one. */
  constructor(saved = '[]', save: (state: string) => void = () => {}) {
    this.#save = save;
    this.#accounts = JSON.parse(saved);
    for (const { roles } of this.#accounts)
      for (const [i, role] of roles.entries()) {
        // With what roles have gained since then.
        roles[i] = { ...newRole(role.info.role_id, role.info.server_id), ...role };
      }
  }

  /** The servers' time in seconds. It never goes back, whatever happens to the machine's clock. */
  get now(): number {
    this.#latest = Math.max(this.#latest, Math.floor((clock.now + this.shift) / 1000));
    return this.#latest;
  }

  get roles(): Role[] {
    return this.#accounts.flatMap(({ roles }) => roles);
  }

  account(name: string): Account | undefined {
    return this.#accounts.find((account) => account.name === name);
  }

  /** An account begins with its first login. */
  login(name: string): Account {
    const known = this.account(name);
    if (known) return known;
    const account = { name, id: 10_001 + this.#accounts.length, lastServer: 0, roles: [] };
    this.#accounts.push(account);
    if (name === 'ann') this.play(account, 1, place(complete));
    this.#keep();
    return account;
  }

  /** The account's role on a game server; the first time a new one. */
  role(account: Account, server: number): Role {
    const known = account.roles.find(({ info }) => info.server_id === server);
    if (known) return known;
    const role = newRole(100_001 + this.roles.length, server);
    account.roles.push(role);
    return role;
  }

  /** Answers what anybody may ask, with a role or without. */
  visit(ask: (turn: Turn) => void, account?: Account): readonly Message[] {
    const turn = new Turn(newRole(0, 0), this.now, this.roles, account?.isInChina);
    ask(turn);
    return turn.messages;
  }

  /** Lets something happen to a role, and through it to others: all of it or, when it fails on the way, nothing. */
  play(account: Account, server: number, act: (turn: Turn) => void): readonly Turn[] {
    const turn = new Turn(structuredClone(this.role(account, server)), this.now, this.roles, account.isInChina);
    act(turn);
    for (const { role } of turn.all)
      for (const { roles } of this.#accounts) {
        const place = roles.findIndex(({ info }) => info.role_id === role.info.role_id);
        if (place >= 0) roles[place] = role;
      }
    this.#keep();
    return turn.all;
  }

  #keep(): void {
    this.#save(JSON.stringify(this.#accounts));
  }
}
