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
  plateOf('inset'),
  house('Image_1', half / 2),
  house('Image_2', width - 2 * pad - half / 2),
  house('Image', width / 2 - pad),
]);

const caption = (name: string): Part => label(name, { align: 'center', bold: true, fits: ['Text.10118 99'] });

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
    houses,
    row({ gap: space.m }, [
      caption('Label_1'),
      { type: 'Image', skin: ui('next'), width: 44, height: 44 },
      caption('Label_2'),
    ]),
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
  ]),
]);
