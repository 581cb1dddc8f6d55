import { make, stage, type Touch } from '../../engine/index.ts';

const RADIUS = 100;
const KNOB = 50;

const disc = (radius: number, fill: string) =>
  make({ type: 'Shape', visible: false, drawings: [{ circle: [0, 0, radius], fill }] });

/** A stick that appears under the finger and reports how far it is pushed. */
export class JoystickHandler {
  static #instance?: JoystickHandler;
  readonly #base = stage.root.add(disc(RADIUS, '#CCCCCC'));
  readonly #knob = stage.root.add(disc(KNOB, '#FF0000'));
  #isTouching = false;
  #direction: readonly [x: number, y: number] = [0, 0];

  static getInstance(): JoystickHandler {
    JoystickHandler.#instance ??= new JoystickHandler();
    return JoystickHandler.#instance;
  }

  addEvent(): void {
    stage.on('press', this.#press, this);
    stage.on('move', this.#move, this);
    stage.on('release', this.#release, this);
  }

  removeEvent(): void {
    stage.offAll(this);
    this.#release();
    this.#base.destroy();
    this.#knob.destroy();
    JoystickHandler.#instance = undefined;
  }

  /** From -1 to 1 each, the whole no longer than 1. */
  getDirection(): readonly [x: number, y: number] {
    return this.#direction;
  }

  #press({ x, y }: Touch): void {
    this.#isTouching = true;
    for (const part of [this.#base, this.#knob]) Object.assign(part, { x, y, visible: true });
  }

  #move({ x, y }: Touch): void {
    if (!this.#isTouching) return;
    const dx = x - this.#base.x;
    const dy = y - this.#base.y;
    const reach = Math.max(Math.hypot(dx, dy), RADIUS);
    this.#direction = [dx / reach, dy / reach];
    this.#knob.x = this.#base.x + this.#direction[0] * RADIUS;
    this.#knob.y = this.#base.y + this.#direction[1] * RADIUS;
  }

  #release(): void {
    this.#isTouching = false;
    this.#direction = [0, 0];
    for (const part of [this.#base, this.#knob]) part.visible = false;
  }
}
