import { color, column, label, layers, list, type Part, popup, pressArea, Show, size } from '../../kit/index.ts';
import { count } from './count.ts';
import { letters } from './letters.ts';

/** Where the plate begins, below the title. */
const TOP = 200;
const width = 528;
const cell = 143;

/** A loop of the bow, to the left or to the right of its knot. */
const loop = (way: number, size: number): number[] =>
  Array.from({ length: 24 }, (_, i) => (i * Math.PI) / 12).flatMap((turn) => [
    way * (12 + 34 * size * (1 + Math.cos(turn))),
    -10 - 12 * size * (1 + Math.cos(turn)) + 23 * size * Math.sin(turn),
  ]);

const inked = { stroke: color.brownDark, strokeWidth: 4 } as const;

/** The plate is a present, with a bow on its upper edge. */
const bow: Part = {
  type: 'Shape',
  x: width / 2,
  y: TOP,
  drawings: [
    {
      polygons: [-1, 1].map((way) => [way * 8, 0, way * 56, 12, way * 46, 19, way * 50, 30, way * 4, 16]),
      fill: '#c94f3b',
      ...inked,
    },
    { polygons: [loop(-1, 1), loop(1, 1)], fill: color.red, ...inked },
    { polygons: [loop(-1, 0.55), loop(1, 0.55)], fill: '#b8402e' },
    { rect: [-17, -26, 34, 38], radius: 12, fill: color.redLight, ...inked },
  ],
};

/** What was won. The screen makes the plate as high as the list. */
export default popup([
  layers({ name: 'RewardBox', width, height: TOP + 250, layout: { centerX: 0, centerY: 0 } }, [
    { type: 'Image', name: 'NewLight', anchorX: 0.5, anchorY: 0.5, width: 700, height: 700, x: width / 2, y: 325 },
    letters('Title', Show.youReceived, { x: 0, y: 52, width }),
    column({ name: 'Bg', ground: 'due', x: 0, y: TOP, width, height: 250 }, [
      list(
        'List_1',
        { columns: 3, rows: 6, fit: true, centred: true, gap: 8, layout: { centerX: 0, top: 32 } },
        layers({ width: cell, height: cell, anchorX: 0.5, anchorY: 0.5 }, [
          { type: 'Image', name: 'Bg', width: cell, height: cell },
          { type: 'Image', name: 'Icon', width: 112, height: 112 },
          { type: 'Image', name: 'Frame', width: cell, height: cell },
          count(cell),
          pressArea('Button_List_1'),
        ]),
      ),
      label('Label', {
        textId: Show.tapToContinue,
        fontSize: size.small,
        align: 'center',
        // A few prizes have a narrower plate.
        width: 400,
        layout: { centerX: 0, bottom: 20 },
      }),
    ]),
    bow,
  ]),
]);
