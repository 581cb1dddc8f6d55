import { type Direction, isSideways } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import type { PanelKey } from '../../core/PanelConfig.ts';
import { errorText, type FocusItem, spoken, text } from '../../core/words.ts';
import { clock, frames, type Node, stage, type Touch } from '../../engine/index.ts';
import type { RewardInfo } from '../../net/proto.gen.ts';
import { hear, Panel } from '../Panel.ts';
import { GameMethod } from './GameMethod.ts';
import { Reports } from './Reports.ts';
import type { SelectGameArgs } from './SelectGameCtrl.ts';

/** Milliseconds that the server has to send what a game needs for its start. */
const PATIENCE = 5000;
const WAIT_TASK = 'GamePanel_Wait';

/** Milliseconds between two words of the countdown. */
const COUNT = 1000;

/** Milliseconds for which a screen reader names the browser's window when the player is back. */
const RETURN = 1000;

/** Milliseconds from the reward to the result. */
const PAUSE = 3000;

/** How often to check whether everything has been said, in milliseconds. */
export const MOMENT = 100;

const justTheList: SelectGameArgs = [undefined, false];

export interface Aim {
  /** The rules, sentence by sentence. A sentence isn't repeated, unless the player was away. */
  readonly how: readonly string[];
  /** The words with each step of the countdown, if nothing else is being said. */
  readonly count: readonly string[];
}

/**
 * A game of skill: its rules, a countdown, the game, and the result. No gesture leaves it. While the player is away,
 * or another panel lies over it, the game waits. Reports go to the server until it has answered.
 */
export abstract class GamePanel<Args, Key extends PanelKey> extends Panel<Key> {
  override readonly takesNotices = false;
  /** They could catch touches for the game. */
  protected override readonly hasScreenButtons = false;

  /** The button that closes the result. */
  protected readonly leaveButton: string = 'CloseButton';
  /** The timer task that counts the time of the game, and its step in milliseconds. */
  protected readonly clock?: { readonly task: string; readonly step: number };
  /** Sounds that tell how the game goes, so that a late one would mislead. */
  protected abstract readonly sounds: readonly number[];
  /** The game reads all touches itself, from the countdown on. */
  protected readonly takesTouches: boolean = false;
  /** Whether gestures count. */
  protected isPlaying = false;
  /** The state of the game. After the player was away, it begins again with the rules. */
  #state: 'closed' | 'opening' | 'under way' | 'interrupted' | 'over' = 'closed';
  /** The explanation that is being said. */
  #speech?: object;
  /** Everything is explained once more. */
  #wasAway = false;
  #areSoundsHere = false;
  /** The reward in the server's answer. */
  #reward?: RewardInfo;
  #isHolding = false;
  readonly #reports = new Reports(
    (reward) => {
      this.#reward = reward;
      frames.once(PAUSE, this, this.#awaitResult);
    },
    (isTold) => this.#leave(isTold),
  );

  /** Lays out a new game and starts it, or requests the data for it first. */
  protected abstract begin(openArgs: Args): void;
  protected abstract get aim(): Aim;
  protected abstract play(): void;
  /** Stops all movements, so that the game can continue after another countdown. */
  protected abstract halt(): void;
  protected abstract get isWon(): boolean;
  /** The player's progress in words. */
  protected abstract get score(): string;

  /** After another panel over the game, it shows its result or continues. */
  override onOpen(openArgs?: Args): void {
    const isBack = this.#state !== 'closed' && (!openArgs || openArgs === this.openArgs);
    super.onOpen(isBack ? this.openArgs : openArgs);
    if (isBack) {
      if (this.#reward) this.#showResult();
      else this.#goOn();
      // Meanwhile the panel heard no answers.
      this.#reports.send();
    } else if (openArgs) {
      this.#state = 'opening';
      this.#reward = undefined;
      this.isPlaying = this.isUnasked = false;
      this.resultBox.visible = false;
      void this.#loadSounds();
      this.begin(openArgs);
    }
  }

  override rehearse(): void {
    void game.SoundManager.prepareEffects(this.sounds);
  }

  async #loadSounds(): Promise<void> {
    this.#areSoundsHere = false;
    const patience = new Promise<void>((resolve) => void clock.after(PATIENCE, resolve));
    await Promise.race([game.SoundManager.prepareEffects(this.sounds), patience]);
    this.#areSoundsHere = true;
  }

