import { game } from '../../core/game.ts';
import { Picture } from '../../core/named.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { Image, type Node, random, type Step, tweens } from '../../engine/index.ts';

/** Milliseconds that a star brightens, and that it fades. */
const HALF = 2000;

/** A star appears in a box, flies its way, and is removed. */
export function throwStar(box: Node, start: Partial<Image>, way: readonly Step<Image>[]): void {
  const star = box.add(
    Object.assign(new Image(), { skin: uiPicture(Picture.sparklingStar), width: 50, height: 60, alpha: 0.4 }, start),
  );
  tweens.chain(star, way, () => star.destroy());
}

/** Lets a star fall through a box every second, until the task is removed. */
export const startStarRain = (task: string, box: Node): void =>
  game.TimerManager.addInterval(task, 1000, () => dropStar(box));

export function dropStar(box: Node): void {
  const x = random() * (box.width - 50);
  const end = box.height * (1 + random()) * 0.5;
  throwStar(box, { x, y: -60 }, [
    [{ y: end / 2, alpha: 1 }, HALF],
    [{ y: end, alpha: 0 }, HALF],
  ]);
}
