// Runs in the page of a random player: a voice, a mixer and a connection that can fail, and checks for what goes wrong.
import { game } from '../../src/core/game.ts';
import type { ArgsOf, PanelKey } from '../../src/core/PanelConfig.ts';
import type { PanelControl } from '../../src/core/PanelControl.ts';
import { TouchType } from '../../src/core/TouchType.ts';
import { device, oneOf, stage, TextInput, useRandom } from '../../src/engine/index.ts';
import { COINS, GEMS } from '../../src/rules/things.ts';
import { BACKPACK } from '../../src/rules/warehouse.ts';
import { dice } from '../harness/dice.ts';
import { buttons, isOnScreen, isOpen, placeOf } from '../play/buttons.ts';
import { usual, Witness } from '../play/witness.ts';

/** Milliseconds that the voice takes for a character: players who have listened for years have it fast. */
const CHARACTER = 15;
/** Milliseconds after which a text field that stays open over another panel was forgotten. */
const FORGOTTEN = 1500;

const faults = new Set<string>();
const note = (...parts: unknown[]) => {
  const words = parts.map((part) => (part instanceof Error ? part.stack : part)).join(' ');
  if (!usual.test(words)) faults.add(words);
};
console.error = console.warn = note;
window.addEventListener('error', ({ error, message }) => note(error ?? message));
window.addEventListener('unhandledrejection', ({ reason }) => note(reason));

// ---- the browser ----

type Manner = 'as usual' | 'late' | 'endless' | 'cut off';
let manner: Manner = 'as usual';
let speech: SpeechSynthesisUtterance | undefined;

function endSpeech(): void {
  const ended = speech;
  speech = undefined;
  ended?.onend?.(new Event('end') as SpeechSynthesisEvent);
}

Object.defineProperty(speechSynthesis, 'speaking', { get: () => !!speech });
Object.assign(speechSynthesis, {
  getVoices: () => [{}],
  speak(utterance: SpeechSynthesisUtterance) {
    speech = utterance;
    const length = utterance.text.length * CHARACTER;
    const time = { 'as usual': length, late: length + 700, 'cut off': 30, endless: undefined }[manner];
    if (time !== undefined) setTimeout(() => speech === utterance && endSpeech(), time);
  },
  cancel() {
    speech = undefined;
  },
});

const mixers: AudioContext[] = [];
let isRinging = false;
window.AudioContext = class extends AudioContext {
  constructor() {
    super();
    mixers.push(this);
  }
  override async resume(): Promise<void> {
    if (!isRinging) await super.resume();
  }
};

let connection: WebSocket | undefined;
let isOffline = false;
window.WebSocket = class extends WebSocket {
  isDead = false;
  constructor(url: string | URL) {
    super(url);
    connection = this;
    this.addEventListener('message', (event) => this.isDead && event.stopImmediatePropagation());
    if (isOffline) this.close();
  }
  override send(data: ArrayBuffer): void {
    if (!this.isDead) super.send(data);
  }
};

let isHidden = false;
Object.defineProperty(document, 'hidden', { get: () => isHidden });

/** What can happen to the page, and what ends it. */
export const mishaps = {
  speak(next: Manner) {
    manner = next;
    if (manner === 'as usual') endSpeech();
  },
  ring(rings: boolean) {
    isRinging = rings;
    for (const mixer of mixers) void (rings ? mixer.suspend() : mixer.resume());
  },
  loseNetwork(isLost: boolean) {
    isOffline = isLost;
    if (isLost) connection?.close();
  },
  /** The connection is dead, and nothing reports it. */
  cut() {
    Object.assign(connection ?? {}, { isDead: true });
  },
  hide(hides: boolean) {
    isHidden = hides;
    document.dispatchEvent(new Event('visibilitychange'));
  },
  look(isHere: boolean) {
    window.dispatchEvent(new Event(isHere ? 'focus' : 'blur'));
  },
  /** All is as usual again. */
  end() {
    this.speak('as usual');
    this.ring(false);
    this.loseNetwork(false);
  },
};

// ---- the player ----

let witness: Witness;
/** The number of speeches, sounds and accepted taps so far. */
let signs = 0;
/** The panel for which the text field was opened. */
let writer: PanelControl | undefined;

