import { parse } from 'node:path';
import { complete, type Place, place } from '../../server/host/place.ts';
import type { Turn } from '../../server/turn/turn.ts';
import { game, newGame } from '../../src/core/game.ts';
import type { ArgsOf, PanelKey } from '../../src/core/PanelConfig.ts';
import { REACTION } from '../../src/core/TouchHandler.ts';
import { clock, device, List, loader, type Node, type Socket, stage } from '../../src/engine/index.ts';
import { decode } from '../../src/net/codec.ts';
import { C2SMsgName, type Requests } from '../../src/net/proto.gen.ts';
import { TestDevices } from './devices.ts';
import { probe } from './faults.ts';
import { Fingers, type Way } from './fingers.ts';
import { beginLater, goOnLater } from './later.ts';
import { notePress } from './promises.ts';
import { TestServers } from './servers.ts';
import { newStage } from './stage.ts';
import { textsOf } from './texts.ts';
import type { TestTime } from './time.ts';
import { isLater } from './unchecked.ts';
import '../../src/services.ts';
import '../../src/panels/index.ts';

/** The state of the role at the start, and the player's language. */
interface Coming extends Place {
  language?: string;
}

/** The opening arguments of a panel as a list. */
type Listed<Args> = Args extends readonly unknown[] ? Args : unknown[];

/** The name of the account. */
const NAME = 'pat';

/**
 * Milliseconds that pass with each look at the clock, and that messages take each way. With `isOther` the server
 * behaves as somebody else's may.
 */
export const usual = { pace: 1, delay: 80, isOther: false };
/** The same for the present test file, which can change them. */
export const surroundings = { ...usual };

/** The language of the last player, whose files are still loaded. */
let language: string | undefined;

/** The real client without a screen, on the real servers. `heard`, `sent` and `played` return only what is new. */
export class Player {
  readonly time: TestTime;
  readonly fingers: Fingers;
  readonly servers: TestServers;
  readonly devices = new TestDevices();
  #sent: (keyof Requests)[] = [];
  readonly #requests = new Map<keyof Requests, object>();

  /** A player by ear on the main screen: `Player.blind({ level: 4, coins: 500 })`. */
  static async blind(coming?: Coming): Promise<Player> {
    const player = await Player.#come('istouch=1', coming);
    await player.doubleTap();
    await player.wait(300);
    await player.doubleTap();
    return player.#settled();
  }

  /** A player by sight on the main screen. */
  static async sighted(coming?: Coming): Promise<Player> {
    // The same places are tapped in each language.
    const player = await Player.#come('istouch=0', isLater ? { ...coming, language: 'zh-TW' } : coming);
    await player.tap('Agreement.Bottom.ConfirmButton');
    await player.wait(300);
    await player.tap('Main.StartBtn');
    return player.#settled();
  }

