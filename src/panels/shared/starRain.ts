import { game } from '../../core/game.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { Image, type Node, random, tweens } from '../../engine/index.ts';

const STAR = 10187;
const width = 50;
const height = 60;

/** Milliseconds that a star brightens, and that it fades. */
const HALF = 2000;

/** Lets a star fall through a box every second, until the task is removed. */
export const startStarRain = (task: string, box: Node): void =>
  game.TimerManager.addInterval(task, 1000, () => dropStar(box));

export function dropStar(box: Node): void {
  const x = random() * (box.width - width);
  const star = box.add(Object.assign(new Image(), { skin: uiPicture(STAR), width, height, x, y: -height, alpha: 0.4 }));
  const end = box.height * (1 + random()) * 0.5;
  tweens.chain(
    star,
    [
      [{ y: end / 2, alpha: 1 }, HALF],
      [{ y: end, alpha: 0 }, HALF],
    ],
    () => star.destroy(),
  );
}
