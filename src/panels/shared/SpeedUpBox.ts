import type { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { spoken, text } from '../../core/words.ts';
import type { Slider } from '../../engine/index.ts';
import { type Timer, TOO_LATE, timeLeft } from '../../rules/speedUp.ts';
import { SpeedUpMethod } from '../common/SpeedUpMethod.ts';
import type { Actions } from '../Panel.ts';
import { CountChoice } from './CountChoice.ts';

/** The box "SpeedUp" of a panel, in which the player chooses how many items to spend. */
export class SpeedUpBox {
  #timer: () => Timer | undefined = () => undefined;
  #choice?: CountChoice;

  constructor(
    private readonly ctrl: PanelControl<'SpeedUp' | 'ShipOrder' | 'Product'>,
    /** Sends the request for this many items. */
    private readonly send: (count: number) => void,
    /** Called when the time or the count has changed. */
    private readonly drawn: () => void = () => {},
    private readonly countdown = 'SpeedUp_Time',
  ) {}

  /** Added to the panel's actions. */
  readonly actions: Actions = {
    AddBtn: () => this.#set((count) => count + 1),
    ReduceBtn: () => this.#set((count) => count - 1),
    MaxBtn: () => this.#set((_, max) => max),
    MinBtn: () => this.#set(() => 1),
    ConfirmBtn: () => {
      if (!this.#choice) this.ctrl.refuse('');
      // The work would be over before the server is asked.
      else if (this.left <= TOO_LATE) this.ctrl.refuse(text(Show.almostDone), spoken(Say.almostDone));
      else if (this.ctrl.isSureToPay()) this.send(this.#choice.count);
    },
  };

  /** `over` is called when the time ends by itself. */
  open(timer: () => Timer | undefined, over?: () => void): void {
    this.end();
    this.#timer = timer;
    const slider = this.#slider;
    slider.max = this.#most;
    slider.value = slider.max;
    this.#choice = new CountChoice(slider, () => this.#draw());
    game.TimerManager.addCountdown(this.countdown, this.left, () => this.#draw(), over);
  }

  end(): void {
    // It may close by itself. A tap that comes just then isn't meant for what lies below.
    if (this.#choice) game.Perception.come();
    this.#choice?.end();
    this.#choice = undefined;
    game.TimerManager.removeTask(this.countdown);
  }

  get isOpen(): boolean {
    return !!this.#choice;
  }

  /** Milliseconds that are left; 0 when there is nothing to speed up. */
  get left(): number {
    const timer = this.#timer();
    return timer ? Math.max(timeLeft(timer, game.ServerTimeManager.serverTime), 0) : 0;
  }

  /** The items to spend. */
  get count(): number {
    return this.#choice?.count ?? 1;
  }

  /** Returns whether the swipe changed the count. */
  swipe(direction: Direction, fingers: 1 | 2): boolean {
    return !!this.#choice?.swipe(this.ctrl, direction, fingers, SpeedUpMethod.chosen);
  }

  get #slider(): Slider {
    return this.ctrl.panel.find('SpeedUp.Number.TimeSlider');
  }

  get #most(): number {
    return SpeedUpMethod.getSpeedUpMaxCount(this.left);
  }

  #set(wanted: (count: number, max: number) => number): void {
    if (this.#choice) this.#choice.count = wanted(this.#choice.count, this.#choice.max);
  }

  #draw(): void {
    const timer = this.#timer();
    // The limit falls with the time.
    this.#slider.max = this.#most;
    if (timer) SpeedUpMethod.handleSpeedUpTime(this.ctrl.panel, this.left, timer.total, this.count);
    this.drawn();
  }
}
