import type { Player } from '../harness/player.ts';
import { Ear, toHandOver } from './ear.ts';
import { AT_ONCE, Keeper } from './keeper.ts';
import { coinsIn, costOf, type Product, productIn, startOf, thingsIn } from './words.ts';

/** Runs the town by swipes and double taps alone, led only by what is heard. */
export class ByEar extends Keeper {
  readonly ear: Ear;
  /** The staff needed for a bounty, as soon as one of them has nothing to do. */
  readonly calls = new Set<string>();

  constructor(player: Player, tell?: (event: string) => void) {
    super(player, tell);
    this.ear = new Ear(player);
  }

  // ---- the main task ----

  async collectTask(): Promise<string> {
    for (;;) {
      await this.ear.go();
      const task = (await this.ear.find(/^Main task,/)) ?? '';
      this.task = task;
      this.goal = /Get (.+?) from /.exec(task)?.[1];
      if (!/to collect/.test(task)) return task;
      this.tell(`done: ${task}`);
      this.saving = 0;
      await this.ear.press();
    }
  }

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

  async runHouses(): Promise<void> {
    const { ear } = this;
    this.begin();
    await ear.go(/^Buildings/, /^All buildings/);
    for await (const house of ear.list()) {
      if (/cut the ribbon/.test(house)) {
        this.tell(`new: ${startOf(house)}`);
        await ear.press();
      } else if (/ready to collect|idle/.test(house)) {
        await ear.press();
        if (ear.isAt('Product')) await this.#runHouse(house);
        await ear.backTo('MainUI');
      }
    }
  }

  async #runHouse(house: string): Promise<void> {
    const { ear } = this;
    const isRewarding = /idle reward waits/.test(house);
    let worker = '';
    // The focus is where something waits.
    if (/^Collect all/.test(ear.here) && /^The warehouse is full/.test(await ear.press())) this.isFull = true;
    await ear.find(/^Line 1,/);
    for await (const entry of ear.list()) {
      if (/^Upgrade/.test(entry) && !isRewarding) break;
      this.coins = coinsIn(entry) ?? this.coins;
      worker = /,staff,([^,]+)/.exec(entry)?.[1] ?? worker;
      const isFirst = /^Line 1/.test(entry);
      if (/,staff,nobody/.test(entry) && (isFirst || this.hadStaff)) {
        worker = await this.#callStaff();
        if (isFirst && worker === 'nobody') this.hasStaff = false;
      } else if (/,products,.*\d done|,products,.*[1-9]\d* free/.test(entry)) {
        const isCalled = this.calls.has(worker);
        if (worker !== 'nobody' || /\d done/.test(entry)) await this.#runLine(worker !== 'nobody' && !isCalled);
        if (isCalled) await this.#dismiss(worker);
      } else if (/^While you were away,[1-9]\d* Coins.*double tap to collect/.test(entry)) await ear.press();
      else if (/double tap to open it/.test(entry) && this.hadStaff && this.canSpend(costOf(entry))) await ear.press();
    }
  }

  /** Sends somebody who is free to the place at which the player is, or hires a helper; returns who stands there. */
  async #callStaff(): Promise<string> {
    const { ear } = this;
    await ear.press();
    const offer = this.calls.size ? undefined : await ear.find(/free, double tap to assign|double tap to hire/);
    if (offer && /hire/.test(offer) && this.canSpend(costOf(offer))) this.tell(`hires ${offer}: ${await ear.press()}`);
    const isThere = !this.calls.size && (await ear.open(/free, double tap to assign/));
    // From an idle line's staff the player has come to its products, and takes them next.
    if (/^Off to work.*,products,/.test(ear.here)) await this.player.swipe('left');
    else await ear.back();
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
  async #runLine(isStaffed: boolean): Promise<void> {
    const { ear } = this;
    const line = startOf(ear.here);
    await ear.press();
    for (let full = ''; await ear.find(/double tap to collect/); ) {
      const product = ear.here;
      if (product === full) return this.#leaveFull(product);
      await ear.press();
      full = product;
    }
    // An empty line begins with what can be made.
    if (isStaffed && (productIn(ear.here) || (await ear.open(/^Free place/)))) {
      const best = await this.#choose();
      if (best && /^Started/.test(await ear.press()))
        for (const [name, count] of best.needs) this.stock.set(name, this.has(name) - count);
    }
    // A full line leads on to what waits next.
    if (/^Started,(Line|Collect)/.test(ear.here)) await ear.find(new RegExp(`^${line},products`));
    else await ear.back();
  }

  /** The warehouse takes nothing more. */
  async #leaveFull(product: string): Promise<void> {
    this.isFull = true;
    this.tell(`no room for ${product}: ${this.ear.here}`);
    await this.ear.back();
  }

  /** Swipes to what is best to make now. */
  async #choose(): Promise<Product | undefined> {
    let best: Product | undefined;
    let most = 0;
    for await (const entry of this.ear.list()) {
      const product = productIn(entry);
      const worth = product ? this.worthOf(product) : 0;
      if (worth === AT_ONCE) return product;
      if (worth > most) [most, best] = [worth, product];
    }
    if (best) await this.ear.find(new RegExp(`^${best.name},`));
    return best;
  }

  // ---- orders ----

  async deliver(): Promise<void> {
    const { ear } = this;
    await this.enter(/^Order Board/);
    while (await ear.open(...toHandOver(ear.here)));
    this.forget('board');
    for (const order of await ear.all())
      for (const [name, count] of thingsIn(/needs,([^,]+),/.exec(order)?.[1])) this.want('board', name, count);
  }
}
