import {
  button,
  color,
  dialog,
  type LabelOptions,
  label,
  layers,
  list,
  meadow,
  type Part,
  plateOf,
  popup,
  row,
  Show,
  samples,
  space,
  touch,
  ui,
} from '../../kit/index.ts';

const width = 680;
const pad = space.l;
const HOUSE = 272;
const inner = width - 2 * pad;
const half = (inner - space.m) / 2;
const HEAD = 64 + HOUSE + 2 * space.m + 48;
const ROW = 44;

const house = (name: string, x: number): Part => ({
  type: 'Image',
  name,
  x: x - HOUSE / 2,
  y: space.s,
  width: HOUSE,
  height: HOUSE,
});

/** The house as it is and will be; only once where it stays the same. */
const houses = layers({ height: HOUSE + space.m }, [
  plateOf('cell'),
  meadow(inner, HOUSE + space.m, 96),
  house('Image_1', half / 2),
  house('Image_2', width - 2 * pad - half / 2),
  house('Image', width / 2 - pad),
]);

const caption = (name: string, textId: Show): Part => label(name, { textId, align: 'center', bold: true });

const value = (look: Partial<LabelOptions>): Part =>
  row({ height: ROW, gap: space.s }, [
    { type: 'Image', name: 'Icon', width: 36, height: 36 },
    label('Name', {
      look: 'small',
      fits: [Show.score, `Text.${Show.earnsEvery} 10 10m`, 'TextItem.201', 'TextItem.202', 'TextItem.203'],
    }),
    label('Value', { look: 'small', bold: true, align: 'right', width: 72, fits: ['9999'], ...look }),
  ]);

/** What the house brings at that level. */
const values = (name: string, x: number, look = {}): Part => ({
  ...plateOf('cell'),
  name,
  x,
  y: 0,
  width: half,
  layout: { top: 0, bottom: 0 },
  nodes: [list('List', { rows: 5, fit: true, gap: 0, x: space.m, y: space.m, width: half - 2 * space.m }, value(look))],
});

const cost = layers({ height: 96 }, [
  plateOf('inset'),
  row({ pad: [space.m, 0], gap: space.s }, [
    { type: 'Image', name: 'Image', width: 72, height: 72 },
    label('Number', { fontSize: 27, fits: samples.share }),
  ]),
  { type: 'Button', name: 'ItemBtn' },
]);

export default popup([
  dialog(
    {
      name: 'Upgrade',
      title: Show.upgrade,
      close: 'BackButton',
      width,
      height: 1162,
      pad: [pad, 64, pad],
      gap: space.m,
      layout: { centerX: 0, centerY: 0 },
    },
    [
      houses,
      row({ gap: space.m }, [
        caption('Label_1', Show.now),
        { type: 'Image', skin: ui('next'), width: 44, height: 44 },
        caption('Label_2', Show.nextLevel),
      ]),
      {
        type: 'VBox',
        name: 'Content',
        space: space.m,
        x: pad,
        y: HEAD + space.m,
        nodes: [
          layers({ name: 'Values', width: inner, height: 5 * ROW + 2 * space.m }, [
            values('Box_0', 0),
            // What grows leads the eye.
            values('Box_1', half + space.m, { look: 'text', color: color.green }),
          ]),
          label('Title', { textId: Show.youNeed, bold: true, width: inner }),
          list('List_1', { columns: 2, fit: true, width: inner }, cost),
        ],
      },
      {
        ...label('Label_3', { fontSize: 27, fits: [`Text.${Show.reachPlayerLevel} 99`], width: inner - 60 }),
        layout: { left: pad + 60, bottom: pad + touch + space.m },
        nodes: [{ type: 'Image', name: 'Lock', width: 44, height: 44, x: -56, y: -4 }],
      } as Part,
      {
        ...button('UpgradeBtn', { color: 'jade', textId: Show.confirm, width: inner }),
        layout: { left: pad, bottom: pad },
      },
    ],
  ),
]);
