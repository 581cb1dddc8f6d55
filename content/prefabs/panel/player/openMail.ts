import {
  button,
  dialog,
  label,
  layers,
  list,
  type Part,
  paragraph,
  pressArea,
  Show,
  scrolling,
  space,
  touch,
} from '../../kit/index.ts';
import { count } from '../common/count.ts';

const width = 656;
const inner = width - 2 * space.xl;
const paper = 640;
const top = space.xl + space.l;
const cell = 116;
/** What the screen adds to the height of the list: the line above it and its edges. */
const AROUND = 80;
const presents = AROUND + 2 * cell + space.m;

/** From the lower edge of the box to the presents. */
const FOOT = space.xl + touch + space.l + space.m;
const edge = space.xl + space.m;

const square = { width: cell, height: cell } as const;

const present: Part = layers(square, [
  { type: 'Image', name: 'Bottom', ...square },
  { type: 'Image', name: 'Bg', ...square },
  { type: 'Image', name: 'Item', width: 84, height: 84 },
  count(cell),
  pressArea('Button_List_2'),
]);

/** A letter, with the presents that lie on the lower part of the paper. The screen makes it as high as its words. */
export const openMail = dialog(
  {
    name: 'MailInfo',
    titles: ['TextMail.MailCfg.titleId'],
    close: 'CloseInfo',
    width,
    height: top + paper + space.l + touch + space.xl,
    layout: { centerX: 0, centerY: 0 },
    visible: false,
  },
  [
    layers({ ground: 'cell', layout: { left: space.xl, right: space.xl, top, bottom: FOOT - space.m } }, []),
    {
      ...scrolling('TextPanel', paragraph('Label', { fits: ['TextMail.MailCfg.contentId'], leading: space.s })),
      x: space.xl + space.l,
      y: top + space.l,
      width: inner - 2 * space.l,
      height: paper - presents - 2 * space.l - space.m,
    },
    button('HandleMail', {
      color: 'jade',
      fits: [Show.collect, Show.deleteMail],
      width: inner,
      layout: { left: space.xl, bottom: space.xl },
    }),
    {
      type: 'Button',
      name: 'Mail2Button',
      visible: false,
      height: touch,
      layout: { left: space.xl, right: space.xl, bottom: space.xl },
    },
    layers({ name: 'ItemList', ground: 'inset', height: presents, layout: { left: edge, right: edge, bottom: FOOT } }, [
      label('', {
        look: 'small',
        textId: Show.withThisLetter,
        align: 'center',
        layout: { left: 0, right: 0, top: 12 },
      }),
      list('List_2', { columns: 4, rows: 2, fit: true, gap: space.m, layout: { centerX: 0, top: 52 } }, present),
    ]),
  ],
);
