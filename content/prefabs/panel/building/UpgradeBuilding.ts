import {
  button,
  column,
  dialog,
  label,
  layers,
  list,
  type Part,
  plateOf,
  popup,
  row,
  samples,
  space,
  ui,
} from '../../kit/index.ts';

const width = 680;
const pad = space.l;
const HOUSE = 240;
const half = (width - 2 * pad - space.m) / 2;

/** The house as it is or will be. */
const house = (caption: string, picture: string, textId: number): Part =>
  column({ width: half, gap: space.s }, [
    label(caption, { textId, align: 'center', bold: true }),
    layers({ width: half, height: HOUSE + space.m }, [
      plateOf('inset'),
      { type: 'Image', name: picture, width: HOUSE, height: HOUSE },
    ]),
  ]);

const value = row({ height: 44, gap: space.s }, [
  { type: 'Image', name: 'Icon', width: 36, height: 36 },
  label('Name', {
    look: 'small',
    fits: [110027, 'Text.12162 10 10m', 'TextItem.201', 'TextItem.202', 'TextItem.203'],
  }),
  label('Value', { look: 'small', bold: true, align: 'right', width: 72, fits: ['9999'] }),
]);

/** What the house brings at that level. */
const values = (name: string): Part =>
  layers({ name, ground: 'cell', width: half, height: 5 * 44 + 2 * space.m, pad: space.m }, [
    list('List', { rows: 5, gap: 0, x: space.m, y: space.m, width: half - 2 * space.m + 12 }, value),
  ]);

const cost = layers({ height: 96 }, [
  plateOf('inset'),
  row({ pad: [space.m, 0], gap: space.s }, [
    { type: 'Image', name: 'Image', width: 72, height: 72 },
    label('Number', { fontSize: 27, fits: samples.share }),
  ]),
  { type: 'Button', name: 'ItemBtn' },
]);

export default popup([
  dialog({ name: 'Upgrade', title: 10212, close: 'BackButton', width, pad: [pad, 64, pad], gap: space.m }, [
    row({ gap: space.m }, [house('Label_1', 'Image_1', 10062), house('Label_2', 'Image_2', 10063)]),
    column({ name: 'Content', gap: space.m }, [
      row({ gap: space.m }, [values('Box_0'), values('Box_1')]),
      label('Title', { textId: 10064, bold: true }),
      list('List_1', { columns: 2, fit: true, height: 2 * 96 + space.m }, cost),
    ]),
    layers({ height: 48 }, [
      {
        ...label('Label_3', { fontSize: 27, fits: ['Text.60001 99'], x: 60, y: 6, width: width - 2 * pad - 60 }),
        nodes: [{ type: 'Image', name: 'Lock', width: 44, height: 44, x: -56, y: -4 }],
      } as Part,
    ]),
    button('UpgradeBtn', { color: 'jade', textId: 10024, width: width - 2 * pad }),
    { type: 'Image', skin: ui('next'), width: 72, height: 72, x: width / 2 - 36, y: 226 },
  ]),
]);
