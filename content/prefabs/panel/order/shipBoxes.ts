import {
  button,
  color,
  column,
  counter,
  dialog,
  item,
  label,
  type Part,
  progress,
  row,
  samples,
  space,
} from '../../kit/index.ts';

const middle = { width: 640, layout: { centerX: 0, centerY: 0 }, visible: false } as const;

/** What is done lies over what will be. */
const expected = progress('ExpectBar', { fill: 'gold' });
const done: Part = { ...progress('CurBar', { layout: { left: 0, right: 0, top: 0 } }), skin: '' } as Part;

/** Hourglass sand for a ship on its way. */
export const speedUp: Part = dialog({ name: 'SpeedUp', title: 10221, ...middle }, [
  column({ name: 'Bg_2', gap: space.s }, [
    label('Label', { look: 'title', fits: samples.time, align: 'center' }),
    { ...expected, nodes: [...(expected.nodes ?? []), done] },
  ]),
  counter('Number', {
    names: {
      number: 'Label',
      slider: 'TimeSlider',
      less: 'ReduceBtn',
      more: 'AddBtn',
      least: 'MinBtn',
      most: 'MaxBtn',
    },
    ends: [10048, 10047],
    fits: samples.time,
  }),
  row({ gap: space.l }, [
    button('CancelBtn', { textId: 10021, wide: true }),
    button('ConfirmBtn', { color: 'jade', textId: 10024, wide: true }),
  ]),
]);

/** Goods for a ship: pack them, or ask friends for them. */
export const packing: Part = dialog({ name: 'Packing', title: 10356, close: 'CloseButton', ...middle }, [
  row({ gap: space.l }, [
    item('Item', { size: 144, names: { count: 'Count' } }),
    column({ gap: space.s }, [
      label('Name', { look: 'title', fits: ['TextItem.ItemCfg.nameId'] }),
      label('Number', { stroke: 2, strokeColor: color.outline, fits: samples.share }),
    ]),
  ]),
  row({ gap: space.l }, [
    button('FindHelpBtn', { textId: 10354, wide: true }),
    button('PackBtn', { color: 'jade', textId: 10356, wide: true }),
  ]),
]);
