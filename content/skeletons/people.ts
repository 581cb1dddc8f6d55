import { neighbours } from '../art/people/neighbours.ts';
import { cook, players } from '../art/people/players.ts';
import { staff } from '../art/people/staff.ts';
import { figure } from './figure.ts';
import type { Skeletons } from './skeleton.ts';

/** The two figures that a new player may be, and a cook. */
export const people = {
  girl: figure(players.girl),
  boy: figure(players.boy),
  cook: figure(cook),
} satisfies Skeletons;

const { girl: _girl, boy: _boy, ...looks } = players;

const others = Object.entries({ ...looks, ...staff, ...neighbours });

export default { ...people, ...Object.fromEntries(others.map(([name, who]) => [name, figure(who)])) } as Skeletons;
