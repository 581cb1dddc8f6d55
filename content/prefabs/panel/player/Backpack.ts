import {
  amount,
  button,
  color,
  column,
  edges,
  found,
  label,
  lamp,
  layers,
  list,
  lit,
  type Part,
  panel,
  plate,
  plateOf,
  pressArea,
  roundButton,
  row,
  Show,
  samples,
  screen,
  space,
  touch,
  ui,
} from '../../kit/index.ts';
import { overlay, withOverlays } from '../../kit/overlay.ts';
import { priceButton } from '../../kit/priceButton.ts';
import { price } from '../common/price.ts';

const width = screen.width - 2 * space.l;
const inner = width - 2 * space.m;

/** The grid of the warehouse; that of the bag also takes the room of the capacity below. */
const GRID = 965;
const GROUND = 1120;
/** Where the things begin, clear of the rim. */
const TOP = 33;
const FOOT = GROUND - 24 - touch;

const purse = (name: string, sign: 'coin' | 'gem', ...more: readonly Part[]): Part => {
  const part = amount(name, { width: sign === 'gem' ? 300 : 260, height: 72 });
  const [icon, count] = part.nodes ?? [];
  return { ...part, nodes: [{ ...icon, skin: `resources/image/item/${sign}.png` } as Part, count as Part, ...more] };
};

const currency = row({ name: 'Currency', gap: space.m, height: 72, pack: 'end' }, [
  purse('Image_1', 'coin'),
  purse(
    'Image_2',
    'gem',
    { type: 'Image', name: 'Icon', skin: ui('plus'), width: 56, height: 56 },
    pressArea('RechargeBtn', { layout: { left: 0, right: 0, top: -8, bottom: -8 } }),
  ),
  found('CurrencyBtn', { layout: edges }),
]);

const tabs = list(
  'List_1',
  { columns: 3, gap: space.m, height: 120, fit: true, width },
  column({ height: 120, gap: 4, pad: [0, space.s] }, [
    plate('', 'cell'),
    lit,
    { type: 'Image', name: 'Tab', skin: 'resources/image/tab/all.png', color: color.brown, width: 56, height: 56 },
    label('Name', {
      look: 'tab',
      fits: [Show.supplies, Show.items, Show.keepsakes, Show.all, Show.dishes, Show.handicrafts],
      align: 'center',
    }),
    pressArea('Button_List_1'),
  ]),
);

/** How large a thing is, and where the next one in its row and in its column begins. */
const SIDE = 141;
const RIGHT = SIDE + 20;
const DOWN = SIDE + 11;

/** Stories' things are drawn larger than the others. */
const thing = layers({ height: SIDE }, [
  { ...plateOf('cell'), name: 'Bg', mouseThrough: true, width: SIDE, height: SIDE },
  {
    type: 'Image',
    name: 'Item',
    anchorX: 0.5,
    anchorY: 0.5,
    x: SIDE / 2,
    y: SIDE / 2 - 7,
    width: 86,
    height: 86,
    scale: { x: 1.3, y: 1.3 },
  },
  label('TimeText', { look: 'count', fits: samples.time, x: 12, y: 4, width: SIDE - 20 }),
  label('NumberText', {
    look: 'count',
    fontSize: 30,
    fits: [...samples.count, ...samples.time],
    align: 'right',
    x: 0,
    y: SIDE - 40,
    width: SIDE,
  }),
  pressArea('Button_List_2'),
]);

const ROW = 4 * RIGHT - 20;
const LEFT = (width - ROW) / 2;

/** Behind the things, as long as none of them scrolls. */
const behind = { type: 'Shape', x: LEFT, y: TOP, width: inner, height: GRID, visible: false } as const;

/** The places of the backpack. */
const places: Part = {
  ...behind,
  name: 'Places',
  drawings: Array.from({ length: 7 * 4 }, (_, i) => ({
    rect: [(i % 4) * RIGHT + 4, Math.floor(i / 4) * DOWN + 4, SIDE - 8, SIDE - 8],
    radius: 24,
    fill: '#e9c99b',
  })),
};

/** The room of the warehouse is counted in things, so it has no places that would seem free. */
const shelves: Part = {
  ...behind,
  name: 'Shelves',
  drawings: Array.from({ length: 6 }, (_, i) => ({
    rect: [0, i * DOWN + SIDE - 4, ROW, 12],
    radius: 6,
    fill: '#c98f58',
  })),
};

