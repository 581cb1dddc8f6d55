import { TABLES_FAILED } from '../../../../src/core/builtInTexts.ts';
import { arrange, label, layers, type Part, ShowEarly, screen, softKeys, space } from '../../kit/index.ts';

/** How far below the upper edge the makers' signs hang. */
const LOW = 240;

/** One of the makers' two signs, on its cord. */
const sign = (name: string, picture: string, x: number): Part => ({
  type: 'Image',
  name,
  skin: `resources/image/load/${picture}.png`,
  width: 240,
  height: 240,
  anchorX: 0.5,
  anchorY: 0.5,
  x,
  y: LOW,
  nodes: [{ type: 'Shape', drawings: [{ line: [120, -screen.height, 120, 4], stroke: '#4a3a2c', strokeWidth: 5 }] }],
});

/** The board with their words, on cords behind both signs. The panel writes it as soon as it has the texts. */
const board = layers({ name: 'Board', x: 60, y: LOW, width: 600, height: 252 }, [
  {
    type: 'Shape',
    drawings: [
      { line: [160, 0, 160, 160], stroke: '#4a3a2c', strokeWidth: 5 },
      { line: [440, 0, 440, 160], stroke: '#4a3a2c', strokeWidth: 5 },
      { rect: [3, 152, 594, 97], radius: 24, fill: '#fff3cf', stroke: '#4a3a2c', strokeWidth: 6 },
    ],
  },
  label('Words', {
    look: 'large',
    fits: [`TextLoad.${ShowEarly.eyeOrEar}`],
    align: 'center',
    x: 20,
    y: 160,
    width: 560,
    height: 80,
  }),
]);

/** A sign is let down after this many milliseconds. */
const coming = (after: number) => ({ y: softKeys({ [after]: -400, [after + 420]: LOW + 16, [after + 600]: LOW }) });

/** The makers' signs, where the name of the game has just been. */
export default arrange(
  layers({ width: screen.width, height: screen.height }, [
    layers({ name: 'HomePage', mouseThrough: false }, [
      {
        type: 'Animator',
        name: 'Signs',
        nodes: [board, sign('Eye', 'UI_qd_panel_gslogo', 220), sign('Ear', 'UI_qd_panel_gslogo2', 500)],
        motions: { come: { tracks: { Board: coming(100), Eye: coming(0), Ear: coming(200) } } },
      },
      label('Failure', {
        look: 'toast',
        fits: [TABLES_FAILED],
        x: space.xl,
        y: 130,
        width: screen.width - 2 * space.xl,
        lines: 6,
        align: 'center',
        visible: false,
      }),
    ]),
  ]),
);
