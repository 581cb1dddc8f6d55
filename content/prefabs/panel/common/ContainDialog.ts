import { column, dialog, item, label, list, popup, pressArea, Show, space } from '../../kit/index.ts';

/** So large that two of them fill a row. */
const side = 232;

const cell = column({ width: side, height: side + 92, gap: space.s }, [
  item('Item', { size: side }),
  label('Name', { lines: 2, valign: 'top', align: 'center', fits: ['TextItem.ItemCfg.nameId'] }),
]);

/** What a chest can hold. A tap anywhere leads back. */
export default popup([
  dialog({ name: 'Main', title: Show.whatIsInside, host: 'mo', layout: { centerX: 0, centerY: 0 } }, [
    list(
      'List',
      { columns: 2, rows: 2, fit: true, centred: true, gap: space.l, layout: { centerX: 0, top: 68 } },
      cell,
    ),
    label('Tips', { look: 'small', textId: Show.tapToClose, align: 'center', layout: { centerX: 0, bottom: 36 } }),
  ]),
  pressArea('BackButton'),
]);
