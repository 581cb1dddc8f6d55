import { game } from '../../core/game.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { text } from '../../core/words.ts';
import { type Node, oneOf, tweens } from '../../engine/index.ts';
import { isDiceOver } from '../../rules/mapEvents.ts';
import { BigEventMethod, Layer } from './BigEventMethod.ts';
import type { Choice, Throw } from './mapEvents.ts';

const ROLL = 10112;

/** The results of a throw: the sound, the ground in "ResourceUI", and the words. */
const lost = { sound: 10114, ground: 10118, words: 10835 };
const won = { sound: 10113, ground: 10049, words: 10834 };

/** Each picture of "ResourceUI" shows a dice with these three faces. */
const faces = [
  [10437, 0, 4],
  [10437, 120, 3],
  [10437, 240, 2],
  [10438, 0, 1],
  [10438, 120, 5],
  [10438, 240, 6],
] as const;

/** Shakes the cup, then shows the dice. */
export function initGameUI(root: RootOf<'BigEvent'>, choice: Choice, { points, throws }: Throw, done = () => {}): void {
  const [target = 0] = choice.eventfunctionParam;
  BigEventMethod.switchLayer(root, Layer.Staff);
  fill(root, {
    Game: { visible: true },
    'Game.Label': text(10846, target),
    'Game.Bottom': { visible: false },
    'Game.Result': { visible: false },
    'Game.Move': { visible: true, y: 20 },
    'Game.AgainBtn': { visible: false },
  });
  const cup = root.find('Game.Move');
  const shake = [
    [{ y: 230 }, 500],
    [{ y: 20 }, 500],
    [{ y: 200 }, 200],
  ] as const;
  game.SoundManager.playEffectById(ROLL);
  stopRoll(root);
  tweens.chain(cup, shake, () => {
    const { sound, ground, words } = points < target ? lost : won;
    game.SoundManager.stopEffect(ROLL);
    game.SoundManager.playEffectById(sound);
    fill(root, {
      'Game.Move': { visible: false },
      'Game.Bottom': { visible: true, skin: uiPicture(ground) },
      'Game.Bottom.Title': text(words),
      'Game.Result': { visible: true },
      'Game.AgainBtn': { visible: !isDiceOver(choice, points, throws) },
    });
    initResultUI(root.find('Game.Result'), points);
    done();
  });
}

export const isRolling = (root: RootOf<'BigEvent'>): boolean => tweens.moves(root.find('Game.Move'));

export function stopRoll(root: RootOf<'BigEvent'>): void {
  tweens.stop(root.find('Game.Move'));
}

/** Shows two random faces with this sum. */
export function initResultUI(box: Node, points: number): void {
  const pairs = faces.flatMap((one) =>
    faces.filter((other) => one[2] + other[2] === points).map((other) => [one, other]),
  );
  for (const [i, [picture, angle]] of (oneOf(pairs) ?? []).entries())
    fill(box, { [`Image_${i + 1}`]: { skin: uiPicture(picture), angle } });
}
