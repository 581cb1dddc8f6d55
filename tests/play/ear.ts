import { game } from '../../src/core/game.ts';
import type { PanelKey } from '../../src/core/PanelConfig.ts';
import type { Player } from '../harness/player.ts';

/** Panels that come in between, and go on with a double tap. */
const passing: readonly (PanelKey | undefined)[] = ['RewardDialog', 'FunctionOpen', 'PlotDialog', 'Dialog'];

/** Panels that end by themselves. */
const celebrations: readonly (PanelKey | undefined)[] = ['LevelBreak', 'StarUp'];

/** Panels that the player leaves at once: help that comes by itself, and offers to buy missing things. */
const unasked: readonly (PanelKey | undefined)[] = ['GamePlay', 'CostDialog'];

/** No list is longer. */
const MOST = 150;

/** An entry is known by how it begins, without the times, which go by while one listens. */
const keyOf = (heard: string): string =>
  heard
    .replace(/\d+ (second|minute|hour|day)s?/g, '')
    .replace('，new', '')
    .split(',', 2)
    .join();

/**
 * At the order board, the way to hand over an order for which there is enough. After a delivery the player is at the next
 * one already.
 */
export const toHandOver = (here: string): RegExp[] => [
  ...(/,needs,/.test(here) ? [] : [/^All orders/]),
  /you have it all,needs/,
  /^Hand over/,
];

/** Plays by swipes and double taps alone, led only by what is heard. */
export class Ear {
  /** The last speech. */
  here = '';

  constructor(readonly player: Player) {}

  /** News of the town come whenever it is quiet, and aren't where the player is. */
  #listen(): string {
    const news = game.ChatManager.worldChatList.map(({ content }) => content);
    const lines = this.player.heard().trim().split('\n');
    const heard = lines.filter((line) => !news.includes(line)).at(-1);
    if (heard) this.here = heard;
    return this.here;
  }

  async next(): Promise<string> {
    await this.player.swipe('right');
    return this.#listen();
  }

  /**
   * Goes through the list once, from where the player is, until two entries in a row are known already.
   * Who opens an entry comes back to it before going on.
   */
  async *list(): AsyncGenerator<string> {
    const passed = new Set<string>();
    for (let heard = this.#listen(); passed.size < MOST; heard = await this.next()) {
      if (passed.has(keyOf(heard))) heard = await this.next();
      if (passed.has(keyOf(heard))) return;
      passed.add(keyOf(heard));
      yield heard;
    }
    throw new Error(`The list has no end: ${[...passed].join('\n')}`);
  }

  /** Swipes on to an entry; returns what is heard there, or nothing when the whole list has gone by. */
  async find(entry: RegExp): Promise<string | undefined> {
    for await (const heard of this.list()) if (entry.test(heard)) return heard;
    return entry.test(this.here) ? this.here : undefined;
  }

  async all(): Promise<string[]> {
    const heard: string[] = [];
    for await (const entry of this.list()) heard.push(entry);
    return heard;
  }

  /** Opens one entry after the other; returns whether all were there. */
  async open(...entries: RegExp[]): Promise<boolean> {
    for (const entry of entries) {
      if (!(await this.find(entry))) return false;
      await this.press();
    }
    return true;
  }

  /** Opens the entry at which the player is, and goes on through what comes of it. Returns what is heard then. */
  async press(): Promise<string> {
    const { player } = this;
    await player.doubleTap();
    await player.wait(1000);
    for (let i = 0; i < 60 && [...passing, ...celebrations].includes(player.panel); i++) {
      this.#listen();
      if (passing.includes(player.panel)) await player.doubleTap();
      await player.wait(600);
    }
    if (unasked.includes(player.panel)) await player.swipe('up');
    return this.#listen();
  }

  isAt(panel: PanelKey): boolean {
    return this.player.panel === panel;
  }

  async back(): Promise<string> {
    await this.player.swipe('up');
    return this.#listen();
  }

  /** Goes back as far as a panel, or until an entry is heard. */
  async backTo(place: PanelKey | RegExp): Promise<void> {
    const isThere = () => (place instanceof RegExp ? place.test(this.here) : this.isAt(place));
    for (let i = 0; !isThere(); i++) {
      if (i > 8) throw new Error(`No way from ${this.player.panel} back to ${place}: ${this.here}`);
      await this.back();
    }
  }

  /** Goes to the main screen, and on from there. */
  async go(...entries: RegExp[]): Promise<boolean> {
    await this.player.swipe('down');
    await this.backTo('MainUI');
    return this.open(...entries);
  }
}
