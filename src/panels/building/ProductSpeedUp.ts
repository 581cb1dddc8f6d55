import type { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { spoken } from '../../core/words.ts';
import type { Slider } from '../../engine/index.ts';
import { PRODUCING } from '../../rules/production.ts';
import { SPEED_UP_ITEM, usableItems } from '../../rules/speedUp.ts';
import { SpeedUpMethod } from '../common/SpeedUpMethod.ts';
import type { Actions } from '../Panel.ts';
import { CountChoice } from '../shared/CountChoice.ts';
import { Cost } from '../shared/costArgs.ts';
import { fill } from '../shared/fill.ts';
import { speedUp } from '../shared/speedUp.ts';
import type { Line } from './productionLine.ts';

const COUNTDOWN = 'SpeedUp_Time';

/** What the box asks of its panel. */
interface Owner extends PanelControl {
  /** The line whose product in work is sped up. */
  readonly line: Line;
  openSpeedUp(): void;
  closeBox(): void;
}

/** Speeds up what a line is making. In its box the player chooses how many items to spend on it. */
export class ProductSpeedUp {
  readonly #ctrl: Owner;
  #choice?: CountChoice;
  /** From the next time on, the player is not asked any more. */
  #remembers = false;

  constructor(ctrl: Owner) {
    this.#ctrl = ctrl;
  }

  /** For the panel's own actions. */
  readonly actions: Actions = {
    AddBtn: () => this.#set((count) => count + 1),
    ReduceBtn: () => this.#set((count) => count - 1),
    MaxBtn: () => this.#set((_, max) => max),
    MinBtn: () => this.#set(() => 1),
    SelectBtn: () => this.#remember(!this.#remembers),
    ConfirmBtn: () => this.#confirm(),
  };

  /** Asks how much to spend, unless the player has chosen never to be asked. */
  ask(): void {
    const { line } = this.#ctrl;
    const [item] = line.queue;
    if (item?.state !== PRODUCING) return this.#ctrl.refuse('');
    const spend = () => (line.building.isSpeedUp ? this.#send(this.#most) : this.#ctrl.openSpeedUp());
    speedUp(this.#ctrl, {
      timer: line.timer(item),
      spend,
      cost: [Cost.Production, [line.building.id, item.id, line.id]],
    });
  }

  // ---- the box ----

  open(): void {
    const slider = this.#ctrl.panel.find('SpeedUp.Number.TimeSlider') as Slider;
    this.end();
    this.#remember(false);
    slider.max = this.#most;
    slider.value = slider.max;
    this.#choice = new CountChoice(slider, () => this.#draw());
    game.TimerManager.addCountdown(
      COUNTDOWN,
      this.left,
      () => this.#tick(slider),
      () => this.#ctrl.closeBox(),
    );
  }

  /** The box is closed. */
  end(): void {
    this.#choice?.end();
    this.#choice = undefined;
    game.TimerManager.removeTask(COUNTDOWN);
  }

  /** The server has done it. */
  answer(): void {
    if (this.#choice && this.#remembers)
      game.SceneManager.chanageBuildingSpeedUpState(this.#ctrl.line.building.id, true);
  }

  /** Milliseconds that the product takes still; 0 when there is nothing to speed up. */
  get left(): number {
    const { line } = this.#ctrl;
    const [item] = line.queue;
    return item?.state === PRODUCING ? Math.max(line.left(item), 0) : 0;
  }

  /** How many items are to be spent. */
  get count(): number {
    return this.#choice?.count ?? 1;
  }

  /** Answers whether a swipe was one for the count. */
  swipe(direction: Direction, fingers: 1 | 2): boolean {
    return !!this.#choice?.swipe(this.#ctrl, direction, fingers, (count) => spoken(10009, count));
  }

  get #most(): number {
    return usableItems(game.ItemManager.getItem(SPEED_UP_ITEM)?.count ?? 0, this.left);
  }

  #set(wanted: (count: number, max: number) => number): void {
    if (this.#choice) this.#choice.count = wanted(this.#choice.count, this.#choice.max);
  }

  #remember(remembers: boolean): void {
    this.#remembers = remembers;
    fill(this.#ctrl.panel, { 'SpeedUp.SelectBox.Image': { visible: remembers } });
  }

  /** With every second there is less to skip. */
  #tick(slider: Slider): void {
    slider.max = this.#most;
    this.#draw();
  }

  #draw(): void {
    const { line, panel } = this.#ctrl;
    const [item] = line.queue;
    if (item) SpeedUpMethod.handleSpeedUpTime(panel, this.left, line.timer(item).total, this.count);
  }

  #confirm(): void {
    if (this.#choice && this.left > 0) this.#send(this.#choice.count);
    else this.#ctrl.refuse('');
  }

  #send(count: number): void {
    const { line } = this.#ctrl;
    game.SenderService.C2S_SpeedUpProduction({
      building_seq_id: line.building.id,
      produce_seq_id: line.queue[0]?.id,
      count,
      use_currency: false,
      produce_line_id: line.id,
    });
  }
}
