import { blink, breathe, ease, hop, pop, sway } from './moves.ts';
import type { things } from './otterThings.ts';
import type { Animation, Move } from './skeleton.ts';

/** What the otter does. */

export type Thing = keyof typeof things;
export type Moves = Record<string, Move>;

const glad = { eyes: 'eyes_glad', mouth: 'mouth_glad' };
const sad = { eyes: 'eyes_sad', mouth: 'mouth_sad' };

/** Parts of the otter that never quite rest. */
export const alive: Moves = {
  body: { stretch: breathe(0.02) },
  head: { turn: sway(2, 1, 0.2) },
  hat: { turn: sway(3, 1, 0.35) },
  tail: { turn: sway(6, 1, 0.1) },
  eyes: { stretch: blink },
  arm_back: { turn: sway(3, 1, 0.1, 16) },
  arm_front: { turn: sway(3, 1, 0.6, -16) },
};

export const idle = (shows: Animation['shows'] = {}, moves: Moves = {}): Animation => ({
  seconds: 2.4,
  moves: { ...alive, ...moves },
  shows,
});

/** Holds a thing up and a little away from the face. */
const held = (arm: number): Moves => ({
  arm_back: { turn: sway(5, 2, 0, arm) },
  tool_back: { turn: sway(5, 2, 0.5, -arm - 18) },
});

/** Jumps for joy, with what it has made in its hand. */
export const joy = (thing: Thing | '' = ''): Animation => ({
  seconds: 1.6,
  moves: {
    root: { shift: hop(44, 2) },
    body: { stretch: breathe(0.05, 2, 0.2) },
    head: { turn: sway(5, 1) },
    hat: { shift: hop(12, 2), turn: sway(6, 2, 0.2) },
    tail: { turn: sway(16, 2) },
    arm_front: { turn: sway(14, 4, 0, -122) },
    leg_back: { turn: sway(10, 2) },
    leg_front: { turn: sway(-10, 2) },
    sign: { stretch: pop(0.04, 0.98) },
    ...(thing ? held(102) : { arm_back: { turn: sway(-14, 4, 0, 122) } }),
  },
  shows: { ...glad, sign: 'stars', tool_back: thing },
});

/** Waves goodbye. */
export const wave: Animation = {
  seconds: 2.4,
  moves: { ...alive, head: { turn: sway(4, 2) }, arm_back: { turn: sway(22, 4, 0, 136) } },
  shows: glad,
};

/** Lets its head hang, shakes it and looks up again. */
export const sorrow = (thing: Thing | '' = ''): Animation => {
  const low = (t: number) => ease(t, 0, 0.15) - ease(t, 0.88, 1);
  return {
    seconds: 2,
    moves: {
      body: { stretch: (t) => [1 + 0.05 * low(t), 1 - 0.1 * low(t)] },
      head: { shift: (t) => [0, -10 * low(t)], turn: (t) => low(t) * sway(7, 3)(t) },
      hat: { shift: (t) => [6 * low(t), -8 * low(t)], turn: (t) => -10 * low(t) },
      tail: { turn: (t) => -24 * low(t) },
      arm_front: { turn: (t) => -16 + 12 * low(t) },
      sign: { shift: (t) => [-100, -60 - 50 * ease(t, 0.2, 0.8)], stretch: pop(0.15, 0.85, 1.2) },
      ...(thing ? held(64) : { arm_back: { turn: (t) => 16 - 12 * low(t) } }),
    },
    shows: { ...sad, sign: 'drop', tool_back: thing },
  };
};

const reach = (t: number) => 72 + sway(20, 1)(t) + sway(7, 2)(t);

/** Draws with the ladle in wide loops. */
const pour: Moves = {
  ...alive,
  body: { turn: sway(-4, 1), stretch: breathe(0.02, 2) },
  arm_back: { turn: reach },
  tool_back: { turn: (t) => 118 - reach(t) },
  arm_front: { turn: sway(8, 1, 0, -40) },
};

