import { game } from '../../core/game.ts';
import { fill } from '../../core/PanelMethod.ts';
import { type Node, tweens } from '../../engine/index.ts';
import type { CardRecord } from '../../managers/cards/CardManager.ts';
import { looksOf } from '../shared/staffCard.ts';
import { startStarRain } from '../shared/starRain.ts';

const STARS = 'CardInfoCtrl_StarLoop';

/** The place and size of a figure, by its height. Most are of the second kind. */
const places: Readonly<Record<number, { x: number; y: number; size: number }>> = {
  1: { x: -48, y: -74, size: 3.5 },
  2: { x: 11, y: 166, size: 3 },
  3: { x: 69, y: 324, size: 2.5 },
};

/** Welcomes a new card: stars fall, light turns behind the figure, and it says something. */
export function welcome(root: Node, { table }: CardRecord): void {
  const { heightType = 2, speechGet } = looksOf(table);
  const { x, y, size } = places[heightType] ?? { x: 11, y: 166, size: 3 };
  const light = root.find('Gain.Light') as Node;
  game.SoundManager.playEffectById(10090);
  if (speechGet) game.SoundManager.playDialogueById(speechGet);
  fill(root, { 'Gain.Icon': { x, y, scale: { x: size, y: size } } });
  light.fill({ angle: 0, scale: { x: 0.4, y: 0.4 } });
  tweens.to(light.scale, { x: 1, y: 1 }, 100);
  tweens.to(light, { angle: 360 }, 10_000, { repeat: Number.POSITIVE_INFINITY });
  startStarRain(STARS, root.find('Gain.StarBox') as Node);
}

export function endWelcome(root: Node): void {
  game.TimerManager.removeTask(STARS);
  tweens.stop(root.find('Gain.Light') as Node);
}
