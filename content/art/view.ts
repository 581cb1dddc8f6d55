import { at, circle, oval, type Picture, type Pictures, penned, picture } from './draw.ts';
import { type Thing, things } from './ground/things.ts';
import { garland } from './street.ts';
import { teahouse } from './town/company.ts';
import { sugarStudio } from './town/crafts.ts';
import { kitchen, noodles } from './town/food.ts';
import { school } from './town/trade.ts';

/** What the map draws with lines of 4 has lines of 3 here, however small it is. */
const drawn = (shapes: string, x: number, y: number, scale: number): string =>
  at(x, y, penned(shapes, 3 / (4 * scale)), scale);

const house = ({ shapes }: Picture, x: number, y: number): string => drawn(shapes, x - 90, y - 145, 0.5);

const tree = ({ shapes }: Thing, x: number, y: number): string => drawn(shapes, x, y, 0.7);

/** Houses of the town in a row, those behind first. */
const town = picture(
  776,
  200,
  tree(things.tree, 22, 150),
  tree(things.warmTree, 176, 146),
  tree(things.tree, 330, 148),
  tree(things.willow, 486, 146),
  tree(things.tree, 610, 146),
  tree(things.warmTree, 756, 148),
  house(kitchen(2), 96, 160),
  house(noodles(2), 256, 166),
  house(school(), 410, 160),
  house(teahouse(2), 546, 166),
  house(sugarStudio(), 690, 160),
  tree(things.youngTree, 178, 184),
  tree(things.cherry, 336, 186),
  tree(things.bush, 476, 184),
  tree(things.cherry, 622, 186),
);

/** Light from inside, which is also seen before a bright sky. */
const light = [
  circle(0, 44, 60, '#fff6c8', { 'fill-opacity': 0.4 }) + circle(0, 44, 46, '#fff6c8', { 'fill-opacity': 0.6 }),
  oval(0, 48, 21, 17, '#ffd873', { 'fill-opacity': 0.45 }) + oval(0, 50, 12, 11, '#fff3bd', { 'fill-opacity': 0.85 }),
] as const;

/** Hangs in the sky above people who sit together. */
const lanterns = picture(536, 120, garland([-8, 8], [268, 8], 22, 4, light), garland([268, 8], [544, 8], 22, 4, light));

export default { 'view/town.png': town, 'view/lanterns.png': lanterns } satisfies Pictures;
