import { game } from '../../core/game.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { Image, type Node, random, tweens } from '../../engine/index.ts';

/** The flight of the stars in a box. Direction and length are random within these limits. */
interface Flight {
  readonly x: number;
  readonly y: number;
  /** The first possible direction, clockwise from the right, up to a full turn. */
  readonly from: number;
  /** The longest way. */
  readonly reach: number;
  readonly ms: number;
}

export interface Shower {
  readonly task: string;
  /** Milliseconds between two stars. */
  readonly every: number;
  /** The number of stars at the start. */
  readonly first: number;
  readonly flight: (box: Node) => Flight;
}

const TURN = 2 * Math.PI;

export function startShower(box: Node, { task, every, first, flight }: Shower): void {
  for (let i = 0; i < first; i++) throwStar(box, flight(box));
  game.TimerManager.addInterval(task, every, () => throwStar(box, flight(box)));
}

/** A star appears, flies, fades and is removed. */
function throwStar(box: Node, { x, y, from, reach, ms }: Flight): void {
  const skin = uiPicture(10187);
  const look = { skin, width: 50, height: 60, anchorX: 0.5, anchorY: 0.5, x, y, alpha: 0.4 };
  const star = box.add(Object.assign(new Image(), look));
  const angle = from + random() * (TURN - from);
  const way = random() * reach;
  const end = { x: x + way * Math.cos(angle), y: y + way * Math.sin(angle), alpha: 1 };
  tweens.chain(
    star,
    [
      [end, ms],
      [{ alpha: 0 }, ms / 4],
    ],
    () => star.destroy(),
  );
}
