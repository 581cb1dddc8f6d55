import { button, column, counter, dialog, label, popup, progress, row, samples, space } from '../../kit/index.ts';

const bar = { layout: { left: 0, right: 0, top: 0 } } as const;

/** What is done lies over what will be. */
const expected = progress('ExpectBar', { fill: 'gold' });
const done = { ...progress('CurBar', bar), skin: '' };

export default popup([
  dialog({ name: 'SpeedUp', title: 10221, width: 640 }, [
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
      button('BackButton', { textId: 10021, wide: true }),
      button('ConfirmBtn', { color: 'jade', textId: 10024, wide: true }),
    ]),
  ]),
]);
