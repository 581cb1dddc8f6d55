import { game } from '../../core/game.ts';
import { Sound } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import {
  type Animator,
  clock,
  frames,
  type Image,
  make,
  type Node,
  random,
  Shape,
  tweens,
} from '../../engine/index.ts';

/** The steps of a pancake. Each one shows itself, makes its sound, and calls back at its end. */

type Done = () => void;

/** The colours of the fresh batter, and of the first baking. */
export const RAW = '#fdf8df';

/** A brush goes round in steps of 10 degrees. */
const SWEEP = { task: 'Pannock_Pie', step: 10, period: 16, from: -75, brush: 100 } as const;

const fillings = ['Strip', 'Crispy'] as const;

const sound = (id: number): void => game.SoundManager.playEffectById(id);

/** Runs something later. The kitchen is the owner, so that it ends with it. */
export const later = (root: RootOf<'Pannock'>, ms: number, run: Done): void => frames.once(ms, root, run);

const show = (root: RootOf<'Pannock'>, visible: boolean, ...paths: string[]): void =>
  fill(root, Object.fromEntries(paths.map((path) => [path, { visible }])));

const play = (root: RootOf<'Pannock'>, path: string, motion: string): void =>
  (root.find(path) as Animator).play(motion);

/** Prepares the kitchen for the next customer. */
export function reset(root: RootOf<'Pannock'>): void {
  const tasks = game.TimerManager;
  if (!root.find('Work.Main.Front').visible) (root as Animator).play('Reset');
  show(root, false, 'Dialog', 'Work.Main.Back');
  show(root, false, ...['Wafer', 'BottomOil', 'Wafer_Egg', 'ScallionOil'].map((part) => `Work.Main.Front.${part}`));
  clearEggs(root);
  tasks.removeTask('Pannock_ShowEggs');
  tasks.removeTask('Pannock_PlaceEggs');
  tasks.removeTask('Pannock_EggsCountdown', false);
  tasks.removeTask('Pannock_FireFlicker');
  play(root, 'Work.Main.Back', 'RU_Reset');
}

export function startApplyOil(root: RootOf<'Pannock'>, done: Done): void {
  fill(root, { 'Work.Main': { x: 48 }, 'Work.ApplyOil': { visible: true } });
  show(root, false, 'Work.Main.Front.BottomOil');
  play(root, 'Work.ApplyOil', 'Smear');
  sound(Sound.oilSmeared);
  later(root, 1050, () => {
    show(root, true, 'Work.Main.Front.BottomOil');
    show(root, false, 'Work.ApplyOil');
    done();
  });
}

export function startMakeDough(root: RootOf<'Pannock'>, done: Done): void {
  const dough = root.find('Work.MakeDough.Dough');
  show(root, true, 'Work.MakeDough', 'Work.MakeDough.Dough');
  show(root, false, 'Work.Main.Front.Wafer', 'Work.MakeDough.Wafer', 'Work.MakeDough.Brush');
  dough.scale.set(0);
  tweens.to(dough.scale, { x: 1, y: 1 }, 500);
  sound(Sound.batterPoured);
  later(root, 500, () => {
    show(root, true, 'Work.MakeDough.Wafer');
    pie(root.find('Work.MakeDough.Wafer'), () => {
      show(root, false, 'Work.MakeDough');
      show(root, true, 'Work.Main.Front.Wafer');
      done();
    });
  });
}

/** The places of the eggs in the pan, in their order. */
const PointList = [
  [243, 100],
  [200, 245],
  [293, 125],
  [271, 250],
  [238, 293],
  [200, 245],
  [143, 170],
  [100, 245],
] as const;

export function dropEgg(root: RootOf<'Pannock'>, egg: Parameters<typeof make>[0], index: number): void {
  const [x, y] = PointList[index % PointList.length] ?? PointList[0];
  const dropped = root.find('Work.PlaceEggs.EggBox').add(make(egg)) as Animator;
  dropped.x = x;
  dropped.y = y;
  dropped.play('Place');
  sound(Sound.eggCracks);
}

