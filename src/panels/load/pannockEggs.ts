import { game } from '../../core/game.ts';
import { Show, Sound } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { text } from '../../core/words.ts';
import { clock, type List } from '../../engine/index.ts';
import { PannockMethod } from './PannockMethod.ts';
import { clearEggs } from './pannockKitchen.ts';

const SHOW = 'Pannock_ShowEggs';
const LIMIT = 'Pannock_PlaceEggs';
const COUNTDOWN = 'Pannock_EggsCountdown';

export const listOf = (root: RootOf<'Pannock'>): List => root.find('UI.EggList');

export function showEggs(root: RootOf<'Pannock'>, count: number, done: () => void): void {
  const list = listOf(root);
  list.array = [];
  game.TimerManager.removeTask(SHOW);
  game.TimerManager.addInterval(SHOW, 300, () => {
    if (list.array.length < count) {
      list.array = [...list.array, { Image: { visible: true } }];
      return game.SoundManager.playEffectById(Sound.eggWanted);
    }
    game.TimerManager.removeTask(SHOW);
    done();
  });
}

export function takeEgg(root: RootOf<'Pannock'>, index: number): void {
  const list = listOf(root);
  list.array = list.array.map((egg, i) => (i === index ? { Image: { visible: false } } : egg));
}

/** The time runs from the first egg on. */
export function startEggTime(root: RootOf<'Pannock'>, limit: number, over: () => void): void {
  let ticked = 0;
  PannockMethod.endHint(root, 'Pannock_PlaceEggsLoop');
  fill(root, {
    'Work.TextBox': { visible: true },
    'Work.TextBox.FlipImage': { visible: false },
    'Work.TextBox.Label_1': '',
    'Work.TextBox.Label_4': '',
    'Work.TextBox.Label_2': text(Show.timeLeft),
  });
  game.TimerManager.addTimeout(LIMIT, limit, over);
  game.TimerManager.addCountdown(
    COUNTDOWN,
    limit,
    (left) => {
      fill(root, { 'Work.TextBox.Label_3': (left / 1000).toFixed(1) });
      if (ticked && clock.now - ticked < 1000) return;
      ticked = clock.now;
      game.SoundManager.playEffectById(Sound.eggTimeTicks);
    },
    () => fill(root, { 'Work.TextBox': { visible: false } }),
    100,
  );
}

/** Puts the eggs back if their time is running. Returns whether it was. */
export function takeBackEggs(root: RootOf<'Pannock'>): boolean {
  if (!game.TimerManager.hasTask(LIMIT)) return false;
  for (const task of [LIMIT, COUNTDOWN]) game.TimerManager.removeTask(task);
  clearEggs(root);
  const list = listOf(root);
  list.array = list.array.map(() => ({ Image: { visible: true } }));
  return true;
}

/** All eggs are in the pan, so the rest of the time is skipped. */
export function endEggTime(): void {
  for (const task of [LIMIT, COUNTDOWN]) game.TimerManager.removeTask(task, false);
}
