import { breathe, hop, sway } from './moves.ts';
import { alive, crafts, idle, joy, type Moves, sorrow, type Thing, walk, wave } from './otterActs.ts';
import { body } from './otterParts.ts';
import { things } from './otterThings.ts';
import type { Animation, Skeleton, Skeletons } from './skeleton.ts';

/** The otter of the town: at school, in the games, at the stall and at the drum of the draws. */

const otter = (
  more: readonly Thing[],
  animations: Record<string, Animation>,
  hat: 'leaf' | 'straw' = 'leaf',
): Skeleton => {
  const { leaf, ...rest } = body;
  return {
    width: 230,
    height: 310,
    bones: [
      { name: 'root', x: 0, y: 0 },
      { name: 'hips', parent: 'root', x: 0, y: 36 },
      { name: 'tail', parent: 'hips', x: 44, y: 0 },
      { name: 'leg_back', parent: 'hips', x: 30, y: 0 },
      { name: 'leg_front', parent: 'hips', x: -34, y: 0 },
      { name: 'body', parent: 'hips', x: 0, y: -14 },
      { name: 'head', parent: 'body', x: 0, y: 100 },
      { name: 'eyes', parent: 'head', x: 8, y: 90 },
      { name: 'mouth', parent: 'head', x: 8, y: 52 },
      { name: 'hat', parent: 'head', x: -4, y: 128 },
      { name: 'thing', parent: 'root', x: 0, y: 0 },
      { name: 'arm_back', parent: 'body', x: 52, y: 84 },
      { name: 'arm_front', parent: 'body', x: -52, y: 84 },
      { name: 'tool_back', parent: 'arm_back', x: 0, y: -48 },
      { name: 'tool_front', parent: 'arm_front', x: 0, y: -48 },
      { name: 'sign', parent: 'body', x: 0, y: 262 },
    ],
    slots: [
      { bone: 'tail', part: 'tail' },
      { bone: 'leg_back', part: 'leg' },
      { bone: 'leg_front', part: 'leg' },
      { bone: 'body', part: 'body' },
      { bone: 'head', part: 'head' },
      { bone: 'eyes', part: 'eyes' },
      { bone: 'mouth', part: 'mouth' },
      { bone: 'hat', part: hat },
      { bone: 'thing', part: '' },
      { bone: 'tool_back', part: '' },
      { bone: 'tool_front', part: '' },
      { bone: 'arm_back', part: 'arm' },
      { bone: 'arm_front', part: 'arm' },
      { bone: 'sign', part: '' },
    ],
    parts: {
      ...rest,
      ...(hat === 'leaf' ? { leaf } : { straw: things.straw }),
      ...Object.fromEntries(more.map((name) => [name, things[name]])),
    },
    animations,
  };
};

const sticks = { thing: 'drum', tool_back: 'drumstick', tool_front: 'drumstick' };

/** Over the drum, the sticks point inwards. */
const inwards: Moves = { tool_back: { turn: () => -120 }, tool_front: { turn: () => 120 } };

/** Beats the drum with one hand after the other. */
const beat = (way: 1 | -1, high: number, times: number) => (t: number) =>
  way * (56 + high * Math.max(0, Math.sin(2 * Math.PI * times * t * way)));

const drummer = otter(['drum', 'drumstick', 'stars'], {
  Idle: idle(sticks, { ...inwards, arm_back: { turn: sway(4, 1, 0, 60) }, arm_front: { turn: sway(4, 1, 0, -60) } }),
  Drums: {
    seconds: 1.6,
    moves: {
      ...alive,
      ...inwards,
      body: { stretch: breathe(0.04, 4) },
      head: { turn: sway(6, 2) },
      hat: { shift: hop(8, 4) },
      thing: { stretch: breathe(0.03, 4) },
      arm_back: { turn: beat(1, 60, 4) },
      arm_front: { turn: beat(-1, 60, 4) },
    },
    shows: { ...sticks, mouth: 'mouth_glad' },
  },
  Cheer: { ...joy(), shows: { ...joy().shows, ...sticks } },
});

const keeper = (thing: 'fan' | 'coin', animations: Record<string, Animation>) =>
  otter([thing, 'stars'], animations, 'straw');

const fanned = idle(
  { tool_back: 'fan' },
  { arm_back: { turn: sway(10, 2, 0, 120) }, tool_back: { turn: sway(14, 2, 0.2, -120) } },
);

/** From the bowl to the mouth and back, three times in a round. */
const bite = (t: number) => 0.5 - 0.5 * Math.cos(2 * Math.PI * 3 * t);

const eater = otter(['bowl', 'chopsticks'], {
  Idle: {
    seconds: 2,
    moves: {
      ...alive,
      head: { turn: sway(2, 3) },
      mouth: { stretch: (t) => [1, 0.5 + 0.5 * bite(t)] },
      thing: { stretch: breathe(0.02, 3) },
      arm_back: { turn: (t) => 62 + 58 * bite(t) },
      arm_front: { turn: () => -44 },
      tool_back: { turn: (t) => -134 - 98 * bite(t) },
    },
    shows: { eyes: 'eyes_glad', mouth: 'mouth_glad', thing: 'bowl', tool_back: 'chopsticks' },
  },
});

export default {
  otter: {
    ...otter(['ladle', 'roller', 'rabbit', 'chick', 'spilt', 'sunk', 'slab', 'board', 'stars', 'drop'], {
      Idle: idle(),
      Left: walk(-1),
      Right: walk(1),
      Success: joy(),
      Fail: sorrow(),
      Wave: wave,
      ...Object.fromEntries(crafts),
    }),
    sharp: 2,
  },
  drummer,
  eater,
  keeper: keeper('fan', { Idle: fanned }),
  keeper_glad: keeper('coin', { Click_1: joy(), Click_2: { ...joy('coin'), seconds: 2 } }),
} satisfies Skeletons;
