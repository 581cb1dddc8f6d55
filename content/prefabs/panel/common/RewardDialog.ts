import { column, label, layers, list, popup, pressArea, size, space } from '../../kit/index.ts';
import { count } from './count.ts';
import { letters } from './letters.ts';

/** Where the plate begins, below the title. */
const TOP = 200;
const width = 560;
const cell = 152;

/** What was won. The screen makes the plate as high as the list. */
export default popup([
  layers({ name: 'RewardBox', width, height: TOP + 250, layout: { centerX: 0, centerY: 0 } }, [
    { type: 'Image', name: 'NewLight', anchorX: 0.5, anchorY: 0.5, width: 700, height: 700, x: width / 2, y: 325 },
    letters('Title', 10074, { x: 0, y: 88, width }),
    column({ name: 'Bg', ground: 'panel', x: 0, y: TOP, width, height: 250 }, [
      list(
        'List_1',
        { columns: 3, rows: 6, fit: true, centred: true, gap: 20, layout: { centerX: 0, top: space.l } },
        layers({ width: cell, height: cell, anchorX: 0.5, anchorY: 0.5 }, [
          { type: 'Image', name: 'Bg', width: cell, height: cell },
          { type: 'Image', name: 'Icon', width: 118, height: 118 },
          { type: 'Image', name: 'Frame', width: cell, height: cell },
          count(cell),
          pressArea('Button_List_1'),
        ]),
      ),
      label('Label', {
        textId: 10075,
        fontSize: size.small,
        align: 'center',
        // A few prizes have a narrower plate.
        width: 400,
        layout: { centerX: 0, bottom: space.l },
      }),
    ]),
  ]),
]);