/** Rolls the dough to and fro with both hands. */
const roll: Moves = {
  ...alive,
  body: { turn: sway(3, 2), stretch: breathe(0.04, 2) },
  arm_back: { turn: sway(16, 2, 0, -16) },
  arm_front: { turn: sway(16, 2, 0, 30) },
  tool_back: { shift: () => [-44, -4], turn: sway(-16, 2, 0, 16) },
};

const work = (tool: Thing, moves: Moves, thing: Thing | '' = ''): Animation => ({
  seconds: 1.2,
  moves,
  shows: { tool_back: tool, thing },
});

/** The rolling pin, held at one end. */
const club = (turn: (t: number) => number): Move => ({
  turn,
  shift: (t) => [48 * Math.cos((turn(t) * Math.PI) / 180), 48 * Math.sin((turn(t) * Math.PI) / 180)],
});

/** One blow: a perfect one with stars, a good one, and one that slips. */
function tap(thing: Thing, kind: 1 | 2 | 3): Animation {
  const blow = (t: number) => ease(t, 0, 0.25) - ease(t, 0.25, 0.42);
  const deep = [0, 1, 0.7, 0.5][kind] as number;
  return {
    seconds: 0.5,
    moves: {
      body: { turn: (t) => deep * (8 * blow(t) - 6 * Math.sin(Math.PI * t)) },
      head: { turn: kind === 3 ? sway(9, 2) : (t) => -5 * blow(t) },
      hat: { shift: hop(deep * 14) },
      tail: { turn: sway(10, 1) },
      arm_back: { turn: (t) => 50 + 100 * deep * blow(t) },
      arm_front: { turn: (t) => -16 - 60 * deep * blow(t) },
      tool_back: thing === 'roller' ? club((t) => -30 - 40 * blow(t)) : { turn: (t) => -60 - 40 * blow(t) },
      sign: kind === 3 ? { shift: () => [-100, -50], stretch: pop(0.1, 1) } : { stretch: pop(0.2, 1, 0.9) },
    },
    shows: {
      ...[{}, glad, {}, sad][kind],
      tool_back: thing,
      sign: ['', 'stars', '', 'drop'][kind] as string,
    },
  };
}

export const walk = (way: 1 | -1): Animation => ({
  seconds: 0.6,
  moves: {
    root: { stretch: () => [way, 1] },
    hips: { shift: hop(8, 2) },
    body: { turn: () => -5 },
    head: { turn: sway(3, 1) },
    hat: { turn: sway(5, 2) },
    tail: { turn: sway(12, 1) },
    arm_back: { turn: sway(30, 1, 0, 8) },
    arm_front: { turn: sway(-30, 1, 0, -8) },
    leg_back: { turn: sway(-34) },
    leg_front: { turn: sway(34) },
  },
});

/** The ladle, held out where it is seen. */
const lifted: Moves = { arm_back: { turn: sway(4, 1, 0, 50) }, tool_back: { turn: () => -60 } };

/** All that it does in the two crafts, by name. */
export const crafts = Object.entries({
  NH: { tool: 'ladle', table: 'slab', made: 'rabbit', spoilt: 'spilt', moves: pour },
  NR: { tool: 'roller', table: 'board', made: 'chick', spoilt: 'sunk', moves: roll },
} as const).flatMap(([craft, { tool, table, made, spoilt, moves }]) => {
  const [won, lost] = [joy(made), sorrow(spoilt)];
  return [
    [`Idle${craft}`, idle({ tool_back: tool }, tool === 'roller' ? { tool_back: club(() => 40) } : lifted)],
    [`Make${craft}`, work(tool, moves, table)],
    [`Action_${craft.toLowerCase()}`, work(tool, moves)],
    ...([1, 2, 3] as const).map((kind) => [`Make${craft}${kind}`, tap(tool, kind)]),
    ...[`Success${craft}`, `${craft}success`].map((name) => [name, won]),
    ...[`Fail${craft}`, `Fait${craft}`, `${craft}failure`].map((name) => [name, lost]),
  ] as [string, Animation][];
});
