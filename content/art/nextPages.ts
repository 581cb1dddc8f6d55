import { at, box, color, line, outline, type Pictures, path } from './draw.ts';
import { road, step } from './helpPages.ts';
import { arrow, bubble, building, finger, person, scene, thing } from './howToPlay.ts';
import { ship } from './people/ships.ts';

/** What the later how-to-play pages speak of. Pages of several places share what they have in common. */

const night = box(0, 0, 600, 360, 0, '#1d2b57', { 'fill-opacity': 0.55 });

const river =
  path('M-10 262Q150 240 300 262T610 262V370H-10Z', '#7fbcd0', outline(4)) +
  path('M40 300q30 -12 60 0t60 0M330 330q30 -12 60 0t60 0M440 290q24 -10 48 0t48 0', 'none', outline(5, '#d8f0f6'));

const dish = (name: string, x: number, chosen: boolean) =>
  box(x, chosen ? 70 : 92, 160, 180, 24, chosen ? '#e6f5ea' : '#fffef2', outline(6, chosen ? color.jade : '#d9c48a')) +
  thing(name, x + 25, chosen ? 105 : 127, 110);

const scenes = {
  sell: scene(
    person('girl', 84, 342),
    thing('package', 140, 170, 130),
    arrow(296, 234),
    thing('coin', 372, 176, 96),
    thing('coin', 476, 160, 96),
    thing('coin', 424, 246, 96),
  ),
  bigger: scene(
    building('warehouse_1', 120, 300, 0.5),
    arrow(218, 236),
    building('warehouse_1', 428, 336, 0.96),
    thing('brick', 60, 36, 84, -8),
    thing('brick', 150, 52, 84, 8),
  ),
  deliver: scene(
    person('cook', 170, 346, 0.62),
    thing('steaming-bowl', 246, 190, 110),
    person('lin', 430, 346, 0.62),
    thing('coin', 500, 60, 76),
    thing('glowing-star', 36, 56, 80, -8),
  ),
  missing: scene(
    person('girl', 130, 346, 0.56),
    bubble('dumpling', 200, 76),
    person('chestnut', 470, 346, 0.56),
    thing('dumpling', 350, 236, 92),
    thing('handshake', 262, 150, 96),
  ),
  fond: scene(
    person('su', 200, 346, 0.66),
    thing('red-heart', 60, 60, 72, -12),
    thing('red-heart', 296, 40, 92, 8),
    thing('red-heart', 404, 104, 64, -6),
    thing('wrapped-gift', 420, 216, 116),
  ),
  voyage: scene(
    river,
    at(190, 60, ship(color.cream, 'heron').shapes),
    thing('hourglass-done', 470, 70, 92),
    thing('sun', 36, 24, 92),
  ),
  back: scene(building('dock_1', 190, 336, 0.9), person('he', 420, 344, 0.5), thing('wrapped-gift', 484, 244, 88)),
  recipe: scene(
    person('girl', 130, 346, 0.6),
    bubble('light-bulb', 196, 66),
    thing('alembic', 300, 170, 150),
    thing('lollipop', 470, 90, 92, 8),
    thing('high-voltage', 476, 230, 72),
  ),
  stage: scene(
    step(60, 30, color.cream),
    step(190, 74, color.goldLight),
    step(320, 118, color.gold),
    person('girl', 385, 218, 0.36),
    thing('glowing-star', 480, 50, 100, 8),
  ),
  night: scene(
    night,
    building('stall_1', 290, 330, 0.9),
    thing('crescent-moon', 470, 36, 92),
    thing('star', 96, 48, 44),
    thing('star', 190, 92, 28),
    person('tang', 90, 344),
    thing('coin', 456, 250, 72),
    thing('coin', 520, 226, 56),
  ),
  demand: scene(
    building('stall_1', 170, 326, 0.84),
    thing('fire', 356, 112, 150),
    thing('lollipop', 390, 172, 84, 8),
    thing('mantelpiece-clock', 480, 30, 88),
    person('bai', 500, 344),
  ),
  dishes: scene(
    dish('steaming-bowl', 34, false),
    dish('cooked-rice', 406, false),
    dish('pancakes', 220, true),
    finger(302, 224),
  ),
  ready: scene(building('dumplings_2', 250, 340, 0.86), bubble('pancakes', 420, 104), finger(452, 130)),
  wardrobe: scene(
    person('lantern_girl', 300, 346, 0.68),
    thing('coin', 90, 60, 88),
    thing('trophy', 60, 210, 96, -8),
    thing('hourglass-done', 440, 60, 88),
    thing('top-hat', 440, 220, 100, 8),
  ),
  crafts: scene(
    building('sugar_bench_2', 130, 330, 0.76),
    person('girl', 300, 344, 0.5),
    building('figure_bench_2', 470, 330, 0.76),
  ),
  praise: scene(
    person('boy', 170, 346, 0.6),
    bubble('clapping-hands', 262, 80),
    person('lan', 430, 346, 0.6),
    thing('trophy', 500, 60, 76, 8),
    thing('red-heart', 40, 70, 64, -10),
  ),
  present: scene(
    person('yu', 190, 346, 0.66),
    thing('wrapped-gift', 316, 196, 140),
    thing('envelope', 470, 100, 84, 8),
    thing('wrapped-gift', 472, 258, 80),
  ),
  crew: scene(
    person('kite', 110, 346, 0.5),
    bubble('running-shoe', 150, 82),
    person('reed', 300, 346, 0.5),
    bubble('seedling', 340, 82),
    person('ember', 490, 346, 0.5),
    bubble('cooking', 520, 82),
  ),
  tale: scene(
    road,
    person('willow', 200, 346, 0.6),
    bubble('open-book', 300, 76),
    person('girl', 490, 346, 0.5),
    thing('backpack', 40, 250, 84),
  ),
  teapot: scene(
    thing('teapot', 170, 130, 190),
    thing('teacup-without-handle', 370, 220, 100),
    thing('hourglass-done', 470, 60, 90),
    person('plum', 90, 344, 0.44),
  ),
  pedlar: scene(
    road,
    building('stall_1', 200, 330, 0.8),
    person('mo', 380, 344, 0.5),
    thing('package', 452, 262, 76),
    thing('wrapped-gift', 520, 200, 60),
  ),
  invite: scene(
    person('girl', 130, 346, 0.6),
    thing('love-letter', 236, 150, 110, -8),
    person('osmanthus', 450, 346, 0.6),
    bubble('red-heart', 520, 60),
  ),
  medals: scene(
    person('ginger', 300, 346, 0.66),
    thing('sports-medal', 70, 70, 116, -8),
    thing('sports-medal', 110, 210, 84),
    thing('glowing-star', 420, 60, 116, 8),
    thing('glowing-star', 440, 216, 84),
  ),
  flip: scene(
    thing('pancakes', 230, 40, 150, 14),
    line('M210 210Q150 120 216 66M390 210Q450 120 384 66', 8, color.white),
    thing('cooking', 200, 190, 170),
    finger(420, 220),
  ),
  golden: scene(
    box(80, 120, 440, 64, 32, color.cream, outline(6)),
    box(236, 126, 128, 52, 8, color.gold),
    thing('fire', 250, 64, 100),
    finger(310, 200),
    thing('pancakes', 90, 230, 100),
  ),
  hearts: scene(
    ...[0, 1, 2, 3].map((i) => thing('red-heart', 50 + i * 102, 70, 92)),
    thing('broken-heart', 458, 70, 92),
    person('cook', 300, 350, 0.46),
  ),
};

export default Object.fromEntries(
  Object.entries(scenes).map(([name, one]) => [`UI/wanfa/jietu/${name}.png`, one]),
) satisfies Pictures;
