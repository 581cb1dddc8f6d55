import { body } from '../skeletons/otterParts.ts';
import { things } from '../skeletons/otterThings.ts';
import type { Part } from '../skeletons/skeleton.ts';
import { at, box, circle, color, line, outline, oval, path } from './draw.ts';
import { garland, hills, pole, sky } from './street.ts';

/** The title picture, which the first page shows, also behind the makers' signs. It is laid out like the stage. */

/** Where the middle of the street lies on the stage. On wide screens rows of houses as long as this go on beside it. */
export const streetPlace = { x: -225, y: -60, width: 1170, height: 1760 };

const ink = '#4a3a2c';
const lamp = '#ffd98a';
const rim = outline(5, ink);

const repeat = (count: number, one: (index: number) => string) =>
  Array.from({ length: count }, (_, i) => one(i)).join('');

/** A house with an open shop, by the middle of its foot. */
function house(x: number, y: number, size: number, roof: string, wall: string, cloth: string): string {
  const pane = (left: number) =>
    box(left, -236, 48, 46, 6, lamp, rim) + line(`M${left + 24} -236v46M${left} -213h48`, 4, ink);
  // The awning is wider below than above.
  const stripe = (i: number) =>
    path(`M${-92 + i * 23} -164h23L${-78 + i * 26} -130q-13 18 -26 0Z`, i % 2 ? color.cream : cloth, outline(4, ink));
  return at(
    x,
    y,
    oval(0, 6, 150, 20, lamp, { 'fill-opacity': 0.25 }) +
      box(-92, -262, 184, 262, 4, wall, rim) +
      pane(-66) +
      pane(18) +
      box(-80, -124, 90, 82, 4, lamp, rim) +
      repeat(3, (i) => path(`M${-74 + i * 25} -46q0 -20 11 -20t11 20Z`, '#fff7e2', outline(3, '#b98650'))) +
      path('M20 0V-124H76V0Z', lamp, rim) +
      path('M20 -124H76V-72L62 -66L48 -72L34 -66L20 -72ZM48 -124V-72', cloth, outline(4, ink)) +
      box(-88, -46, 100, 14, 5, '#b98650', rim) +
      repeat(8, stripe) +
      path('M-122 -254Q-92 -262 -72 -326H72Q92 -262 122 -254Z', roof, rim) +
      line('M-40 -318L-54 -264M0 -318V-264M40 -318L54 -264', 4, '#00000030') +
      box(-82, -338, 164, 18, 8, ink),
    size,
  );
}

const bush = (x: number, y: number, size: number) =>
  at(
    x,
    y,
    path('M-44 0Q-58 -30 -30 -38Q-18 -66 8 -54Q36 -58 38 -32Q58 -22 44 0Z', '#4f8a5c', outline(4, ink)) +
      repeat(4, (i) => circle(-26 + i * 18, -14 - (i % 2) * 18, 4, '#f6b7a2')),
    size,
  );

/** Hills and lanterns stay in their place when the evening street of the next screen comes. */
const asNext = (...shapes: string[]) => at(streetPlace.x, streetPlace.y, shapes.join(''));

const [left, right] = [streetPlace.x, streetPlace.x + streetPlace.width];

/** Rows of paving stones from far to near, each with its upper edge and the width of a stone. */
const stones = (rows: readonly (readonly [y: number, wide: number, high: number])[], reach: number) =>
  rows
    .map(([y, wide, high]) => {
      const count = 2 * Math.ceil(reach / wide - 0.5) + 1;
      const first = 366 - (count * wide) / 2;
      return repeat(count, (i) => box(first + i * wide, y, wide - 12, high, high * 0.35, '#c0a27a'));
    })
    .join('');

/** A house where two parts of the street meet, which both show half of. */
const between = (x: number) => house(x, 1076, 0.82, '#7d5a74', '#e6c796', color.gold);

/** What lies behind and before the houses. It goes on from its right edge to its left one: so do the stones. */
const land = (behind: string) =>
  [
    behind,
    // Wider than what is shown of it, so that no edge of it is seen.
    box(left - 5, 1010, 1180, 240, 0, '#64805a'),
    between(left),
    between(right),
    box(left - 5, 1240, 1180, 460, 0, '#ab8c66'),
    line(`M${left - 5} 1240H${right + 5}`, 5, ink),
    stones(
      [
        [1284, 117, 74],
        [1405, 146.25, 89],
        [1548, 195, 104],
      ],
      585,
    ),
  ].join('');

