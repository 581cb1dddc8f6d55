// Runs in the page of a player with a real voice: keeps what the game says, and what the voice reports of it.
import { game } from '../../src/core/game.ts';
import { clock, device, type Speech, useRandom } from '../../src/engine/index.ts';
import type { PannockCtrl } from '../../src/panels/load/PannockCtrl.ts';

export interface Said {
  readonly text: string;
  /** How often the voice has begun it, and come to its end. */
  begun: number;
  ended: number;
  /** The game counts it as heard. */
  isHeard: boolean;
  /** It did so before the voice began. */
  isEarly: boolean;
  /** It did so although a newer text had taken its place. */
  isCut: boolean;
}

export const said: Said[] = [];

const { speak } = SpeechSynthesis.prototype;
/** WebKit forgets what is changed on an object that nothing refers to. */
export const service = speechSynthesis;
service.speak = (utterance) => {
  const speech = said.at(-1);
  let isBegun = false;
  utterance.addEventListener('start', () => {
    isBegun = true;
    if (speech) speech.begun++;
  });
  const end = () => {
    // Firefox also calls it an end when it drops a text.
    if (speech && isBegun) speech.ended++;
  };
  // WebKit reports the end again if the next text begins at once.
  utterance.addEventListener('end', end, { once: true });
  speak.call(service, utterance);
};

const noted = (voice: Speech): Speech => ({
  speak(text, language, done, manner) {
    const speech: Said = { text, begun: 0, ended: 0, isHeard: false, isEarly: false, isCut: false };
    said.push(speech);
    const end = () => {
      Object.assign(speech, { isHeard: true, isEarly: !speech.begun, isCut: speech !== said.at(-1) });
      done();
    };
    voice.speak(text, language, end, manner);
  },
  cancel: () => voice.cancel(),
});

// The game's voice comes with the player's first touch.
let voice = device.speech;
Object.defineProperty(device, 'speech', {
  get: () => voice,
  set: (own: Speech) => {
    voice = noted(own);
  },
});

/** The player has no network. */
export const network = { isLost: false };
window.WebSocket = class extends WebSocket {
  constructor(url: string | URL) {
    super(url);
    if (network.isLost) this.close();
  }
};

useRandom(() => 0);
// Players who have listened for years have it fast.
game.TTSManager.setTTSSpeed(10);

/** Waits until the pancake in the pan is done. */
export const bell = (): Promise<void> =>
  new Promise((resolve) => {
    const stop = clock.every(20, () => {
      const { grilledStartTime } = (game.PanelManager.getPanelCtrl('Pannock') as PannockCtrl | undefined) ?? {};
      if (!grilledStartTime || clock.now - grilledStartTime < 600) return;
      stop();
      resolve();
    });
  });
