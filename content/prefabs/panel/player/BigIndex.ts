import {
  button,
  color,
  found,
  ground,
  inside,
  label,
  layers,
  list,
  meadow,
  type Part,
  panel,
  progress,
  row,
  Show,
  space,
} from '../../kit/index.ts';

const { width } = inside;
const CITY = 392;
const VALUES = CITY + space.m;
const VALUE = 142;
const CHART = VALUES + 3 * VALUE + 2 * space.s + space.m;

/** The town's title with two rims. */
const title = (name: string, rim: object) =>
  label(name, {
    look: 'large',
    align: 'center',
    fits: ['Text.CityValueTitle.titleTextId'],
    x: space.l,
    y: 8,
    width: width - 2 * space.l,
    ...rim,
  });

const LEFT = 124;
const RIGHT = width - space.l;
const BAR = { x: LEFT, y: 72, width: RIGHT - LEFT, height: 52 } as const;

const value = layers({ height: VALUE }, [
  {
    type: 'Image',
    name: 'Bg',
    skin: 'resources/image/backdrop/value_taste.png',
    slice: ground.cell.slice,
    height: VALUE,
  },
  { type: 'Image', name: 'Image', skin: 'resources/image/item/town_taste.png', x: 14, y: 20, width: 102, height: 102 },
  label('Name', {
    look: 'title',
    fontSize: 38,
    fits: ["Comfort <font size='24'>Level 15</font>", "舒适 <font size='24'>15级</font>"],
    x: LEFT,
    y: 13,
    width: 230,
  }),
  // Coloured words lie upon it.
  progress('Bar', { fill: 'gold', rest: 'trough', ...BAR }),
  label('Score', {
    fontSize: 32,
    bold: true,
    ground: ground.gold.fill,
    align: 'center',
    fits: [`Text.${Show.toNextLevel} 5000000 5000000`],
    ...BAR,
    x: BAR.x + space.s,
    width: BAR.width - 2 * space.s,
  }),
  label('Base', {
    fontSize: 28,
    align: 'right',
    fits: [`Text.${Show.base} 99999`],
    x: RIGHT - 290,
    y: 20,
    width: 132,
  }),
  label('Hot', {
    bold: true,
    align: 'right',
    fits: [`Text.${Show.buzz} 120.00`],
    x: RIGHT - 146,
    y: 20,
    width: 146,
  }),
]);

/** The places of the houses, the far ones first: the middle, the foot and the size. */
const houses = [
  [92, 232, 150],
  [252, 220, 142],
  [418, 220, 148],
  [580, 232, 150],
  [172, 290, 160],
  [336, 288, 166],
  [500, 292, 160],
] as const;

const city = [
  layers({ name: 'CityBg', ground: 'cell', x: 0, y: 0, width, height: CITY }, [
    meadow(width, CITY, 160),
    ...houses.map(
      ([x, y, size], place): Part => ({
        type: 'Image',
        name: `House_${place + 1}`,
        anchorX: 0.5,
        anchorY: 1,
        x,
        y,
        width: size,
        height: size,
      }),
    ),
    layers({ ground: 'cell', x: 20, y: 280, width: width - 40, height: 100 }, []),
    {
      type: 'Image',
      name: 'Image',
      skin: 'resources/image/feature/town_bridge.png',
      x: 36,
      y: 286,
      width: 88,
      height: 88,
    },
    row({ name: 'NextBg', x: 144, y: 330, width: 484, height: 44 }, [
      label('AddValue', {
        fontSize: 27,
        fits: ["<img src='resources/image/kit/arrow_up.png' width='34' height='38'/> Raise all three values"],
      }),
    ]),
  ]),
  title('Title2', { stroke: 12, strokeColor: color.cream }),
  title('Title1', { stroke: 6, strokeColor: color.cream }),
  title('Title0', {}),
  layers({ name: 'City', x: 144, y: 284, width: 492, height: 48 }, [
    label('Level', { look: 'title', fits: [`Text.${Show.townLevel} 20`], x: 0, y: 0, width: 280 }),
    label('CityLabel', { align: 'right', fits: [`Text.${Show.nextTownLevel} 20`], x: 280, y: 4, width: 204 }),
  ]),
];

const CURVES = 370;
/** The distance between the cells of the legend, and their width. */
const PITCH = 130;
const CELL = 220;

const chart = [
  layers({ ground: 'cell', x: 0, y: CHART, width, height: CURVES }, []),
  // The screen draws the curves here.
  layers({ name: 'LineChart', x: space.m, y: CHART - 74, width: width - space.m, height: CURVES }, [
    label('Title', { bold: true, fontSize: 26, textId: Show.buzzThroughTheDay, x: 68, y: 84, width: 250 }),
    list(
      'List_Line',
      // Cells overlap, as the screen moves each name close to the next one.
      { sideways: true, columns: 3, gap: PITCH - CELL, x: RIGHT - 12 - 3 * PITCH, y: 84, fit: true, height: 40 },
      layers({ width: CELL, height: 40 }, [
        { type: 'Shape', name: 'Mark', x: 12, y: 20 },
        label('Label', {
          look: 'small',
          fontSize: 26,
          x: 28,
          y: 0,
          width: 102,
          height: 40,
          fits: [Show.tasteName, Show.comfortName, Show.joyName],
        }),
      ]),
    ),
  ]),
];

const open = button('OpenRankBtn', {
  color: 'jade',
  textId: Show.openRanks,
  x: (width - 400) / 2,
  y: 1256,
  width: 400,
});
/** The picture stands beside the caption, which stays in the middle. */
const ranks: Part = {
  ...open,
  nodes: [
    ...(open.nodes ?? []),
    { type: 'Image', name: 'Icon', skin: 'resources/image/feature/ranks.png', x: 92, y: 16, width: 48, height: 48 },
  ],
};

/** For fingers that explore. */
const areas = layers({ name: 'A11yBox', x: 0, y: 0, width, height: 1360 }, [
  found('BasicButton', { x: 0, y: 0, width, height: CITY }),
  found('RepeatTTS', { x: 0, y: CHART, width, height: CURVES }),
  found('OpenRankBtn_A11y', { x: 0, y: 1256, width, height: 104 }),
]);

export default panel({ title: Show.theTown }, [
  layers({ name: 'Box', width, height: 1360 }, [
    ...city,
    list('List', { gap: space.s, fit: true, x: 0, y: VALUES, width }, value),
    ...chart,
    ranks,
    areas,
  ]),
]);
