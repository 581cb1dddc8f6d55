import {
  across,
  button,
  column,
  cornerLamp,
  counter,
  dialog,
  dim,
  item,
  label,
  layers,
  list,
  type Part,
  paragraph,
  plate,
  popup,
  pressArea,
  ribbonTitle,
  roof,
  roundButton,
  row,
  Show,
  screen,
  scrolling,
  space,
  touch,
  ui,
} from '../../kit/index.ts';
import { count } from './count.ts';
import { price } from './price.ts';

const width = 640;
const inner = width - 2 * space.xl;
const middle = { layout: { centerX: 0, centerY: 0 }, visible: false } as const;

/** Names and descriptions of all that can be looked at. */
const names = ['TextItem.ItemCfg.nameId', 'TextItem.CurrencyCfg.nameId'];
const descriptions = ['TextItem.ItemCfg.desId', 'TextItem.CurrencyCfg.desId'];

/** The picture of an item, whose count the finger finds, and what else lies on it. */
const picture = (size: number, ...more: Part[]): Part => {
  const part = item('Item', { size });
  const nodes = part.nodes?.map((node) => (node.name === 'Number' ? { ...node, mouseThrough: false } : node)) ?? [];
  return { ...part, nodes: [...nodes, ...more] };
};

const half = (inner - space.l) / 2;
const lower = (side: 'left' | 'right') => ({ width: half, layout: { [side]: space.xl, bottom: space.xl } });

/** A question. The screen makes it as high as its texts. */
const textBox = layers({ name: 'TextBox', ground: 'box', width, height: 400, ...middle }, [
  roof(width),
  // On it, whenever the player leaves.
  { type: 'Skeleton', name: 'Otter', animation: 'Wave', x: width / 2, y: -70, visible: false },
  cornerLamp,
  layers({ name: 'Title', height: 80, pad: [48, 0], align: 'start', ...across(width) }, [
    plate('Bottom', 'title'),
    label('Label', {
      look: 'ribbon',
      fits: [Show.useItems, Show.yourChoice, 'Leave the building?'],
      align: 'center',
      height: 72,
    }),
  ]),
  paragraph('Content_1', {
    fontSize: 34,
    fits: [Show.openGiftAndTake, Show.confirmUse],
    align: 'center',
    x: space.xl,
    y: 0,
    width: inner,
  }),
  paragraph('Content_2', {
    look: 'small',
    fits: ['What goes beyond the limit is lost.'],
    align: 'center',
    width: inner,
    layout: { centerX: 0, bottom: space.xl + touch + space.l },
  }),
  button('Cancel', { textId: Show.cancel, ...lower('left') }),
  button('Confirm', { color: 'jade', fits: [Show.confirm, Show.collect], ...lower('right') }),
  roundButton('CloseButton', 'close', { layout: { right: -16, top: -36 } }),
]);

const owned = label('Number', { look: 'small', fits: [`Text.${Show.owned} 999.99K`], mouseThrough: false });

/** An owned item. The button that sells it stands below the others, where the box can end before it. */
const itemBox = dialog(
  { name: 'ItemBox', title: Show.items, close: 'CloseButton', width, height: 480, pad: [space.xl, 48], ...middle },
  [
    row({ height: 160, gap: space.l }, [
      picture(160),
      column({ name: 'Info', gap: 4, mouseThrough: false }, [
        label('Name', { look: 'title', fits: names }),
        owned,
        scrolling('TextPanel', paragraph('Des', { look: 'small', fits: descriptions })),
      ]),
    ]),
    button('GainButton', { textId: Show.howToObtain, width: inner }),
    button('SellButton', { color: 'gold', textId: Show.sell, width: inner }),
  ],
);

