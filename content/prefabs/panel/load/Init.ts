import { TABLES_FAILED } from '../../../../src/core/builtInTexts.ts';
import { arrange, label, layers, type Part, screen, softKeys, space } from '../../kit/index.ts';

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

/** A sign is let down after this many milliseconds. */
const coming = (after: number) => ({ y: softKeys({ [after]: -160, [after + 420]: LOW + 16, [after + 600]: LOW }) });

/** The makers' signs, where the name of the game has just been. */
export default arrange(
  layers({ width: screen.width, height: screen.height }, [
    layers({ name: 'HomePage', mouseThrough: false }, [
      {
        type: 'Animator',
        name: 'Signs',
        nodes: [sign('Eye', 'UI_qd_panel_gslogo', 220), sign('Ear', 'UI_qd_panel_gslogo2', 500)],
        motions: { come: { tracks: { Eye: coming(0), Ear: coming(200) } } },
      },
      // The screen writes it as soon as it has the texts.
      label('Words', {
        look: 'toast',
        fontSize: 44,
        fits: ['TextLoad.10567'],
        align: 'center',
        x: 40,
        y: 396,
        width: 640,
      }),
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
