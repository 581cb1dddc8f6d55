import {
  button,
  label,
  layers,
  paragraph,
  plate,
  popup,
  roundButton,
  type TextId,
  text as looks,
  space,
  touch,
} from '../../kit/index.ts';

const width = 600;
const inner = width - 2 * space.xl;

/** What all boxes have in common: a plate in the middle of the screen, with a title across its upper edge. */
const hidden = { ground: 'panel', width, layout: { centerX: 0, centerY: 0 }, visible: false } as const;

/** Half of the lower edge. */
const half = { width: (inner - space.l) / 2 };
const lower = { left: { left: space.xl, bottom: space.xl }, right: { right: space.xl, bottom: space.xl } };

const title = (titles: readonly TextId[]) =>
  layers({ name: 'Title', x: 90, y: -36, width: width - 180, height: 80, pad: [48, 0] }, [
    plate('Bottom', 'title'),
    label('Label', { look: 'title', fits: titles, align: 'center' }),
  ]);

/** Asks for a yes or no. The screen makes it as high as the question. */
const textBox = layers({ name: 'TextBox', ...hidden, height: 400 }, [
  title([20047, 12148, 'Leave the building site?']),
  paragraph('Content_1', { fits: [12149, 20048], align: 'center', x: space.xl, y: 0, width: inner }),
  paragraph('Content_2', {
    look: 'small',
    fits: ['What goes beyond the limit is lost.'],
    align: 'center',
    width: inner,
    layout: { centerX: 0, bottom: space.xl + touch + space.l },
  }),
  button('Cancel', { textId: 10020, ...half, layout: lower.left }),
  button('Confirm', { color: 'jade', fits: [10024, 10040], ...half, layout: lower.right }),
  roundButton('CloseButton', 'close', { layout: { right: -16, top: -36 } }),
]);

export default popup([textBox]);
