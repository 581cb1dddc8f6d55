import { game } from '../../src/core/game.ts';
import { total } from '../../src/rules/total.ts';
import type { Player } from '../harness/player.ts';
import type { Product } from './words.ts';

/** This many seconds before the end, the player begins to plan for the night. */
const LAST_ROUND = 400;
/** Most of the seconds that pass until the next sitting. */
const NIGHT = 28_800;
/** A house takes no more milliseconds. */
const VISIT = 40_000;
/** More than this of one thing is of no use. */
const PLENTY = 40;

/** The worth of a thing that is wanted and done before the sitting ends: nothing is worth more. */
export const AT_ONCE = Number.POSITIVE_INFINITY;

/** Places and people that ask for things. */
type Customer = 'board' | 'dock' | 'kitchen' | 'visitors';

/** Runs the town, and remembers what it needs. How the player perceives that and acts is up to subclasses. */
export abstract class Keeper {
  /** The things in the store, as the player remembers them. */
  readonly stock = new Map<string, number>();
  readonly #wanted: Readonly<Record<Customer, Map<string, number>>> = {
    board: new Map(),
    dock: new Map(),
    kitchen: new Map(),
    visitors: new Map(),
  };
  /** The price of each house's next level. */
  readonly #prices = new Map<string, number>();
  /** The main task, as it was last heard or seen. */
  task = '';
  /** The product that the main task wants. */
  protected goal?: string;
  /** Building materials that the player knows to be missing. */
  readonly missing = new Set<string>();
  /** Coins that the player last knew of, and those that are put aside for what the main task asks for. */
  coins = 0;
  saving = 0;
  /** The warehouse takes nothing more. */
  isFull = false;
  /** Whether each house has somebody, and had when the player last went round: only then one of them gets two. */
  protected hasStaff = false;
  protected hadStaff = false;
  /** When the sitting ends, in milliseconds. */
  end = 0;

  constructor(
    readonly player: Player,
    readonly tell: (event: string) => void = () => {},
  ) {}

  /** Collects the reward of every main task that is done; returns what the next one asks for. */
  abstract collectTask(): Promise<string>;
  /** Goes through the houses in which there is something to do. */
  abstract runHouses(): Promise<void>;
  /** Hands over every order for which everything is there, and remembers the others. */
  abstract deliver(): Promise<void>;

  /** Goes through the store. By ear that takes long, and each thing tells how much there is of it where it is needed. */
  async takeStock(): Promise<void> {}

  /** The player goes round once more. */
  protected begin(): void {
    this.hadStaff = this.hasStaff;
    this.hasStaff = true;
  }

  /** Waits for hired helpers who are about to leave: what they were given to do would be refused. */
  protected async seeOff(): Promise<void> {
    const left = game.CardManager.getAllCardHire().map(
      ({ expiredTime }) => expiredTime - game.ServerTimeManager.serverTime,
    );
    const soon = Math.max(...left.filter((ms) => ms < VISIT));
    if (soon > 0) await this.player.wait(soon + 1000);
  }

  /** Seconds that are left of the sitting. */
  get left(): number {
    return (this.end - this.player.time.now()) / 1000;
  }

  has = (name: string): number => this.stock.get(name) ?? 0;

  want(customer: Customer, name: string, count: number): void {
    const wanted = this.#wanted[customer];
    wanted.set(name, Math.max(count, wanted.get(name) ?? 0));
  }

  /** Forgets what a customer wants, to learn it again. */
  forget = (customer: Customer): void => this.#wanted[customer].clear();

  /** The amount of a thing that all of them want together. */
  #needOf = (name: string): number => total(Object.values(this.#wanted), (wanted) => wanted.get(name) ?? 0);

  /** Whether the player can do without this many coins. What is cheap doesn't count. */
  canSpend(cost: number): boolean {
    return this.coins > Math.min(10 * cost, 1.5 * cost + this.saving);
  }

  /** The house that the main task wants to be better. */
  get favourite(): string {
    return /([^,:]+): level \d/.exec(this.task)?.[1] ?? '';
  }

  /**
   * Whether the player pays so much to make a house better; without a price, the one that is remembered.
   * What the main task asks for comes first, and is saved for.
   */
  canUpgrade(house: string, cost = this.#prices.get(house) ?? 0): boolean {
    this.#prices.set(house, cost);
    if (house !== this.favourite) return this.canSpend(cost);
    this.saving = this.coins < cost ? cost : 0;
    return !this.saving;
  }

  /** The worth of making a thing now. For the night a slow product is worth more. */
  worthOf({ name, have, seconds, needs, isWanted }: Product): number {
    this.stock.set(name, have);
    const missing = needs.filter(([name, count]) => this.has(name) < count);
    const isLacking = name === this.goal || have < Math.max(this.#needOf(name), isWanted ? 4 : 0);
    if (isLacking) for (const [name, count] of missing) this.want('kitchen', name, count);
    if (missing.length) return 0;
    const isNight = this.left < LAST_ROUND;
    if (isLacking && !isNight && seconds < this.left) return AT_ONCE;
    const inTime = isNight ? 1 + Math.min(seconds, NIGHT) / 3600 : Number(seconds <= this.left);
    return (isLacking ? 3 : Math.max(0, PLENTY - have) / PLENTY) * inTime;
  }
}
