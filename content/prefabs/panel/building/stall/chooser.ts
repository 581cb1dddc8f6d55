import {
  across,
  button,
  column,
  dim,
  label,
  layers,
  list,
  type Part,
  plateOf,
  pressArea,
  ribbonTitle,
  roundButton,
  row,
  Show,
  samples,
  screen,
  space,
  touch,
  ui,
} from '../../../kit/index.ts';
import { hot } from './stack.ts';

const width = 672;
const inner = width - 2 * space.l;
const left = (screen.width - width) / 2;
const HEIGHT = 1320;
const top = (screen.height - HEIGHT) / 2 + 20;
const TABS = 72;
const GOODS = TABS + touch + space.m;
const LIST = 768;
const DETAILS = GOODS + LIST + space.m;

const kindName = { look: 'small', bold: true, align: 'center' } as const;

const kind = layers({ height: touch }, [
  { ...plateOf('cell'), name: 'Bg', height: touch },
  label('Label', { ...kindName, fits: ['TextItem.ItemTypeTranslate.textId'], lines: 2, width: 136 }),
  pressArea('Button_List_3'),
]);

const goods = layers({ height: 120 }, [
  { ...plateOf('cell'), name: 'Bg', height: 120 },
  row({ height: 120, pad: [space.m, 0], gap: space.m }, [
    { type: 'Image', name: 'Icon', width: 88, height: 88 },
    column({ gap: 0, pack: 'center' }, [
      label('Name', { bold: true, lines: 2, height: 64, fits: ['TextItem.ItemCfg.nameId'] }),
      layers({ name: 'Number', height: 34 }, [
        label('Label', { look: 'small', fits: [`Text.${Show.onSaleHere} 9999`] }),
      ]),
    ]),
    hot({}),
    column({ name: 'Profit', width: 170, gap: 4 }, [
      label('ShowLabel', { look: 'small', textId: Show.price, align: 'center' }),
      row({ gap: 4 }, [
        label('Label', { bold: true, fits: ['99999'], align: 'center' }),
        { type: 'Image', name: 'Image', skin: ui('arrow_up'), width: 36, height: 36 },
      ]),
    ]),
  ]),
  pressArea('Button_List_4'),
]);

const detail = row({ height: 56, gap: space.s }, [
  { type: 'Image', name: 'Icon', width: 44, height: 44 },
  label('Label', {
    bold: true,
    fontSize: 25,
    fits: ['TextItem.ItemCfg.nameId', 'TextItem.ItemTypeTranslate.textId', ...samples.amount],
  }),
  { type: 'Image', name: 'UP', skin: ui('arrow_up'), width: 32, height: 32 },
]);

const buttons = { width: 256, height: touch } as const;

const box = layers({ name: 'Bg', ground: 'panel', x: left, y: top, width, height: HEIGHT }, [
  ribbonTitle(
    'Title',
    [Show.firstSpot, Show.secondSpot, Show.thirdSpot, Show.fourthSpot, Show.treasures],
    across(width),
  ),
  layers({ name: 'All', x: space.l, y: TABS, width: 120, height: touch }, [
    { ...plateOf('cell'), name: 'Bg' },
    label('Label', { ...kindName, textId: Show.allGoods }),
  ]),
  list(
    'List_3',
    { sideways: true, columns: 3, gap: space.s, x: 152, y: TABS, width: inner - 128, height: touch },
    {
      ...kind,
      width: 160,
    },
  ),
  layers({ name: 'Frame', ground: 'inset', x: space.l, y: GOODS, width: inner, height: LIST }, [
    list('List_4', { gap: space.s, x: 12, y: 12, width: inner - 24, height: LIST - 24 }, goods),
  ]),
  button('DownBtn', { textId: Show.takeBack, ...buttons, layout: { centerX: -140, bottom: space.xl } }),
  button('AddBtn', { color: 'jade', textId: Show.putOnSale, ...buttons, layout: { centerX: 140, bottom: space.xl } }),
]);

/** What to put on a place of the stall. */
export const chooser = layers({ name: 'Warehouse', width: screen.width, height: screen.height, visible: false }, [
  dim('Dim'),
  box,
  pressArea('AllBtn', { x: left + space.l, y: top + TABS, width: 120, height: touch, layout: undefined }),
  layers({ name: 'Frame', ground: 'cell', x: left + space.l, y: top + DETAILS, width: inner, height: 200 }, [
    list('List_2', { columns: 2, gap: space.s, fit: true, x: space.m, y: space.m, width: inner - 2 * space.m }, detail),
    row({ name: 'Time', x: space.m, y: 140, width: 290, height: 48, gap: space.s }, [
      { type: 'Image', name: 'Image', skin: ui('clock'), width: 44, height: 44 },
      label('Label', { bold: true, fontSize: 27, fits: samples.time }),
    ]),
  ]),
  roundButton('CloseButton', 'close', { x: left + width - 72, y: top - 36 }),
]);

const sale = (name: string, titleId: number, ...more: readonly Part[]): Part =>
  column({ name, ground: name === 'Now' ? 'selected' : 'cell', pad: space.l, gap: space.s }, [
    layers({ name: 'Title', height: 48 }, [label('Label', { look: 'title', textId: titleId })]),
    {
      ...label('Label', { lines: 2, fits: ['Text.SaleShopHotCfg.insideText'] }),
      ...(name === 'Now' && { nodes: [hot({ layout: { right: 0, top: -52 } })] }),
    } as Part,
    ...more,
  ]);

/** What sells best now, and what will. */
export const hotSale = layers({ name: 'HotSale', width: screen.width, height: screen.height, visible: false }, [
  dim('Dim'),
  column({ name: 'Bg', ground: 'panel', width: 600, pad: [space.xl, 72, space.xl], gap: space.l }, [
    sale('Now', Show.demandNow),
    sale(
      'Next',
      Show.demandNext,
      row({ name: 'Refresh', height: 48, gap: space.s }, [
        { type: 'Image', name: 'Image', skin: ui('clock'), width: 40, height: 40 },
        label('Label', { fits: samples.time }),
      ]),
    ),
    ribbonTitle('Title', Show.inDemand, across(600)),
    { ...roundButton('CloseButton', 'close', { x: 528, y: -36 }) },
  ]),
]);
