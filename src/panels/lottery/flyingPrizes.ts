import { game } from '../../core/game.ts';
import { Picture, Sound } from '../../core/named.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { ease, Image, type Node, random, tweens } from '../../engine/index.ts';

const SIZE = 140;

/** Milliseconds that a single one flies, and the least and the most for several. */
const ALONE = 500;
const QUICKEST = 150;

/** Wrapped prizes fly up from the lower edge of a box, one for each draw. Until they are gone, input is locked. */
export function flyUp(box: Node, count: number): void {
  game.Utilities.lockOperation(true);
  game.SoundManager.playEffectById(count === 1 ? Sound.drawOnce : Sound.drawTenTimes);
  for (let i = 0; i < count; i++) {
    const look = { skin: uiPicture(Picture.ball), width: SIZE, height: SIZE, anchorX: 0.5, anchorY: 0.5 };
    const start = { x: box.width / 2, y: box.height, alpha: 0, glow: { color: '#ffffff', size: 3 } };
    const ball = box.add(Object.assign(new Image(), look, start));
    const time = count === 1 ? ALONE : QUICKEST + random() * (ALONE - QUICKEST);
    const x = SIZE / 2 + random() * (box.width - SIZE);
    const y = SIZE / 2 + random() * (box.height / 2 - SIZE);
    tweens.chain(ball, [
      [{ x, y, scale: { x: 1.5, y: 1.5 } }, time],
      [{ scale: { x: 1, y: 1 } }, 100],
    ]);
    tweens.to(ball, { angle: 720 }, time);
    // If ten solid ones crossed the screen, much of it would flash.
    tweens.to(ball, { alpha: 1 }, time, { ease: ease.Cubic.In });
  }
}

/** Removes them, also when the panel closes early. */
export function clearFlight(box: Node): void {
  if (!box.nodes.length) return;
  game.Utilities.lockOperation(false);
  for (const ball of box.nodes) ball.destroy();
}
