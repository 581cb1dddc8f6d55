import {
  arrange,
  button,
  color,
  dim,
  edges,
  goOn,
  inside,
  label,
  layers,
  list,
  meadow,
  type Part,
  panel,
  paragraph,
  plate,
  plateOf,
  pressArea,
  roundButton,
  Show,
  screen,
  scrolling,
  space,
  tabs,
  ui,
} from '../../kit/index.ts';

const { width, height } = screen;
const names = ['TextItem.ItemCfg.nameId'];
const glow = 'resources/image/effect/glow.png';
const [WIDE, HIGH] = [168, 198];
/** Between the works on a shelf. */
const GAP = 46;
/** Between the works and the side of the shelf. */
const SIDE = 28;
/** How far a work rises above its place. */
const RISE = 36;

const picture = { type: 'Image', anchorX: 0.5, x: WIDE / 2, y: 50, width: 120, height: 120 } as const;

/** A work on its part of the shelf, dark until it is known, and its stars. */
const work = layers({ width: WIDE, height: HIGH }, [
  // It reaches down to the shelf. Known works stand in bright light, and the next one to make is expected.
  layers({ name: 'Niche', x: -16, y: -28, width: WIDE + 32, height: 196 }, [
    { ...plateOf('cell'), color: '#ffe7bd', mouseThrough: true, layout: edges },
    {
      ...plate('Lit', 'cell', { mouseThrough: true }),
      nodes: [{ type: 'Image', skin: glow, layout: { left: 4, right: 4, top: 4, bottom: 4 } }],
    } as Part,
    plate('Next', 'due', { mouseThrough: true, visible: false }),
  ]),
  {
    type: 'Image',
    name: 'Bottom',
    skin: 'resources/image/sign/shelf.png',
    x: -SIDE,
    y: 165,
    width: SIDE + WIDE + GAP,
    height: 16,
  },
  { ...picture, name: 'Image' },
  { ...picture, name: 'Cover', color: '#8f4f1c', visible: false },
  list(
    'List_4',
    { sideways: true, fit: true, gap: 0, height: 32, anchorX: 0.5, x: WIDE / 2, y: 168 },
    layers({ width: 32, height: 32 }, [{ type: 'Image', name: 'Star', skin: ui('star') }]),
  ),
  pressArea('Button_List_3', { layout: { ...edges, top: -RISE } }),
]);

const shelves = layers({ name: 'Album', ground: 'inset' }, [
  { ...plateOf('jade'), layout: edges },
  list(
    'List_2',
    { layout: { left: 4, right: 4, top: 4, bottom: 4 }, gap: 2 },
    layers({ height: RISE + HIGH }, [list('List_3', { columns: 3, fit: true, gap: GAP, x: SIDE, y: RISE }, work)]),
  ),
]);

const COUNTER = 328;

/** A neighbour at the counter, the work that the town would like to see next, and the crafts. */
const counter = layers({ ground: 'cell', width: inside.width, height: COUNTER }, [
  meadow(inside.width, COUNTER, 230),
  {
    type: 'Node',
    clip: true,
    x: 4,
    y: 4,
    width: inside.width - 8,
    height: COUNTER - 8,
    nodes: [
      { type: 'Image', skin: glow, x: -60, y: -30, width: 370, height: 370 },
      { type: 'Image', skin: 'resources/image/character/bust/tang.png', x: 0, y: 20, width: 250, height: 322 },
    ],
  },
  layers({ name: 'Wish', ground: 'chat', x: 260, y: 44, width: 240, height: 232 }, [
    { type: 'Image', skin: glow, x: 10, y: 6, width: 220, height: 220 },
    { type: 'Image', name: 'Image', x: 24, y: 20, width: 192, height: 192 },
  ]),
  { ...tabs('List_1', ['TextStage.RoleCareer.shortNameId']), anchorY: 0.5, x: 524, y: COUNTER / 2 - 4 } as Part,
]);

const words = {
  look: 'large',
  fontSize: 60,
  align: 'center',
  fits: names,
  x: 0,
  y: 0,
  width: 624,
  height: 92,
} as const;

/** Where the open work begins. */
const TOP = 300;

/** One work: its picture, its story, and the reward for the first look at it. */
const show = layers({ name: 'Show', x: 0, y: 0, width, height, visible: false }, [
  layers({ name: 'Box', x: 48, y: TOP, width: 624, height: 1020 }, [
    plate('Plate', 'cell', { layout: { left: 72, right: 72, top: 110, bottom: 430 }, mouseThrough: false }),
    { type: 'Image', skin: glow, x: 72, y: 110, width: 480, height: 480 },
    { type: 'Image', name: 'Picture', x: 112, y: 150, width: 400, height: 400 },
    label('Label_2', { ...words, stroke: 20, strokeColor: color.outline }),
    label('Label_1', { ...words, stroke: 12, strokeColor: color.gold }),
    label('Label', { ...words, color: color.light, stroke: 4, strokeColor: color.outline }),
    layers({ name: 'Bottom', ground: 'panel', x: 0, y: 620, width: 624, height: 176 }, [
      {
        ...scrolling('TextPanel', paragraph('Desc', { align: 'center', fits: ['TextItem.RecipeCfg.illustratedText'] })),
        x: space.xl,
        y: space.l,
        width: 544,
        height: 84,
      },
      label('Time', {
        look: 'small',
        align: 'center',
        fits: [`Text.${Show.firstMadeOn} 25 September 2026`],
        x: 40,
        y: 118,
        width: 544,
      }),
    ]),
    button('RewardBtn', { color: 'gold', textId: Show.collectReward, width: 400, x: 112, y: 828 }),
  ]),
  {
    ...pressArea('CloseBox', { visible: false }),
    nodes: [goOn('Words', Show.tapToClose, { x: 110, y: TOP + 840 })],
  },
  roundButton('CloseButton', 'close', { x: 608, y: TOP + 64 }),
]);

const { nodes = [] } = panel({ titles: [Show.firstCraftAlbum, Show.secondCraftAlbum] }, [counter, shelves]);

/** All works of a craft, known ones first. The screen raises the shade when it shows one of them. */
export default arrange(layers({ width, height }, [dim('Bg'), ...nodes, show]));
