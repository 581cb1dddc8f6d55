import { arrange, color, layers, roundButton, Show, screen, space, ui, wide } from '../../kit/index.ts';
import { clock, countdown, hearts, hills, hint, levelName, ROW, result, table, timer, whole } from './parts.ts';

const { width } = screen;
const FIELD = { y: 236, height: 1064 } as const;

/** Above the work. */
const SKY = 345;

const inked = { stroke: color.brown, strokeWidth: 4 } as const;

/** Goes with the cook, below the feet. */
const stool = [
  {
    polygons: [
      [-64, 8, -44, 8, -56, 70, -76, 70],
      [44, 8, 64, 8, 76, 70, 56, 70],
    ],
    fill: '#b98d5c',
    ...inked,
  },
  { rect: [-92, -6, 184, 26], radius: 12, fill: '#e3b980', ...inked },
] as const;

/** A work grows under the taps of its maker, who stands where the last one fell. */
export default arrange(
  layers({ ...whole }, [
    layers({ name: 'GameClick', ...whole }, [
      hills(),
      { type: 'Shape', name: 'Bg_2', x: 0, ...FIELD, width },
      // The work lies on their joints.
      { type: 'VBox', name: 'ClickVBox', x: 0, ...FIELD, width },
      // The wall ends in a shelf.
      { type: 'Shape', drawings: [{ rect: [wide.left, FIELD.y - 14, wide.width, 26], fill: '#b98048', ...inked }] },
      table(FIELD.y + FIELD.height),
      levelName('Bottom_1'),
      hint('Label'),
      {
        type: 'Image',
        name: 'Image',
        skin: 'resources/image/game/handiwork/sugar_2.png',
        x: 120,
        y: 526,
        width: 480,
        height: 480,
      },
      { type: 'Image', name: 'Hand', skin: ui('hand'), x: 16, y: 800, width: 144, height: 144 },
      clock('Bottom_2'),
      hearts({ x: 464, y: ROW + 8 }),
    ]),
    {
      type: 'Skeleton',
      name: 'SpineAnimation',
      source: 'resources/spine/otter.skel',
      animation: 'Idle',
      // Beside the work, and small enough to leave it in view.
      x: 612,
      y: 1226,
      scale: { x: 0.72, y: 0.72 },
      nodes: [{ type: 'Shape', name: 'Stool', drawings: stool }],
    },
    timer(SKY),
    ...countdown(SKY),
    roundButton('BackButton', 'back', { x: space.l, y: 56, visible: false }),
    result({
      name: 'Result',
      won: ['Label_1', 'Label_2', 'Label_3'],
      lost: ['Label_1', 'Label_2', 'Label_3'],
      list: hearts,
      close: ['ConfirmBtn', Show.confirm],
    }),
  ]),
);
