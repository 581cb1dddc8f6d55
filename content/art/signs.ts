import {
  at,
  box,
  circle,
  color,
  emoji,
  icon,
  line,
  outline,
  type Picture,
  type Pictures,
  path,
  picture,
} from './draw.ts';
import { type Glyph, glyph, roundButton } from './glyphs.ts';
import items from './items.ts';

const disc = (fill: string, edge: string, sign: string, size = 64): Picture =>
  picture(size, size, at(0, 0, circle(32, 32, 28, fill, outline(4, edge)) + sign, size / 64));

const signed = (fill: string, edge: string, name: Glyph) => disc(fill, edge, at(14, 14, glyph(name, 36)));

/** A sign upon cream, so that signs of one row weigh the same. */
const plain = (name: string) => disc(color.cream, color.brown, at(13, 13, emoji(name, 38)));

const star = 'M24 5l5.9 12 13.2 1.9-9.6 9.3 2.3 13.1L24 35.1l-11.8 6.2 2.3-13.1-9.6-9.3L18.1 17z';
const stars = (fill: string, light: string, more = '') =>
  picture(48, 48, path(star, fill, outline()), line('M17 21L22 20', 3, light), more);

/** A drop-shaped mark on a map; its tip is the place. */
const pin = (fill: string, name: Glyph) =>
  picture(
    88,
    108,
    path('M44 104Q20 76 10 56Q2 36 14 19Q26 4 44 4Q62 4 74 19Q86 36 78 56Q68 76 44 104Z', fill, outline(5)),
    circle(44, 41, 25, color.cream),
    at(27, 24, glyph(name, 34, color.brown)),
  );

const coin = (size: number) => at(0, 0, items['item/coin.png']?.shapes ?? '', size / 96);

/** A money bag that stands on the ground, with the town's coin on it. */
const purse = (size: number) =>
  picture(
    96,
    96,
    at(48 - size / 2, 96 - size, emoji('money-bag', size) + at(size * 0.26, size * 0.4, coin(size * 0.48))),
  );

/** What something waits for, in a bubble over a house or a head. */
const said = (fill: string, name: Glyph) => picture(64, 64, at(6, 6, glyph(name, 52, fill)));

