import { box, color, outline, type Pictures, path } from './draw.ts';
import { bubble, building, person, scene, thing } from './howToPlay.ts';

/** One picture for each place that has how-to-play pages; the words are in the table "GameIntro". */

export const road = path(
  'M240 360Q250 290 330 250T420 176L446 176Q430 240 396 268T392 360Z',
  '#ecd9a8',
  outline(4, '#c9ad74'),
);

export const step = (x: number, high: number, fill: string) => box(x, 330 - high, 130, high + 40, 8, fill, outline(5));

/** A cook before her house, thinking of what it is known for. */
const cooking = (house: string, dish: string, other: string) =>
  scene(building(house, 300, 326, 0.9), person('cook', 96, 342), bubble(dish, 126, 92), thing(other, 478, 254, 92));

const scenes = {
  store: scene(
    building('warehouse_1', 250, 330, 0.9),
    person('cook', 440, 342),
    thing('package', 484, 268, 78),
    bubble('coin', 474, 92),
  ),
  orders: scene(
    building('orders_1', 300, 326, 0.86),
    person('girl', 96, 340),
    bubble('steaming-bowl', 124, 92),
    person('boy', 508, 340),
    bubble('dumpling', 492, 92),
  ),
  ship: scene(
    building('dock_1', 210, 336, 0.94),
    thing('package', 420, 170, 76),
    thing('package', 504, 170, 76),
    thing('package', 420, 252, 76),
    thing('package', 504, 252, 76),
  ),
  school: scene(
    building('school_1', 320, 326, 0.9),
    person('girl', 100, 342),
    bubble('lollipop', 130, 92),
    thing('open-book', 486, 260, 84),
  ),
  stall: scene(
    building('stall_1', 270, 326, 0.88),
    person('cook', 92, 342),
    person('boy', 460, 344),
    bubble('coin', 488, 96),
  ),
  you: scene(
    person('girl', 300, 346, 0.74),
    thing('glowing-star', 96, 60, 92, -8),
    thing('identification-card', 420, 64, 100, 8),
    thing('wrapped-gift', 456, 240, 84),
  ),
  looks: scene(
    person('girl', 210, 346, 0.66),
    person('boy', 392, 346, 0.66),
    thing('top-hat', 40, 60, 92, -12),
    thing('mirror', 476, 60, 96, 8),
    thing('speech-balloon', 474, 226, 84),
  ),
  ranks: scene(
    step(105, 50, '#d7dde2'),
    step(365, 34, '#e2b48a'),
    step(235, 88, color.gold),
    person('girl', 170, 284),
    person('boy', 300, 246),
    person('cook', 430, 300),
    thing('trophy', 34, 40, 90, -8),
    thing('1st-place-medal', 474, 44, 84, 8),
  ),
  bounties: scene(
    road,
    person('boy', 250, 342, 0.56),
    thing('backpack', 110, 250, 84),
    thing('compass', 70, 64, 92, -8),
    thing('world-map', 446, 230, 100, 6),
  ),
  team: scene(
    person('girl', 150, 344, 0.6),
    person('cook', 300, 350, 0.64),
    person('boy', 450, 344, 0.6),
    thing('glowing-star', 34, 44, 72, -10),
    thing('sports-medal', 496, 48, 74, 8),
  ),
  draw: scene(
    thing('red-paper-lantern', 36, 10, 100),
    thing('red-paper-lantern', 464, 10, 100),
    thing('wrapped-gift', 214, 140, 172),
    thing('admission-tickets', 70, 226, 96, -8),
    person('girl', 480, 346, 0.46),
  ),
  make: scene(
    thing('fire', 214, 196, 150),
    thing('alembic', 206, 46, 176),
    thing('gem-stone', 60, 110, 80, -8),
    thing('spiral-shell', 70, 226, 84),
    person('cook', 478, 344, 0.5),
  ),
  pancake: scene(
    thing('fire', 220, 216, 140),
    thing('cooking', 186, 60, 220),
    thing('egg', 66, 210, 92, -12),
    thing('red-heart', 468, 58, 74),
    person('cook', 500, 346, 0.46),
  ),
  ovens: cooking('bakery_1', 'roasted-sweet-potato', 'pot-of-food'),
  kitchen: cooking('dumplings_2', 'pancakes', 'cooked-rice'),
  noodles: cooking('noodles_2', 'steaming-bowl', 'dumpling'),
  tea: cooking('tea_2', 'teacup-without-handle', 'shortcake'),
  grill: cooking('grill_2', 'oden', 'meat-on-bone'),
  garden: scene(
    thing('seedling', 60, 214, 110),
    thing('tomato', 176, 262, 78),
    thing('ear-of-corn', 280, 226, 104),
    thing('hatching-chick', 396, 256, 84),
    person('girl', 520, 340, 0.5),
    thing('sun', 40, 24, 100),
  ),
  work: scene(
    person('cook', 180, 348, 0.7),
    thing('fire', 328, 236, 100),
    thing('cooking', 292, 120, 170),
    thing('hourglass-done', 482, 60, 84),
  ),
};

export default Object.fromEntries(
  Object.entries(scenes).map(([name, one]) => [`UI/wanfa/jietu/${name}.png`, one]),
) satisfies Pictures;
