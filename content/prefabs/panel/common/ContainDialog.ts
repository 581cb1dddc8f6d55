import { column, dialog, item, label, list, popup, pressArea, Show, space } from '../../kit/index.ts';

const cell = column({ width: 144, height: 196, gap: space.s }, [
  item('Item'),
  label('Name', { look: 'small', lines: 2, align: 'center', fits: ['TextItem.ItemCfg.nameId'] }),
]);

/** What a chest can hold. A tap anywhere leads back. */
export default popup([
  dialog({ name: 'Main', title: Show.whatIsInside, host: 'mo' }, [
    list('List', { sideways: true, columns: 4, fit: true, height: 196, anchorX: 0.5 }, cell),
    label('Tips', { look: 'small', textId: Show.tapToClose, align: 'center' }),
  ]),
  pressArea('BackButton'),
]);
