import {
  column,
  dialog,
  goOn,
  label,
  layers,
  list,
  type Part,
  paragraph,
  plateOf,
  pressArea,
  row,
  Show,
  screen,
  size,
  space,
} from '../../kit/index.ts';

/** The longest names and descriptions of skills. */
export const skillNames = ['Sharp Pencil', '精打细算'];
export const skillWords = ['Less of the risk “A Wrong Turn”: 15%', '“走错了路”的风险降低15%'];

const whole = { x: 0, y: 0, width: screen.width, height: screen.height } as const;
const width = 600;
const left = (screen.width - width) / 2;

/** A skill in full. The screen makes its ground, "Bg", as high as the words; a touch anywhere closes it. */
export const skillBox = (name: string, close: string): Part =>
  layers({ name, ...whole, visible: false }, [
    { ...plateOf('panel'), name: 'Bg', x: left, y: 560, width, height: 240 },
    label('Name', {
      look: 'title',
      align: 'center',
      fits: skillNames,
      x: left + space.l,
      y: 576,
      width: width - 2 * space.l,
    }),
    paragraph('Des', { fits: skillWords, x: left + space.xl, y: 636, width: width - 2 * space.xl }),
    pressArea(close),
  ]);

const career = row({ ground: 'cell', height: 152, pad: [space.l, 0], gap: space.l }, [
  { type: 'Image', name: 'Icon', width: 80, height: 80 },
  column({ gap: 4 }, [
    row({ gap: space.s }, [
      label('Name', { look: 'title', fits: ['Text.CardCareer.nameId'] }),
      layers({ name: 'Own', ground: 'jade', width: 152, height: 44 }, [
        label('Label', { look: 'sign', fontSize: size.small, textId: Show.ownTrade, align: 'center' }),
      ]),
    ]),
    label('Des', { look: 'small', lines: 2, valign: 'top', fits: ['Text.CardCareer.careerDesTextId'] }),
  ]),
  pressArea('Button_List_Career'),
]);

/** All trades, and which one is the card's own. */
export const careerBox = dialog(
  {
    name: 'CareerBox',
    title: Show.trades,
    close: 'CloseButton',
    width: 672,
    layout: { centerX: 0, centerY: 0 },
    visible: false,
  },
  [
    list('List_Career', { rows: 4, gap: space.m }, career),
    label('Tips', { look: 'small', textId: Show.tapToClose, align: 'center' }),
  ],
);

/** Somebody new has come. The screen sets the figure, which stands behind the plate. */
export const gain = layers({ name: 'Gain', ...whole, visible: false, mouseThrough: false }, [
  {
    type: 'Image',
    name: 'Light',
    skin: 'resources/image/effect/rays.png',
    anchorX: 0.5,
    anchorY: 0.5,
    width: 1100,
    height: 1100,
    x: 360,
    y: 560,
  },
  { type: 'Node', name: 'StarBox', ...whole, height: 1100 },
  { type: 'Image', name: 'Icon', width: 233, height: 300, x: 11, y: 166, scale: { x: 3, y: 3 } },
  column({ ground: 'panel', x: left - 20, y: 960, width: width + 40, pad: [space.xl, space.l], gap: space.s }, [
    layers({ height: 64 }, [
      label('Name', { look: 'caption', fontSize: 44, bold: true, fits: ['TextItem.Card.nameId'], x: 0, width: 420 }),
      { type: 'Image', name: 'Badge', x: 432, y: 4 },
    ]),
    row({ gap: space.m }, [
      { type: 'Image', name: 'CareerIcon', width: 64, height: 64 },
      label('Career', { look: 'title', fits: ['Text.CardCareer.nameId'] }),
    ]),
    label('Des', { lines: 2, fits: ['Text.CardCareer.recruitDesTextId'], valign: 'top' }),
  ]),
  goOn('Tips', Show.tapToContinue, { x: 110, y: 1248 }),
  pressArea('CloseBtn'),
]);
