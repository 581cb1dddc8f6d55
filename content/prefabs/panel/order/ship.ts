import {
  button,
  column,
  label,
  layers,
  list,
  type Part,
  plateOf,
  pressArea,
  row,
  Show,
  samples,
  seen,
  size,
  space,
  touch,
  ui,
} from '../../kit/index.ts';

const HEIGHT = 352;
const WIDTH = 672;
const LOAD = { width: 148, height: 140 } as const;
const TOP = 194;

/** One of the four places for goods: an empty box, and over it what is asked for or brought back. */
const load = (i: number): Part[] => {
  const at = { ...LOAD, x: space.m + i * (LOAD.width + space.m), y: TOP };
  return [
    { ...plateOf('inset'), name: `Box_${i + 1}`, ...at },
    layers({ name: `Order_${i + 1}`, ...at }, [
      { type: 'Image', name: 'Icon', width: 120, height: 120, x: 14, y: 6 },
      label('Number', {
        look: 'count',
        fontSize: size.text,
        fits: samples.count,
        align: 'right',
        x: 8,
        y: 94,
        width: 130,
      }),
      {
        type: 'Image',
        name: 'State',
        skin: 'resources/image/sign/asked.png',
        width: 48,
        height: 48,
        x: 4,
        y: 4,
        visible: false,
      },
      seen(pressArea('OrderBtn')),
    ]),
  ];
};

const pay = row({ width: 116, height: 44, gap: 4 }, [
  { type: 'Image', name: 'Icon', width: 40, height: 40 },
  label('Number', { look: 'small', fontSize: 24, fits: samples.count }),
]);

const beside = { x: 204, width: WIDTH - 220 } as const;

/** A ship in the player's hands, at the dock. */
const owned: Part = layers({ name: 'Owned', x: 0, y: 0, width: WIDTH, height: HEIGHT }, [
  label('Name', {
    look: 'title',
    fontSize: 34,
    fits: ['TextItem.OrderMainBodyCfg.nameId'],
    x: beside.x,
    y: 20,
    width: 252,
  }),
  label('Count', {
    look: 'small',
    fits: [`Text.${Show.voyagesLeft} 4/4`],
    align: 'right',
    x: WIDTH - 200,
    y: 28,
    width: 184,
  }),
  label('State', {
    fits: [Show.waitingForCargo, Show.backWithGoods, Show.restsAtDock],
    x: beside.x,
    y: 68,
    width: 248,
  }),
  ...[0, 1, 2, 3].flatMap(load),
  button('Button_List_1', {
    color: 'jade',
    textId: Show.collect,
    x: WIDTH - 216,
    y: 66,
    width: 200,
    height: touch,
    visible: false,
  }),
]);

/** A ship on its way. */
const sailing: Part = layers({ name: 'Time', ...beside, y: 0, height: HEIGHT, visible: false }, [
  column({ gap: 0, pad: [0, space.s] }, [
    label('Title', { textId: Show.backIn, align: 'center' }),
    label('Label', { look: 'large', fits: samples.time, align: 'center' }),
    { type: 'Node', height: 88 },
    button('SpeedUpBtn', { color: 'gold', textId: Show.speedUp, width: 280 }),
  ]),
]);

/** Where other ships have their goods. */
const waiting = { x: space.m, y: TOP, width: WIDTH - 2 * space.m, height: LOAD.height } as const;

/** A ship that opens with the player's level, or can be bought. */
const locked: Part[] = [
  row(
    { name: 'Lock', ground: 'inset', mouseThrough: true, ...waiting, pad: [space.xl, 0], gap: space.l, visible: false },
    [
      { type: 'Image', skin: ui('lock'), width: 72, height: 72 },
      label('Label', { bold: true, lines: 2, fits: ['Reach player level 51', '玩家等级达到51级'] }),
    ],
  ),
  layers({ name: 'Unlock', ...beside, y: 0, height: HEIGHT, visible: false }, [
    column({ gap: space.m, pack: 'center' }, [
      row({ gap: space.s }, [
        { type: 'Image', name: 'Icon', width: 56, height: 56 },
        label('Number', { look: 'title', fits: samples.count, width: 120 }),
      ]),
      seen(button('UnlockBtn', { color: 'gold', textId: Show.buyShip, width: 280 })),
    ]),
  ]),
];

const SURFACE = 164;
const [side, foot] = [WIDTH - 8, HEIGHT - 10];
const wave = (y: number, shift: number) =>
  Array.from({ length: 57 }, (_, i) => [
    8 + Math.round(((side - 8) * i) / 56),
    Math.round(y + 4 * Math.sin(i * 0.9 + shift)),
  ]).flat();

/** It stands on the water. One that the player doesn't have yet is drawn smaller. */
const SHIP = { anchorX: 0.5, anchorY: 0.9, width: 176, height: 227, x: 102, y: SURFACE + 2 } as const;

const whole = { type: 'Shape', width: WIDTH, height: HEIGHT } as const;

/** The evening sky behind every ship. */
const sky: Part = {
  ...whole,
  drawings: [
    { rect: [8, 8, side - 8, foot - 8], radius: 18, fill: '#fbdcb6' },
    { rect: [8, SURFACE - 52, side - 8, 100], fill: '#fde6c2' },
  ],
};

/** It shines for the player's own ships. */
const sun: Part = {
  ...whole,
  name: 'Sun',
  drawings: [
    { circle: [560, SURFACE + 6, 76], fill: '#fff0c9' },
    { circle: [560, SURFACE + 6, 48], fill: '#ffd27a' },
  ],
};

/** The river, in which the ship lies. */
const river: Part = {
  ...whole,
  drawings: [
    { rect: [8, SURFACE + 24, side - 8, foot - SURFACE - 24], radius: 18, fill: '#a3c9d3' },
    { polygon: [...wave(SURFACE, 0), side, SURFACE + 60, 8, SURFACE + 60], fill: '#a3c9d3' },
    { lines: [wave(SURFACE + 20, 2), wave(HEIGHT - 30, 1)], stroke: '#f6e3c4', strokeWidth: 3 },
  ],
};

/** Everything lies in the same cell; the screen shows what fits the ship. */
export const ship = layers({ height: HEIGHT }, [
  { ...plateOf('cell'), width: WIDTH, height: HEIGHT },
  sky,
  sun,
  { type: 'Image', name: 'Ship', skin: 'resources/image/sign/for_ship.png', ...SHIP },
  river,
  { type: 'Button', name: 'ShipBtn', x: 0, y: 0, width: WIDTH, height: HEIGHT, visible: false },
  owned,
  layers({ name: 'Bg_1', x: beside.x, y: 108, width: 260, height: 48, visible: false }, [
    list('List_2', { sideways: true, columns: 2, gap: 4, fit: true, x: 0, y: 2, height: 44 }, pay),
  ]),
  sailing,
  ...locked,
]);
