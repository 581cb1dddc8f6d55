import {
  button,
  column,
  found,
  type Ground,
  label,
  layers,
  list,
  type Part,
  plate,
  plateOf,
  row,
  Show,
  samples,
  space,
  type TextId,
  ui,
} from '../../kit/index.ts';

export const LINE_HEIGHT = 178;
/** The head of whoever works there, and what is being made. */
export const PICTURE = 116;
/** The room above them. */
export const ABOVE = 12;
const SLOT = 88;
/** The width of a line's name and its button. */
const END = 172;
/** The words below a picture, with the room between. */
const WORDS = 38;

const sign = (name: string, skin: string, side: number): Part => ({
  type: 'Image',
  name,
  skin: ui(skin),
  width: side,
  height: side,
});

/** What a product yields, with the gain by house and staff. */
const made = ['99+99.9'];

/** A picture, and below it how things stand. */
const told = (side: number, picture: readonly Part[], name: string, fits: readonly TextId[]): Part =>
  column({ width: side, gap: 4 }, [
    layers({ height: side }, picture),
    label(name, { look: 'small', align: 'center', fits }),
  ]);

/** What is being made: how much comes of it and how long it takes still, or a sign that something can be started. */
export const current = (press: string, side = 128): Part =>
  told(
    side,
    [
      { ...plateOf('inset'), name: 'Bg' },
      { type: 'Image', name: 'Icon', width: side - 24, height: side - 24 },
      { ...sign('Kong', 'plus', 72), visible: false },
      label('Number', { look: 'count', fits: made, align: 'right', x: 0, y: side - 35, width: side }),
      { type: 'Button', name: press },
    ],
    'Time',
    [...samples.time, Show.done],
  );

/** The way to have it sooner. */
export const sooner = (press: string, width = 164): Part =>
  button(press, { color: 'gold', textId: Show.speedUp, width });

/** What comes next. The first place that isn't open yet can be opened. */
export const queue = (name: string): Part =>
  list(
    name,
    { sideways: true, columns: 2, fit: true, gap: space.s, width: 2 * SLOT + space.s, height: SLOT + WORDS },
    layers({ width: SLOT, height: SLOT + WORDS }, [
      column({ gap: 4 }, [
        layers({ width: SLOT, height: SLOT }, [
          { ...plateOf('inset'), name: 'Bg' },
          { type: 'Image', name: 'Icon', width: 64, height: 64 },
          { ...sign('Kong', 'plus', 44), alpha: 0.5, visible: false },
          label('Number', { look: 'count', fits: made, align: 'right', x: 0, y: SLOT - 35, width: SLOT }),
          { ...sign('Lock', 'lock', 48), alpha: 0.5, visible: false },
          { ...plateOf('trough'), name: 'Cover', alpha: 0.5, visible: false },
          { ...sign('Unlock', 'lock', 56), visible: false },
        ]),
        label('Time', { look: 'small', align: 'center', fits: [Show.queued, Show.done] }),
      ]),
      { type: 'Button', name: `Button_${name}` },
    ]),
  );

/** What belongs to a line, and at its end its name and the button. */
const box = (name: string, ground: Ground, parts: readonly Part[], button: readonly Part[] = []): Part =>
  row({ name, ground, height: LINE_HEIGHT, pad: [space.l, ABOVE], gap: 12, visible: name === 'UnLockBox' }, [
    ...parts,
    column({ width: END, gap: 4, pack: 'center' }, [
      label('Name', { bold: true, align: 'center', height: 38, fits: ['Text.BuildingProduceLine.nameId'] }),
      ...button,
    ]),
  ]);

/** A line that works: whoever does it, what is being made and what comes next. */
const open = box(
  'UnLockBox',
  'cell',
  [
    told(
      PICTURE,
      [
        plate('Bottom', 'inset', { layout: undefined }),
        { type: 'Image', name: 'Head', width: 104, height: 104 },
        { type: 'Image', name: 'Logo', width: 84, height: 84, anchorX: 0.5, anchorY: 0.5, visible: false },
        { type: 'Button', name: 'Button_List_8' },
      ],
      'State',
      [Show.lineFree, Show.lineBusy, Show.noStaffYet],
    ),
    current('ProductListBtn', PICTURE),
    queue('List_9'),
  ],
  [sooner('OpenSpeedUpBtn', END)],
);

/** What must be done before the line can be opened. */
const locked = box('Bg_6', 'inset', [
  sign('Lock', 'lock', 88),
  label('Label', { lines: 2, fits: [`Text.${Show.reachPlayerLevel} 99`] }),
]);

/** What it costs to open the line. */
const priced = box(
  'Bg_7',
  'inset',
  [
    list(
      'List_10',
      { fit: true, gap: 0, width: 440, height: SLOT },
      row({ height: SLOT, gap: 12 }, [
        layers({ width: SLOT, height: SLOT }, [
          { ...plateOf('cell'), name: 'Bg' },
          { type: 'Image', name: 'Icon', width: 72, height: 72 },
          { type: 'Button', name: 'Button_List_10' },
        ]),
        label('Number', { look: 'title', fits: samples.share }),
      ]),
    ),
  ],
  [button('OpenLineBtn', { color: 'gold', textId: Show.open, width: END })],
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
