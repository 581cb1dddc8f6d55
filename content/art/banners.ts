import { at, box, circle, color, emoji, line, outline, type Picture, type Pictures, path, picture } from './draw.ts';
import signs from './signs.ts';
import { garland, hills, houses, moon, sky } from './street.ts';

interface Scene {
  readonly size?: readonly [width: number, height: number];
  /** How far below the middle its name stands. */
  readonly name: number;
  readonly wall: string;
  readonly light: string;
  /** What stands on it: an emoji or a full purse, its middle and its size. */
  readonly things: readonly (readonly [name: string, x: number, y: number, size: number])[];
}

const put = ([thing, x, y, wide]: Scene['things'][number]) =>
  at(
    x - wide / 2,
    y - wide / 2,
    thing === 'purse' ? at(0, 0, signs['sign/purse_full.png']?.shapes ?? '', wide / 96) : emoji(thing, wide),
  );

/** The wide button of an activity. Its name is written upon the board. */
function banner({ size: [width, height] = [670, 198], name, wall, light, things }: Scene): Picture {
  const board = height / 2 + name;
  const rays = Array.from({ length: 9 }, (_, i) => {
    const x = (width * (i - 1)) / 7;
    return path(`M${width / 2} ${height + 120}L${x - 26} 0H${x + 26}Z`, light, { 'fill-opacity': 0.5 });
  });
  return picture(
    width,
    height,
    `<clipPath id="rim"><rect x="4" y="4" width="${width - 8}" height="${height - 8}" rx="28"/></clipPath>`,
    `<g clip-path="url(#rim)">`,
    box(0, 0, width, height, 0, wall),
    ...rays,
    box(0, board - 31, width, 62, 0, color.cream, { 'fill-opacity': 0.93 }),
    line(`M0 ${board - 31}H${width}M0 ${board + 31}H${width}`, 4, color.gold),
    '</g>',
    ...things.map(put),
    box(4, 4, width - 8, height - 8, 28, 'none', outline(6)),
  );
}

const tall = [670, 270] as const;

const banners: Record<string, Scene> = {
  first_gift: {
    name: 53,
    wall: '#f3a08c',
    light: '#ffd0bf',
    things: [
      ['wrapped-gift', 96, 96, 140],
      ['sparkles', 190, 66, 52],
      ['gem-stone', 600, 70, 60],
    ],
  },
  sign_in: {
    name: 53,
    wall: '#8fcaa8',
    light: '#c6ead2',
    things: [
      ['spiral-calendar', 574, 94, 136],
      ['cookie', 470, 62, 56],
      ['bubble-tea', 88, 70, 62],
    ],
  },
  daily: {
    name: 15,
    wall: '#f0c878',
    light: '#ffe8b5',
    things: [
      ['clipboard', 574, 98, 142],
      ['pencil', 500, 92, 64],
      ['sun', 84, 56, 56],
    ],
  },
  helpers: {
    name: 47,
    wall: '#9cc4e4',
    light: '#d5e9f7',
    things: [
      ['package', 86, 100, 120],
      ['package', 176, 60, 62],
      ['hammer-and-wrench', 588, 92, 112],
    ],
  },
  raffle: {
    size: tall,
    name: 63,
    wall: '#c79bd8',
    light: '#ead3f3',
    things: [
      ['circus-tent', 540, 138, 168],
      ['balloon', 424, 88, 70],
      ['admission-tickets', 106, 96, 92],
    ],
  },
  recharge: {
    name: 47,
    wall: '#7fb7c9',
    light: '#c9e6ee',
    things: [
      ['gem-stone', 88, 94, 124],
      ['gem-stone', 166, 56, 56],
      ['coin', 590, 92, 96],
    ],
  },
  privileges: {
    name: 53,
    wall: '#e9a7b9',
    light: '#f9d9e2',
    things: [
      ['crown', 570, 92, 142],
      ['lotus', 462, 62, 62],
      ['feather', 88, 68, 62],
    ],
  },
  lottery: {
    size: [697, 298],
    name: 47,
    wall: '#e5876d',
    light: '#fbc5b3',
    things: [
      ['red-paper-lantern', 590, 130, 190],
      ['flower-playing-cards', 460, 114, 92],
      ['star', 386, 92, 52],
    ],
  },
  spending: {
    size: [672, 334],
    name: 8,
    wall: '#f0be63',
    light: '#ffe2a8',
    things: [
      ['purse', 130, 167, 150],
      ['wrapped-gift', 604, 204, 90],
    ],
  },
  bounty_board: {
    size: tall,
    name: 15,
    wall: '#8bb58e',
    light: '#c8e2c9',
    things: [
      ['trophy', 118, 132, 178],
      ['scroll', 226, 180, 80],
      ['sports-medal', 606, 88, 76],
    ],
  },
};

/** The road before those who set out, by day and, for special tasks, at nightfall. */
function road(night: boolean): Picture {
  const [width, height] = [640, 260];
  const far = night
    ? sky(width, 230) + moon(520, 60, 26)
    : box(0, 0, width, height, 0, '#bfe3ec') + circle(520, 60, 34, '#fff3cf');
  return picture(
    width,
    height,
    '<clipPath id="rim"><rect width="640" height="260" rx="28"/></clipPath><g clip-path="url(#rim)">',
    far,
    at(0, 0, hills(width / 0.5, 330), 0.5),
    path('M0 190Q160 150 330 184Q500 210 640 170V260H0Z', night ? '#4f7a55' : '#8cc27e'),
    path('M210 260Q330 214 300 188L316 184Q380 214 400 260Z', '#e8cf9c'),
    at(
      430,
      100,
      box(44, 34, 10, 100, 4, '#8a6238', outline(3)) + path('M8 30H92L108 46L92 62H8Z', '#d9b27a', outline(4)),
    ),
    at(70, 120, emoji(night ? 'glowing-star' : 'scroll', 96)),
    '</g>',
    box(3, 3, width - 6, height - 6, 26, 'none', outline(5, night ? '#d4922a' : color.brown)),
  );
}

/** The ground of a raffle: the evening street with what the fair is about. */
const fair = (...things: Scene['things']) =>
  picture(
    680,
    600,
    sky(680, 430),
    moon(560, 90, 34),
    at(0, 0, houses(680 / 0.8, 560), 0.8),
    box(0, 440, 680, 160, 0, '#7a685a'),
    garland([-60, 60], [340, 60], 60, 5),
    garland([340, 60], [740, 60], 60, 5),
    ...things.map(put),
  );

/** The tab of a raffle. */
const tab = (thing: string, wall: string) =>
  picture(
    200,
    112,
    box(4, 4, 192, 104, 22, wall, outline(5)),
    path('M24 16H176', 'none', outline(5, '#ffffff88')),
    at(54, 8, emoji(thing, 94)),
  );

export default Object.fromEntries([
  ...Object.entries(banners).map(([name, scene]) => [`banner/${name}.png`, banner(scene)]),
  ['banner/road.png', road(false)],
  ['banner/road_special.png', road(true)],
  [
    'feature/festival.png',
    fair(['circus-tent', 340, 330, 300], ['balloon', 120, 300, 90], ['ferris-wheel', 570, 360, 150]),
  ],
  [
    'feature/lantern_fair.png',
    fair(
      ['red-paper-lantern', 340, 300, 280],
      ['red-paper-lantern', 130, 340, 150],
      ['red-paper-lantern', 550, 340, 150],
    ),
  ],
  ['feature/festival_tab.png', tab('circus-tent', '#c79bd8')],
  ['feature/lantern_tab.png', tab('red-paper-lantern', '#f0c878')],
]) satisfies Pictures;
