import { ease, pop, sway } from './moves.ts';
import type { Move, Skeletons } from './skeleton.ts';
import { effect, fly } from './town.ts';

/** Signs over a house in which something goes on. Each begins and ends with nothing to see; at rest there is nothing. */

/** There from the beginning to the end, but for a moment at both. */
const appear = (t: number) => {
  const size = Math.min(ease(t, 0, 0.08), 1 - ease(t, 0.92, 1));
  return [size, size] as const;
};

const make = (part: Parameters<typeof effect>[3][number]['part'], x: number, y: number, Make: Move) => ({
  part,
  x,
  y,
  moves: { Make, Idle: { stretch: () => [0, 0] as const } },
});

const steam = [0, 0.16, 0.32, 0.48].map((from, i) =>
  make('puff', 8 * (i % 2), 230, fly(i % 2 ? 26 : -18, 110, from, from + 0.5, 0.55 + 0.08 * i)),
);

/** The pan throws up its egg, three times. */
const toss = (t: number) => Math.abs(Math.sin(3 * Math.PI * t));

const cooking = effect(360, 400, { Idle: 1, Make: 2.4 }, [
  ...steam,
  make('pan', -88, 44, { stretch: appear, shift: (t) => [0, 14 * toss(t)], turn: (t) => 16 * toss(t) - 8 }),
]);

/** Flutters in a large eight. */
const flutter = (late: number, width: number): Move => ({
  shift: (t) => [width * Math.sin(2 * Math.PI * (t + late)), 46 * Math.sin(4 * Math.PI * (t + late))],
  stretch: (t) => [appear(t)[0] * (0.7 + 0.3 * Math.sin(40 * Math.PI * t)), appear(t)[1]],
  turn: sway(14, 2, late),
});

const growing = effect(360, 360, { Idle: 1, Make: 4 }, [
  make('butterfly', 0, 120, flutter(0, 110)),
  make('butterfly', 10, 150, flutter(0.45, -80)),
]);

const sparks = [
  [-70, 90, 0],
  [10, 170, 0.2],
  [70, 110, 0.4],
  [-30, 140, 0.55],
].map(([x = 0, y = 0, from = 0]) => make('spark', x, y, { stretch: pop(from, from + 0.4, 0.9), turn: sway(24) }));

const notes = [
  [-60, 0],
  [20, 0.2],
  [-10, 0.42],
].map(([x = 0, from = 0]) => make('note', x, 190, { ...fly(x / 2, 120, from, from + 0.55, 0.9), turn: sway(12, 2) }));

const crafting = effect(360, 360, { Idle: 1, Make: 2 }, sparks);
const merry = effect(360, 400, { Idle: 1, Make: 2.6 }, notes);

export default { cooking, growing, crafting, merry } satisfies Skeletons;
