import {
  button,
  column,
  found,
  ground,
  inside,
  item,
  label,
  lamp,
  layers,
  list,
  type Part,
  page,
  plate,
  pressArea,
  roundButton,
  row,
  Show,
  screen,
  space,
  touch,
  ui,
} from '../../kit/index.ts';
import { host, says } from './counter.ts';

const { width: room } = inside;
const inner = room - 2 * space.m;
/** Three cells side by side. */
const third = (inner - 2 * space.m) / 3;
const edges = { left: 0, right: 0, top: 0, bottom: 0 };

/** The heights of the boxes, one below the other. */
const [PACKS, CHOSEN, GIFTS] = [224, 384, 352];
const GIFT = 156;

const packNames = ['Text.ShortcutDeal.name'];

const pack = layers({ height: PACKS }, [
  plate('', 'cell'),
  layers({ name: 'SelectImg', ground: 'selected', clip: true, layout: edges, visible: false }, []),
  column({ height: PACKS, pad: [14, 20], gap: space.s }, [
    { type: 'Image', name: 'Icon', width: 112, height: 112 },
    label('Name', { fontSize: 27, bold: true, lines: 2, leading: -4, align: 'center', fits: packNames }),
  ]),
  pressArea('Bagbtn'),
]);

/** The other boxes stand before the last button, which goes as soon as one pack is bought. */
const packs = column({ name: 'BoxButton', gap: space.l }, [
  list('List', { columns: 3, gap: space.m, width: room, height: PACKS, fit: true }, pack),
  { type: 'Node', height: CHOSEN + space.l + GIFTS },
  layers({ width: room, height: touch }, [
    {
      type: 'Button',
      name: 'BuyAllBtn',
      skin: ui('button_gold'),
      pressedSkin: ui('button_gold_pressed'),
      slice: ground.panel.slice,
      width: room,
      height: touch,
    },
    layers({ name: 'BuyAll', width: room, height: touch - 8 }, [
      { type: 'Image', skin: 'resources/image/item/gift.png', x: 24, y: 6, width: 68, height: 68 },
      label('Label', {
        bold: true,
        align: 'center',
        fits: [`Text.${Show.allPacksFor} $1296`],
        layout: { ...edges, bottom: 8 },
      }),
    ]),
  ]),
]);

const gift = layers({ width: GIFT, height: GIFT }, [
  item('', { size: GIFT, names: { count: 'Num' } }),
  pressArea('GoodBtn'),
]);

/** What the chosen pack costs, and what it brings at once. */
const chosen = column({ name: 'BoxUp', ground: 'inset', height: CHOSEN, pad: [space.m, space.l], gap: space.m }, [
  row({ width: inner, height: 60, gap: space.m }, [
    layers({ name: 'TitleImage', height: 60 }, [
      label('Label', { look: 'title', fits: packNames, height: 60, layout: edges }),
    ]),
    layers({ width: 180, height: 60 }, [
      {
        ...label('PrizeO', { look: 'small', align: 'right', fits: ['Text.ShortcutDeal.originalPriceText'] }),
        x: 180,
        y: 14,
        anchorX: 1,
      },
    ]),
  ]),
  layers({ width: inner, height: GIFT }, [
    list(
      'List',
      { sideways: true, columns: 3, fit: true, gap: space.l, anchorX: 0.5, x: inner / 2, height: GIFT },
      gift,
    ),
    found('RewardBtn4A11y', { x: 0, y: 0, width: inner, height: GIFT }),
  ]),
  button('BuyOneBtn', { width: inner, fits: [`Text.${Show.buyFor} $648`, `Text.${Show.bought}`] }),
]);

const CARD = 248;
const THING = 136;
/** Below the name of the day. */
const BELOW = 76;

const day = layers({ width: third, height: CARD }, [
  layers({ name: 'ItemBg', ground: 'cell', width: third, height: CARD }, [
    { type: 'Image', name: 'Bg', width: THING, height: THING, layout: { centerX: 0, top: BELOW } },
    { type: 'Image', name: 'Icon', width: 104, height: 104, layout: { centerX: 0, top: BELOW + 16 } },
    label('Num', {
      look: 'count',
      align: 'right',
      fits: ['×9999', '2h'],
      x: Math.round((third - THING) / 2),
      y: BELOW + THING - 35,
      width: THING,
    }),
    layers({ name: 'Box', layout: edges, visible: false }, [
      plate('', 'inset', { alpha: 0.6 }),
      { type: 'Image', skin: ui('check'), width: 88, height: 88, layout: { centerX: 0, centerY: 0 } },
    ]),
  ]),
  pressArea('ExBtn'),
]);

const DAYS = 56;
const dayName = (name: string, textId: number, i: number): Part =>
  label(name, { textId, align: 'center', bold: true, x: i * (third + space.m), y: DAYS + 22, width: third });

/** Joins a day to the one before. */
const link = (name: string, i: number): Part => ({
  type: 'Image',
  name,
  skin: ui('next'),
  width: 40,
  height: 40,
  x: i * (third + space.m) - space.m / 2 - 20,
  y: DAYS + CARD / 2 - 20,
});

const days = layers({ ground: 'inset', height: GIFTS }, [
  layers({ name: 'BoxMiddle', x: space.m, y: space.m, width: inner, height: 304 }, [
    label('Label', { look: 'title', textId: Show.oneGiftADay, x: 0, y: 0, width: inner }),
    list('List', { columns: 3, gap: space.m, width: inner, height: CARD, fit: true, x: 0, y: DAYS }, day),
    dayName('Day1', Show.day1, 0),
    dayName('Day2', Show.day2, 1),
    dayName('Day3', Show.day3, 2),
    link('Progress0', 1),
    link('Progress1', 2),
  ]),
]);

/** Packs that bring something at once, and then on each of three days. */
export default page([
  column({ name: 'Box', ...inside, gap: space.l }, [
    row({ height: touch, gap: space.s }, [
      { type: 'Node', width: touch, height: touch },
      layers({ name: 'Title', ground: 'title', height: 80, pad: [48, 0], align: 'start' }, [
        label('Label', { look: 'ribbon', textId: Show.threeDaysOfHelp, align: 'center', height: 72 }),
      ]),
      lamp,
    ]),
    host('shi', [
      says('Notice', 136, { textId: Show.packsHelpThreeDays, lines: 3 }),
      found('NoticeBtn4A11y', { x: 0, y: 0, width: room, height: 214 }),
    ]),
    layers({ align: 'start' }, [packs, column({ gap: space.l }, [{ type: 'Node', height: PACKS }, chosen, days])]),
  ]),
  roundButton('BackButton', 'back', { x: space.l, y: screen.top }),
]);