const pictures = {
  // Ornaments of titles and buttons.
  blossom: picture(
    48,
    48,
    ...[0, 90, 180, 270].map((turn) =>
      at(24, 24, path('M0 -4Q-11 -12 0 -22Q11 -12 0 -4Z', color.gold, outline(2.5)), 1, turn),
    ),
    circle(24, 24, 5, color.red, outline(2.5)),
  ),
  leaf: picture(
    48,
    32,
    path('M4 26Q6 6 42 6Q38 28 12 26Z', color.jadeLight, outline(3)),
    line('M12 22Q24 18 34 11', 3, color.cream),
  ),
  rule: picture(
    160,
    12,
    line('M6 6H138', 4, color.brownLight),
    path('M150 1L155 6L150 11L145 6Z', color.gold, outline(2)),
  ),
  /** A work stands on it. It goes on beside the work. */
  shelf: picture(172, 16, box(-4, 2, 180, 12, 0, '#f0cf98', outline(3))),

  // Round buttons.
  turn_over: roundButton('cream', 'flip', color.brown),
  confirm: roundButton('jade', 'tick', color.cream),
  cancel: roundButton('cream', 'cross', color.red),
  share: roundButton('cream', 'share', color.brown),
  shielded: roundButton('cream', 'shield', color.red),
  not_shielded: roundButton('cream', 'shieldOpen', color.brown),
  blocked: roundButton('cream', 'blocked', color.brown),
  about: roundButton('cream', 'info', color.brown),
  record: roundButton('cream', 'list', color.brown),
  exchange: roundButton('cream', 'swap', color.brown),

  // States of orders, studies and people.
  asked: signed(color.gold, '#a8701a', 'call'),
  helped: signed(color.red, '#a83f2c', 'help'),
  study: signed(color.jade, color.jadeDark, 'book'),
  running: signed(color.brownLight, color.brownDark, 'hourglass'),
  finished: signed(color.gold, '#a8701a', 'tick'),
  in_building: signed(color.brownLight, color.brownDark, 'house'),
  on_bounty: signed(color.jade, color.jadeDark, 'list'),
  add_worker: signed(color.jade, color.jadeDark, 'newFriend'),
  add: disc('#e7d9ab', color.brownLight, line('M32 18V46M18 32H46', 7, color.brown)),

  // What waits over a head or a house.
  ready: said(color.jade, 'tick'),
  tells: said(color.red, 'call'),
  waits: said(color.brownLight, 'words'),
  prize: icon('wrapped-gift', 64),
  repair: icon('hammer-and-wrench', 64),
  new_land: icon('pick', 64),

  // Events on the map.
  event_later: pin('#b9b2a0', 'hourglass'),
  event_open: pin(color.red, 'call'),
  event_done: pin(color.jade, 'tick'),

  // What wants an item.
  for_order: icon('takeout-box', 64),
  for_ship: icon('sailboat', 64),
  for_bounty: icon('scroll', 64),

  // What staff bring to a bounty.
  gain: plain('basket'),
  luck: plain('four-leaf-clover'),
  risk: plain('cloud-with-lightning-and-rain'),
  quiet: icon('leaf-fluttering-in-wind'),

  // Scores and skills.
  score: picture(
    48,
    48,
    path('M13 27L8 44L17 40L23 46L25 36L31 46L36 40L42 44L35 27Z', color.jade, outline(3)),
    circle(24, 20, 16, color.gold, outline(3)),
    at(12.5, 8, path(star, color.cream), 0.48),
  ),
  star_skill: stars('#8e6bb8', '#cdb4ea'),
  skill_level: picture(48, 48, box(4, 4, 40, 40, 12, color.jade, outline(3)), at(10, 10, glyph('levels', 28))),
  skill_star: picture(48, 48, box(4, 4, 40, 40, 12, '#8e6bb8', outline(3)), at(9, 9, glyph('star', 30))),
  star_bronze: stars('#d59a5b', '#ecc08a'),
  star_silver: stars('#c3ccd4', '#eef2f5'),
  star_rainbow: stars(color.red, color.redLight),
  star_special: stars('#8e6bb8', '#cdb4ea', circle(24, 25, 5, color.cream)),
  not_promised: picture(
    48,
    48,
    path('M24 3L30 18L45 24L30 30L24 45L18 30L3 24L18 18Z', color.gold, outline(3)),
    line('M24 17V31M17 24H31', 4, color.white),
  ),

  // What a neighbour's page explains.
  favour: icon('red-heart', 64),
  deliveries: icon('abacus', 64),

  // Before the lines of the two privilege cards.
  lotus: icon('lotus', 48),
  feather: icon('feather', 48),

  // Mail.
  letter_new: picture(
    96,
    96,
    box(8, 20, 80, 58, 8, '#fffef2', outline(5)),
    line('M12 26L48 54L84 26', 5, color.brown),
    circle(48, 54, 12, color.red, outline(4)),
  ),
  letter_read: picture(
    96,
    96,
    path('M8 42L48 10L88 42V84H8Z', '#e9dcb4', outline(5)),
    box(20, 24, 56, 44, 4, '#fffef2', outline(4)),
    line('M30 36H66M30 46H56', 4, '#cdb67c'),
    path('M8 44L48 68L88 44V84H8Z', '#f3e6b5', outline(5)),
  ),

  // How much the stall has earned.
  purse_small: purse(50),
  purse: purse(72),
  purse_full: picture(96, 96, purse(90).shapes, at(0, 62, coin(32)), at(62, 60, coin(34))),

  // Opens a house that has been finished.
  cut_ribbon: picture(
    109,
    110,
    path('M4 46H105V68H4Z', color.red, outline(4)),
    line('M10 52H98', 3, color.redLight),
    at(20, 18, emoji('scissors', 72)),
  ),
};

export default Object.fromEntries(
  Object.entries(pictures).map(([name, drawn]) => [`sign/${name}.png`, drawn]),
) satisfies Pictures;
