import { oval, picture } from '../art/draw.ts';
import { neighbours } from '../art/people/neighbours.ts';
import { cook, players } from '../art/people/players.ts';
import { staff } from '../art/people/staff.ts';
import { figure } from './figure.ts';
import type { Animation, Skeleton, Skeletons } from './skeleton.ts';

/** The two figures that a new player may be, and a cook. */
export const people = {
  girl: figure(players.girl),
  boy: figure(players.boy),
  cook: figure(cook),
} satisfies Skeletons;

const { girl: _girl, boy: _boy, ...looks } = players;

const others = Object.entries({ ...looks, ...staff, ...neighbours });

const soft = (size: number) => oval(96, 34, 92 * size, 30 * size, '#2b2018', { 'fill-opacity': 0.13 });
const shadow = { joint: [96, 34], picture: picture(192, 68, soft(1), soft(0.78)) } as const;

/** Whoever jumps leaves the shadow on the ground. */
function below({ moves, ...rest }: Animation): Animation {
  const jump = moves.root?.shift;
  const stay = (t: number): [number, number] => [0, -(jump?.(t)[1] ?? 0)];
  return { ...rest, moves: { ...moves, ...(jump && { ground: { shift: stay } }) } };
}

/** A figure as it stands in the street. */
const inStreet = (who: Skeleton): Skeleton => ({
  ...who,
  bones: [...who.bones, { name: 'ground', parent: 'root', x: 4, y: 4 }],
  slots: [{ bone: 'ground', part: 'shadow' }, ...who.slots],
  parts: { ...who.parts, shadow },
  animations: Object.fromEntries(Object.entries(who.animations).map(([name, moves]) => [name, below(moves)])),
});

const all = { ...people, ...Object.fromEntries(others.map(([name, who]) => [name, figure(who)])) };

export default Object.fromEntries(Object.entries(all).map(([name, who]) => [name, inStreet(who)])) as Skeletons;
