import { column, dialog, item, label, list, popup, pressArea, screen, space } from '../../kit/index.ts';

const cell = column({ width: 144, height: 196, gap: space.s }, [
  item('Item'),
  label('Name', { look: 'small', lines: 2, align: 'center', fits: ['TextItem.ItemCfg.nameId'] }),
]);

/** What a chest can hold. A tap anywhere leads back. */
export default popup([
  dialog({ name: 'Main', title: 12178, width: screen.width - 2 * space.l }, [
    list('List', { sideways: true, columns: 4, fit: true, height: 196, anchorX: 0.5 }, cell),
    label('Tips', { look: 'small', align: 'center', textId: 10194 }),
  ]),
  pressArea('BackButton'),
]);
