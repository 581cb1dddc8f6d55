import { game } from '../../core/game.ts';
import { Say } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { spoken } from '../../core/words.ts';
import { clock } from '../../engine/index.ts';

const WAIT = 'Panel_Wait';
/** Milliseconds after which a player who sees and hears nothing new learns that the server still has to answer. */
const SILENCE = 1000;
/** Milliseconds in which a server answers on most connections. */
const HUSH = 600;
/** Milliseconds in which "One moment" is said. */
const WORDS = 900;

const END = 'Panel_WaitEnd';
/** How often to check whether the server has answered, in milliseconds. */
const CHECK = 200;

/** Runs what a touch does. Returns whether the server has to answer. */
export function asksServer(run: () => void): boolean {
  const { asked } = game.WebSocketManager;
  run();
  return asked !== game.WebSocketManager.asked;
}

/**
 * The time to say something while the server is silent. On a connection whose answer would cut it off, that is later.
 */
function whenToSay(usual: number): number {
  const { pace } = game.WebSocketManager;
  return pace > usual && pace < usual + WORDS ? usual + WORDS : usual;
}

/** What is said after an answer would cut these words off, so they wait a little for it, and are said if nothing else is. */
export function sayMeanwhile(say: () => void): void {
  const { PanelManager, TTSManager } = game;
  const { curCtrl } = PanelManager;
  const { speeches } = TTSManager;
  clock.after(whenToSay(HUSH), () => {
    if (speeches !== TTSManager.speeches || curCtrl !== PanelManager.curCtrl) return;
    say();
    // A reward in the answer needn't wait for the end of these words.
    game.Perception.newsEnd = 0;
  });
}

/**
 * Says "One moment", unless the player is just hearing it. If the answer brings no words, the focused entry then tells
 * them that they can go on.
 */
export function askToWait(): void {
  const { PanelManager, TimerManager, TTSManager, WebSocketManager } = game;
  if (TTSManager.isBusy && TTSManager.isLast(spoken(Say.oneMoment))) return;
  TTSManager.TTSSpeak(spoken(Say.oneMoment));
  const { speeches } = TTSManager;
  const isLast = () => speeches === TTSManager.speeches;
  TimerManager.removeTask(END);
  TimerManager.addInterval(END, CHECK, () => {
    const isUnderWay = !WebSocketManager.isConnected || WebSocketManager.isReturning || WebSocketManager.isWaiting;
    // The words about a draw or a throw come after its animation.
    if (isLast() && (isUnderWay || PanelManager.curCtrl?.isSteady)) return;
    TimerManager.removeTask(END);
    if (isLast()) TTSManager.whenQuiet(END, () => isLast() && PanelManager.curCtrl?.speakCurTTS());
  });
}

/** Refuses a press that has to wait until the server has answered an earlier one. */
export function refuseForNow(ctrl: PanelControl): void {
  ctrl.refuse(spoken(Say.oneMoment), '');
  askToWait();
}

/** Asks players to wait whose touch has asked the server, if it takes a while to answer. */
export class Waiting {
  /** The number of the last speech when the player began to wait. */
  #heard?: number;

  /** For the eye. */
  show(): void {
    const { TimerManager, TipsManager, WebSocketManager } = game;
    TimerManager.removeTask(WAIT);
    TimerManager.addTimeout(
      WAIT,
      SILENCE,
      () => WebSocketManager.isWaiting && TipsManager.showWait(spoken(Say.oneMoment)),
    );
  }

  /** For the ear, unless something else is said. Further taps don't put it off. */
  tell(): void {
    const { TimerManager, TTSManager, WebSocketManager } = game;
    const said = TTSManager.speeches;
    if (TimerManager.hasTask(WAIT) && said === this.#heard) return;
    this.#heard = said;
    const tell = () => {
      const isTold = said !== TTSManager.speeches || TTSManager.isLast(spoken(Say.oneMoment));
      if (WebSocketManager.isWaiting && !isTold) askToWait();
    };
    TimerManager.removeTask(WAIT);
    TimerManager.addTimeout(WAIT, whenToSay(SILENCE), () => TTSManager.whenQuiet(WAIT, tell));
  }
}
