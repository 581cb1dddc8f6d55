import { Direction } from '../../core/Direction.ts';
import type { FocusItem } from '../../core/FocusItem.ts';
import { game } from '../../core/game.ts';
import { spoken, text } from '../../core/words.ts';
import { frames, type Node, stage, type Touch } from '../../engine/index.ts';
import type { RewardInfo } from '../../net/proto.gen.ts';
import { type Actions, Panel } from '../Panel.ts';
import { hear } from '../shared/hear.ts';
import { GameMethod } from './GameMethod.ts';
import { Reports } from './Reports.ts';
import type { SelectGameArgs } from './SelectGameCtrl.ts';

/** How long the server may take to tell what a game needs to begin, in milliseconds. */
const PATIENCE = 5000;
const WAIT_TASK = 'GamePanel_Wait';

/** Between two words of the countdown. Who sees a game for the first time reads meanwhile what it is about. */
const COUNT = { slow: 1000, quick: 600 } as const;

/** A screen reader names the browser's window first when the player is back. */
const RETURN = 1000;

/** How to hear the time that is left. */
const ASK_TIME = 72042;

const justTheList: SelectGameArgs = [undefined, false];

/** The same action for nodes that are told apart by a number, from 0. */
export const numbered = (name: string, count: number, act: (place: number) => void): Actions =>
  Object.fromEntries(Array.from({ length: count }, (_, place) => [`${name}${place}`, () => act(place)]));

/** What a game is about. */
export interface Aim {
  /** How it is played. Whoever has heard a sentence doesn't hear it again, unless they were away. */
  readonly how: readonly string[];
  /** What is said with each word of the countdown, if nothing else is being said. */
  readonly count: readonly string[];
}

/**
 * A game of skill: what it is about, a countdown, the game, and its result as soon as the server has told the reward. No
 * gesture leaves it. While the player is away, or something stands over the game, it waits, and then explains itself
 * again. What happened in it is reported until the server has answered.
 */
