import type { Picture, Pictures } from './draw.ts';
import { pavilion, teahouse } from './town/company.ts';
import { doughWorkshop, figureBench, sugarBench, sugarStudio } from './town/crafts.ts';
import { bell, carousel, chimes, flowers, fountain, lamp, well, willow } from './town/decorations.ts';
import { grill, kitchen, noodles, secondKitchen, tea } from './town/food.ts';
import type { Level } from './town/plot.ts';
import { scaffold, wrapped } from './town/site.ts';
import { brokenTheatre, theatre } from './town/theatre.ts';
import { dock, orderBoard, school, stall, warehouse } from './town/trade.ts';
import { farmyard, garden, swings } from './town/yards.ts';

/** Buildings that look richer from their fourth and their eighth level on. */
const growing: Record<string, (level: Level) => Picture> = {
  noodles,
  dumplings: kitchen,
  tea,
  grill,
  sugar_bench: sugarBench,
  figure_bench: figureBench,
  theatre,
  garden,
  farmyard,
  chess: pavilion,
  teahouse,
  swing: swings,
};

const others: Record<string, Picture> = {
  bakery_1: secondKitchen(),
  sweets_1: sugarStudio(),
  workshop_1: doughWorkshop(),
  warehouse_1: warehouse(),
  orders_1: orderBoard(),
  dock_1: dock(),
  school_1: school(),
  stall_1: stall(),
  theatre_broken: brokenTheatre(),
  lamp: lamp(),
  flowers: flowers(),
  well: well(),
  willow: willow(),
  chimes: chimes(),
  fountain: fountain(),
  bell: bell(),
  carousel: carousel(),
  site: scaffold(),
  site_done: wrapped(),
};

const levels = Object.entries(growing).flatMap(([name, draw]) =>
  ([1, 2, 3] as const).map((level) => [`${name}_${level}`, draw(level)] as const),
);

export default Object.fromEntries(
  [...levels, ...Object.entries(others)].map(([name, one]) => [`building/${name}.png`, one]),
) satisfies Pictures;
