import { icons as fluent } from '@iconify-json/fluent-emoji-flat';
import { at, box, color, line, outline, oval, type Picture, type Pictures, path, picture, shape } from './draw.ts';
import { fewColours, oneMaterial } from './recolour.ts';

const sugars = [
  ...['rabbit', 'butterfly', 'fish', 'tulip', 'rooster', 'snail', 'bicycle', 'turtle', 'peach', 'monkey', 'horse'],
  ...['peacock', 'kite', 'tiger', 'sailboat', 'owl', 'crown', 'swan', 'dragon', 'red-paper-lantern', 'elephant'],
  'drum',
];

const doughs = [
  ...['baby-chick', 'panda', 'pig', 'cat', 'dog', 'sunflower', 'fox', 'frog', 'honeybee', 'cherries', 'lion'],
  ...['performing-arts', 'prince', 'princess', 'woman-dancing', 'guard', 'cook', 'parrot', 'unicorn', 'dragon-face'],
  ...['japanese-castle', 'ship'],
];

/** Boiled sugar, from where it lies thick to where the light comes through. */
const amber = ['#8f3d06', '#c4650f', '#e8921f', '#ffc04a', '#ffe596'];

/** Dough as it is coloured in the workshop. */
const dyes = [
  ...['#fff6e6', '#f7d9b4', '#f6a6b2', '#e8574a', '#b23a3f', '#f59a3c', '#ffd04f', '#c9dd6a', '#5fb56a'],
  ...['#2f8577', '#7cc7e0', '#3f7fb8', '#8e6bb8', '#a0673c', '#5a3a2a', '#b9b0a6'],
];

/** Where another drawing shows the thing better in one material. */
const drawnFrom: Record<string, string> = { drum: 'long-drum', dog: 'dog-face' };

const body = (name: string) => fluent.icons[drawnFrom[name] ?? name]?.body ?? '';

/** A peach for long life: it points upwards and lies on its leaves. */
const peach =
  path('M16 27Q6 31 3 24Q9 19 16 24Q23 19 29 24Q26 31 16 27Z', '#444444') +
  path('M17 2Q19 6 24 9Q30 14 27 21Q23 27 16 26Q7 27 4 20Q2 13 9 8Q14 5 17 2Z', '#dddddd') +
  path('M17 2Q9 9 11 17Q12 22 16 25Q20 21 20 15Q20 8 17 2Z', '#ffffff') +
  path('M17 2Q21 12 16 25', 'none', { stroke: '#777777', 'stroke-width': 1.4 });

const stick = (y: number) => line(`M48 ${y}V93`, 8, color.brownDark) + line(`M48 ${y}V93`, 4, '#e9c992');

/** A picture poured of sugar, on its stick. */
function sugar(name: string): Picture {
  const poured = oneMaterial(name === 'peach' ? peach : body(name), amber);
  const rim = shape('g', outline(3.6, '#7a3206'), poured);
  const thin = shape('g', outline(1.3, '#ffd272'), poured);
  return picture(96, 96, stick(60), at(6, 1, rim + thin + poured, 84 / 32));
}

/** On which dough is worked. */
export const board = oval(48, 86, 34, 8, '#8a6238', outline(3, color.brownDark)) + oval(48, 83, 30, 5, '#c79a63');

/** A figure of coloured dough, soft and thick, on a small board. */
function dough(name: string): Picture {
  const kneaded = fewColours(body(name), dyes);
  const rim = shape('g', outline(3.2, '#6b4428'), kneaded);
  const soft = shape('g', outline(0.9, '#fff6e6'), kneaded);
  return picture(96, 96, board, at(7, 1, rim + soft + kneaded, 82 / 32));
}

/** A sheet in a frame of wood, painted with one of the crafts. */
const painting = (mat: string, ...shapes: string[]) =>
  picture(
    96,
    96,
    box(5, 9, 86, 78, 8, color.brownLight, outline(4, color.brownDark)),
    box(15, 19, 66, 58, 3, mat, outline(3)),
    ...shapes,
  );

const paintings = {
  120001: painting('#fff6dc', at(19, 18, oneMaterial(body('houses'), amber), 58 / 32)),
  120002: painting('#e4f1e6', at(19, 18, oneMaterial(body('bridge-at-night'), amber), 58 / 32)),
  120006: painting('#fdeae2', at(20, 20, fewColours(body('fork-and-knife-with-plate'), dyes), 56 / 32)),
  120007: painting('#e7eff6', at(20, 20, fewColours(body('performing-arts'), dyes), 56 / 32)),
};

const file = (name: string) => name.replaceAll('-', '_');

const works = {
  ...Object.fromEntries(sugars.map((name) => [`sugar_${file(name)}`, sugar(name)])),
  ...Object.fromEntries(doughs.map((name) => [`dough_${file(name)}`, dough(name)])),
  ...Object.fromEntries(Object.entries(paintings).map(([id, drawn]) => [`painting_${id}`, drawn])),
};

/** So large that each is a file of its own, which comes when somebody looks at the work. */
const LARGE = 608;

const enlarged = ({ width, shapes }: Picture): Picture => picture(LARGE, LARGE, at(0, 0, shapes, LARGE / width));

export default Object.fromEntries(
  Object.entries(works).flatMap(([name, drawn]) => [
    [`item/${name}.png`, drawn],
    [`handiwork/${name}.png`, enlarged(drawn)],
  ]),
) satisfies Pictures;
