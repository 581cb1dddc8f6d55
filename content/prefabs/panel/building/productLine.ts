import {
  button,
  column,
  found,
  type Ground,
  inside,
  label,
  layers,
  list,
  type Part,
  plate,
  plateOf,
  row,
  Show,
  samples,
  size,
  space,
  type TextId,
  touch,
  ui,
} from '../../kit/index.ts';

export const LINE_HEIGHT = 204;
/** Everything on a line lies on places of this size: whoever works there, what is being made and what comes next. */
export const SLOT = 104;
const GAP = 8;
/** The room above the places, for the name of the line. */
export const ABOVE = 54;
const BUTTON = 172;
const WIDTH = inside.width - 2 * space.l;
/** The words below a place. */
const WORDS = 36;

const sign = (name: string, skin: string, side: number): Part => ({
  type: 'Image',
  name,
  skin: ui(skin),
  width: side,
  height: side,
});

/** Above the number, which covers its foot. */
const icon: Part = { type: 'Image', name: 'Icon', x: 11, y: 4, width: 82, height: 82 };

/** What a product yields, with the gain by house and staff. */
const made = label('Number', { look: 'count', fits: ['99+99.9'], align: 'right', x: 0, y: SLOT - 35, width: SLOT });

/** A picture, and below it how things stand. */
const told = (fits: readonly TextId[], picture: readonly Part[]): Part =>
  column({ width: SLOT }, [
    layers({ height: SLOT }, picture),
    label('Time', { look: 'small', fontSize: size.tight, align: 'center', fits }),
  ]);

/** What is being made: how much comes of it and how long it takes still, or a sign that something can be started. */
export const current = (press: string): Part =>
  told(
    [...samples.time, Show.done],
    [
      { ...plateOf('inset'), name: 'Bg' },
      icon,
      { ...sign('Kong', 'plus', 60), visible: false },
      made,
      { type: 'Button', name: press },
    ],
  );

/** The way to have it sooner. */
export const sooner = (press: string, width = 164): Part =>
  button(press, { color: 'gold', textId: Show.speedUp, width });

/** What comes next. The first place that isn't open yet can be opened. */
export const queue = (name: string): Part =>
  list(
    name,
    { sideways: true, columns: 2, fit: true, gap: GAP, width: 2 * SLOT + GAP, height: SLOT + WORDS },
    layers({ width: SLOT, height: SLOT + WORDS, align: 'start' }, [
      told(
        [Show.queued, Show.done],
        [
          { ...plateOf('inset'), name: 'Bg' },
          icon,
          { ...sign('Kong', 'plus', 60), alpha: 0.5, visible: false },
          made,
          { ...plateOf('inset'), name: 'Cover', alpha: 0.5, visible: false },
          { ...sign('Lock', 'lock', 60), alpha: 0.5, visible: false },
          { ...sign('Unlock', 'lock', 60), visible: false },
        ],
      ),
      { type: 'Button', name: `Button_${name}` },
    ]),
  );

/** A line: its name above what belongs to it, and the button at its end. */
const box = (name: string, ground: Ground, parts: readonly Part[], button: readonly Part[]): Part => {
  // Below an open line's places stands the time; the others are in the middle of the room.
  const isOpen = name === 'UnLockBox';
  const y = isOpen ? ABOVE : ABOVE + 14;
  return layers({ name, ground, height: LINE_HEIGHT, visible: isOpen }, [
    label('Name', {
      look: 'title',
      fontSize: 34,
      x: space.l,
      y: 8,
      width: 300,
      fits: ['Text.BuildingProduceLine.nameId'],
    }),
    row({ x: space.l, y, width: WIDTH, gap: GAP, align: 'start', pack: 'start' }, parts),
    ...button.map((part) => ({ ...part, x: space.l + WIDTH - BUTTON, y: y + (SLOT - touch) / 2 })),
  ]);
};

/** A line that works: whoever does it, what is being made and what comes next. */
const open = box(
  'UnLockBox',
  'cell',
  [
    label('State', {
      look: 'small',
      align: 'right',
      fits: [Show.lineFree, Show.lineBusy, Show.noStaffYet],
      x: WIDTH - 240,
      y: 14 - ABOVE,
      width: 240,
    }),
    layers({ width: SLOT, height: SLOT }, [
      plate('Bottom', 'inset', { layout: undefined }),
      { type: 'Image', name: 'Head', width: 90, height: 90 },
      { type: 'Image', name: 'Logo', width: 72, height: 72, anchorX: 0.5, anchorY: 0.5, visible: false },
      { type: 'Button', name: 'Button_List_8' },
    ]),
    current('ProductListBtn'),
    queue('List_9'),
  ],
  [sooner('OpenSpeedUpBtn', BUTTON)],
);

/** What must be done before the line can be opened. */
const locked = box(
  'Bg_6',
  'inset',
  [
    layers({ width: SLOT, height: SLOT }, [sign('Lock', 'lock', 80)]),
    label('Label', { lines: 2, height: SLOT, fits: [`Text.${Show.reachPlayerLevel} 99`] }),
  ],
  [],
);

/** What it costs to open the line. */
const priced = box(
  'Bg_7',
  'inset',
  [
    list(
      'List_10',
      { fit: true, gap: 0, width: 440, height: SLOT },
      row({ height: SLOT, gap: GAP }, [
        layers({ width: SLOT, height: SLOT }, [
          { ...plateOf('cell'), name: 'Bg' },
          { type: 'Image', name: 'Icon', width: 80, height: 80 },
          { type: 'Button', name: 'Button_List_10' },
        ]),
        label('Number', { look: 'title', fits: samples.share }),
      ]),
    ),
  ],
  [button('OpenLineBtn', { color: 'gold', textId: Show.open, width: BUTTON })],
);

/** Where the place of the staff ends. */
const STAFF = space.l + SLOT + GAP / 2;

/** One line of a house. The last buttons are for the finger of a player by ear. */
export const line: Part = layers({ height: LINE_HEIGHT }, [
  open,
  locked,
  priced,
  // The staff has an entry of its own.
  found('Button_List_UnLock', { x: STAFF, y: 0, width: inside.width - STAFF, height: LINE_HEIGHT }),
  found('Button_List_UnCon'),
  found('Button_List_Open'),
]);
