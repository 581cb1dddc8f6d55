import type { Player } from '../harness/player.ts';
import { Ear } from './ear.ts';
import { coinsIn, type Product, productIn, startOf, thingsIn } from './words.ts';

/** From so many seconds before the end on, the player thinks of the night. */
const LAST_ROUND = 400;
/** Most of the seconds that pass until the next sitting. */
const NIGHT = 28_800;
/** More of a thing is of no use. */
const PLENTY = 40;

/** Runs the town by swipes and double taps alone, led only by what is heard. */
export class ByEar {
  readonly ear: Ear;
  /** What the player remembers to lie in the store, and what is wanted: for orders, ships, or to cook with. */
  readonly stock = new Map<string, number>();
  readonly wanted = new Map<string, number>();
  /** What was last heard of the main task. */
  task = '';
  /** What the main task wants to be made. */
  #goal?: string;
  /** Building materials that the player has heard to be missing. */
  readonly missing = new Set<string>();
  /** Coins that were last heard of, and those that are put aside for what the main task asks for. */
  coins = 0;
  saving = 0;
  /** The warehouse takes nothing more. */
  isFull = false;
  /** Houses for which there is nobody today. */
  readonly #unmanned = new Set<string>();
  /** There is somebody for each house. */
  #hasStaff = false;
  /** Who is needed for a bounty, as soon as one of them has nothing to do. */
  readonly calls = new Set<string>();
  /** When the sitting ends, in milliseconds. */
  end = 0;

  constructor(
    readonly player: Player,
    readonly tell: (event: string) => void = () => {},
  ) {
    this.ear = new Ear(player);
  }

  /** Seconds that are left of the sitting. */
  get left(): number {
    return (this.end - this.player.time.now()) / 1000;
  }

  // ---- the main task ----

  /** Collects the reward of every main task that is done; answers what the next one asks for. */
  async collectTask(): Promise<string> {
    for (;;) {
      await this.ear.go();
      const task = (await this.ear.find(/^Main task/)) ?? '';
      this.#goal = /: ([^,:]+), \d+ of \d+/.exec(task)?.[1];
      this.task = task;
      if (!/to collect/.test(task)) return task;
      this.tell(`done: ${task}`);
      this.saving = 0;
      await this.ear.press();
    }
  }

  /** Goes through the store and remembers what lies there. */
  async takeStock(): Promise<void> {
    for (const way of [
      [/^Backpack/, /^Supplies/],
      [/^More/, /^Warehouse/, /^All/],
    ])
      if (await this.ear.go(...way))
        for (const thing of await this.ear.all()) {
          const [, name, count] = /^([^,]+), (\d+)\./.exec(thing) ?? [];
          if (name) this.stock.set(name, Number(count));
        }
  }

  // ---- houses ----

  /** Goes to a house. */
  enter(house: RegExp, ...entries: RegExp[]): Promise<boolean> {
    return this.ear.go(/^Buildings/, /^All buildings/, house, ...entries);
  }

  /** Goes through the houses in which there is something to do; answers how much was done. */
  async runHouses(): Promise<number> {
    const { ear } = this;
    let done = 0;
    await ear.go(/^Buildings/, /^All buildings/);
    for await (const house of ear.list()) {
      if (/cut the ribbon/.test(house)) {
        this.tell(`new: ${startOf(house)}`);
        await ear.press();
        done++;
      } else if (/ready to collect/.test(house) || (/idle/.test(house) && !this.#unmanned.has(startOf(house)))) {
        await ear.press();
        if (ear.isAt('Product')) done += await this.#runHouse(house);
        await ear.backTo('MainUI');
      }
    }
    return done;
  }

  async #runHouse(house: string): Promise<number> {
    const { ear } = this;
    const isRewarding = /idle reward waits/.test(house);
    let done = 0;
    let worker = '';
    for await (const entry of ear.list()) {
      if (/^Upgrade/.test(entry) && !isRewarding) break;
      this.coins = coinsIn(entry) ?? this.coins;
      worker = /,staff,([^,]+)/.exec(entry)?.[1] ?? worker;
      // Each house gets somebody before one gets two.
      const isNeeded = /^Place 1/.test(entry) || this.#hasStaff;
      if (/,staff,nobody/.test(entry) && isNeeded) {
        worker = await this.#callStaff();
        if (worker === 'nobody') this.#unmanned.add(startOf(house));
      } else if (/,products,.*\d done|,products,.*places free: [1-9]/.test(entry)) {
        const isCalled = this.calls.has(worker);
        if (worker !== 'nobody' || /\d done/.test(entry)) done += await this.#runLine(worker !== 'nobody' && !isCalled);
        if (isCalled) await this.#dismiss(worker);
      } else if (/^While you were away.*,[1-9]\d* Coins so far/.test(entry)) await ear.press();
      else if (/double tap to open it/.test(entry) && this.#hasStaff && this.canSpend(entry)) await ear.press();
    }
    return done;
  }

  /** Sends somebody who is free to the place at which the player is, or hires a helper; answers who stands there. */
  async #callStaff(): Promise<string> {
    const { ear } = this;
    await ear.press();
    const offer = this.calls.size ? undefined : await ear.find(/free, double tap to assign|double tap to hire/);
    if (offer && /hire/.test(offer) && this.canSpend(offer)) this.tell(`hires ${offer}: ${await ear.press()}`);
    const isThere = !this.calls.size && (await ear.open(/free, double tap to assign/));
    this.#hasStaff = isThere;
    await ear.back();
    return isThere ? 'somebody' : 'nobody';
  }