/** How many of an item. */
const useBox = dialog({ name: 'UseBox', close: 'CloseButton', width, gap: space.xl, ...middle }, [
  row({ height: 208, gap: space.l }, [
    picture(
      208,
      { type: 'Image', name: 'Image_1', skin: ui('search'), width: 48, height: 48, x: -12, y: -12 },
      pressArea('ShowButton'),
    ),
    column({ name: 'Info', gap: 4, mouseThrough: false }, [
      label('Name', { look: 'title', fits: names }),
      owned,
      label('Des', { look: 'small', lines: 3, valign: 'top', fits: descriptions }),
    ]),
  ]),
  counter('Number', { ends: [Show.min, Show.max], mouseThrough: false }),
  button('ConfirmButton', { color: 'jade', fits: [Show.use, 'Put on the stall'], width: inner }),
  ribbonTitle('', [Show.items, 'Put on the stall'], across(width)),
]);

const sheet = { width: screen.width - 2 * space.m, inner: screen.width - 2 * (space.m + space.xl) } as const;

/**
 * A thing and where to get it. The screen makes it as high as the list of places. It may be asked for over any other
 * box, so it lies at the lower end of the screen and darkens all else.
 */
const gainBox = layers(
  { name: 'GainBox', width: sheet.width, height: 275, visible: false, layout: { centerX: 0, bottom: space.m } },
  [
    dim('Shade', { height: 4 * screen.height }),
    plate('Plate', 'panel'),
    { type: 'Node', name: 'DetailsButton', mouseThrough: false, width: sheet.width, height: 196, x: 0, y: 0 },
    { ...picture(136), x: space.xl, y: space.xl },
    label('Name', { look: 'title', fits: names, x: 200, y: space.xl, width: sheet.width - 296 }),
    label('Des', {
      look: 'small',
      lines: 3,
      valign: 'top',
      fits: descriptions,
      x: 200,
      y: 90,
      width: sheet.width - 240,
    }),
    label('OpenGainButton', {
      textId: Show.howToObtain,
      bold: true,
      mouseThrough: false,
      x: space.xl,
      y: 196,
      width: sheet.inner,
    }),
    list(
      'List_1',
      { fit: true, gap: space.s, x: space.xl, y: 244, width: sheet.inner },
      row({ ground: 'cell', height: touch, pad: [space.m, 0], gap: space.s }, [
        label('Gain', { fits: ['TextItem.FunctionOpen.textId'] }),
        { type: 'Image', skin: ui('next'), width: 44, height: 44 },
        pressArea('Button_List_1'),
      ]),
    ),
    roundButton('CloseGainButton', 'close', { layout: { right: -8, top: -36 } }),
  ],
);

/** A price. */
const consumeBox = dialog({ name: 'ConsumeBox', titles: ['Repair the theatre'], width, ...middle }, [
  label('Label', { lines: 2, align: 'center', fits: ['With these the town can build on new land.'] }),
  column('Bottom', [price('List', 'Button_Item', {})]),
  row({ gap: space.l }, [
    button('CloseButton', { textId: Show.cancelButton, wide: true }),
    button('ConfirmButton', { color: 'jade', textId: Show.confirm, wide: true }),
  ]),
]);

/** What a thing can hold. */
const containBox = dialog({ name: 'ContainBox', title: Show.whatCanBeInside, width, ...middle }, [
  list(
    'List_4',
    { rows: 5, gap: space.s },
    row({ name: 'Button_List_2', ground: 'cell', height: 120, pad: space.s, gap: space.m }, [
      layers({ width: 104, height: 104 }, [
        { type: 'Image', name: 'Bg', width: 104, height: 104 },
        { type: 'Image', name: 'Icon', width: 75, height: 75 },
        { type: 'Image', name: 'Frame', width: 104, height: 104 },
        count(104),
      ]),
      column({ gap: 4 }, [
        label('Name', { fits: [`Text.${Show.thingAndCount} Bowl of Rice 999`] }),
        label('Prob', { look: 'small', fits: [`Text.${Show.dropRate} 99.99`] }),
      ]),
    ]),
  ),
  button('CancelButton', { color: 'jade', textId: Show.confirm, width: inner }),
]);

export default popup([textBox, itemBox, useBox, consumeBox, containBox, gainBox]);
