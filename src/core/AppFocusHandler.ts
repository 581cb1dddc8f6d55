import { clock, device, type Stop, stage } from '../engine/index.ts';
import { game } from './game.ts';
import type { PanelControl } from './PanelControl.ts';

/** Milliseconds that a screen reader takes to name the browser's window. */
const READER = 1000;

/** Silences the client while the player is in another app, and brings its sounds back. Effects go on. */
export class AppFocusHandler {
  /** The panel that was silenced, and whether it had been silent before. */
  #silenced?: { readonly panel: PanelControl; readonly isStopRepeat: boolean };

  #stopGreeting?: Stop;

  constructor() {
    stage.on('blur', this.#onBlur, this);
    stage.on('focus', this.#onFocus, this);
  }

  #onBlur(): void {
    console.log('onBlur');
    this.#stopGreeting?.();
    game.TTSManager.isAway = true;
    const panel = game.PanelManager.curCtrl;
    if (panel) {
      this.#silenced = { panel, isStopRepeat: panel.isStopRepeat };
      panel.isStopRepeat = true;
      game.TTSManager.stopTTS();
    }
    game.SoundManager.pauseBGM();
    game.SoundManager.pauseAllEffects();
  }

  #onFocus(): void {
    console.log('onFocus');
    if (this.#silenced) this.#silenced.panel.isStopRepeat = this.#silenced.isStopRepeat;
    this.#silenced = undefined;
    game.TTSManager.isAway = false;
    // A shell's text field may take the focus. It gives it back as it closes, also when the player gives the text up.
    if (device.system.name !== 'desktop') game.TTSManager.isTyping = false;
    const { speeches } = game.TTSManager;
    // The speech that goes on now may open another panel.
    game.TTSManager.endStopped();
    const greet = () => {
      const hasHeard = game.TTSManager.speeches !== speeches;
      if (!hasHeard && !game.TTSManager.isTyping) game.PanelManager.curCtrl?.speakCurTTS();
      game.TTSManager.goOn();
    };
    // Repeated speech that came due while the player was away waits its whole time again.
    game.PanelManager.curCtrl?.repeatTTS();
    // A screen reader names the window first.
    if (device.system.name === 'desktop') this.#stopGreeting = clock.after(READER, greet);
    else greet();
    game.SoundManager.resumeBGM();
    game.SoundManager.resumeAllEffects();
  }
}
