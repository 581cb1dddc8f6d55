import type { NodeSpec } from '../../../../src/engine/index.ts';
import { color, dim, keys, label, layers, type Part, plateOf, Show, screen, ui } from '../../kit/index.ts';
import { drum } from './poolPage.ts';

const { width, height } = screen;

/** The skin of the drum: the dive ends in this colour, and the cards circle before it. */
const SKIN = color.cream;

const card = { width: 260, height: 320 };
const place = { x: width / 2, y: 690 };

/** A photograph with a whirl in its window and the lantern before it. */
const photo = (name: string): NodeSpec => ({
  type: 'Node',
  name,
  ...card,
  ...place,
  anchorX: 0.5,
  anchorY: 0.5,
  scale: { x: 1.5, y: 1.5 },
  nodes: [
    { type: 'Image', name: 'Face', ...card },
    { type: 'Image', name: 'Bg', x: 30, y: 37, width: 200, height: 200 },
    { type: 'Image', name: 'Logo', skin: 'resources/image/card/logo.png', x: 82, y: 89, width: 96, height: 96 },
  ],
});

/**
 * The card in front fades, and lies there again for the next time. If it flew away, the light ground would flash at
 * five cards a second, which can bring on a seizure.
 */
const fading = { alpha: keys({ 0: 1, 250: 1, 1000: 0 }) };

/** What is seen from the dive to the first prize. The dive leads into "Target". */
export const draw: readonly Part[] = [
  {
    type: 'Image',
    name: 'Target',
    skin: ui('white'),
    color: SKIN,
    ...drum,
    anchorX: 0.5,
    anchorY: 0.5,
    width: 5 * width,
    height: 2 * height,
    visible: false,
  },
  layers({ name: 'Image', width, height, visible: false }, [
    { ...dim('Ground'), skin: ui('white'), slice: undefined, color: SKIN } as NodeSpec,
    {
      type: 'Image',
      name: 'Rays',
      skin: 'resources/image/effect/rays.png',
      alpha: 0.5,
      width: 1500,
      height: 1500,
      x: place.x - 750,
      y: place.y - 750,
    },
    photo('Behind'),
    {
      ...photo('Front'),
      type: 'Animator',
      motions: {
        LotterySlide_Up: { tracks: { '': fading } },
        LotterySlide_Rest: { tracks: { '': { alpha: keys({ 0: 1 }) } } },
      },
    } as NodeSpec,
    layers({ name: 'Bg', x: 160, y: 1240, width: 400, height: 72 }, [
      { ...plateOf('toast'), width: 400, height: 72 },
      label('Label', { look: 'light', align: 'center', textId: Show.tapToGoOn }),
    ]),
  ]),
  {
    type: 'Button',
    name: 'CloseImageBtn',
    width: 3 * width,
    height: 2 * height,
    visible: false,
    layout: { centerX: 0, centerY: 0 },
  },
];