const ink = { stroke: color.brownDark, strokeWidth: 4 } as const;
const metal = { fill: '#f0b048', ...ink } as const;

/** All lies in one large trunk: its rim with metal corners and a clasp, and its lining. */
const trunk: Part = {
  type: 'Shape',
  x: 0,
  y: 0,
  drawings: [
    { rect: [0, 6, width, GROUND], radius: 30, fill: '#a4683c', ...ink },
    { rect: [0, 0, width, GROUND - 6], radius: 30, fill: '#d29560', ...ink },
    ...[-7, width - 41].flatMap((x) =>
      [-7, GROUND - 45].map((y) => ({ rect: [x, y, 48, 48], radius: 16, ...metal }) as const),
    ),
    { rect: [12, 12, width - 24, GROUND - 27], radius: 22, fill: '#dcb380', ...ink },
    { rect: [14, 22, width - 28, GROUND - 39], radius: 20, fill: '#f5dbb2' },
    { rect: [width / 2 - 52, -18, 104, 40], radius: 14, ...metal },
    { circle: [width / 2, 2, 7], fill: color.brownDark },
  ],
};

const things = layers({ name: 'Bg_2', height: GROUND }, [
  trunk,
  places,
  shelves,
  {
    ...list('List_2', { columns: 4, gap: 20, x: LEFT, y: TOP, width: ROW, height: GRID }, thing),
    spaceY: 11,
  } as Part,
  {
    type: 'Image',
    name: 'Line',
    skin: ui('white'),
    color: '#c98f58',
    x: space.m,
    y: FOOT - 12,
    width: inner,
    height: 4,
  },
  {
    type: 'Image',
    name: 'Image',
    skin: 'resources/image/main/warehouse.png',
    x: space.l,
    y: FOOT + 12,
    width: 64,
    height: 64,
  },
  label('Capacity', {
    look: 'title',
    fits: ['99999/99999'],
    x: 104,
    y: FOOT,
    width: 250,
    height: touch,
  }),
  found('info1Button', { layout: { left: 0, bottom: 0 }, width: 370, height: 112 }),
  button('Button_Capacity', { textId: Show.moreRoom, x: width - space.m - 260, y: FOOT }),
]);

/** Lies below the things, which can still be touched. */
const selling = column(
  {
    name: 'Item',
    ground: 'panel',
    width: screen.width,
    pad: [space.xl, space.l],
    gap: space.m,
    visible: false,
    layout: { bottom: 0 },
  },
  [
    label('Name', { look: 'title', fits: ['TextItem.ItemCfg.nameId'] }),
    label('Des', { lines: 3, valign: 'top', fits: ['TextItem.ItemCfg.desId'] }),
    row({ name: 'Bg_4', ground: 'inset', height: touch + space.m, pad: [space.s, 0] }, [
      roundButton('Button_Sub', 'minus'),
      label('Number', { look: 'large', fits: samples.amount, align: 'center' }),
      roundButton('Button_Add', 'plus'),
    ]),
    layers({ height: touch }, [
      priceButton('SellButton', { textId: Show.sell, wide: true }),
      button('SureBtn', { color: 'jade', textId: Show.confirm, wide: true, visible: false }),
    ]),
  ],
);

const building = overlay('CapacityUp', { title: Show.moreRoom, width: 640 }, [
  label('Label', { align: 'center', fits: [`Text.${Show.roomForMoreThings} 20`] }),
  column('Bottom', [price('List_9', 'Button_List_9', {})]),
  row({ gap: space.l }, [
    button('Button_Capacity_Cancel', { textId: Show.cancelButton, wide: true }),
    button('Button_Capacity_Sure', { color: 'jade', textId: Show.confirm, wide: true }),
  ]),
]);

const page = panel({ titles: [Show.backpack, Show.warehouse], help: true, gap: space.l }, [currency, tabs, things]);

/** In the backpack it hangs where the warehouse has its help button. */
const light: Part = { ...lamp, name: 'Lamp', x: screen.width - space.l - touch, y: screen.top };

export default withOverlays({ ...page, nodes: [...(page.nodes ?? []), light] }, [selling, building]);
