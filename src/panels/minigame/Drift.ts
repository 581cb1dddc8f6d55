import { clock, ease, frames, type Node, type Point, random, tweens } from '../../engine/index.ts';

/** In units of the stage a second, and milliseconds. */
const SPEED = [80, 150] as const;
const PAUSE = [500, 2000] as const;

/** The least gap between two bubbles, in units of the stage. */
const GAP = 4;

/**
 * A bubble tries this many directions at once, and follows each in steps of this many milliseconds. If none is free, it
 * tries again a moment later, so that a slow phone never freezes.
 */
const TRIES = 8;
const STEP = 100;
const SOON = 100;

interface Way {
  readonly from: Point;
  readonly to: Point;
  readonly start: number;
  readonly end: number;
}

const within = ([least, most]: readonly [number, number]): number => least + random() * (most - least);

const distance = (a: Point, b: Point): number => Math.hypot(b.x - a.x, b.y - a.y);

function placeOn({ from, to, start, end }: Way, time: number): Point {
  if (time >= end) return to;
  const share = ease.Quadratic.InOut((time - start) / (end - start));
  return { x: from.x + (to.x - from.x) * share, y: from.y + (to.y - from.y) * share };
}

/** Leads to a random place in the box that the bubble lies in. */
function anyWay({ x, y, width, height, parentNode }: Node, start: number): Way {
  const { width: right = 0, height: bottom = 0 } = parentNode ?? {};
  const to = { x: within([width / 2, right - width / 2]), y: within([height / 2, bottom - height / 2]) };
  return { from: { x, y }, to, start, end: start + (1000 * distance({ x, y }, to)) / within(SPEED) };
}

/** Bubbles drift to random places, rest, and drift on. None covers another one, so that all can be read. */
export class Drift {
  /** The last way of each bubble, at whose end it rests. */
  readonly #ways = new Map<Node, Way>();

  start(bubbles: readonly Node[]): void {
    for (const bubble of bubbles) {
      const { x, y } = bubble;
      this.#ways.set(bubble, { from: { x, y }, to: { x, y }, start: 0, end: 0 });
    }
    for (const bubble of bubbles) this.#move(bubble);
  }

  stop(bubbles: Iterable<Node> = [...this.#ways.keys()]): void {
    for (const bubble of bubbles) {
      tweens.stop(bubble);
      frames.clearAll(bubble);
      this.#ways.delete(bubble);
    }
  }

  readonly #move = (bubble: Node): void => {
    const rest = () => frames.once(within(PAUSE), bubble, this.#move, bubble);
    const { now } = clock;
    const way = Array.from({ length: TRIES }, () => anyWay(bubble, now)).find((one) => this.#isFree(bubble, one));
    if (!way) return frames.once(SOON, bubble, this.#move, bubble);
    this.#ways.set(bubble, way);
    tweens.to(bubble, way.to, way.end - way.start, { ease: ease.Quadratic.InOut, done: rest });
  };

  /** Whether the bubble meets no other one until all have arrived. */
  #isFree(bubble: Node, way: Way): boolean {
    const others = [...this.#ways].filter(([one]) => one !== bubble).map(([, other]) => other);
    const end = Math.max(way.end, ...others.map((other) => other.end));
    const meets = (time: number) => {
      const place = placeOn(way, time);
      return others.some((other) => distance(place, placeOn(other, time)) < bubble.width + GAP);
    };
    // Most ways are taken at their end, so a slow phone looks there first.
    if (meets(end)) return false;
    for (let time = way.start; time < end; time += STEP) if (meets(time)) return false;
    return true;
  }
}