  /** Plays to the notice of the day. */
  static async #come(mode: string, { language = 'en', ...role }: Coming = {}): Promise<Player> {
    const player = new Player();
    player.servers.game.act(NAME, place({ ...complete, ...role }));
    if (isLater) beginLater(player);
    // Only the home-market app writes simplified Chinese.
    const home = language === 'zh';
    const app = home ? 'sdkId=5&ai=pannock&channel=vemochina' : 'sdkId=1&ai=pannock_oversea&channel=google';
    await player.open(`${app}&ticket=${NAME}&vemo_language=${language}&${mode}`);
    await player.wait(4000);
    return player;
  }

  /** A new player, or with `before` one who returns to the same servers with the same phone. */
  constructor(before?: Player, pause = 0) {
    this.time = newStage(before && before.time.now() + pause);
    this.time.pace = surroundings.pace;
    this.fingers = new Fingers(this.time, (...touch) => {
      this.devices.leaveField();
      const [type, , x, y] = touch;
      if (type === 'down' && !game.AccessHandler?.isAccessibility) notePress(stage.root.hit(x, y));
      stage.touch(...touch);
    });
    this.servers = before?.servers ?? new TestServers();
    if (!before) this.servers.line.delay = surroundings.delay;
    this.servers.isOther = surroundings.isOther;
    // Messages that were under way when the app closed never arrive.
    this.servers.line.load = 0;
    for (const [key, text] of before?.devices.stored ?? []) this.devices.stored.set(key, text);
    newGame();
    this.devices.connect = () => this.#connect();
    this.devices.answer = (request) => this.servers.answer(request);
  }

  /** Opens the app. Without a start-up string there is no phone shell. */
  async open(startUp?: string): Promise<void> {
    // Only the texts in the player's language are loaded.
    const next = /vemo_language=[^&]*/.exec(startUp ?? '')?.[0];
    if (next !== language) loader.reset();
    language = next;
    if (startUp !== undefined) device.shell = { call: (message) => (message === 'gameinit' ? startUp : null) };
    await game.Main.start(loader.usePictures('resources/image/index.json'));
    await this.wait(0);
  }

  /** Goes from the main screen to another. */
  async goTo<K extends PanelKey>(key: K, args?: ArgsOf<K>): Promise<void> {
    if (isLater) await goOnLater(this);
    game.PanelManager.openPanel(key, args, 'MainUI', []);
    await this.wait(0);
  }

  /** Opens a panel over the present one. */
  async openOver<K extends PanelKey>(key: K, ...args: Listed<ArgsOf<K>>): Promise<void> {
    if (isLater) await goOnLater(this);
    game.PanelManager.curCtrl?.openOver(key, args as ArgsOf<K>);
    await this.wait(0);
  }

  /** Lets this many milliseconds pass, and waits for messages that are under way. */
  async wait(ms: number): Promise<void> {
    await this.time.advance(ms);
    for (let i = 0; i < 20 && this.servers.line.load; i++) await this.time.advance(this.servers.line.delay / 4);
  }

  /** Changes the player's role, and sends the changes to the client. */
  async change(does: (turn: Turn) => void): Promise<void> {
    this.servers.game.act(NAME, does);
    await this.wait(0);
  }

  // ---- what the player does ----

  async swipe(way: Way, fingers = 1): Promise<void> {
    if (way === 'up') await this.#notice();
    return this.fingers.swipe(way, fingers);
  }

  async doubleTap(): Promise<void> {
    // A question is heard before it is answered.
    if (this.panel?.startsWith('Dialog') || this.panel === 'SelectCard') await this.wait(1000);
    await this.#notice();
    notePress();
    return probe(this, '', () => this.fingers.doubleTap());
  }

  /** Taps a node, or the one at this path in the panel. */
  async tap(place: string | Node | undefined): Promise<void> {
    await this.#notice();
    // People see a panel before they aim at it.
    while (game.TouchHandler.isUnaimed(clock.now)) await this.time.advance(REACTION);
    return probe(this, typeof place === 'string' ? place : `${place?.name}`, () => this.fingers.tap(this.node(place)));
  }

  /** A panel that came by itself can be left only after the player has noticed it. */
  async #notice(): Promise<void> {
    if (game.PanelManager.curCtrl?.isUnasked) await this.wait(1000);
  }

  /** Moves a finger over these nodes. */
  explore(...places: (string | Node | undefined)[]): Promise<void> {
    return this.fingers.explore(...places.map((place) => this.node(place)));
  }

  /** Waits until the player knows a price, as people do: by ear until it is said to its end, by sight for a moment. */
  async learnPrice(): Promise<void> {
    if (!game.AccessHandler.isAccessibility) return this.wait(1000);
    return this.#listen();
  }

  /** Waits for silence. A player who types hears only their screen reader. */
  async #listen(): Promise<void> {
    while (game.TTSManager.isBusy && !this.devices.field) await this.wait(100);
  }

  // ---- what happens then ----

  /** The panel in front. */
  get panel(): PanelKey | undefined {
    return game.PanelManager.curCtrl?.name;
  }

  /** The spoken texts, one per line. */
  heard(): string {
    const lines = this.devices.spoken.splice(0).map(({ text }) => text);
    return lines.join('\n');
  }

  /** Waits for silence, and returns the speeches that nothing has cut off. */
  async heardOut(): Promise<string[]> {
    await this.#listen();
    return this.devices.spoken.splice(0).flatMap(({ text, isOver }) => (isOver ? [text] : []));
  }

  /** The requests, without those that the client sends by itself. */
  sent(): string[] {
    return this.#sent.splice(0).filter((name) => name !== 'C2S_HeartbeatRequest' && name !== 'C2S_RewardShown');
  }

  /** The last request of this name. */
  asked<K extends keyof Requests>(name: K): Requests[K] | undefined {
    return this.#requests.get(name) as Requests[K] | undefined;
  }

  /** The sounds by their file names, without the music. */
  played(): string[] {
    const effects = this.devices.sounds.splice(0).filter(({ loop }) => !loop);
    return effects.map(({ url }) => parse(url).name);
  }

  /** The visible texts of the panel, or of a part of it. */
  texts(place?: string): string[] {
    return textsOf(place ? this.node(place) : game.PanelManager.curCtrl?.panel);
  }

  /** The short messages that show over everything. */
  toasts(): string[] {
    return textsOf(stage.find('root.Scene2D.Other.TipsPanel'));
  }

  /** The node at a path in the panel. Rows of lists have numbers: "Box.List_1.0.Button_List_1". */
  node<N extends Node = Node>(place: string | N | undefined): N {
    let node: Node | undefined = typeof place === 'string' ? game.PanelManager.curCtrl?.panel : place;
    if (!node) throw new Error(`There is no ${place}`);
    for (const step of typeof place === 'string' ? place.split('.') : []) {
      const next: Node | undefined = node instanceof List ? node.cellAt(Number(step)) : node.child(step);
      const names = node.nodes.map(({ name }) => name).join(', ');
      if (!next) throw new Error(`There is no ${place} in ${this.panel}: ${node.name} holds ${names || 'nothing'}`);
      node = next;
    }
    return node as N;
  }

  /** Waits until the player is in the game, and forgets everything before. */
  async #settled(): Promise<this> {
    await this.wait(3000);
    if (this.panel !== 'MainUI') throw new Error(`The player is stuck in ${this.panel}: ${this.heard()}`);
    this.heard();
    this.sent();
    this.played();
    return this;
  }

  #connect(): Socket {
    const client = this.servers.connect();
    const send = client.send.bind(client);
    client.send = (frame) => {
      const name = C2SMsgName[new DataView(frame.buffer).getUint32(0)] as keyof Requests;
      this.#sent.push(name);
      this.#requests.set(name, decode(name, frame.subarray(4)));
      send(frame);
    };
    return client;
  }
}
