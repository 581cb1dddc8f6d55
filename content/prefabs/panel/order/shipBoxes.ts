import { button, column, dialog, item, label, type Part, row, Show, samples, space } from '../../kit/index.ts';
import { speedUpBox } from '../common/speedUpBox.ts';

const middle = { width: 640, layout: { centerX: 0, centerY: 0 }, visible: false } as const;

/** Hourglass sand for a ship on its way. */
export const speedUp: Part = speedUpBox(middle);

/** Goods for a ship: pack them, or ask friends for them. */
export const packing: Part = dialog({ name: 'Packing', title: Show.deliver, close: 'CloseButton', ...middle }, [
  row({ gap: space.l }, [
    item('Item', { size: 144, names: { count: 'Count' } }),
    column({ gap: space.s }, [
      label('Name', { look: 'title', fits: ['TextItem.ItemCfg.nameId'] }),
      label('Number', { fits: samples.share }),
    ]),
  ]),
  row({ gap: space.l }, [
    button('FindHelpBtn', { textId: Show.askForHelp, wide: true }),
    button('PackBtn', { color: 'jade', textId: Show.deliver, wide: true }),
  ]),
]);