export abstract class GamePanel extends Panel {
  /** From the reward to the result, in milliseconds. */
  protected readonly pause: number = 3000;
  /** The button that leaves the result. */
  protected readonly leaveButton: string = 'CloseButton';
  /** The timer task that counts the time of the game, and its step in milliseconds. */
  protected readonly clock?: { readonly task: string; readonly step: number };
  /** Gestures count. */
  protected isPlaying = false;
  /** How far the game is. A player who was away begins anew with what it is about. */
  #state: 'closed' | 'opening' | 'under way' | 'interrupted' | 'over' = 'closed';
  /** The explanation that is being said. */
  #speech?: object;
  /** What the server gave. */
  #reward?: RewardInfo;
  /** The game keeps gestures from the player. */
  #isHolding = false;
  readonly #reports = new Reports({
    leave: () => this.#leave(),
    end: (reward) => {
      this.#reward = reward;
      frames.once(this.pause, this, this.#showResult);
    },
  });

  /** Lays out a new game, and starts it, or asks for what it needs first. */
  protected abstract begin(openArgs: unknown): void;
  protected abstract get aim(): Aim;
  /** The countdown is over. */
  protected abstract play(): void;
  /** Stops whatever moves, and puts the game so that it can go on with another countdown. */
  protected abstract halt(): void;
  protected abstract get isWon(): boolean;
  /** How far the player has come, in words. */
  protected abstract get score(): string;
  /** Draws what only this game shows in its result. */
  protected abstract drawResult(): void;

  /** Something may have stood over the game. Then its result comes late, or it goes on. */
  override onOpen(openArgs?: unknown): void {
    const isBack = this.#state !== 'closed' && (!openArgs || openArgs === this.openArgs);
    super.onOpen(isBack ? this.openArgs : openArgs);
    // Nothing may come between a finger and the game.
    if (this.a11yBoxObj) this.a11yBoxObj.visible = false;
    if (isBack) {
      if (this.#reward) this.#showResult();
      else this.#goOn();
      // Meanwhile nobody has heard the answers.
      this.#reports.send();
    } else if (openArgs) {
      this.#state = 'opening';
      this.#reward = undefined;
      this.isPlaying = false;
      this.resultBox.visible = false;
      GameMethod.showCaption(this.panel, '');
      this.begin(openArgs);
    }
  }

  override addListener(): void {
    super.addListener();
    hear(this, this.#reports.answers);
    stage.on('blur', this.#interrupt, this);
    stage.on('focus', this.#return, this);
  }

  /** Something comes over the game, or it closes. */
  override removeListener(): void {
    super.removeListener();
    this.#interrupt();
    this.freeGestures();
  }

  override onClose(): void {
    super.onClose();
    if (this.#state === 'closed') return;
    this.#state = 'closed';
    frames.clearAll(this);
    this.stopClock();
    this.stopWaiting();
    this.#reports.forget();
  }

  /** The player is in the middle of something. */
  override get isSteady(): boolean {
    return true;
  }

  /** Where the result shows. */
  protected get resultBox(): Node {
    return this.panel.find('BoxResult') as Node;
  }

  // ---- how it begins, and goes on after a while ----

  /** Explains the game to players who play by ear and are new to it, counts down, and lets them play. */
  protected start(): void {
    this.#state = 'under way';
    if (game.TTSManager.isAway) return this.#interrupt();
    const { explained } = game.MiniGameManager;
    const news = this.#sentences.filter((one) => !explained.has(one));
    const speech = {};
    this.#speech = speech;
    game.TTSManager.TTSSpeak(news.join(','), 0, (end) => {
      if (this.#speech !== speech) return;
      // Something else cut it off.
      if (end === undefined) game.TTSManager.whenQuiet(this, () => this.#speech === speech && this.start());
      else {
        for (const sentence of news) explained.add(sentence);
        this.#countDown(news.length > 0 && !game.AccessHandler.isAccessibility);
      }
    });
  }

  get #sentences(): string[] {
    return [...this.aim.how, ...(this.clock ? [spoken(ASK_TIME)] : [])];
  }

  #countDown(isSlow = false): void {
    this.#speech = undefined;
    this.holdGestures();
    const captions = text(10777).split(',');
    const { count } = this.aim;
    let step = 0;
    const next = () => {
      const caption = captions[step];
      GameMethod.showCaption(this.panel, caption ?? '');
      if (caption === undefined) {
        frames.clear(this, next);
        this.#play();
      } else if (!step || !game.TTSManager.isBusy) game.TTSManager.TTSSpeak(count[step] ?? '');
      step++;
    };
    frames.loop(isSlow ? COUNT.slow : COUNT.quick, this, next);
    if (!isSlow) next();
  }

  #play(): void {
    this.isPlaying = true;
    const { clock } = this;
    if (clock && game.TimerManager.hasTask(clock.task)) game.TimerManager.resumeTask(clock.task);
    else if (clock) game.TimerManager.addInterval(clock.task, clock.step, () => this.tick());
    // The time may be up at once.
    if (this.isPlaying) this.play();
  }

  /** So much of the time has passed again. */
  protected tick(): void {}

  protected stopClock(): void {
    if (this.clock) game.TimerManager.removeTask(this.clock.task);
  }

  #interrupt(): void {
    if (this.#state !== 'under way') return;
    this.#state = 'interrupted';
    this.#speech = undefined;
    frames.clearAll(this);
    if (this.clock) game.TimerManager.pauseTask(this.clock.task);
    GameMethod.showCaption(this.panel, '');
    this.halt();
    this.isPlaying = false;
    this.freeGestures();
  }

  #return(): void {
    if (this.#state === 'interrupted') frames.once(RETURN, this, this.#goOn);
  }

  #goOn(): void {
    if (this.#state !== 'interrupted' || game.PanelManager.curCtrl !== this) return;
    for (const sentence of this.#sentences) game.MiniGameManager.explained.delete(sentence);
    this.start();
  }

  // ---- gestures ----

  /** Nobody but the game has the gestures from the countdown on, if it wants them. */
  protected holdGestures(hold?: () => void): void {
    if (!hold) return;
    this.#isHolding = true;
    hold();
  }

  protected freeGestures(): void {
    if (this.#isHolding) game.Utilities.lockOperation(false);
    this.#isHolding = false;
  }

  /** What is said while nobody can play is said by the game. */
  get #isOpen(): boolean {
    return this.isPlaying || this.resultBox.visible;
  }

  override speakCurTTS(): void {
    if (this.#isOpen) super.speakCurTTS();
  }

  /** Whoever knows the game needn't hear it explained. What wasn't heard is said the next time. */
  override doubleClickEvent(): void {
    if (!this.#speech) return super.doubleClickEvent();
    for (const sentence of this.#sentences)
      if (game.TTSManager.hasSaid(sentence)) game.MiniGameManager.explained.add(sentence);
    this.#countDown();
  }

  override onClick(target: { name: string }, extra?: Touch | FocusItem): void {
    if (this.#isOpen) super.onClick(target, extra);
    else this.clickAudio = 10011;
  }

  override oneTouchEvent(node: Node): void {
    if (this.#isOpen) super.oneTouchEvent(node);
  }

  /** Whether a swipe to a side moves the focus now. No other swipe does anything. */
  protected get canMove(): boolean {
    return this.isPlaying && this.curButtonList.length > 0;
  }

  override oneSwipeEvent(direction: Direction, speak = true): void {
    const isSideways = direction === Direction.Left || direction === Direction.Right;
    if (isSideways && this.canMove) super.oneSwipeEvent(direction, speak);
    else this.refuseSwipe();
  }

  /** Milliseconds until the time is up; 0 while no clock runs. */
  protected get timeLeft(): number {
    return 0;
  }

  /** Two fingers ask for the time. */
  override doubleSwipeEvent(_direction: Direction): void {
    const { timeLeft } = this;
    if (!this.isPlaying || timeLeft <= 0) return this.refuseSwipe();
    this.repeatTTS();
    game.TTSManager.TTSSpeak(spoken(10937, game.Utilities.formatCountdownTwoUnits(timeLeft)));
  }

  /** All that the finger finds on a result belongs to its one entry. */
  protected override entryAt(node: Node): string {
    return this.resultBox.visible ? this.leaveButton : super.entryAt(node);
  }

  // ---- the end ----

  /** Tells the server of a part of the game. */
  protected readonly report = this.#reports.add;

  /** Tells it of the end, which brings the reward. */
  protected readonly reportEnd: Reports['add'] = (name, record) => {
    this.#state = 'over';
    this.isPlaying = false;
    this.stopClock();
    this.#reports.add(name, record, true);
  };

  /** The player doesn't stay here when the server has nothing to say, nor does the list lead back at once. */
  protected awaitServer(): void {
    this.stopWaiting();
    game.TimerManager.addTimeout(WAIT_TASK, PATIENCE, () => this.#leave());
  }

  protected stopWaiting(): void {
    game.TimerManager.removeTask(WAIT_TASK);
  }

  /** The player may just be hearing why. */
  #leave(): void {
    game.TTSManager.whenQuiet(this, () => {
      if (game.PanelManager.curCtrl === this) game.PanelManager.closePanelAndOpenParent(this, justTheList);
    });
  }

  /** Not while something stands over the game. */
  #showResult(): void {
    if (!this.#reward || game.PanelManager.curCtrl !== this) return;
    frames.clear(this, this.#showResult);
    this.freeGestures();
    this.drawResult();
    this.playResult();
    GameMethod.showResult(this.resultBox, this.isWon, this.#reward);
    this.curButtonList = [GameMethod.resultEntry(this.leaveButton, this.isWon, this.score, this.#reward)];
    this.speakCurTTS();
  }

  protected playResult(): void {
    game.SoundManager.playEffectById(this.isWon ? 10065 : 10066);
  }
}