  override addListener(): void {
    super.addListener();
    hear(this, this.#reports.answers);
    stage.on('blur', this.#interrupt, this);
    stage.on('focus', this.#return, this);
  }

  /** Another panel opens over the game, or it closes. */
  override removeListener(): void {
    super.removeListener();
    this.#interrupt();
    this.freeGestures();
  }

  protected override closed(): void {
    this.#state = 'closed';
    frames.clearAll(this);
    this.stopClock();
    this.#reports.close();
  }

  override get isSteady(): boolean {
    return true;
  }

  protected get resultBox(): Node {
    return (this.panel as Node).find('BoxResult') as Node;
  }

  // ---- how it begins, and goes on after a while ----

  /** Explains the game in play by ear to new players, counts down, and begins. */
  protected start(): void {
    this.#state = 'under way';
    if (game.TTSManager.isAway) return this.#interrupt();
    const { explained } = game.MiniGameManager;
    const news = this.#sentences.filter((one) => this.#wasAway || !explained.has(one));
    const speech = {};
    this.#speech = speech;
    game.TTSManager.TTSSpeak(news.join(','), 0, (end) => {
      if (this.#speech !== speech) return;
      // Another speech cut it off.
      if (end === undefined) game.TTSManager.whenQuiet(this, () => this.#speech === speech && this.start());
      else {
        for (const sentence of news) explained.add(sentence);
        this.#countDown();
      }
    });
  }

  get #sentences(): string[] {
    return [...this.aim.how, ...(this.clock ? [spoken(Say.swipeForTimeLeft)] : [])];
  }

  #countDown(): void {
    this.#speech = undefined;
    this.#wasAway = false;
    this.holdGestures();
    const captions = text(Show.countdown).split(',');
    const { count } = this.aim;
    let step = 0;
    /** A number is being said. Voices may take longer than a second from one to the next. */
    let isCounting = false;
    const next = () => {
      const caption = captions[step];
      if (caption === undefined && !this.#isHere) return;
      GameMethod.showCaption(this.panel, caption ?? '');
      if (caption === undefined) {
        frames.clear(this, next);
        this.#play();
      } else if (!step || isCounting || !game.TTSManager.isBusy) {
        game.TTSManager.TTSSpeak(count[step] ?? '');
        isCounting = step > 0;
      }
      step++;
    };
    frames.loop(COUNT, this, next);
  }

  /** On a slow connection pictures and sounds may still be loading. */
  get #isHere(): boolean {
    return this.#areSoundsHere && (game.AccessHandler.isAccessibility || this.panel.isComplete);
  }

  #play(): void {
    this.isPlaying = true;
    const { clock } = this;
    if (clock && game.TimerManager.hasTask(clock.task)) game.TimerManager.resumeTask(clock.task);
    else if (clock) game.TimerManager.addInterval(clock.task, clock.step, () => this.tick());
    // The time may already be up.
    if (this.isPlaying) this.play();
  }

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
    if (this.#state !== 'interrupted' || !this.isInFront) return;
    this.#wasAway = true;
    this.start();
  }

  // ---- gestures ----

  protected holdGestures(): void {
    if (!this.takesTouches) return;
    this.#isHolding = true;
    game.Utilities.muteGestures();
  }

  protected freeGestures(): void {
    if (this.#isHolding) game.Utilities.lockOperation(false);
    this.#isHolding = false;
  }

  /** Between the rounds the game itself speaks. */
  get #isOpen(): boolean {
    return this.isPlaying || this.resultBox.visible;
  }

  override speakCurTTS(): void {
    if (this.#isOpen) super.speakCurTTS();
  }

  /** A double tap skips the explanation, unless the rules are new. What was skipped is said next time. */
  override doubleClickEvent(): void {
    if (this.#state === 'over' && !this.#isOpen) return this.refuseSwipe();
    if (!this.#speech) return super.doubleClickEvent();
    const { explained } = game.MiniGameManager;
    for (const sentence of this.#sentences) if (game.TTSManager.hasSaid(sentence)) explained.add(sentence);
    if (!this.aim.how.every((rule) => explained.has(rule))) return this.refuse('');
    game.TTSManager.stopTTS();
    this.#countDown();
  }

  override onClick(target: { name: string }, extra?: Touch | FocusItem): void {
    if (this.#isOpen) super.onClick(target, extra);
    else this.clickAudio = Sound.refused;
  }

  override oneTouchEvent(node: Node): void {
    if (this.#isOpen) super.oneTouchEvent(node);
  }

  /** A swipe to a side moves the focus. Other swipes do nothing. */
  override oneSwipeEvent(direction: Direction, speak = true): void {
    if (isSideways(direction) && this.isPlaying && this.curButtonList.length) super.oneSwipeEvent(direction, speak);
    else this.refuseSwipe();
  }

  /** The game is over, and the server still has to send what it brought. */
  get #isAwaited(): boolean {
    return this.#state === 'over' && !this.#reward;
  }

  /** Players who wait for the result hear that it is still to come. */
  override refuseSwipe(): void {
    super.refuseSwipe();
    if (this.#isAwaited && !game.TTSManager.isBusy) game.TTSManager.publicTTS(Say.oneMoment);
  }

  /** Milliseconds until the time is up; 0 without a clock. */
  protected get playTimeLeft(): number {
    return 0;
  }

  /** A swipe with two fingers says the time that is left. */
  override doubleSwipeEvent(_direction: Direction): void {
    const { playTimeLeft } = this;
    if (!this.isPlaying || playTimeLeft <= 0) return this.refuseSwipe();
    this.repeatTTS();
    game.TTSManager.TTSSpeak(spoken(Say.timeLeft, game.Utilities.formatCountdownTwoUnits(playTimeLeft)));
  }

  /** All nodes of a result belong to its only entry. */
  protected override entryAt(node: Node): string {
    return this.resultBox.visible ? this.leaveButton : super.entryAt(node);
  }

  // ---- the end ----

  protected readonly report = this.#reports.add;

  /** Reports the end of the game. The answer brings the reward. */
  protected readonly reportEnd: Reports['add'] = (name, record) => {
    this.#state = 'over';
    this.isPlaying = false;
    this.stopClock();
    frames.once(PAUSE, this, this.#waitOn);
    this.#reports.add(name, record, true);
  };

  /** Sooner, a touch may still be meant for the game. By now the result opens, too, unless the connection is slow. */
  #waitOn(): void {
    this.freeGestures();
    if (this.#isAwaited) game.TipsManager.showWait(spoken(Say.oneMoment));
  }

  /** If the server doesn't answer, the player leaves the game; the list doesn't lead back to it. */
  protected awaitServer(): void {
    game.TimerManager.addTimeout(this.own(WAIT_TASK), PATIENCE, () => this.#leave(false));
  }

  protected stopWaiting(): void {
    game.TimerManager.removeTask(WAIT_TASK);
  }

  /** The player first hears the reason. */
  #leave(isTold: boolean): void {
    if (!isTold) this.refuse(errorText());
    game.TTSManager.whenQuiet(this, () => {
      if (this.isInFront) game.PanelManager.closePanelAndOpenParent(this, justTheList);
    });
  }

  /** The last words about the game are heard to their end. */
  #awaitResult(): void {
    if (game.TTSManager.isBusy) frames.once(MOMENT, this, this.#awaitResult);
    else this.#showResult();
  }

  /** The result waits while another panel lies over the game. */
  #showResult(): void {
    if (!this.#reward || !this.isInFront) return;
    frames.clear(this, this.#awaitResult);
    this.freeGestures();
    // Hands may still be busy with the game.
    this.isUnasked = true;
    game.Perception.come();
    this.playResult();
    GameMethod.showResult(this.resultBox, this.isWon, this.#reward);
    this.curButtonList = [GameMethod.resultEntry(this.leaveButton, this.isWon, this.score, this.#reward)];
    this.speakCurTTS();
  }

  protected playResult(): void {
    game.SoundManager.playEffectById(this.isWon ? Sound.gameWon : Sound.gameLost);
  }
}
