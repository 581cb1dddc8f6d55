import type { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { spoken } from '../../core/words.ts';
import type { Node, Slider } from '../../engine/index.ts';
import type { CostInfo } from '../../net/proto.gen.ts';
import { type Timer, timeLeft } from '../../rules/speedUp.ts';
import { type Actions, Panel } from '../Panel.ts';
import { CountChoice } from '../shared/CountChoice.ts';
import type { Hearing } from '../shared/hear.ts';
import { isWithin } from '../shared/isWithin.ts';
import { type SpeedUpArgs, spentText } from '../shared/speedUp.ts';
import { SpeedUpMethod } from './SpeedUpMethod.ts';

const COUNTDOWN = 'Panel_SpeedUp_Time';

/** Lets the player choose how many speed-up items to spend. */
export class SpeedUpCtrl extends Panel {
  #timer: Timer = { total: 0, start: 0, skipped: 0 };
  #confirm?: (count: number) => void;
  #choice!: CountChoice;
  /** The server was asked and has not answered. */
  #isAsked = false;

  override onOpen(openArgs?: SpeedUpArgs): void {
    super.onOpen(openArgs);
    if (openArgs) {
      const [total, start, skipped, confirm] = openArgs;
      this.#timer = { total, start, skipped };
      this.#confirm = confirm;
    }
    this.#isAsked = false;
    // The time may have run out under another panel.
    if (this.#left <= 0) return this.back();
    this.#choice ??= new CountChoice(this.#slider, () => this.#draw());
    this.#slider.max = SpeedUpMethod.getSpeedUpMaxCount(this.#left);
    this.#set(this.#choice.max);
    game.TimerManager.removeTask(COUNTDOWN);
    game.TimerManager.addCountdown(
      COUNTDOWN,
      this.#left,
      () => this.#draw(),
      () => this.back(),
    );
    this.firstTTS();
  }

  override onClose(): void {
    super.onClose();
    game.TimerManager.removeTask(COUNTDOWN);
  }

  /** Whatever was sped up: an answer ends the choice. */
  protected override readonly answers: Hearing = {
    S2C_BuildingSpeedUp: ({ data }) => this.#leave(data.cost_info),
    S2C_LearnSpeedUp: ({ data }) => this.#leave(data.cost_info),
    S2C_BountyTaskSpeedup: ({ data }) => this.#leave(data.cost_info),
    S2C_ErrorResponse: () => {
      this.#isAsked = false;
    },
    // The answer was lost with the connection. The opener shows what has come of it.
    S2C_EnterGameResponse: () => this.#isAsked && this.back(),
  };

  protected override readonly actions: Actions = {
    ConfirmBtn: () => this.#spend(),
    AddBtn: () => this.#set(this.#choice.count + 1),
    ReduceBtn: () => this.#set(this.#choice.count - 1),
    MaxBtn: () => this.#set(this.#choice.max),
    MinBtn: () => this.#set(1),
  };

  #set(count: number): void {
    this.#choice.count = count;
  }

  get #slider(): Slider {
    return this.panel.find('SpeedUp.Number.TimeSlider') as Slider;
  }

  get #left(): number {
    return timeLeft(this.#timer, game.ServerTimeManager.serverTime);
  }

  /** With every second there is less to skip. */
  #draw(): void {
    this.#slider.max = SpeedUpMethod.getSpeedUpMaxCount(this.#left);
    SpeedUpMethod.handleSpeedUpTime(this.panel, this.#left, this.#timer.total, this.#choice.count);
    this.curButtonList = SpeedUpMethod.initSpeedUpByA11y(this.#left, this.#choice.count);
  }

  #spend(): void {
    if (this.#isAsked || this.#left <= 0) return this.refuse('');
    this.#isAsked = true;
    this.#confirm?.(this.#choice.count);
  }

  /** The opener speaks when it is back, so the news comes after that. */
  #leave(cost: CostInfo | null): void {
    game.SoundManager.playEffectById(10053);
    this.back();
    game.TTSManager.TTSSpeak(spentText(cost));
  }

  // ---- gestures of play by ear ----

  /** There is one entry alone, so swipes to the sides count. */
  override oneSwipeEvent(direction: Direction, speak?: boolean): void {
    if (!this.#count(direction, 1)) super.oneSwipeEvent(direction, speak);
  }

  override doubleSwipeEvent(direction: Direction): void {
    if (!this.#count(direction, 2)) super.doubleSwipeEvent(direction);
  }

  #count(direction: Direction, fingers: 1 | 2): boolean {
    return this.#choice.swipe(this, direction, fingers, (count) => spoken(10009, count));
  }

  /** Whatever the finger finds in the box belongs to the only entry, but for the way back. */
  protected override entryAt(node: Node): string {
    return node.name !== 'BackButton' && isWithin(node, 'SpeedUp') ? 'ConfirmBtn' : node.name;
  }
}
