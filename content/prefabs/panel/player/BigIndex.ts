import {
  button,
  color,
  column,
  found,
  ground,
  inside,
  label,
  layers,
  list,
  panel,
  row,
  space,
} from '../../kit/index.ts';

const { width } = inside;
const CITY = 288;
const VALUES = CITY + space.m;
const VALUE = 148;
const CHART = VALUES + 3 * VALUE + 2 * space.s + space.m;

/** The town's title with two rims. */
const title = (name: string, rim: object) =>
  label(name, { look: 'large', fits: ['Text.CityValueTitle.titleTextId'], x: 272, y: 28, width: 376, ...rim });

const value = layers({ height: VALUE }, [
  {
    type: 'Image',
    name: 'Bg',
    skin: 'resources/image/backdrop/value_taste.png',
    slice: ground.cell.slice,
    height: VALUE,
  },
  row({ height: VALUE, pad: [space.l, 0], gap: space.l }, [
    { type: 'Image', name: 'Image', skin: 'resources/image/item/town_taste.png', width: 88, height: 88 },
    column({}, [
      label('Name', { look: 'title', fits: ['Comfort Level 15', '舒适15级'] }),
      label('Score', { fontSize: 27, bold: true, fits: ['Text.12029 5000000 5000000'] }),
      row({ height: 34, gap: space.l }, [
        label('Base', { look: 'small', fits: ['Text.12066 99999'] }),
        label('Hot', { look: 'small', fits: ['Text.12067 120.00'] }),
      ]),
    ]),
  ]),
]);

const city = [
  layers({ name: 'CityBg', ground: 'inset', x: 0, y: 0, width, height: CITY }, [
    { type: 'Image', skin: 'resources/image/effect/glow.png', x: -4, y: 4, width: 280, height: 280 },
    {
      type: 'Image',
      name: 'Image',
      skin: 'resources/image/feature/town_bridge.png',
      x: 36,
      y: 44,
      width: 200,
      height: 200,
    },
    row({ name: 'NextBg', ground: 'cell', x: 272, y: 200, width: 376, height: 64, pad: [space.m, 0] }, [
      label('AddValue', {
        fontSize: 27,
        fits: ["<img src='resources/image/kit/arrow_up.png' width='34' height='38'/> Raise all three values"],
      }),
    ]),
  ]),
  title('Title2', { stroke: 12, strokeColor: color.cream }),
  title('Title1', { stroke: 6, strokeColor: color.cream }),
  title('Title0', {}),
  layers({ name: 'City', x: 272, y: 100, width: 376, height: 92 }, [
    label('Level', { look: 'title', fits: ['Text.10953 20'], x: 0, y: 0, width: 376 }),
    label('CityLabel', { fits: ['Text.10961 20'], x: 0, y: 50, width: 376 }),
  ]),
];

const CURVES = 444;

const chart = [
  layers({ ground: 'cell', x: 0, y: CHART, width, height: CURVES }, []),
  // The screen draws the curves here.
  layers({ name: 'LineChart', x: space.m, y: CHART, width: width - space.m, height: CURVES }, [
    label('Title', { bold: true, textId: 12068, x: space.s, y: 20, width: 264 }),
    list(
      'List_Line',
      { sideways: true, columns: 3, gap: space.s, fit: true, x: 280, y: 20, height: 72 },
      layers({ width: 114, height: 72 }, [
        label('Label', {
          look: 'small',
          x: 0,
          y: 0,
          width: 114,
          height: 40,
          align: 'center',
          fits: [12069, 12070, 12071],
        }),
        { type: 'Shape', name: 'Mark', x: 57, y: 56 },
      ]),
    ),
  ]),
];

/** For fingers that explore. */
const areas = layers({ name: 'A11yBox', x: 0, y: 0, width, height: 1360 }, [
  found('BasicButton', { x: 0, y: 0, width, height: CITY }),
  found('RepeatTTS', { x: 0, y: CHART, width, height: CURVES }),
  found('OpenRankBtn_A11y', { x: 0, y: 1256, width, height: 104 }),
]);

export default panel({ titles: [10895] }, [
  layers({ name: 'Box', width, height: 1360 }, [
    ...city,
    list('List', { gap: space.s, fit: true, x: 0, y: VALUES, width }, value),
    ...chart,
    button('OpenRankBtn', {
      icon: 'resources/image/feature/ranks.png',
      textId: 10916,
      x: (width - 400) / 2,
      y: 1256,
      width: 400,
    }),
    areas,
  ]),
]);
