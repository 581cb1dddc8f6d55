import { game } from '../../core/game.ts';
import { Picture, Show, Sound } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { text } from '../../core/words.ts';
import { type Node, oneOf, tweens } from '../../engine/index.ts';
import { isDiceOver } from '../../rules/mapEvents.ts';
import { BigEventMethod, Layer } from './BigEventMethod.ts';
import type { Choice, Throw } from './mapEvents.ts';

/** The results of a throw: the sound, the ground and the words. */
const lost = { sound: Sound.diceTooLow, ground: Picture.brownPanel, words: Show.diceTooLow };
const won = { sound: Sound.diceHighEnough, ground: Picture.jadePanel, words: Show.diceHighEnough };

/** Each picture of "ResourceUI" shows a dice with these three faces. */
const faces = [
  [Picture.diceOtherSide, 0, 4],
  [Picture.diceOtherSide, 120, 3],
  [Picture.diceOtherSide, 240, 2],
  [Picture.dice, 0, 1],
  [Picture.dice, 120, 5],
  [Picture.dice, 240, 6],
] as const;

/** Shakes the cup, then shows the dice. */
export function initGameUI(root: RootOf<'BigEvent'>, choice: Choice, { points, throws }: Throw, done = () => {}): void {
  const [target = 0] = choice.eventfunctionParam;
  BigEventMethod.switchLayer(root, Layer.Staff);
  fill(root, {
    Game: { visible: true },
    'Game.Label': text(Show.throwAtLeast, target),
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
  game.SoundManager.playEffectById(Sound.diceRoll);
  stopRoll(root);
  tweens.chain(cup, shake, () => {
    const { sound, ground, words } = points < target ? lost : won;
    game.SoundManager.stopEffect(Sound.diceRoll);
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
