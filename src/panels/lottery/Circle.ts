import { game } from '../../core/game.ts';
import { Picture, Sound } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { clock, Image, type Node, random, tweens } from '../../engine/index.ts';
import { qualityColor } from '../shared/staffCard.ts';

// Photographs and the whirls in them, by quality.
const photos = [
  Picture.commonPhoto,
  Picture.finePhoto,
  Picture.rarePhoto,
  Picture.epicPhoto,
  Picture.legendaryPhoto,
] as const;
const whirls = [
  Picture.commonWhirl,
  Picture.fineWhirl,
  Picture.rareWhirl,
  Picture.epicWhirl,
  Picture.legendaryWhirl,
] as const;

const ends = [Sound.commonDraw, Sound.fineDraw, Sound.rareDraw, Sound.epicDraw, Sound.legendaryDraw];

/** Milliseconds that each card takes to slide away. */
const steps = [1000, 1000, 200, 200, 200, 200, 200, 200, 200, 1300];

/** Milliseconds that the stars fly. */
const BURST = 1000;
const STARS = 24;

const FINISH = 'LotteryFinish';
const stepTimer = (step: number): string => `LotteryTimer_${step}`;

/** Nodes that disappear when the first prize shows. */
const parts = ['CloseImageBtn', 'Target', 'Image', 'Image.Front', 'Image.Behind', 'Image.Bg.Label'];

function look(card: Node, quality: number): void {
  fill(card, {
    Face: uiPicture(photos[quality - 1] ?? 0),
    Bg: uiPicture(whirls[quality - 1] ?? 0),
    Logo: { color: qualityColor({ quality }) },
  });
}

const anyQuality = (): number => 1 + Math.floor(random() * photos.length);

/** Photographs slide away one by one. The last one has the colour of the best prize. */
export class Circle extends PanelMethod {
  /** `best` is the highest quality among the prizes. */
  static showCircle(root: RootOf<'ActivityLottery'>, best: number): void {
    fill(root, { 'Image.Front': { visible: true }, 'Image.Behind': { visible: true } });
    game.SoundManager.playEffectById(Sound.circleTurns);
    look(root.find('Image.Front'), anyQuality());
    const behind = anyQuality();
    look(root.find('Image.Behind'), behind);
    Circle.executeSingleAnimation(root, best, 0, behind);
  }

  /** Lets the front card slide away. It returns behind the next one, with a new picture. */
  static executeSingleAnimation(
    root: RootOf<'ActivityLottery'>,
    best: number,
    step: number,
    behind: number,
    begun = clock.now,
  ): void {
    const time = steps[step] ?? 0;
    const front = root.find('Image.Front');
    fill(root, { 'Image.Bg.Label': { visible: true } });
    front.play('LotterySlide_Up', 1000 / time);
    game.TimerManager.removeTask(stepTimer(step));
    // The time counts from the start, so that late frames don't add up.
    game.TimerManager.addTimeout(stepTimer(step), begun + time - clock.now, () => {
      look(front, behind);
      const left = steps.length - step - 1;
      if (!left) return Circle.#finish(root, best);
      const next = left === 1 ? best : anyQuality();
      look(root.find('Image.Behind'), next);
      Circle.executeSingleAnimation(root, best, step + 1, next, begun + time);
    });
  }

  static #finish(root: RootOf<'ActivityLottery'>, best: number): void {
    root.find('Image.Front').play('LotterySlide_Rest');
    game.SoundManager.playEffectById(ends[best - 1] ?? Sound.commonDraw);
    Circle.starShow(root.find('Image.Behind'));
    game.TimerManager.removeTask(FINISH);
    game.TimerManager.addTimeout(FINISH, BURST, () => Circle.#hide(root));
  }

  static starShow(card: Node): void {
    const { parentNode, x, y, width, height } = card;
    for (let i = 0; i < STARS; i++) {
      const star = Object.assign(new Image(), {
        name: 'Star',
        skin: uiPicture(Picture.spark),
        anchorX: 0.5,
        anchorY: 0.5,
        x,
        y,
      });
      star.zOrder = 100;
      parentNode?.add(star);
      const angle = random() * 2 * Math.PI;
      const way = random() * 0.8 * Math.min(width, height);
      const to = { x: x + way * Math.cos(angle), y: y + way * Math.sin(angle), alpha: 0, scale: { x: 3, y: 3 } };
      tweens.to(star, to, BURST, { done: () => star.destroy() });
    }
  }

  /** Ends the animation with its sounds, wherever it is. */
  static stopLottery(root: RootOf<'ActivityLottery'>): void {
    game.TimerManager.removeTask(FINISH);
    for (const step of steps.keys()) game.TimerManager.removeTask(stepTimer(step));
    Circle.#hide(root);
    for (const star of root.find('Image').nodes.filter(({ name }) => name === 'Star')) star.destroy();
    for (const sound of [Sound.circleTurns, ...ends]) game.SoundManager.stopEffect(sound);
  }

  static #hide(root: RootOf<'ActivityLottery'>): void {
    for (const part of parts) fill(root, { [part]: { visible: false } });
  }
}
