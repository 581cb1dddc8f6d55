// With a real voice all that the game says is heard once and to its end, unless something newer replaces it.
import { setTimeout as sleep } from 'node:timers/promises';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { complete, type Place, place } from '../../server/host/place.ts';
import type { GameServer } from '../../server/host/server.ts';
import { clock, useRandom } from '../../src/engine/index.ts';
import type { ServedClient } from '../../tools/start/serve.ts';
import { openReady, serveWith, type VoicedEngine, voicedEngines } from '../harness/engines.ts';
import { Player } from '../harness/player.ts';
import { TestServers } from '../harness/servers.ts';
import { HOUR } from '../harness/time.ts';
import type { Said } from './listener.ts';

const startUp = 'sdkId=1&ai=pannock_oversea&channel=google&vemo_language=en&istouch=1&ticket=';

/** Milliseconds after which no more words are waited for. */
const PATIENCE = 40_000;

const swipes = { ArrowRight: 'right', ArrowLeft: 'left', ArrowUp: 'up', ArrowDown: 'down' } as const;
type Key = 'Enter' | keyof typeof swipes;

/** Somebody who plays by ear, with keys. */
abstract class Listener {
  constructor(
    readonly name: string,
    readonly server: GameServer,
  ) {}

  abstract press(key: Key): Promise<void>;
  /** Types a text into the field that opens. */
  abstract type(text: string): Promise<void>;
  /** Waits until the pancake is done. */
  abstract awaitBell(): Promise<void>;
  /** From now on the player has no network, or has it again. */
  abstract loseNetwork(isLost: boolean): Promise<void>;
  /** The words that were said last, perhaps not yet to their end. */
  abstract latest(): Promise<string>;
  /** What was said before doesn't matter any more. */
  abstract forget(): Promise<void>;
  /** Listens until there is silence. */
  abstract listen(): Promise<void>;

  async do(...keys: Key[]): Promise<void> {
    for (const key of keys) {
      await this.press(key);
      await this.listen();
    }
  }

  /** Listens only after the last key. */
  async hurry(...keys: Key[]): Promise<void> {
    for (const key of keys) {
      await this.forget();
      await this.press(key);
    }
    await this.listen();
  }

  async find(entry: RegExp): Promise<void> {
    if (entry.test(await this.latest())) return;
    for (let i = 0; i < 30 && !entry.test(await this.latest()); i++) {
      await this.forget();
      await this.press('ArrowRight');
    }
    await this.listen();
  }

  async open(...entries: RegExp[]): Promise<void> {
    for (const entry of entries) {
      await this.find(entry);
      await this.do('Enter');
    }
  }
}

/** Hears the stand-in for a voice, which always reports its end. */
class Rehearsal extends Listener {
  /** What was heard before each silence. */
  readonly heard: string[][] = [];
  #latest = '';

  constructor(
    name: string,
    readonly player: Player,
  ) {
    super(name, player.servers.game);
  }

  press(key: Key): Promise<void> {
    return key === 'Enter' ? this.player.doubleTap() : this.player.swipe(swipes[key]);
  }
  async type(text: string): Promise<void> {
    this.player.devices.type(text, true);
  }
  async awaitBell(): Promise<void> {
    this.player.played();
    await this.player.wait(1200);
    expect(this.player.played()).toContain('now');
  }
  async loseNetwork(isLost: boolean): Promise<void> {
    this.server.refuseCalls(isLost ? HOUR : 0);
    if (isLost) this.server.close();
  }
  async latest(): Promise<string> {
    this.#latest = this.player.devices.spoken.at(-1)?.text ?? this.#latest;
    return this.#latest;
  }
  async forget(): Promise<void> {
    await this.latest();
    this.player.heard();
  }
  async listen(): Promise<void> {
    const heard: string[] = [];
    // The first page takes its time.
    for (let i = 0, more: string[] = []; i < 5 && (more.length || !heard.length); i++) {
      await this.player.wait(3000);
      await this.latest();
      more = await this.player.heardOut();
      heard.push(...more);
    }
    this.heard.push(heard);
  }
}

/**
 * Speech that depends on the speed of the machine: pancakes that fail, news of slow files and replies, and the numbers
 * of a countdown, which leaves out those that would cut off its first words.
 */
const byChance = /^(?:\s*|\d|Loading|\d+%|One moment|Perfect!|A little (?:pale|dark)|.*heart lost.*)$/;

/** The speech that must be heard. Numbers are left out, because they change meanwhile. */
const essence = (texts: readonly string[]) =>
  texts.filter((text) => !byChance.test(text)).map((text) => text.replace(/(?<=\D)\d+/g, '#'));

/** What has become of a text. */
function fateOf({ begun, ended, isHeard, isEarly, isCut }: Said): string {
  if (isEarly) return 'counts as heard before it began';
  if (isCut) return 'counts as heard, but was cut off';
  if (!isHeard) return begun ? 'has not ended' : 'never began';
  return begun === 1 && ended === 1
    ? 'was heard'
    : `counts as heard, but began ${begun} times and ended ${ended} times`;
}

/** Hears the real voice of a browser. */
class Reality extends Listener {
  /** The place of the first text that matters. */
  #first = 0;
  #silences = 0;

  constructor(
    name: string,
    server: GameServer,
    readonly browser: VoicedEngine,
    /** What the stand-in has said before each silence. */
    readonly told: readonly string[][],
  ) {
    super(name, server);
  }

