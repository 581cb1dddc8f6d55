import { game } from '../../core/game.ts';
import { Node, Script, Skeleton, stage } from '../../engine/index.ts';
import { HUM } from './DistanceCalculator.ts';
import { JoystickHandler } from './JoystickHandler.ts';

export type State = 'Idle' | 'Run' | 'Attack';

/** The ground under the feet, which decides the sound of a step. */
export const Floor = { Normal: 5, Water: 1 } as const;
const steps: Readonly<Record<number, string>> = {
  [Floor.Normal]: 'resources/Music/floor_normal.wav',
  [Floor.Water]: 'resources/Music/floor_water.wav',
};

/** A figure that the joystick steers over its parent's ground, which follows it. */
export class Character2 extends Script {
  moveSpeed = 5;
  currentState: State = 'Idle';
  walkFloor: number = Floor.Normal;
  #figure?: Node;
  /** The step that is heard. */
  #step = '';
  /** The ground that moves under the window. */
  #area?: Node;

  override start(): void {
    this.#figure = game.AnimationManager.createSpine('resources/spine/Test/1/Maid.json', this.node, 'Idle');
  }

  changeState(state: State): void {
    if (state === this.currentState) return;
    if (this.currentState === 'Run') this.#stopStep();
    this.currentState = state;
  }

  /** Puts map and figure into an area of the map's size, which scrolls so that the figure stays in view. */
  createCamera2D(parent: Node, map: Node): void {
    const area = parent.add(Object.assign(new Node(), { name: 'Camera', x: map.x, y: map.y }));
    area.resize(map.width * map.scale.x, map.height * map.scale.y);
    map.x = 0;
    map.y = 0;
    area.add(map);
    area.add(this.node);
    this.#area = area;
  }

  override update(): void {
    const [x, y] = JoystickHandler.getInstance().getDirection();
    const isPushed = x !== 0 || y !== 0;
    if (this.currentState === 'Idle' && isPushed) return this.changeState('Run');
    if (this.currentState === 'Run' && !isPushed) return this.changeState('Idle');
    this.#play(this.currentState);
    if (isPushed) this.#walk(x, y);
  }

  #play(animation: State): void {
    if (this.#figure instanceof Skeleton && this.#figure.animation !== animation) this.#figure.animation = animation;
  }

  #walk(x: number, y: number): void {
    const { node } = this;
    const { width, height } = node.parentNode as Node;
    if (x && this.#figure) this.#figure.scale.x = Math.abs(this.#figure.scale.x) * Math.sign(x);
    const right = width - node.width;
    const bottom = height - node.height;
    node.x = Math.min(Math.max(node.x + x * this.moveSpeed * 2, 0), right);
    node.y = Math.min(Math.max(node.y + y * this.moveSpeed * 0.75, 0), bottom);
    const isAtEdge = node.x === 0 || node.x === right || node.y === 0 || node.y === bottom;
    if (isAtEdge && !game.SoundManager.getEffect(HUM)) game.SoundManager.playEffect(HUM);
    if (this.currentState === 'Run') this.#sound();
    this.#follow();
  }

  /** One step follows the other; another ground cuts off the old one's. */
  #sound(): void {
    const step = steps[this.walkFloor] ?? '';
    if (step !== this.#step) this.#stopStep();
    this.#step = step;
    if (!game.SoundManager.getEffect(step)) game.SoundManager.playEffect(step);
  }

  #stopStep(): void {
    if (this.#step) game.SoundManager.stopEffect(this.#step);
    this.#step = '';
  }

  #follow(): void {
    const area = this.#area;
    if (!area) return;
    const middle = this.node.x + this.node.width / 2 - stage.width / 2;
    area.x = -Math.min(Math.max(middle, 0), Math.max(area.width - stage.width, 0));
  }
}
