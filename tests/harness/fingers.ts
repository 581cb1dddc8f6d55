import { type Node, stage } from '../../src/engine/index.ts';
import type { TestTime } from './time.ts';

export type Way = 'up' | 'down' | 'left' | 'right';

const ways: Readonly<Record<Way, readonly [x: number, y: number]>> = {
  up: [0, -1],
  down: [0, 1],
  left: [-1, 0],
  right: [1, 0],
};

/** Steps of a movement from one place to another. */
const STEPS = 6;
/** Milliseconds between two gestures of a player. */
const PAUSE = 350;

interface Point {
  readonly x: number;
  readonly y: number;
}

/** The player's fingers: gestures as the touches that a screen reports, with their usual times. */
export class Fingers {
  /** 2 is twice as fast as a person. */
  speed = 1;
  /** The number of gestures so far. */
  gestures = 0;

  /** `touch`: how a screen reports a finger. */
  constructor(
    readonly time: Pick<TestTime, 'advance'>,
    readonly touch: (type: 'down' | 'move' | 'up', id: number, x: number, y: number) => unknown = (...finger) =>
      stage.touch(...finger),
  ) {}

  #pass(ms: number): Promise<void> {
    return this.time.advance(ms / this.speed);
  }

  /** Sweeps one or more fingers across the middle of the screen. */
  async swipe(way: Way, count = 1): Promise<void> {
    this.gestures++;
    const [x, y] = ways[way];
    const from = { x: stage.width / 2 - 150 * x, y: stage.height / 2 - 150 * y };
    const ids = Array.from({ length: count }, (_, i) => i + 1);
    // The fingers lie side by side, at a right angle to their way.
    const at = (id: number, step: number) =>
      [id, from.x + 300 * x * step + 80 * y * id, from.y + 300 * y * step + 80 * x * id] as const;
    for (const id of ids) await this.touch('down', ...at(id, 0));
    for (let step = 1; step <= STEPS; step++) {
      await this.#pass(20);
      for (const id of ids) await this.touch('move', ...at(id, step / STEPS));
    }
    for (const id of ids) {
      await this.touch('up', ...at(id, 1));
      await this.#pass(10);
    }
    await this.#pass(PAUSE);
  }

  async doubleTap(): Promise<void> {
    this.gestures++;
    const middle = { x: stage.width / 2, y: stage.height / 2 };
    await this.#press(middle, 50);
    await this.#pass(100);
    await this.#press(middle, 50);
    await this.#pass(PAUSE);
  }

  async longPress(ms = 600, at: Point = { x: stage.width / 2, y: stage.height / 2 }): Promise<void> {
    this.gestures++;
    await this.#press(at, ms);
    await this.#pass(PAUSE);
  }

  /** Taps a node, given by itself or by its path from the root. A covered node can't be tapped. */
  async tap(node: Node | string, pause = PAUSE): Promise<void> {
    this.gestures++;
    await this.#press(reach(node), 50);
    await this.#pass(pause);
  }

  /** Moves one finger over these nodes without lifting it. */
  async explore(...nodes: (Node | string)[]): Promise<void> {
    this.gestures++;
    let at: Point = { x: 5, y: 5 };
    await this.touch('down', 1, at.x, at.y);
    // Half a second of movement is neither a swipe nor a long press.
    at = await this.#glide(at, { x: 5, y: 65 }, 600);
    for (const node of nodes) at = await this.#glide(at, middleOf(node), 200);
    await this.touch('up', 1, at.x, at.y);
    await this.#pass(PAUSE);
  }

  /** Lands, waits for `hold` milliseconds, moves and lifts. */
  async drag(from: Point, to: Point, { hold = 0, ms = 300 } = {}): Promise<void> {
    this.gestures++;
    await this.touch('down', 1, from.x, from.y);
    await this.#pass(hold);
    await this.#glide(from, to, ms);
    await this.touch('up', 1, to.x, to.y);
    await this.#pass(PAUSE);
  }

  async #press({ x, y }: Point, ms: number): Promise<void> {
    await this.touch('down', 1, x, y);
    await this.#pass(ms);
    await this.touch('up', 1, x, y);
  }

  async #glide(from: Point, to: Point, ms: number): Promise<Point> {
    for (let step = 1; step <= STEPS; step++) {
      await this.#pass(ms / STEPS);
      const share = step / STEPS;
      await this.touch('move', 1, from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share);
    }
    return to;
  }
}

function nodeAt(place: Node | string): Node {
  const node = typeof place === 'string' ? stage.find(place) : place;
  if (!node) throw new Error(`There is no ${place}`);
  return node;
}

/** The middle of a node, on the stage. */
function middleOf(place: Node | string): Point {
  const node = nodeAt(place);
  return node.toStage(node.width / 2, node.height / 2);
}

/** The middle of a node, if a finger there touches the node itself or something in it. */
function reach(place: Node | string): Point {
  const node = nodeAt(place);
  const point = middleOf(node);
  const touched = stage.root.hit(point.x, point.y);
  for (let above = touched; above; above = above.parentNode) if (above === node) return point;
  throw new Error(
    `${node.path} can't be touched: ${touched ? `${touched.path} covers it` : 'touches pass through it'}`,
  );
}
