import { clock } from '../clock.ts';
import { stage } from '../stage.ts';
import { madeAt } from './madeAt.ts';

/** The direction in which each arrow key swipes. */
const arrows: Readonly<Record<string, readonly [x: number, y: number]>> = {
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
};

/** Length of a swipe, in units of the stage. */
const SWIPE = 300;
/** Milliseconds that are surely too long for a tap. */
const HOLD = 700;
/** Milliseconds in which a quick player still presses Enter for what was there before a text field came or went. */
export const NOTICE = 700;

/** Ids that no touch screen reports. */
const fingers = [-2, -3];

/**
 * Makes touches of keys, for players by ear without a touch screen: an arrow swipes, with Shift by two fingers,
 * Enter taps twice, Space presses long. All other keys stay the browser's, so that Tab leads on.
 */
export function hearKeys(canvas: HTMLCanvasElement): void {
  let holds = false;
  let focused = 0;
  canvas.addEventListener('focus', ({ timeStamp }) => {
    focused = timeStamp;
  });
  canvas.addEventListener('keydown', (event) => {
    if (!stage.isByEar || event.ctrlKey || event.altKey || event.metaKey) return;
    const way = arrows[event.key];
    if (!way && event.key !== 'Enter' && event.key !== ' ') return;
    event.preventDefault();
    // Only one gesture runs at a time. A key that is held down repeats only swipes.
    if (holds || (event.repeat && !way)) return;
    if (event.key === 'Enter' && event.timeStamp - focused < NOTICE) return;
    const time = madeAt(event);
    if (way) return swipe(time, way, event.shiftKey ? 2 : 1);
    if (event.key === 'Enter') {
      tap(time);
      return tap(time);
    }
    holds = true;
    touch(time, 'down');
    clock.after(HOLD, () => {
      holds = false;
      touch(clock.now, 'up');
    });
  });
}

/** Fingers in the middle of the stage, side by side. */
function touch(time: number, type: 'down' | 'move' | 'up', count = 1, x = 0, y = 0): void {
  for (const [i, id] of fingers.slice(0, count).entries())
    stage.touch(type, id, stage.width / 2 + x + i * 10, stage.height / 2 + y, time);
}

function tap(time: number): void {
  touch(time, 'down');
  touch(time, 'up');
}

export function swipe(time: number, [x, y]: readonly [number, number], count: number): void {
  touch(time, 'down', count, (-x * SWIPE) / 2, (-y * SWIPE) / 2);
  touch(time, 'move', count, (x * SWIPE) / 2, (y * SWIPE) / 2);
  touch(time, 'up', count, (x * SWIPE) / 2, (y * SWIPE) / 2);
}