/** The way between the houses. */
const way =
  path('M280 1010H440L609 1244H111Z', '#ab8c66') +
  line('M111 1240L280 1010H440L609 1240', 5, ink) +
  stones(
    [
      [1020, 35, 14],
      [1053, 45, 29],
      [1108, 62, 44],
      [1185, 85, 59],
    ],
    80,
  );

export const street: string = [
  land(asNext(sky(1170, 1000), hills(1170, 880))),
  way,
  house(228, 1036, 0.56, '#3f8a72', '#d9b98a', color.red),
  house(492, 1036, 0.56, '#c9583f', '#d9b98a', color.jade),
  house(118, 1076, 0.82, '#47708a', '#e6c796', color.gold),
  house(602, 1076, 0.82, '#c98a3c', '#e6c796', color.red),
  house(0, 1160, 1.2, '#c9583f', '#f0d4a2', color.jade),
  house(720, 1160, 1.2, '#3f8a72', '#f0d4a2', color.red),
  bush(40, 1216, 1),
  bush(704, 1220, 1.1),
  asNext(
    pole(318, 590, 1240),
    pole(852, 590, 1240),
    garland([-120, 590], [318, 590], 60, 4),
    garland([318, 590], [852, 590], 90, 5),
    garland([852, 590], [1290, 590], 60, 4),
  ),
].join('');

/** The houses that go on beside it. Half of the outer cords hangs here. */
export const row: string = [
  // A little wider than what is shown of it, too.
  land(at(left - 5, streetPlace.y, sky(1170, 1000) + hills(1170, 880, false), '1.0085 1')),
  house(52, 1160, 1.15, '#c98a3c', '#f0d4a2', color.red),
  house(668, 1160, 1.2, '#47708a', '#e6c796', color.gold),
  house(360, 1160, 1.32, '#8a5a4a', '#f3dcb0', color.jade),
  bush(205, 1214, 1.1),
  bush(530, 1218, 0.9),
  asNext(
    pole(120, 590, 1240),
    pole(1050, 590, 1240),
    garland([-318, 590], [120, 590], 60, 4),
    garland([120, 590], [1050, 590], 120, 8),
    garland([1050, 590], [1488, 590], 60, 4),
  ),
].join('');

const part = ({ joint, picture }: Part, x: number, y: number, turn = 0, size = 1) =>
  at(x, y, at(-joint[0], -joint[1], picture.shapes), size, turn);

const steam = (x: number, y: number) =>
  path(`M${x} ${y}q-14 -15 0 -30t0 -30t0 -30`, 'none', { ...outline(11, color.white), 'stroke-opacity': 0.7 });

/** Half an egg and leeks, on the noodles. */
const topping =
  oval(106, 24, 15, 11, '#fffaf0', outline(4)) +
  oval(106, 25, 7, 5, '#f5a63d') +
  line('M50 24l7 -4M66 17l7 3M80 27l6 -5', 7, '#4f9a5c');

/** The pen keeps its width where the otter is drawn larger. */
const finely = (shapes: string) =>
  shapes.replace(/(?<=stroke-width=")[^"]+/g, (width) => String(Math.round(Number(width) * 7) / 10));

/** The otter brings a bowl out of its kitchen. */
export const otter: string = at(
  190,
  823,
  finely(
    [
      oval(115, 306, 108, 16, '#2b2018', { 'fill-opacity': 0.35 }),
      part(body.tail, 159, 274),
      part(body.leg, 145, 274),
      part(body.leg, 81, 274),
      part(things.chopsticks, 228, 194, 196, 1.3),
      part(body.arm, 176, 216, -118),
      part(body.body, 115, 288),
      part(body.head, 115, 188),
      part(body.eyes, 123, 98),
      part(body.mouth_glad, 123, 136),
      part(body.leaf, 111, 60),
      steam(-46, 100),
      steam(-18, 88),
      steam(10, 100),
      at(-10, 196, at(-80, -108, things.bowl.picture.shapes + topping), 0.8),
      part(body.arm, 48, 220, 108, 1.12),
    ].join(''),
  ),
  1.7,
);