  /** Somebody is needed elsewhere. Their entry comes before that of the products. */
  async #dismiss(worker: string): Promise<void> {
    const { ear } = this;
    await this.player.swipe('left');
    await ear.press();
    if (await ear.open(new RegExp(`^${worker}`))) {
      this.calls.clear();
      this.calls.add('-');
    }
    this.tell(`dismissed ${worker}: ${ear.here}`);
    await ear.back();
    await ear.next();
  }

  /** Collects what is ready on a line, and starts what is needed most. */
  async #runLine(isStaffed: boolean): Promise<number> {
    const { ear } = this;
    let done = 0;
    await ear.press();
    for (let full = ''; await ear.find(/double tap to collect/); done++) {
      const product = ear.here;
      if (product === full) return this.#leaveFull(product);
      await ear.press();
      full = product;
    }
    if (isStaffed && (await ear.open(/^Free place/))) {
      const best = await this.#choose();
      if (best && /^Started/.test(await ear.press())) {
        done++;
        for (const [name, count] of best.needs) this.stock.set(name, this.has(name) - count);
      }
    }
    await ear.back();
    return done;
  }

  /** The warehouse takes nothing more. */
  async #leaveFull(product: string): Promise<number> {
    this.isFull = true;
    this.tell(`no room for ${product}: ${this.ear.here}`);
    await this.ear.back();
    return 0;
  }

  /** Swipes to the first thing that is wanted and can be made; else to what there is least of. For the night something long. */
  async #choose(): Promise<Product | undefined> {
    const isNight = this.left < LAST_ROUND;
    let best: Product | undefined;
    let most = 0;
    for await (const entry of this.ear.list()) {
      const product = productIn(entry);
      if (!product) continue;
      const { name, have, seconds, needs } = product;
      this.stock.set(name, have);
      const missing = needs.filter(([name, count]) => this.has(name) < count);
      const isLacking = this.#lacks(product);
      if (isLacking) for (const [name, count] of missing) this.want(name, count);
      if (missing.length) continue;
      if (isLacking && !isNight && seconds < this.left) return product;
      const worth = (isLacking ? 3 : Math.max(0, PLENTY - have) / PLENTY) * this.#timeliness(seconds, isNight);
      if (worth > most) [most, best] = [worth, product];
    }
    if (best) await this.ear.find(new RegExp(`^${best.name},`));
    return best;
  }

  /** Something long is for the night. */
  #timeliness(seconds: number, isNight: boolean): number {
    if (isNight) return 1 + Math.min(seconds, NIGHT) / 3600;
    return seconds > this.left ? 0 : 1;
  }

  has = (name: string): number => this.stock.get(name) ?? 0;
  want = (name: string, count: number) => this.wanted.set(name, Math.max(count, this.wanted.get(name) ?? 0));
  #lacks = ({ name, have, isWanted }: Product): boolean =>
    name === this.#goal || have < Math.max(this.wanted.get(name) ?? 0, isWanted ? 4 : 0);

  /** Whether the player can do without the coins that something costs. What is cheap doesn't count. */
  canSpend(entry: string): boolean {
    const cost = thingsIn(entry).find(([name]) => name === 'Coins')?.[1] ?? 0;
    return this.coins > Math.min(10 * cost, 1.5 * cost + this.saving);
  }

  // ---- orders ----

  /** Hands over every order for which everything is there, and remembers the others. */
  async deliver(): Promise<number> {
    const { ear } = this;
    let done = 0;
    await this.enter(/^Order Board/);
    while (await ear.open(/^All orders/, /^Order for.*you have it all/, /^Hand over/)) done++;
    this.wanted.clear();
    for (const order of await ear.all())
      for (const [name, count] of thingsIn(/Required,(.+?),Reward/.exec(order)?.[1])) this.want(name, count);
    return done;
  }
}
