import {
  awning,
  button,
  color,
  column,
  label,
  layers,
  list,
  meadow,
  type Part,
  panel,
  pressArea,
  row,
  samples,
  seen,
  space,
  tabs,
  ui,
} from '../../kit/index.ts';

const WIDTH = 528;
const inner = { x: 48, width: WIDTH - 96 } as const;
const kinds = [10373, 10374];

const coin = row({ width: 140, height: 64, gap: space.s }, [
  layers({ width: 56, height: 56 }, [
    { type: 'Image', name: 'Bg', width: 56, height: 56 },
    { type: 'Image', name: 'Icon', width: 40, height: 40 },
  ]),
  label('Number', { look: 'small', fits: samples.count }),
  pressArea('Button_List_4'),
]);

const thing = layers({ width: 88, height: 88 }, [
  { type: 'Image', name: 'Bg', width: 80, height: 80 },
  { type: 'Image', name: 'Icon', width: 58, height: 58 },
  { type: 'Image', name: 'Frame', width: 80, height: 80 },
  label('Number', { look: 'count', fits: samples.count, align: 'right', x: 4, y: 52, width: 80 }),
  pressArea('Button_List_5'),
]);

/** Who needs help, with what, and what helping brings. */
const request = column({ ground: 'cell', pad: space.m, gap: space.m }, [
  row({ gap: space.m, align: 'start' }, [
    { type: 'Image', name: 'Head', width: 80, height: 80 },
    column({}, [
      label('PlayerName', { look: 'title', fits: samples.player }),
      label('Type', { look: 'small', fits: kinds }),
      label('OrderName', { bold: true, fits: ['TextItem.ItemCfg.nameId'] }),
    ]),
    layers({ name: 'Item', width: 120, height: 120 }, [
      { type: 'Image', name: 'Bg', width: 120, height: 120 },
      { type: 'Image', name: 'Icon', width: 94, height: 94 },
      label('Number', { look: 'count', fits: ['999K/12', '99.99万/12'], align: 'right', x: 0, y: 88, width: 120 }),
      pressArea('ItemBtn'),
    ]),
  ]),
  row({ ground: 'inset', height: 104, pad: [space.s, 0], gap: space.s }, [
    list('List_4', { columns: 2, gap: space.s, fit: true, height: 64 }, coin),
    list('List_5', { sideways: true, columns: 2, gap: space.s, fit: true, width: 184, height: 88 }, thing),
  ]),
  seen(button('Button_List_3', { color: 'jade', textId: 10380, wide: true })),
]);

/** Who has helped, and when. */
const record = column({ ground: 'cell', height: 152, pad: [space.l, space.m], gap: 4 }, [
  label('Content', { lines: 2, fits: ['Text.10372 Wandering_Cook Neighbour 12 Savoury_Skewer'] }),
  label('Date', { look: 'small', fits: ['2026-12-25 05:41'] }),
]);

const QUIET = 1030;
/** The top of the counter. */
const COUNTER = 700;
const inked = { stroke: color.brown, strokeWidth: 4 } as const;

const neighbour = (name: string, x: number): Part => ({
  type: 'Image',
  skin: `resources/image/character/${name}.png`,
  width: 270,
  height: 347,
  x,
  y: COUNTER - 345,
});

/** While nobody asks, neighbours stand at a stall on which the cat sleeps. */
const stall: readonly Part[] = [
  neighbour('su', 6),
  neighbour('yu', 270),
  {
    type: 'Shape',
    drawings: [
      { polygons: [44, 468].map((x) => [x, 290, x + 16, 290, x + 16, COUNTER, x, COUNTER]), fill: '#b98d5c', ...inked },
      { rect: [44, COUNTER, 440, 200], fill: '#e3b980', ...inked },
      { lines: [154, 264, 374].map((x) => [x, COUNTER, x, COUNTER + 200]), ...inked },
      { rect: [24, COUNTER - 8, 480, 36], radius: 10, fill: '#f0cf98', ...inked },
    ],
  },
  { ...awning(480), x: 24, y: 250 },
  { type: 'Image', skin: ui('asleep'), x: 92, y: COUNTER - 160, width: 240, height: 180 },
];

const shown: readonly Part[] = [
  list('List_3', { gap: space.m }, request),
  list('List_2', { gap: space.m, visible: false }, record),
  layers({ name: 'Tips', ground: 'cell', x: 0, y: 0, width: WIDTH, height: QUIET, visible: false }, [
    meadow(WIDTH, QUIET, 720),
    label('Label', { look: 'title', lines: 3, align: 'center', fits: [10502, 10503], ...inner, y: space.xl }),
    ...stall,
  ]),
];

/** Friends ask, friends help. */
export default panel({ title: 10371, help: true, town: true }, [
  row({ gap: space.m, align: 'start' }, [
    tabs('List_1', [10378, 10377]),
    column({ gap: space.m }, [
      row({ ground: 'inset', height: 64, pad: [space.l, 0] }, [label('LabelTimes', { fits: ['Text.10376 10'] })]),
      layers({}, shown),
    ]),
  ]),
]);
