import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { spoken, text } from '../../core/words.ts';
import { frames, type Node } from '../../engine/index.ts';
import type { RewardInfo } from '../../net/proto.gen.ts';
import { type Actions, Panel } from '../Panel.ts';
import { type Hearing, hear } from '../shared/hear.ts';
import { GameMethod } from './GameMethod.ts';
import type { SelectGameArgs } from './SelectGameCtrl.ts';

/** How long the server may take to answer, in milliseconds. */
const PATIENCE = 5000;
const WAIT_TASK = 'GamePanel_Wait';

const justTheList: SelectGameArgs = [undefined, false];

const nothing: RewardInfo = { reward_currency: [], reward_item: [], reward_sub_attributes: [] };

/** The same action for nodes that are told apart by a number, from 0. */
export const numbered = (name: string, count: number, act: (place: number) => void): Actions =>
  Object.fromEntries(Array.from({ length: count }, (_, place) => [`${name}${place}`, () => act(place)]));

/** A game of skill: a countdown, the game, and its result as soon as the server has told the reward. No gesture leaves it. */
export abstract class GamePanel extends Panel {
  /** From the reward to the result, in milliseconds. */
  protected readonly pause: number = 3000;
  /** The button that leaves the result. */
  protected readonly leaveButton: string = 'CloseButton';
  /** What the server gave; the game is over then. */
  #reward?: RewardInfo;
  /** The game keeps gestures from the player. */
  #isHolding = false;

  /** Begins a new game. */
  protected abstract begin(openArgs: unknown): void;
  protected abstract get isWon(): boolean;
  /** How far the player has come, in words. */
  protected abstract get score(): string;
  /** Draws what only this game shows in its result. */
  protected abstract drawResult(): void;

  /** Something may have stood over the game. Then its result comes late, or the list takes up what still runs. */
  override onOpen(openArgs?: unknown): void {
    const isBack = this.panel.visible && this.openArgs !== undefined && openArgs === this.openArgs;
    super.onOpen(openArgs);
    // Nothing may come between a finger and the game.
    if (this.a11yBoxObj) this.a11yBoxObj.visible = false;
    if (isBack) {
      if (this.#reward) this.#showResult();
      else this.back();
    } else if (openArgs) {
      this.#reward = undefined;
      this.resultBox.visible = false;
      GameMethod.showCaption(this.panel, '');
      this.begin(openArgs);
    }
  }

  override addListener(): void {
    super.addListener();
    hear(this, this.#results);
  }

  /** Whatever comes over a game ends it. */
  override get isSteady(): boolean {
    return true;
  }

  override removeListener(): void {
    super.removeListener();
    this.freeGestures();
  }

  override onClose(): void {
    const wasOpen = this.panel.visible;
    super.onClose();
    if (!wasOpen) return;
    frames.clearAll(this);
    this.stopWaiting();
  }

  /** Where the result shows. */
  protected get resultBox(): Node {
    return this.panel.find('BoxResult') as Node;
  }

  /** Who plays by ear hears out what the game is about, and how to ask for the time. Gestures wait for it. */
  protected explain(aim: string, begin: () => void): void {
    game.TTSManager.lockTTS([aim, spoken(72042)].join(','), () => {
      if (game.PanelManager.curCtrl === this) begin();
    });
  }

  /** Counts down on the screen and aloud. Each word has its row of "TextTTS"; `value` is what some of them tell. */
  protected countDown(words: readonly number[], value: number, done: () => void): void {
    const captions = text(10777).split(',');
    let step = 0;
    const next = () => {
      const caption = captions[step];
      GameMethod.showCaption(this.panel, caption ?? '');
      if (caption !== undefined) return game.TTSManager.TTSSpeak(spoken(words[step++] ?? 0, value));
      frames.clear(this, next);
      done();
    };
    frames.loop(1000, this, next);
  }

  // ---- gestures ----

  /** Nobody but the game has the gestures from now on. */
  protected holdGestures(hold: () => void): void {
    this.#isHolding = true;
    hold();
  }

  protected freeGestures(): void {
    if (this.#isHolding) game.Utilities.lockOperation(false);
    this.#isHolding = false;
  }

  /** Whether a swipe to a side moves the focus now. No other swipe does anything. */
  protected get canMove(): boolean {
    return false;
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
    if (timeLeft <= 0) return this.refuseSwipe();
    this.repeatTTS();
    game.TTSManager.TTSSpeak(spoken(10937, game.Utilities.formatCountdownTwoUnits(timeLeft)));
  }

  /** All that the finger finds on a result belongs to its one entry. */
  protected override entryAt(node: Node): string {
    return this.resultBox.visible ? this.leaveButton : super.entryAt(node);
  }

  // ---- the end ----

  /** The player doesn't stay here when the server has nothing to say, nor does the list lead back at once. */
  protected awaitServer(): void {
    this.stopWaiting();
    game.TimerManager.addTimeout(WAIT_TASK, PATIENCE, () => {
      if (game.PanelManager.curCtrl === this) game.PanelManager.closePanelAndOpenParent(this, justTheList);
    });
  }

  protected stopWaiting(): void {
    game.TimerManager.removeTask(WAIT_TASK);
  }

  /** The connection was lost for a while, and perhaps a round with it. The list takes up what still runs. */
  protected leaveAfterLoss(): void {
    if (!this.#reward) this.back();
  }

  readonly #results: Hearing = {
    S2C_PushReward: ({ data }) => {
      // Something else has brought it, and the game goes on.
      if (!game.TimerManager.hasTask(WAIT_TASK)) return;
      this.stopWaiting();
      this.#reward = data.reward_info ?? nothing;
      frames.once(this.pause, this, this.#showResult);
    },
  };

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
