import {
  button,
  dialog,
  label,
  layers,
  list,
  plateOf,
  popup,
  pressArea,
  row,
  Show,
  space,
  ui,
} from '../../kit/index.ts';
import { staffCard } from '../../kit/staff.ts';

const width = 276;
const tall = 336;

const card = layers({ width, height: tall + 72 }, [
  { ...plateOf('selected'), name: 'Frame', x: 0, y: 0, width, height: tall + 72, visible: false },
  staffCard('Card', { width: width - 24, frame: 'Plate', x: 12, y: 12 }, [
    { type: 'Image', name: 'Logo', width: 72, height: 72, x: width - 112, y: 16 },
    label('TaskIng', {
      look: 'tinted',
      textId: Show.onBounty,
      align: 'center',
      x: 16,
      y: 216,
      width: width - 56,
    }),
  ]),
  row({ height: 56, width: 150, x: (width - 150) / 2, y: tall + 12, gap: space.s }, [
    { type: 'Image', skin: ui('refresh'), width: 48, height: 48 },
    label('RefreshTxt', { fits: ['10/10'], bold: true, width: 90 }),
  ]),
  pressArea('SelectCardBtn'),
]);

/** Who exchanges an order or a bounty for a new one. */
export default popup([
  dialog({ name: 'Box', title: Show.bookkeeper, close: 'CloseButton', layout: { centerX: 0, centerY: 0 } }, [
    label('Tips', { look: 'small', fits: [Show.whatSwapsDo, Show.nobodyToSend], align: 'center' }),
    list('List', { columns: 2, rows: 1, gap: space.m, width: 2 * width + space.m }, card),
    button('SelectCardConfirmBtn', { color: 'jade', textId: Show.swapStaff, width: 400 }),
  ]),
]);
