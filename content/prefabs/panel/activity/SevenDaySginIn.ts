import {
  arrange,
  type Common,
  captionOn,
  column,
  ground,
  item,
  label,
  layers,
  type Part,
  panel,
  plate,
  pressArea,
  row,
  Show,
  samples,
  space,
  ui,
} from '../../kit/index.ts';

const width = 208;
const height = 268;
/** Where the days begin. Who brings the presents looks over them. */
const DAYS = 176;

const townsperson = (name: string, i: number): Part => ({
  type: 'Image',
  skin: `resources/image/character/bust/${name}.png`,
  x: i * (width + 24) + 6,
  y: -28,
  width: 196,
  height: 252,
});

const names = { count: 'Label' } as const;

/** What can be taken now: all of the cell takes it. */
const select = (place: Common): Part => ({
  ...plate('Select', 'due', { visible: false }),
  nodes: [
    {
      type: 'Image',
      skin: ui('button_jade'),
      slice: ground.panel.slice,
      height: 58,
      ...place,
      nodes: [
        label('Label', {
          textId: Show.collect,
          align: 'center',
          ...captionOn('jade'),
          layout: { left: 8, right: 8, top: 6 },
        }),
      ],
    },
  ],
});

/** What lies upon a cell: a frame when it can be taken now, a tick when it was. */
const signs = (press: string): readonly Part[] => [
  layers({ name: 'Receive', visible: false, layout: { left: 0, right: 0, top: 0, bottom: 0 } }, [
    plate('', 'inset', { alpha: 0.6 }),
    { type: 'Image', skin: ui('check'), width: 72, height: 72, layout: { centerX: 0, centerY: 16 } },
  ]),
  pressArea(press),
];

const caption = (fits: readonly (string | number)[]): Part =>
  label('Day', { bold: true, align: 'center', fits, layout: { left: 8, right: 8, top: 14 } });

const day = (number: number): Part =>
  layers({ name: `Item_${number}`, ground: 'cell', width, height }, [
    select({ x: 20, y: height - 66, width: width - 40 }),
    caption([`Text.${Show.day} ${number}`, '第六天']),
    item('Item', { size: 138, names, fits: samples.count, x: (width - 138) / 2, y: 54 }),
    ...signs(`Button_Main_${number}`),
  ]);

/** The last day has a picture of its own. */
const seventh: Part = layers({ name: 'Item_7', ground: 'cell', height: 240 }, [
  select({ x: 32, y: 142, width: 180 }),
  {
    ...{ type: 'Node', clip: true, layout: { left: 4, right: 4, top: 4, bottom: 4 } },
    nodes: [{ type: 'Image', skin: 'resources/image/effect/glow.png', width: 440, height: 440, x: 270, y: -102 }],
  },
  { type: 'Image', name: 'Image', width: 368, height: 216, layout: { right: -8, centerY: -4 } },
  label('Day', { look: 'large', fits: [`Text.${Show.day} 7`, '第七天'], x: 32, y: 76, width: 180 }),
  item('Item', { size: 136, names, fits: samples.count, x: 216, y: 50 }),
  ...signs('Button_Main_7'),
]);

const extra = (number: number): Part =>
  layers({ name: `Item_${number}`, ground: 'cell', width: 196, height: 240 }, [
    plate('Select', 'due', { visible: false }),
    caption([`Text.${Show.day} 7`, '第七天']),
    item('', { size: 148, names, fits: samples.count, x: 24, y: 68 }),
    ...signs(`Button_Extra_${number}`),
  ]);

const across = (i: number) => ({ x: (i % 3) * (width + 24), y: DAYS + Math.floor(i / 3) * (height + space.m) });

/** Comes back each day, and finds a present. */
export default arrange(
  panel({ title: Show.sevenDaySignIn }, [
    layers({ name: 'Main', height: DAYS + 812 }, [
      ...['sesame', 'lan', 'ginger'].map(townsperson),
      layers({ name: 'Time', ground: 'inset', x: 96, y: DAYS - 64, width: 480, height: 56 }, [
        label('Label', { align: 'center', fits: [`Text.${Show.newDayIn} 23小时59分`], x: space.m, y: 8, width: 448 }),
      ]),
      ...[1, 2, 3, 4, 5, 6].map((number, i) => ({ ...day(number), ...across(i) }) as Part),
      { ...seventh, x: 0, y: DAYS + 2 * (height + space.m), width: 672 } as Part,
    ]),
    column({ name: 'Extra', ground: 'wood', height: 344, pad: [space.m, space.m], gap: space.s }, [
      layers({ name: 'Title', height: 52, mouseThrough: false }, [
        label('Label', {
          look: 'title',
          align: 'center',
          textId: Show.extraPresents,
          layout: { left: 0, right: 0, centerY: 0 },
        }),
      ]),
      row({ gap: space.m, height: 240 }, [extra(1), extra(2), extra(3)]),
    ]),
  ]),
);
