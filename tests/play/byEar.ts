import type { Player } from '../harness/player.ts';
import { Ear } from './ear.ts';
import { AT_ONCE, Keeper } from './keeper.ts';
import { coinsIn, costOf, type Product, productIn, startOf, thingsIn } from './words.ts';

const lineIn = (entry: string): string => /Line \d/.exec(entry)?.[0] ?? '';

/** Runs the town by swipes and double taps alone, led only by what is heard. */
export class ByEar extends Keeper {
  readonly ear: Ear;
  /** Staff who are needed for a bounty, as soon as one of them is free. */
  readonly calls = new Set<string>();
  /** Staff or helpers can be sent to work, as far as the player knows. */
  #isAnybodyFree = true;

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

  // ---- houses ----

  /** Goes to a house. */
  enter(house: RegExp, ...entries: RegExp[]): Promise<boolean> {
    return this.ear.go(/^Buildings/, /^All buildings/, house, ...entries);
  }

  async runHouses(): Promise<void> {
    const { ear } = this;
    this.begin();
    this.#isAnybodyFree = true;
    await ear.go(/^Buildings/, /^All buildings/);
    for await (const house of ear.list()) {
      if (/cut the ribbon/.test(house)) {
        this.tell(`new: ${startOf(house)}`);
        await ear.press();
      }
      if (/(ready|coins) to collect|idle|,a reward waits/.test(ear.here) && !/^Order|^Dock/.test(ear.here)) {
        await this.seeOff();
        await ear.press();
        if (ear.isAt('Product')) await this.#runHouse();
        while (ear.isAt('EntertainmentBuilding') && /double tap to collect|^Level gifts，new/.test(ear.here))
          await ear.press();
        await ear.backTo('MainUI');
      }
    }
  }

  async #runHouse(): Promise<void> {
    const { ear } = this;
    // The focus is where something waits, and goes on to what waits next.
    if (/^Collect all/.test(ear.here) && /^The warehouse is full/.test(await ear.press())) this.isFull = true;
    const lines = new Set<string>();
    const isWaiting = () => /,products,.*(\d done|[1-9]\d* free)/.test(ear.here) && !lines.has(lineIn(ear.here));
    let worker = '';
    for await (const entry of ear.list()) {
      if (/^Upgrade/.test(entry)) break;
      this.coins = coinsIn(entry) ?? this.coins;
      worker = /,staff,([^,]+)/.exec(entry)?.[1] ?? worker;
      const isFirst = /^Line 1/.test(entry);
      if (/,staff,nobody/.test(entry)) {
        worker = isFirst || this.hadStaff ? await this.#callStaff() : 'nobody';
        if (isFirst && worker === 'nobody') this.hasStaff = false;
        // The next lines need somebody, too.
        if (worker === 'nobody') break;
      } else if (/double tap to open it/.test(entry) && this.hadStaff && this.canSpend(costOf(entry)))
        await ear.press();
      for (; isWaiting() && (worker !== 'nobody' || /\d done/.test(ear.here)); worker = 'somebody') {
        lines.add(lineIn(ear.here));
        const isCalled = this.calls.has(worker);
        await this.#runLine(worker !== 'nobody' && !isCalled);
        if (isCalled) await this.#dismiss(worker);
      }
    }
  }

  /**
   * Sends somebody who is free to the place at which the player is, or hires a helper; returns who stands there.
   * Helpers come after all of the player's own staff.
   */
  async #callStaff(): Promise<string> {
    const { ear } = this;
    if (this.calls.size || !this.#isAnybodyFree) return 'nobody';
    await ear.press();
    this.#isAnybodyFree = false;
    for await (const one of ear.list()) {
      if (/double tap to hire/.test(one) && this.canSpend(costOf(one))) this.tell(`hires ${one}: ${await ear.press()}`);
      this.#isAnybodyFree = /free, double tap to assign/.test(ear.here);
      if (this.#isAnybodyFree) break;
    }
    if (this.#isAnybodyFree) await ear.press();
    // From an idle line's staff the player has come to its products.
    if (!/^Off to work.*,products,/.test(ear.here)) await ear.back();
    return this.#isAnybodyFree ? 'somebody' : 'nobody';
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
    const isDone = /\d done/.test(ear.here);
    await ear.press();
    for (let full = ''; isDone && (await ear.find(/double tap to collect/)); ) {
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
    if (!/^Started,(Line|Collect)/.test(ear.here)) await ear.back();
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
      // What can't be made comes last.
      if (/,locked,| place,/.test(entry)) break;
      const product = productIn(entry);
      for (const [name, count] of product?.stock ?? []) this.stock.set(name, count);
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
    // The list begins at what is ready, and a delivery leads on to the day's reward or to the next order.
    do {
      if (/reward to collect/.test(ear.here)) await ear.press();
      if (!/,Required,/.test(ear.here)) await ear.open(/^All orders/);
    } while (/you have it all,Required/.test(ear.here) && (await ear.press()) && (await ear.open(/^Deliver\b/)));
    this.forget('board');
    for (const order of await ear.all())
      for (const [name, count] of thingsIn(/Required,([^,]+),/.exec(order)?.[1])) this.want('board', name, count);
  }
}
