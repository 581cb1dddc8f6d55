import {
  column,
  dialog,
  goOn,
  item,
  label,
  list,
  type Part,
  popup,
  pressArea,
  Show,
  size,
  space,
} from '../../kit/index.ts';

/** So large that two of them fill a row. */
const side = 232;

const picture = item('Item', { size: side });
const large = { fontSize: size.title, height: 48, y: side - 40 };

const cell = column({ width: side, gap: 12 }, [
  { ...picture, nodes: picture.nodes?.map((node) => (node.name === 'Number' ? { ...node, ...large } : node)) } as Part,
  label('Name', { bold: true, lines: 2, valign: 'top', align: 'center', fits: ['TextItem.ItemCfg.nameId'] }),
]);

/** What a chest can hold. A tap anywhere leads back. */
export default popup([
  dialog({ name: 'Main', title: Show.whatIsInside, host: 'mo', width: 576, layout: { centerX: 0, centerY: 0 } }, [
    {
      type: 'Image',
      skin: 'resources/image/effect/glow.png',
      width: 432,
      height: 432,
      layout: { centerX: 0, top: -24 },
    },
    list(
      'List',
      { columns: 2, rows: 2, fit: true, centred: true, gap: space.l, layout: { centerX: 0, top: 76 } },
      cell,
    ),
    goOn('Tips', Show.tapToClose, { layout: { centerX: 0, bottom: -88 } }),
  ]),
  pressArea('BackButton'),
]);
