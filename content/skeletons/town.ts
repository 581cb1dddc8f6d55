import { breathe, ease, pop, sway } from './moves.ts';
import type { Animation, Move, Skeleton, Skeletons } from './skeleton.ts';
import { parts } from './townParts.ts';

/** What moves on the map beside people: work on a house, its end, and short bursts that tell what just happened. */

type Name = keyof typeof parts;

/** A thing of an effect: what it shows, where it is at rest, and how it moves in each animation. */
interface Thing {
  readonly part: Name;
  readonly x: number;
  readonly y: number;
  readonly moves: Readonly<Record<string, Move>>;
}

/** An effect of things that move by themselves, from back to front. */
export function effect(
  width: number,
  height: number,
  seconds: Readonly<Record<string, number>>,
  things: readonly Thing[],
): Skeleton {
  const bones = things.map(({ x, y }, i) => ({ name: `${i}`, parent: 'root', x, y }));
  const movesIn = (name: string): Animation['moves'] =>
    Object.fromEntries(things.map(({ moves }, i) => [`${i}`, moves[name] ?? {}]));
  return {
    width,
    height,
    bones: [{ name: 'root', x: 0, y: 0 }, ...bones],
    slots: things.map(({ part }, i) => ({ bone: `${i}`, part })),
    parts: Object.fromEntries(things.map(({ part }) => [part, parts[part]])),
    animations: Object.fromEntries(
      Object.entries(seconds).map(([name, length]) => [name, { seconds: length, moves: movesIn(name) }]),
    ),
  };
}

const idle = (part: Name, x: number, y: number, Idle: Move = {}): Thing => ({ part, x, y, moves: { Idle } });

/** Flies from its place by (x, y) while it swells and is gone. */
export const fly = (x: number, y: number, from = 0, to = 1, size = 1): Move => ({
  shift: (t) => [x * ease(t, from - 0.2, to), y * ease(t, from - 0.2, to)],
  stretch: pop(from, to, size),
});

/** Flies in an arc and falls. */
const thrown = (x: number, high: number, from: number, to: number, size = 1): Move => ({
  shift: (t) => {
    const share = Math.min(1, Math.max(0, (t - from) / (to - from)));
    return [x * share, high * 4 * share * (1 - share)];
  },
  turn: (t) => x * -3 * t,
  stretch: pop(from, to, size),
});

const around = (count: number, start = 0) =>
  Array.from({ length: count }, (_, i) => {
    const angle = start + (2 * Math.PI * i) / count;
    return [Math.cos(angle), Math.sin(angle)] as const;
  });

/** The hammer strikes twice in a round, and dust rises where it strikes. */
const strike = (t: number) => -58 * Math.abs(Math.sin(2 * Math.PI * t)) + 12;

const building = effect(360, 360, { Idle: 1.2 }, [
  idle('scaffold', 0, 0),
  idle('puff', 14, 118, fly(-18, 26, 0.02, 0.45, 0.4)),
  idle('puff', 14, 118, fly(16, 30, 0.5, 0.95, 0.45)),
  idle('hammer', 52, 116, { turn: strike }),
]);

const finished = effect(360, 360, { Idle: 1.6 }, [
  idle('wrapped', 0, 0, { stretch: breathe(0.02, 2) }),
  ...(
    [
      [-132, 206, 0],
      [128, 180, 0.3],
      [86, 276, 0.55],
    ] as const
  ).map(([x, y, from]) => idle('spark', x, y, { stretch: pop(from, from + 0.44), turn: sway(20) })),
]);

const smoke = effect(400, 300, { Idle: 0.7 }, [
  ...around(8, 0.2).map(([x, y], i) =>
    idle('puff', x * 90, 90 + y * 46, fly(x * 90, y * 50 + 50, (i % 3) * 0.05, 0.9, 1.3 - (i % 3) * 0.2)),
  ),
  idle('puff', 0, 110, fly(0, 60, 0, 0.7, 1.8)),
]);

/** Each level's effect has one more spark than the level before. */
const levels = [2, 3, 4, 5] as const;
const inLevels = (move: (level: number) => Move) =>
  Object.fromEntries(levels.map((level) => [`Make_0${level}`, move(level)]));

const gone: Move = { stretch: () => [0, 0] };