export const clearEggs = (root: RootOf<'Pannock'>): void => {
  for (const egg of root.find('Work.PlaceEggs.EggBox').nodes) egg.destroy();
};

export function endPlaceEggs(root: RootOf<'Pannock'>, done: Done): void {
  show(root, true, 'Work.PlaceEggs.Wafer_Egg');
  show(root, false, 'UI.Role.ChatBg', 'UI.Role.ChatBg.EggBox');
  pie(root.find('Work.PlaceEggs.Wafer_Egg'), () => {
    clearEggs(root);
    show(root, true, 'Work.Main.Front.Wafer_Egg');
    show(root, false, 'Work.PlaceEggs');
    done();
  });
}

export function startScallionOil(root: RootOf<'Pannock'>, done: Done): void {
  show(root, true, 'Work.ScallionOil');
  show(root, false, 'Work.Main.Front.ScallionOil', 'UI.OilBottle');
  play(root, 'Work.ScallionOil', 'Oil');
  sound(Sound.oilPoured);
  later(root, 600, () => sound(Sound.sprinkle));
  later(root, 1330, () => {
    show(root, true, 'Work.Main.Front.ScallionOil', 'UI.OilBottle');
    show(root, false, 'Work.ScallionOil');
    done();
  });
}

export function startFlip(root: RootOf<'Pannock'>, done: Done): void {
  colorWafer(root, RAW);
  (root as Animator).play('Flip');
  sound(Sound.pancakeFlips);
  later(root, 500, () => {
    fill(root, { 'Work.Main': { x: 207 } });
    done();
  });
}

/** The pancake lies in the pan again as it did before it was turned over. */
export function turnBack(root: RootOf<'Pannock'>): void {
  (root as Animator).play('Reset');
  show(root, false, 'Work.Grilled');
}

/** The pancake, and the oil on it. */
export const wafer = (root: RootOf<'Pannock'>): Image[] =>
  ['Work.Main.Back.Wafer', 'Work.Main.Back.Wafer.Oil'].map((path) => root.find(path) as Image);

const colorWafer = (root: RootOf<'Pannock'>, color: string): void => {
  for (const part of wafer(root)) part.color = color;
};

export function startAddFilling(root: RootOf<'Pannock'>): void {
  show(root, true, `Work.Main.Back.${fillings[random() < 0.5 ? 0 : 1]}`);
  sound(Sound.fillingAdded);
}

export function startRollUp(root: RootOf<'Pannock'>, done: Done): void {
  play(root, 'Work.Main.Back', 'RU_Up');
  for (const [ms, id] of [
    [716, Sound.pancakeFolds],
    [1000, Sound.pancakePressed],
    [1886, Sound.pancakeFolds],
    [2170, Sound.pancakePressed],
  ] as const)
    later(root, ms, () => sound(id));
  later(root, 2340, done);
}

/** Moves a brush around once, which uncovers the node behind it. */
function pie(node: Node, done: Done): void {
  const brush = node.parentNode?.child('Brush');
  const { width, height } = node;
  const mask = node.add(Object.assign(new Shape(), { masks: true }));
  const start = clock.now;
  if (brush) brush.visible = true;
  sound(Sound.batterSpreads);
  game.TimerManager.removeTask(SWEEP.task);
  game.TimerManager.addInterval(SWEEP.task, SWEEP.period, () => {
    // A slow phone draws fewer steps, and takes no longer.
    const angle = SWEEP.step * (1 + (clock.now - start) / SWEEP.period);
    if (node.destroyed) return game.TimerManager.removeTask(SWEEP.task);
    mask.drawings = [{ pie: [width / 2, height / 2, width, SWEEP.from, SWEEP.from + angle], fill: '#ffffff' }];
    if (brush) brush.angle = SWEEP.brush + angle;
    if (angle < 360) return;
    game.TimerManager.removeTask(SWEEP.task);
    mask.destroy();
    if (brush) brush.visible = false;
    done();
  });
}
