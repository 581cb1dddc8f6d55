import { button, dialog, label, layers, type Part, plateOf, row, Show, space, touch, ui } from '../../kit/index.ts';
import { price } from '../common/price.ts';
import { speedUpBox } from '../common/speedUpBox.ts';

const width = 640;

/** What one more place in a line costs. */
export const capacityUp: Part = dialog({ name: 'CapacityUp', title: Show.roomForOneMore, width, visible: false }, [
  label('HintLabel', { lines: 2, align: 'center', fits: [`Text.${Show.lineCanHold} 3`] }),
  price('List_9', 'Button_Item', {}, { type: 'Image', name: 'Frame', width: 120, height: 120, visible: false }),
  row({ gap: space.l }, [
    button('CancelBtn', { textId: Show.cancelButton, wide: true }),
    button('CapConfirmBtn', { color: 'jade', textId: Show.confirm, wide: true }),
  ]),
]);

/** How many seconds to buy, and whether to ask the next time. */
export const speedUp: Part = speedUpBox(
  { visible: false },
  'CancelBtn',
  layers({ height: touch }, [
    row({ name: 'SelectBox', gap: space.m }, [
      layers({ width: 64, height: 64 }, [
        plateOf('field'),
        { type: 'Image', name: 'Image', skin: ui('check'), width: 48, height: 48 },
      ]),
      label('Label', { textId: Show.dontAskAgain }),
    ]),
    { type: 'Button', name: 'SelectBtn' },
  ]),
);
