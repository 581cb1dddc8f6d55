import { game } from '../../src/core/game.ts';
import type { PanelKey } from '../../src/core/PanelConfig.ts';
import type { Way } from '../harness/fingers.ts';
import type { Player } from '../harness/player.ts';

/** Panels that interrupt the player, and go on with a double tap. */
const passing: readonly (PanelKey | undefined)[] = ['RewardDialog', 'FunctionOpen', 'PlotDialog', 'Dialog'];

/** Panels that end by themselves, or when the player goes on. */
const celebrations: readonly (PanelKey | undefined)[] = ['LevelBreak', 'StarUp'];

/** Panels that the player leaves at once: help that opens by itself, and offers to buy missing things. */
const unasked: readonly (PanelKey | undefined)[] = ['GamePlay', 'CostDialog'];

/** No list is longer. */
const MOST = 150;

/** 400 words a minute: how long a character takes, in milliseconds. */
export const QUICK = 25;
/** How much is heard while the finger gets ready for the next gesture, in milliseconds. */
export const HEARD = 350;

/** How long the server takes to reply, in milliseconds. */
const ANSWER = 500;

/** The name of an entry and its state: the rest is known, or can wait. */
export const news = /^([^,.，]*[,.，]){0,2}[^,.，]*/;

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
  ...(/,Required,/.test(here) ? [] : [/^All orders/]),
  /you have it all,Required/,
  /^Deliver\b/,
];

/**
 * The swipes from one entry of a list to another, the shorter way round. Two fingers take bigger steps, as far as the
 * list's end.
 */
export function* swipesTo(from: number, to: number, length: number): Generator<[way: Way, fingers: number]> {
  const onward = (to - from + length) % length;
  const way = onward <= length / 2 ? 'right' : 'left';
  const big = length > 30 ? 10 : 5;
  let room = length > 10 ? (way === 'right' ? length - 1 - from : from) : 0;
  for (let left = Math.min(onward, length - onward); left > 0; ) {
    const isBig = Math.min(room, left) >= big;
    yield [way, isBig ? 2 : 1];
    left -= isBig ? big : 1;
    room -= isBig ? big : 1;
  }
}

/** Plays by swipes and double taps alone, led only by what is heard, with a quick voice and the lists in mind. */
export class Ear {
  /** The last speech. */
  here = '';

  constructor(readonly player: Player) {
    player.devices.character = QUICK;
  }

  /** The last speech that is new. News of the town can come at any quiet moment, and don't say where the player is. */
  #latest(): string | undefined {
    const talk = game.ChatManager.worldChatList.map(({ content }) => content);
    const lines = this.player.heard().trim().split('\n');
    return lines.filter((line) => !talk.includes(line)).at(-1);
  }

  /** Listens until all that matters was said. */
  async #listen(): Promise<string> {
    for (let heard = this.#latest(); heard; heard = this.#latest()) {
      this.here = heard;
      await this.player.wait(Math.max(0, (news.exec(heard)?.[0].length ?? 0) * QUICK - HEARD));
    }
    return this.here;
  }

  async next(): Promise<string> {
    await this.player.swipe('right');
    return this.#listen();
  }

  /**
   * Goes through the list once, from where the player is: until that entry comes again, or two that are known already.
   * A caller that opens an entry must come back to it before going on.
   */
  async *list(): AsyncGenerator<string> {
    const passed = new Set<string>();
    const start = game.PanelManager.curCtrl?.curIndex;
    for (let heard = await this.#listen(); passed.size < MOST; heard = await this.next()) {
      const isRound = passed.size > 1 && game.PanelManager.curCtrl?.curIndex === start;
      if (!isRound && passed.has(keyOf(heard))) heard = await this.next();
      if (passed.has(keyOf(heard))) return;
      passed.add(keyOf(heard));
      yield heard;
      // News may have been louder than the first entry.
      if (isRound) return;
    }
    throw new Error(`The list has no end: ${[...passed].join('\n')}`);
  }

  /**
   * Swipes to an entry; returns what is heard there, or nothing when it isn't in the list.
   * The place of a name is known, and so the shorter way. What only some news tells has to be looked for.
   */
  async find(entry: RegExp): Promise<string | undefined> {
    const name = /^\^([A-Z][A-Za-z' ]+)/.exec(entry.source)?.[1];
    const isThere = entry.test(this.here) || (name && (await this.#goTo(entry, name)));
    if (isThere) return this.here;
    if (isThere !== false) for await (const heard of this.list()) if (entry.test(heard)) return heard;
    return undefined;
  }

  /**
   * Goes the shorter way to an entry, or else to one that begins with its name. Returns whether it is the right one, or
   * nothing if that isn't sure.
   */
  async #goTo(entry: RegExp, name: string): Promise<boolean | undefined> {
    const { curButtonList: list = [], curIndex: from = 0 } = game.PanelManager.curCtrl ?? {};
    const words = list.map(({ TTS, RedPointTTS }) => (RedPointTTS ? `${TTS}，${RedPointTTS}` : TTS));
    const exact = words.findIndex((each) => entry.test(each));
    const to = exact < 0 ? words.findIndex((each) => each.startsWith(name)) : exact;
    if (to < 0) return undefined;
    if (to === from) return exact === to;
    for (const swipe of swipesTo(from, to, list.length)) await this.player.swipe(...swipe);
    return entry.test(await this.#listen()) || (exact < 0 ? false : undefined);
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

  /** Opens the entry at which the player is, and goes through the panels that follow. Returns what is heard then. */
  async press(): Promise<string> {
    const { player } = this;
    await player.doubleTap();
    await player.wait(ANSWER);
    for (let i = 0; i < 60 && [...passing, ...celebrations].includes(player.panel); i++) {
      this.here = this.#latest() ?? this.here;
      if (passing.includes(player.panel)) await player.doubleTap();
      else await player.swipe('up');
      await player.wait(ANSWER);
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
      // The second craft, which a new stage offers by itself, has no way back.
      if (this.isAt('SelectCareer')) await this.press();
      else await this.back();
    }
  }

  /** Goes to the main screen, and on from there. */
  async go(...entries: RegExp[]): Promise<boolean> {
    await this.player.swipe('down');
    await this.backTo('MainUI');
    return this.open(...entries);
  }
}
