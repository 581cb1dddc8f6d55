import { game } from '../../core/game.ts';
import { Sound } from '../../core/named.gen.ts';
import type { RootOf } from '../../core/screens.ts';
import { type Node, tweens } from '../../engine/index.ts';
import { type Customer, PannockMethod } from './PannockMethod.ts';
import { RAW, wafer } from './pannockKitchen.ts';

/** The colours of the batter, first golden, then brown. */
export const GOLDEN = '#f7cc83';
const BROWN = '#895606';

const FLICKER = 'Pannock_FireFlicker';
const READY = 'Pannock_WaferPerfect';

const fireOf = (root: RootOf<'Pannock'>): Node => root.find('Work.Grilled.Fire');

/** The marks of the grill in seconds. Play by ear has a little more time. */
export function marksOf({ level, index, slowness }: Customer): readonly number[] {
  const marks = game.AccessHandler.isAccessibility
    ? [level.timeMang_1, level.timeMang_2, level.timeMang_3, level.timeMang_4, level.timeMang_5]
    : [level.time_1, level.time_2, level.time_3, level.time_4, level.time_5];
  return marks.map((mark) => slowness * (mark[index] ?? 0));
}

/** Moves a flame along the marks until it is stopped or the pancake is burnt. */
export function bake(root: RootOf<'Pannock'>, customer: Customer, burnt: () => void): void {
  const marks = marksOf(customer);
  const fire = fireOf(root);
  const { width } = root.find('Work.Grilled');
  PannockMethod.drawGrill(root, marks);
  tweens.to(fire, { x: width }, (marks[4] ?? 1) * 1000, { done: burnt });
  game.TimerManager.addInterval(FLICKER, 1000, () => {
    tweens.stop(fire.scale);
    tweens.chain(fire.scale, [
      [{ x: 1.2, y: 1.2 }, 500],
      [{ x: 0.7, y: 0.7 }, 500],
    ]);
  });
  changeWaferColor(root, customer);
}

/** Colours and sounds while the pancake bakes. */
function changeWaferColor(root: RootOf<'Pannock'>, { level, index, slowness }: Customer): void {
  const [perfect = 0, golden = 0, brown = 0] = [level.time_2, level.time_3, level.time_5].map(
    (mark) => slowness * (mark[index] ?? 0),
  );
  const { SoundManager: sounds } = game;
  sounds.playEffectById(Sound.turnsGolden);
  wafer(root).forEach((part, i) => {
    part.color = RAW;
    tweens.to(part, { color: GOLDEN }, golden * 1000, {
      done: () => {
        if (!i) {
          sounds.stopEffect(Sound.turnsGolden);
          sounds.playEffectById(Sound.turnsBrown);
        }
        tweens.to(part, { color: BROWN }, (brown - golden) * 1000, {
          done: () => i || sounds.stopEffect(Sound.turnsBrown),
        });
      },
    });
  });
  game.TimerManager.addTimeout(READY, Math.max(perfect - 0.2, 0) * 1000, () => sounds.playEffectById(Sound.tapNow));
}

export function stopFire(root: RootOf<'Pannock'>): void {
  const fire = fireOf(root);
  for (const moving of [fire, fire.scale, ...wafer(root)]) tweens.stop(moving);
  for (const task of [FLICKER, READY]) game.TimerManager.removeTask(task);
  for (const id of [Sound.turnsGolden, Sound.turnsBrown]) game.SoundManager.stopEffect(id);
}
