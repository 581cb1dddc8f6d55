import {
  button,
  column,
  found,
  label,
  layers,
  list,
  type Part,
  plate,
  plateOf,
  row,
  samples,
  space,
  ui,
} from '../../kit/index.ts';

export const LINE_HEIGHT = 200;
/** The head of whoever works there, and what is being made. */
export const PICTURE = 128;
const SLOT = 88;

const sign = (name: string, skin: string, side: number): Part => ({
  type: 'Image',
  name,
  skin: ui(skin),
  width: side,
  height: side,
});

/** What a product yields, with the gain by house and staff. */
const made = ['99+99.9'];

/** What is being made: how much comes of it, or a sign that something can be started. */
export const current = (press: string): Part =>
  layers({ width: PICTURE, height: PICTURE }, [
    { ...plateOf('inset'), name: 'Bg' },
    { type: 'Image', name: 'Icon', width: 96, height: 96 },
    { ...sign('Kong', 'plus', 72), visible: false },
    label('Number', {
      look: 'caption',
      fits: made,
      align: 'right',
      x: space.s,
      y: PICTURE - 36,
      width: PICTURE - 2 * space.s,
    }),
    { type: 'Button', name: press },
  ]);

/** How long it takes still, and the way to have it sooner. */
export const waiting = (press: string): Part =>
  column({ width: 164, height: PICTURE, gap: 2, pack: 'center' }, [
    label('Time', { fontSize: 27, align: 'center', fits: [...samples.time, 10220] }),
    button(press, { color: 'gold', textId: 10221, wide: true }),
  ]);

/** What comes next. The first place that isn't open yet can be opened. */
export const queue = (name: string): Part =>
  layers({ width: 2 * SLOT + space.s, height: PICTURE }, [
    list(
      name,
      { sideways: true, columns: 2, fit: true, gap: space.s, height: PICTURE },
      layers({ width: SLOT, height: PICTURE }, [
        column({ gap: 4, pack: 'center' }, [
          layers({ width: SLOT, height: SLOT }, [
            { ...plateOf('inset'), name: 'Bg' },
            { type: 'Image', name: 'Icon', width: 64, height: 64 },
            { ...sign('Kong', 'plus', 44), alpha: 0.5, visible: false },
            label('Number', { look: 'caption', fits: made, align: 'right', x: 4, y: SLOT - 32, width: SLOT - 8 }),
            { ...sign('Lock', 'lock', 48), alpha: 0.5, visible: false },
            { ...plateOf('trough'), name: 'Cover', alpha: 0.5, visible: false },
            { ...sign('Unlock', 'lock', 56), visible: false },
          ]),
          label('Time', { look: 'small', align: 'center', fits: [10219, 10220] }),
        ]),
        { type: 'Button', name: `Button_${name}` },
      ]),
    ),
  ]);

const lineName: Part = label('Name', { bold: true, fits: ['Text.BuildingProduceLine.nameId'] });

/** A line that works: whoever does it, what is being made and what comes next. */
const open = column({ name: 'UnLockBox', ground: 'cell', pad: [space.m, 12], gap: space.s }, [
  row({ height: 40, gap: space.m }, [
    lineName,
    label('State', { look: 'small', align: 'right', width: 200, fits: [12008, 12009, 12010] }),
  ]),
  row({ gap: 12 }, [
    layers({ width: PICTURE, height: PICTURE }, [
      plate('Bottom', 'inset', { layout: undefined }),
      { type: 'Image', name: 'Head', width: 120, height: 120 },
      { type: 'Image', name: 'Logo', width: 72, height: 72, anchorX: 0.5, anchorY: 0.5, visible: false },
      { type: 'Button', name: 'Button_List_8' },
    ]),
    current('ProductListBtn'),
    waiting('OpenSpeedUpBtn'),
    queue('List_9'),
  ]),
]);

/** What must be done before the line can be opened. */
const locked = row(
  { name: 'Bg_6', ground: 'inset', height: LINE_HEIGHT, pad: [space.xl, 0], gap: space.l, visible: false },
  [
    sign('Lock', 'lock', 64),
    column({ pack: 'center', gap: 4 }, [lineName, label('Label', { lines: 2, fits: ['Text.60001 99'] })]),
  ],
);

/** What it costs to open the line. */
const priced = row(
  { name: 'Bg_7', ground: 'inset', height: LINE_HEIGHT, pad: [space.l, 0], gap: space.l, visible: false },
  [
    column({ width: 148, pack: 'center' }, [lineName]),
    list(
      'List_10',
      { sideways: true, columns: 2, fit: true, gap: space.s, height: 152 },
      column({ width: 184, height: 152, gap: 4 }, [
        layers({ width: 108, height: 108 }, [
          { ...plateOf('cell'), name: 'Bg' },
          { type: 'Image', name: 'Icon', width: 80, height: 80 },
          { type: 'Button', name: 'Button_List_10' },
        ]),
        label('Number', { fontSize: 27, align: 'center', fits: samples.share }),
      ]),
    ),
    { type: 'Node', height: 1 },
    button('OpenLineBtn', { color: 'jade', textId: 110047, width: 176 }),
  ],
);

/** One line of a house. The last buttons are for the finger of a player by ear. */
export const line: Part = layers({ height: LINE_HEIGHT }, [
  open,
  locked,
  priced,
  // The staff has an entry of its own.
  found('Button_List_UnLock', { x: 150, y: 0, width: 522, height: LINE_HEIGHT }),
  found('Button_List_UnCon'),
  found('Button_List_Open'),
]);