const front = () => game.PanelManager.curCtrl;
const field = () => document.querySelector('input');

/** In the game: from now on a witness watches. */
function begin(): void {
  witness = new Witness(CHARACTER);
  const { speech, sound, typing } = device;
  const [speak, play, open] = [speech.speak, sound.play, typing.open];
  speech.speak = (...words) => {
    signs++;
    speak(...words);
  };
  sound.play = (...effect) => {
    signs++;
    return play(...effect);
  };
  const { log } = console;
  console.log = (...words) => {
    if (words[0] === 'Clicked object:') signs++;
    log(...words);
  };
  typing.open = (own) => {
    writer = front();
    return open(own);
  };
  let left = 0;
  setInterval(() => {
    witness.look();
    if (!field() || writer === front()) left = 0;
    else if (++left * 100 === FORGOTTEN) note(`The text field of ${writer?.name} lies over ${front()?.name}`);
  }, 100);
}

/** Presses through the start-up screens. Returns whether the player is in the town. */
function enter(): boolean {
  const { curCtrl } = game.PanelManager;
  if (curCtrl?.name === 'Load' && game.LoginManager.getLoad())
    for (const name of ['ConfirmButton', 'StartBtn']) curCtrl.onClick({ name });
  if (curCtrl?.name !== 'MainUI') return false;
  if (!witness) begin();
  return true;
}

/** Screens that a player opens now and then. */
const ways: readonly PanelKey[] = [
  'Backpack',
  'Mail',
  'Setting',
  'Stall',
  'GoodsOrder',
  'BigIndex',
  'Album',
  'CardList',
  'Recharge',
  'CycleTask',
  'Role',
  'BountyOrder',
  'Rank',
  'CreateBuilding',
];
/** Those with a text field, and the entry that opens it by ear. */
const fields = {
  Chat: 'TextInput_SendMessage',
  Friend: 'TextInput_FindFriend',
  Input: 'InputBtn',
  CDKInput: 'InputBtn',
};

/** The opening arguments of some screens. */
const args: { readonly [K in PanelKey]?: ArgsOf<K> } = { Backpack: BACKPACK, Input: [2, ['Your name']] };

/** Goes home, and from there to another screen. */
function open(key: PanelKey = 'Mail'): void {
  if (front()?.isSteady || field()) return;
  game.PanelManager.closeAllPanel();
  front()?.openOver(key, args[key]);
}

export const player = {
  throwDice: (seed: number) => useRandom(dice(seed)),
  enter,
  get scale() {
    return innerWidth / stage.width;
  },
  begin: () => witness.begin(),
  /** What has gone wrong since the last time; `gems` are left. */
  end(gems: number): string[] {
    const all = [...faults, ...witness.end(gems)];
    faults.clear();
    return all;
  },
  get place() {
    return { panel: front()?.name, types: !!field(), hears: game.AccessHandler.isAccessibility };
  },
  get heard() {
    return witness.heard;
  },
  get signs() {
    return signs;
  },
  get purse() {
    return [COINS, GEMS].map((id) => game.ItemManager.getCurrencyCount(id));
  },
  button: () => placeOf(oneOf(buttons().filter(isOnScreen))),
  openButton: () => placeOf(oneOf(buttons().filter(isOpen))),
  open: () => open(oneOf(ways)),
  /** Goes to a text field, or begins to type. */
  openField() {
    if (!((front()?.name ?? '') in fields)) open(oneOf(Object.keys(fields) as (keyof typeof fields)[]));
    const panel = front();
    const entry = fields[panel?.name as keyof typeof fields];
    if (!entry || field()) return;
    if (game.AccessHandler.isAccessibility) panel?.onClick({ name: entry });
    else for (const node of buttons()) if (node instanceof TextInput) return node.open();
  },
  /** What keeps the player from going on. */
  get obstacles(): string[] {
    const types = [game.AccessHandler.getTouchType(), game.TouchHandler.getTouchType()];
    const all = {
      'a finger': stage.isTouched,
      'the veil': game.Main.loading?.visible,
      'a lock': types.includes(TouchType.Lock),
      'being away': game.TTSManager.isAway,
      'the connection': !game.WebSocketManager.isConnected,
    };
    return Object.entries(all).flatMap(([name, isThere]) => (isThere ? name : []));
  },
};
