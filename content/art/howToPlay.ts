import { figure } from '../skeletons/figure.ts';
import { still } from '../skeletons/skeleton.ts';
import buildings from './buildings.ts';
import {
  at,
  box,
  circle,
  color,
  emoji,
  line,
  outline,
  oval,
  type Picture,
  type Pictures,
  path,
  picture,
  shape,
} from './draw.ts';
import items from './items.ts';
import { neighbours } from './people/neighbours.ts';
import { cook, players } from './people/players.ts';
import { staff } from './people/staff.ts';

/** The scenes of the how-to-play pages: an evening in town. */

const width = 600;
const height = 360;

/** There are many, and a phone loads them all to show one. */
const SIZE = 0.8;

const round = shape('clipPath', { id: 'frame' }, box(0, 0, width, height, 24, '#000'));

/** The last light over the hills. */
const dusk = [
  box(0, 0, width, height, 0, '#7d9ebd'),
  ...['#9099b8', '#a898b4', '#c49cad', '#dfa8a0', '#f0b894', '#f9cd95'].map((fill, i) => {
    const y = 34 + 26 * i;
    return path(`M0 ${y}Q150 ${y - 14} 300 ${y}T600 ${y}V${height}H0Z`, fill);
  }),
  path('M0 212Q90 118 190 186Q300 92 410 180Q510 116 600 206V360H0Z', '#86a894'),
  path('M0 226Q150 168 300 210T600 190V360H0Z', '#7aa06f'),
  path('M0 254Q170 214 330 250T600 240V360H0Z', '#9bb96f'),
].join('');

export function scene(...shapes: string[]): Picture {
  const all = shape('g', { 'clip-path': 'url(#frame)' }, dusk, ...shapes);
  return picture(width * SIZE, height * SIZE, shape('defs', {}, round), at(0, 0, all, SIZE));
}

/** A building by the middle of its lower edge. */
export function building(name: string, x: number, y: number, size: number): string {
  const drawn = buildings[`building/${name}.png`];
  if (!drawn) throw new Error(`There is no picture of the building ${name}`);
  return at(x - (drawn.width * size) / 2, y - drawn.width * size, drawn.shapes, size);
}

const town = { ...players, cook, ...neighbours, ...staff };

/** A person by the place of the feet. */
export function person(name: keyof typeof town, x: number, y: number, size = 0.4): string {
  const { width: wide, height: high, shapes } = still(figure(town[name]));
  return (
    oval(x, y, 34, 8, '#4d6b32', { 'fill-opacity': 0.35 }) + at(x - (wide * size) / 2, y - high * size, shapes, size)
  );
}

/** A thing that the player owns looks as it does elsewhere. */
export function thing(name: string, x: number, y: number, size: number, turn = 0): string {
  const own = items[`item/${name}.png`];
  return own ? at(x, y, own.shapes, size / own.width, turn) : at(x, y, emoji(name, size), 1, turn);
}

/** A thought or a word over somebody's head, with a thing in it. */
export const bubble = (name: string, x: number, y: number) =>
  path(`M${x - 14} ${y + 40}l-10 34l40 -36Z`, color.white, outline(4)) +
  oval(x, y, 62, 48, color.white, outline(4)) +
  path(`M${x - 11} ${y + 41}l-8 22l28 -24Z`, color.white) +
  thing(name, x - 32, y - 32, 64);

export const finger = (x: number, y: number) => at(x, y, emoji('backhand-index-pointing-up', 84), 1, -12);

const card = (name: string, x: number, chosen: boolean) =>
  box(x, chosen ? 74 : 92, 160, 190, 24, chosen ? '#e6f5ea' : '#fffef2', outline(6, chosen ? color.jade : '#d9c48a')) +
  building(name, x + 80, chosen ? 236 : 254, 0.4);

/** The plot under a new building, tile by tile. */
const plot = (x: number, y: number, fill: string) =>
  [0, 1, 2]
    .flatMap((u) => [0, 1, 2].map((v) => [x + (u - v) * 50, y + (u + v) * 25] as const))
    .map(([left, top]) => path(`M${left} ${top}l50 25l-50 25l-50 -25Z`, fill, outline(3, color.white)))
    .join('');

export const arrow = (x: number, y: number) =>
  path(`M${x} ${y - 14}h44v-20l40 34l-40 34v-20h-44Z`, color.gold, outline(4));

const confetti = [color.red, color.gold, color.jade, '#7cc4e8', '#f59bb0'];
const party = Array.from({ length: 30 }, (_, i) =>
  at(
    (i * 127) % width,
    14 + ((i * 71) % 190),
    box(0, 0, 10, 16, 3, confetti[i % confetti.length] as string),
    1,
    i * 37,
  ),
).join('');

/** A coin with a plus beside it. */
const value = (name: string, fill: string, x: number) =>
  circle(x, 96, 52, fill, outline(6)) +
  at(x - 34, 62, emoji(name, 68)) +
  line(`M${x + 52} 132v32M${x + 36} 148h32`, 20, color.white) +
  line(`M${x + 52} 132v32M${x + 36} 148h32`, 10, color.jadeDark);

/** People before a house, and what they have come for. */
const meeting = (house: string, joy: string) =>
  scene(
    building(house, 300, 326, 0.9),
    at(60, 40, emoji(joy, 76)),
    at(470, 66, emoji('red-heart', 54)),
    person('girl', 76, 336),
    person('cook', 164, 350),
    person('boy', 506, 346),
  );

const scenes = {
  choose: scene(card('tea_1', 34, false), card('grill_1', 406, false), card('theatre_1', 220, true), finger(302, 234)),
  place: scene(plot(300, 184, color.jade), building('tea_1', 300, 304, 0.66), finger(408, 214)),
  ribbon: scene(
    party,
    building('tea_2', 300, 326, 0.86),
    line('M60 318Q180 348 292 306M308 306Q420 348 540 318', 20, color.brownDark),
    line('M60 318Q180 348 292 306M308 306Q420 348 540 318', 13, color.red),
    at(256, 262, emoji('scissors', 90)),
  ),
  meet: meeting('theatre_2', 'musical-notes'),
  chess: meeting('chess_2', 'chess-pawn'),
  teahouse: meeting('teahouse_2', 'open-book'),
  swing: meeting('swing_2', 'leaf-fluttering-in-wind'),
  grow: scene(
    building('theatre_1', 130, 300, 0.62),
    arrow(230, 220),
    building('theatre_3', 452, 326, 0.84),
    at(70, 32, emoji('open-book', 84)),
    at(180, 44, emoji('wrapped-gift', 76)),
  ),
  values: scene(
    building('noodles_2', 110, 350, 0.5),
    building('theatre_2', 300, 356, 0.56),
    building('tea_2', 490, 350, 0.5),
    value('pot-of-food', color.cream, 130),
    value('deciduous-tree', '#dff0e0', 300),
    value('red-paper-lantern', color.goldLight, 470),
  ),
};

export default Object.fromEntries(
  Object.entries(scenes).map(([name, one]) => [`UI/wanfa/jietu/${name}.png`, one]),
) satisfies Pictures;
