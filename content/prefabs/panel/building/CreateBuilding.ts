import {
  arrange,
  button,
  column,
  label,
  layers,
  list,
  nothing,
  type Part,
  plate,
  plateOf,
  roundButton,
  row,
  Show,
  samples,
  screen,
  shadow,
  space,
  tabs,
  title,
  touch,
  ui,
} from '../../kit/index.ts';

const TOP = screen.top + touch + space.l;
/** The shelf with the houses, three side by side. */
const SHELF = screen.width - 2 * space.s;
const HOUSE = Math.floor((SHELF - 2 * space.m - 2 * space.s) / 3);

/** What a house costs, as the screen writes it. */
const price = ['9000', '12']
  .map((count) => `<img src='resources/image/item/wood.png' width='34' height='34'/>&nbsp;${count}`)
  .join('\n');

const PICTURE = 224;
const picture = { type: 'Image', x: (HOUSE - PICTURE) / 2 - space.s, y: -8, width: PICTURE, height: PICTURE } as const;

const house = layers({ width: HOUSE, height: 368 }, [
  plateOf('cell'),
  { ...plateOf('selected'), name: 'Bg', visible: false },
  column({ pad: [space.s, 4, 12] }, [
    // The pictures have empty edges.
    layers({ height: 210 }, [
      { ...picture, name: 'Color' },
      { ...picture, name: 'Image' },
    ]),
    layers({ name: 'Name', height: 62 }, [
      label('Label', {
        look: 'small',
        bold: true,
        lines: 2,
        leading: -6,
        align: 'center',
        fits: ['TextBuilding.Building.nameId'],
      }),
    ]),
    label('Price', {
      lines: 2,
      leading: -2,
      align: 'center',
      fits: [price, Show.fromLevel, Show.mainTaskFirst, Show.requiredCraft],
    }),
  ]),
  { type: 'Image', name: 'Lock', skin: ui('lock'), width: 48, height: 48, x: HOUSE - 58, y: 12, visible: false },
  { type: 'Button', name: 'Button_List_2' },
]);

/** The tabs stand above the shelf. */
const TABS = touch;
const height = screen.height - TOP - TABS - space.l;

const shelf = layers(
  { name: 'RightUI', width: SHELF + space.s, height: TABS + height, anchorX: 1, x: screen.width, y: TOP },
  [
    tabs('List_1', [Show.food, Show.leisure, Show.decor], {
      sideways: true,
      columns: 3,
      gap: space.m,
      x: 4,
      y: 0,
      width: SHELF - 8,
    }),
    layers({ name: 'Bg_2', ground: 'panel', width: SHELF, x: 0, y: TABS, height }, [
      list(
        'List_2',
        { columns: 3, rows: 3, fit: true, gap: space.s, x: space.m, y: space.m, width: SHELF - 2 * space.m },
        house,
      ),
      nothing('Empty', [Show.allBuilt], { width: SHELF - 2 * space.l }),
    ]),
  ],
);

const cost = column({ width: 152, height: 144, gap: 4 }, [
  layers({ width: 104, height: 104 }, [plateOf('cell'), { type: 'Image', name: 'Icon', width: 76, height: 76 }]),
  label('Number', { fontSize: 24, align: 'center', fits: samples.share }),
]);

const INFO = 488;

const inner = { width: INFO - 2 * space.m };

/**
 * Stands below the chosen house, or above it where there is more room.
 * It is lower when there is no price to show, and what stands below the price moves up.
 */
const info = layers(
  { name: 'BuildingInfo', width: INFO, height: 524, anchorX: 1, x: screen.width - space.s, y: 554, visible: false },
  [
    shadow(),
    plate('Bg', 'panel', { layout: { left: 0, top: 0, right: 0, bottom: 0 } }),
    column({ name: 'Info', ...inner, height: 212, x: space.m, y: space.l, gap: 4 }, [
      layers({ height: 48 }, [
        label('Name', { look: 'title', fontSize: 36, fits: ['TextBuilding.Building.nameId'], x: 0, y: 0, width: 320 }),
        label('Count', {
          look: 'small',
          align: 'right',
          fits: [`Text.${Show.owned} 99`],
          x: 320,
          y: 8,
          width: inner.width - 320,
        }),
      ]),
      { type: 'Node', height: 8 },
      list('List_3', { sideways: true, columns: 3, fit: true, gap: 0, height: 144 }, cost),
    ]),
    row({ name: 'Time', ...inner, height: 44, layout: { left: space.m, bottom: 230 }, gap: space.s }, [
      { type: 'Image', skin: ui('clock'), width: 40, height: 40 },
      label('Label', { fits: samples.time }),
    ]),
    {
      ...label('Des', { look: 'small', lines: 3, fits: ['TextBuilding.Building.desId'] }),
      ...inner,
      layout: { left: space.m, bottom: 128 },
    },
    {
      ...button('CreateButton', { color: 'jade', textId: Show.buildHouse, wide: true }),
      ...inner,
      layout: { left: space.m, bottom: space.l },
    },
  ],
);

const head: Part = row(
  {
    name: 'TopUI',
    width: screen.width,
    height: screen.top + touch,
    x: 0,
    y: 0,
    pad: [space.l, 0],
    gap: space.s,
    align: 'end',
  },
  [
    column({ width: touch, pack: 'end' }, [roundButton('BackButton', 'back')]),
    column({ pack: 'end' }, [title('Title', Show.whatShallWeBuild)]),
    column({ width: touch, pack: 'end' }, [roundButton('QueryBtn', 'help')]),
  ],
);

const SCORE = 224;

const score = layers({ name: 'BottomUI', width: SCORE, height: touch + space.l, anchorY: 1, x: 0, y: screen.height }, [
  layers({ ground: 'panel', width: SCORE - 2 * space.s, height: touch, x: space.s, y: space.m }, [
    label('Label', {
      lines: 2,
      align: 'center',
      bold: true,
      fits: ['— Building score 9999'],
      width: SCORE - 2 * space.l,
    }),
    { type: 'Button', name: 'ScoreBtn' },
  ]),
]);

export default arrange(layers({ width: screen.width, height: screen.height }, [head, shelf, score, info]));
