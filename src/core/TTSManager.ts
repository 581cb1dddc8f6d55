import { device } from '../engine/index.ts';
import { service } from './game.ts';

/** The one speech service. */
export class TTSManager {
  TTSSpeak(text: string): void {
    device.speech.speak(text, 'zh', () => {});
  }
}

declare module './game.ts' {
  interface Game {
    TTSManager: TTSManager;
  }
}
service('TTSManager', () => new TTSManager());