const upgrade = effect(360, 360, Object.fromEntries(levels.map((level) => [`Make_0${level}`, 1.1])), [
  { part: 'ring', x: 0, y: 90, moves: inLevels(() => ({ stretch: pop(0, 0.6, 1.25) })) },
  ...[0, 1, 2, 3, 4, 5, 6].map((i) => {
    const [x, y] = around(7, 1.57)[(i * 3) % 7] as readonly [number, number];
    const flight = fly(x * 150, y * 110, 0.12 + i * 0.03, 0.95, 1.2);
    return { part: 'spark' as const, x: 0, y: 190, moves: inLevels((level) => (i < level + 2 ? flight : gone)) };
  }),
  {
    part: 'arrow',
    x: 0,
    y: 70,
    moves: inLevels(() => ({ shift: (t) => [0, 120 * ease(t, 0, 0.6)], stretch: pop(0, 1, 1.15) })),
  },
]);

const ground = effect(360, 340, { Idle: 1.2 }, [
  idle('ring', 0, 150, { stretch: pop(0, 0.5, 1.1) }),
  idle('sprout', 0, 130, { stretch: pop(0.12, 1, 1.3), turn: sway(6, 2) }),
  ...[-120, -64, 52, 116].map((x, i) =>
    idle('clod', x / 4, 150, thrown(x, 120 + (i % 2) * 50, 0, 0.6 + (i % 2) * 0.1, 1.1)),
  ),
  ...[-110, 0, 110].map((x, i) => idle('spark', x, 230 + (i % 2) * 60, { stretch: pop(0.4 + i * 0.08, 0.96) })),
]);

const asleep = effect(140, 150, { Idle: 2.4 }, [
  idle('cat', 0, 4, { stretch: breathe(0.04) }),
  ...[0, 0.3, 0.6].map((from, i) => {
    const [start, end] = [from, from + 0.4];
    return idle('z', -14, 84, {
      shift: (t) => [30 * ease(t, start, end) + i * 4, 62 * ease(t, start, end)],
      stretch: pop(start, end, 0.7 + i * 0.15),
    });
  }),
]);

/** A building has room for one more dish. */
const room = effect(360, 340, { Idle: 2.4 }, [
  idle('ring', 0, 40, { stretch: pop(0, 0.3, 1.2) }),
  idle('stove', 0, 20, {
    stretch: (t) => [ease(t, 0.04, 0.14) + 0.12 * Math.sin(Math.PI * ease(t, 0.06, 0.26)), ease(t, 0.04, 0.18)],
  }),
  ...[-110, -40, 40, 110].map((x, i) => idle('puff', x / 2, 60, fly(x * 1.3, 24 + (i % 2) * 20, 0, 0.34, 0.9))),
  ...around(6, 0.5).map(([x, y], i) =>
    idle('spark', 0, 140, fly(x * 160, y * 110, 0.16 + (i % 3) * 0.06, 0.7 + (i % 3) * 0.1, 1.1)),
  ),
]);

/** Two small jumps, then rest. */
const jump = (high: number) => (t: number) => [0, t < 0.4 ? high * Math.abs(Math.sin(t * 5 * Math.PI)) : 0] as const;

/** The day's gift of a privilege: it rattles until it is opened. */
const chest = effect(260, 260, { Idle: 1.8, Make: 1 }, [
  {
    part: 'ring',
    x: 0,
    y: 90,
    moves: { Idle: { stretch: () => [0, 0] }, Make: { stretch: pop(0.1, 1, 1) } },
  },
  { part: 'chest', x: 0, y: 0, moves: { Idle: { shift: jump(12) }, Make: {} } },
  ...around(7, 0.4).map(([x, y], i) => ({
    part: 'spark' as const,
    x: 0,
    y: 130,
    moves: { Idle: { stretch: () => [0, 0] as const }, Make: fly(x * 150, 60 + y * 90, 0.1 + (i % 3) * 0.06, 1, 1.2) },
  })),
  {
    part: 'lid',
    x: -94,
    y: 122,
    moves: {
      Idle: { shift: jump(18), turn: (t) => jump(5)(t)[1] },
      Make: { turn: (t) => 78 * ease(t, 0, 0.25), shift: (t) => [-8 * ease(t, 0, 0.25), 4] },
    },
  },
]);

export default { building, finished, smoke, upgrade, ground, asleep, room, chest } satisfies Skeletons;
