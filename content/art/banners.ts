import { at, box, circle, color, emoji, outline, type Picture, type Pictures, path, picture } from './draw.ts';
import signs from './signs.ts';
import { garland, hills, houses, moon, sky } from './street.ts';

interface Scene {
  readonly wall: string;
  readonly light: string;
  /** An emoji or a full purse, and a small one beside it. */
  readonly things: readonly [large: string, small: string];
}

/** What stands on a picture: its middle and its size. */
type Placed = readonly [name: string, x: number, y: number, size: number];

const put = ([thing, x, y, wide]: Placed) =>
  at(
    x - wide / 2,
    y - wide / 2,
    thing === 'purse' ? at(0, 0, signs['sign/purse_full.png']?.shapes ?? '', wide / 96) : emoji(thing, wide),
  );

/** The wide button of an activity: a plain field for its name, and on the right what it is about. */
const banner = ({ wall, light, things: [large, small] }: Scene, width = 640, height = 130): Picture =>
  picture(
    width,
    height,
    `<clipPath id="rim"><rect width="${width}" height="${height}" rx="22"/></clipPath>`,
    `<g clip-path="url(#rim)">`,
    box(0, 0, width, height, 0, light),
    circle(width - 72, height / 2, 118, wall),
    '</g>',
    put([small, width - 164, 38, 52]),
    put([large, width - 76, height / 2, 122]),
  );

const banners: Record<string, Scene> = {
  first_gift: { wall: '#f3a08c', light: '#ffe0d4', things: ['wrapped-gift', 'sparkles'] },
  sign_in: { wall: '#8fcaa8', light: '#d8f0e0', things: ['spiral-calendar', 'cookie'] },
  daily: { wall: '#f0c878', light: '#ffefcb', things: ['clipboard', 'pencil'] },
  helpers: { wall: '#9cc4e4', light: '#deeefa', things: ['package', 'hammer-and-wrench'] },
  raffle: { wall: '#c79bd8', light: '#f0e0f6', things: ['circus-tent', 'balloon'] },
  recharge: { wall: '#7fb7c9', light: '#d5ecf2', things: ['gem-stone', 'coin'] },
  privileges: { wall: '#e9a7b9', light: '#fce4eb', things: ['crown', 'lotus'] },
  lottery: { wall: '#e5876d', light: '#fcd9cc', things: ['basket', 'star'] },
  spending: { wall: '#f0be63', light: '#ffecc4', things: ['purse', 'wrapped-gift'] },
  bounty_board: { wall: '#8bb58e', light: '#dceddc', things: ['trophy', 'scroll'] },
};

/** What there is to do outside the houses. These have room for more words than a name. */
const outings: Record<string, Scene> = {
  errands: { wall: '#8bb58e', light: '#dceddc', things: ['scroll', 'compass'] },
  encounters: { wall: '#c79bd8', light: '#f0e0f6', things: ['handshake', 'hiking-boot'] },
  meal: { wall: '#e5876d', light: '#fcd9cc', things: ['steaming-bowl', 'high-voltage'] },
  ships: { wall: '#7fb7c9', light: '#d5ecf2', things: ['sailboat', 'anchor'] },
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
const fair = (...things: readonly Placed[]) =>
  picture(
    680,
    832,
    sky(680, 660),
    moon(580, 110, 40),
    at(0, 0, houses(680 / 0.8, 850), 0.8),
    box(0, 672, 680, 160, 0, '#7a685a'),
    garland([-60, 220], [340, 220], 60, 5),
    garland([340, 220], [740, 220], 60, 5),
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
  ...Object.entries(outings).map(([name, scene]) => [`banner/${name}.png`, banner(scene, 598, 174)]),
  ['banner/road.png', road(false)],
  ['banner/road_special.png', road(true)],
  ['feature/festival.png', fair(['ferris-wheel', 590, 560, 200], ['circus-tent', 410, 560, 360])],
  [
    'feature/lantern_fair.png',
    fair(
      ['red-paper-lantern', 340, 532, 280],
      ['red-paper-lantern', 130, 572, 150],
      ['red-paper-lantern', 550, 572, 150],
    ),
  ],
  ['feature/festival_tab.png', tab('circus-tent', '#c79bd8')],
  ['feature/lantern_tab.png', tab('red-paper-lantern', '#f0c878')],
]) satisfies Pictures;
