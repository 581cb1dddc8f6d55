import { game } from '../../src/core/game.ts';
import type { Player } from '../harness/player.ts';
import { type Advice, english } from './advice.ts';
import { secondsIn, thingsIn } from './words.ts';

/** Longer than anything that is said to a new player. */
const SPEECH = 9000;

/** Speech that is cut off sooner can't be understood, in milliseconds. */
const GLIMPSE = 200;

/** No list is longer. */
const MOST = 40;

/** A blind newcomer. She does what she was told last, to the word, and nothing else. */
export class Newcomer {
  /** All that she has heard. */
  readonly story: string[] = [];
  /** Places without anything to do, from which she went back to town. */
  readonly strays: string[] = [];
  #last = '';
  /** The thing that she went to make. */
  #wanted = '';

  constructor(
    readonly player: Player,
    readonly advice: Advice = english,
  ) {}

  /** Goes on until a panel is there, or something has happened. Returns all that was heard on the way. */
  async until(isThere: () => boolean, most = 600): Promise<string> {
    const start = this.story.length;
    for (let steps = 0; !isThere(); steps++) {
      const said = await this.#listen(SPEECH);
      if (isThere()) break;
      if (said && said === this.#last) {
        // A double tap has brought nothing new.
        this.strays.push(said);
        await this.player.swipe('down');
        continue;
      }
      this.#last = said;
      if (steps > most) throw new Error(`Lost in ${this.player.panel}:\n${this.story.slice(-30).join('\n')}`);
      await this.#answer(said);
    }
    return this.story.slice(start).join('\n');
  }

  /** The first advice that she finds in the words counts. */
  async #answer(said: string): Promise<void> {
    for (const [told, words] of Object.entries(this.advice)) {
      const found = words.exec(said);
      if (found) return void (await this.#answers[told as keyof Advice](...found.slice(1)));
    }
  }

  /** The talk of people in town isn't meant for her, and words that are cut off at once can't be heard. */
  async #listen(ms = 0): Promise<string> {
    await this.player.wait(ms);
    const talk = new Set(game.ChatManager.worldChatList.map(({ content }) => content));
    const spoken = this.player.devices.spoken.splice(0);
    const heard = spoken
      .filter(({ time }, i) => (spoken[i + 1]?.time ?? Number.POSITIVE_INFINITY) - time > GLIMPSE)
      .map(({ text }) => text)
      .filter((text) => text.trim() && !talk.has(text));
    this.story.push(...heard);
    return heard.join('\n');
  }

  /** Swipes until she hears a name, and chooses it. She may be there already. */
  async go(name: string, way: 'left' | 'right' = 'right'): Promise<void> {
    await this.#listen();
    let isThere = new RegExp(`(^|Now: |现在是：)${name}`, 'i').test(this.story.at(-1) ?? '');
    for (let swipes = 0; !isThere; swipes++) {
      if (swipes > MOST) throw new Error(`There is no ${name}:\n${this.story.slice(-MOST).join('\n')}`);
      await this.player.swipe(way);
      await this.#listen();
      isThere = new RegExp(name, 'i').test(this.story.at(-1) ?? '');
    }
    await this.player.doubleTap();
  }

  async #backTo(name: string): Promise<void> {
    await this.player.swipe('up');
    await this.go(name);
  }

  /** Goes to a house, as the guide has taught it. */
  async #enter(house: string): Promise<void> {
    await this.player.swipe('down');
    for (const name of ['^(?:Buildings|建筑)', '^(?:All buildings|全部建筑)', house]) {
      await this.player.wait(SPEECH);
      await this.go(name);
    }
  }

  // ---- with her hands ----

  async #crack(eggs: number): Promise<void> {
    for (let i = 0; i < eggs; i++) await this.player.fingers.longPress(100);
  }

  /** The bell of the pan is also the chime of the games. */
  async #awaitBell(): Promise<void> {
    this.player.played();
    for (let i = 0; i < 200 && !this.player.played().includes('now'); i++) await this.player.wait(50);
  }

  async #bake(): Promise<void> {
    await this.player.doubleTap();
    await this.#awaitBell();
    await this.player.doubleTap();
  }

  async #hit(): Promise<void> {
    await this.#awaitBell();
    await this.player.fingers.longPress(50);
  }

  async #rub(): Promise<void> {
    for (let i = 0; i < 34; i++) await this.player.swipe(i % 2 ? 'left' : 'right');
  }

  // ---- on her way ----

  /** Chooses what she has heard, or among several products the one that she came for. */
  async #choose(): Promise<void> {
    const here = this.story.at(-1) ?? '';
    if (this.#wanted && /,makes |,每次做/.test(here) && !here.startsWith(this.#wanted)) return this.go(this.#wanted);
    await this.player.doubleTap();
    // A field that is open takes what she types.
    if (this.player.devices.field) this.player.devices.type('Tommy');
  }

  /** Makes what was missing. */
  async #fetch(things: string, house: string): Promise<void> {
    this.#wanted = thingsIn(things)[0]?.[0] ?? things;
    await this.#enter(house);
  }

  /** Once she has what she went for, she goes back to her task. */
  async #take(): Promise<void> {
    await this.player.doubleTap();
    if (!this.#wanted || !this.story.slice(-2).join().includes(this.#wanted)) return;
    this.#wanted = '';
    await this.player.swipe('down');
  }

  /** What she does when she is told something. */
  readonly #answers: Readonly<Record<keyof Advice, (...found: string[]) => Promise<unknown>>> = {
    // Help is read to its end.
    nextPage: () => this.player.swipe('right'),
    lastPage: () => this.player.swipe('up'),
    eggs: (...eggs) => this.#crack(Number(eggs.find(Boolean))),
    pan: () => this.#bake(),
    rub: () => this.#rub(),
    chime: () => this.#hit(),
    down: () => this.player.swipe('down'),
    upTo: (name) => this.#backTo(name),
    right: () => this.player.swipe('right'),
    to: (way, name) => this.go(name, /left|左/.test(way) ? 'left' : 'right'),
    next: (name) => this.go(name),
    missing: (things, house) => this.#fetch(things, house),
    // She keeps her gems.
    gems: () => this.player.swipe('up'),
    received: () => this.#take(),
    choose: () => this.#choose(),
    wait: (time) => this.player.wait(1000 * (secondsIn(time) || 30)),
    anything: () => this.#choose(),
  };
}
