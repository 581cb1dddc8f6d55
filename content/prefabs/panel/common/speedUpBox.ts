import {
  type BoxOptions,
  button,
  column,
  counter,
  dialog,
  label,
  type Part,
  progress,
  row,
  Show,
  samples,
  space,
} from '../../kit/index.ts';

/** What is done lies over what will be. */
const expected = progress('ExpectBar', { fill: 'gold' });
const done = { ...progress('CurBar', { layout: { left: 0, right: 0, top: 0 } }), skin: '' };

/** How much hourglass sand to spend on what is under way; `more` stands above the buttons. */
export const speedUpBox = (fields: BoxOptions = {}, cancel = 'CancelBtn', ...more: readonly Part[]): Part =>
  dialog({ name: 'SpeedUp', title: Show.speedUp, width: 640, open: true, gap: space.xl, ...fields }, [
    // What it takes stands over the title, in its light.
    {
      type: 'Image',
      skin: 'resources/image/effect/glow.png',
      width: 380,
      height: 380,
      layout: { centerX: 0, top: -330 },
    },
    {
      type: 'Image',
      skin: 'resources/image/item/hourglass.png',
      width: 176,
      height: 176,
      layout: { centerX: 0, top: -200 },
    },
    column({ name: 'Bg_2', gap: space.s }, [
      row({ height: 48 }, [
        label('', { textId: Show.timeLeft }),
        label('Label', { fits: samples.time, bold: true, align: 'right' }),
      ]),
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
      ends: [Show.min, Show.max],
      fits: samples.time,
    }),
    ...more,
    row({ gap: space.l }, [
      button(cancel, { textId: Show.cancelButton, wide: true }),
      button('ConfirmBtn', { color: 'jade', textId: Show.confirm, wide: true }),
    ]),
  ]);