  async press(key: Key): Promise<void> {
    // The game ignores a second swipe right after the first.
    await sleep(120);
    await this.browser.type(key);
  }
  async type(text: string): Promise<void> {
    await vi.waitUntil(() => this.browser.run("document.activeElement.tagName === 'INPUT'"), { timeout: PATIENCE });
    await this.browser.type(text);
    await this.forget();
    await this.browser.type('Enter');
  }
  awaitBell(): Promise<void> {
    return this.browser.run('bell()');
  }
  async loseNetwork(isLost: boolean): Promise<void> {
    await this.browser.run(`void (network.isLost = ${isLost})`);
    if (isLost) this.server.close(this.name);
  }
  latest(): Promise<string> {
    return this.browser.run("said.at(-1)?.text ?? ''");
  }
  async forget(): Promise<void> {
    this.#first = await this.browser.run('said.length');
  }
  override async hurry(...keys: Key[]): Promise<void> {
    // So the first text is cut off before it begins. Firefox then drops the second one, but not a third.
    await this.browser.interrupt('Your screen reader has something to say, and the game has to wait for it.');
    await super.hurry(...keys);
  }
  async listen(): Promise<void> {
    const told = essence(this.told[this.#silences++] ?? []);
    for (const end = Date.now() + PATIENCE; ; await sleep(100)) {
      const all = await this.browser.run<Said[]>('said');
      const said = all.slice(this.#first);
      const heard = essence(said.flatMap(({ text, isHeard }) => (isHeard ? text : [])));
      const isWrong = Date.now() > end || all.some((one) => one.isHeard && fateOf(one) !== 'was heard');
      if (!isWrong && !(said.at(-1)?.isHeard && heard.length >= told.length)) continue;
      this.#first = all.length;
      if (!isWrong && heard.join() === told.join()) return;
      const fates = all.slice(-10).map((one) => `"${one.text}" ${fateOf(one)}`);
      throw new Error(['The player should have heard', ...told, 'but', ...fates].join('\n'));
    }
  }
}

type Way = (her: Listener) => Promise<void>;

/** From the first page to the first words of the story. */
const begin: Way = async (her) => {
  await her.listen();
  await her.do('Enter');
  await her.hurry('ArrowRight', 'ArrowLeft');
  await her.do('Enter', 'Enter');
  await her.press('Enter');
  await her.type(her.name);
  await her.listen();
  await her.do('Enter', 'Enter');
};

/** And on through the first pancake into the town. */
const arrive: Way = async (her) => {
  await begin(her);
  await her.do('Enter', 'Enter', 'Enter', 'Enter');
  // An egg each.
  await her.press('Enter');
  await her.do('Enter');
  await her.press('Enter');
  await her.awaitBell();
  await her.do('Enter');
  // The others are as good as fried.
  her.server.act(her.name, place({ tutorial: 4 }));
  await her.do('Enter', 'Enter');
};

const enter: Way = async (her) => {
  await her.listen();
  await her.do('Enter', 'Enter');
};

const visit: Way = async (her) => {
  await enter(her);
  await her.open(/^Buildings/, /^All buildings/, /^Order Board/);
  await her.do('ArrowDown');
  await her.open(/^Stories/, /^A Place at the Table/);
  await her.do('Enter');
};

const play: Way = async (her) => {
  await enter(her);
  await her.open(/^More/, /^Mail/);
  await her.find(/^Collect all/);
  await her.loseNetwork(true);
  await her.do('Enter');
  await her.listen();
  await her.loseNetwork(false);
  await her.do('Enter', 'Enter');
  await her.open(/^Buildings/, /^All buildings/, /^School/, /^School of/, /^Skill games/, /^Arrow/, /^Beginner/);
  await her.do('Enter');
};

/** What each player does, in which browser, and where they stand before. */
const players: [engine: keyof typeof voicedEngines, does: string, name: string, way: Way, from?: Place][] = [
  ['Chromium', 'a new player comes into the town', 'tom', arrive],
  ['Firefox', 'a new player says who they are', 'kim', begin],
  ['WebKit', 'a new player says who they are', 'lee', begin],
  ['Chromium', 'a neighbour visits the order board, and hears a story', 'ann', visit, complete],
  ['Chromium', 'a neighbour reads letters, loses the connection, and plays a game of skill', 'bea', play, complete],
];

/** What the stand-in says to each of them. */
const told: Record<string, string[][]> = {};
let servers: TestServers;
let client: ServedClient;

beforeAll(async () => {
  for (const [, , name, way, from] of players) {
    useRandom(() => 0);
    const her = new Rehearsal(name, new Player());
    if (from) her.server.act(name, place(from));
    await her.player.open(startUp + name);
    await way(her);
    told[name] = her.heard;
  }
  clock.use();
  servers = new TestServers();
  for (const [, , name, , from] of players) if (from) servers.game.act(name, place({ ...from, name }));
  client = await serveWith(servers.game, 'tests/browser/listener.ts');
});
afterAll(() => client?.close());

test.concurrent.for(players)('in %s %s, with a real voice', { timeout: 300_000 }, async ([engine, , name, way]) => {
  const browser = await voicedEngines[engine]();
  try {
    await openReady(browser, `${client.address}?${startUp}${name}`);
    await browser.run("import('/tests/browser/listener.ts').then((listener) => void Object.assign(window, listener))");
    const until = (isTrue: string) => vi.waitUntil(() => browser.run(isTrue), { timeout: PATIENCE });
    if (engine === 'Chromium') {
      browser.wake();
      await until('speechSynthesis.getVoices().length');
    }
    await browser.type('Enter');
    // Firefox may find its voices only when the game speaks already.
    await until('said.length');
    browser.wake();
    await way(new Reality(name, servers.game, browser, told[name] ?? []));
  } finally {
    await browser.close();
  }
});
