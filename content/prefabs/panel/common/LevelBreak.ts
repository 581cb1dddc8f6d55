import { color, dim, label, layers, popup, Show, screen, space } from '../../kit/index.ts';
import { letters } from './letters.ts';

const { width } = screen;
const whole = { width, height: screen.height, x: 0, y: 0 } as const;
const middle = { anchorX: 0.5, anchorY: 0.5, x: width / 2 } as const;

/** The player behind the shield of the next stage, with the highest level there. */
export default popup([
  // The words of the screen behind would shine through the light.
  dim('Shade'),
  layers({ name: 'LevelBreak', ...whole, mouseThrough: false }, [
    { type: 'Image', name: 'Light', ...middle, width: 900, height: 900, y: 600 },
    { type: 'Node', name: 'StarBox', ...whole, height: 900 },
    letters('Title', Show.breakthroughTitle, { x: 0, y: 130, width }),
    { type: 'Image', name: 'Player', ...middle, width: 380, height: 563, y: 530 },
    layers({ name: 'Bg', x: 0, y: 690, width, height: 420 }, [
      layers({ x: 180, y: 0, width: 360, height: 270 }, [
        {
          type: 'Image',
          name: 'Image_2',
          width: 360,
          height: 270,
          nodes: [
            label('BigLevel', {
              look: 'huge',
              color: color.ink,
              stroke: 0,
              fits: ['60'],
              align: 'center',
              x: 115,
              y: 70,
              width: 130,
            }),
          ],
        },
      ]),
      label('Label', {
        look: 'huge',
        fontSize: 40,
        fits: [`Text.${Show.newTopLevel} 60`],
        align: 'center',
        x: space.l,
        y: 300,
        width: width - 2 * space.l,
      }),
    ]),
  ]),
]);
