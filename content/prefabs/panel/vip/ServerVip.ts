import { found, inside, label, layers, list, panel, pressArea, progress, row, space, touch } from '../../kit/index.ts';
import { step } from './steps.ts';

const { width } = inside;
const BAR = 56;
/** Eight steps. */
const HEIGHT = 8 * 136 + 7 * space.m;
const whole = { x: 0, y: 0, width: touch, height: touch, layout: undefined } as const;

/** What all players of a server reach together, from the bottom up. */
export default panel({ titles: [10430], help: true }, [
  row({ height: touch, gap: space.m }, [
    layers({ width: touch, height: touch }, [
      { type: 'Image', skin: 'resources/image/item/gift.png', width: touch, height: touch },
      pressArea('ServerVipBtn', whole),
      found('RewardBtn', whole),
    ]),
    row({ name: 'Bottom_3', ground: 'inset', height: touch, pad: [space.l, 0] }, [
      label('Total', { look: 'title', align: 'center', fits: ['Text.12709 9999999'] }),
    ]),
  ]),
  {
    type: 'ScrollPanel',
    name: 'Panel',
    width,
    height: HEIGHT,
    nodes: [
      {
        type: 'Node',
        name: 'Way',
        width: BAR,
        // It lies on its side, and is turned up.
        nodes: [progress('ProgressBar', { anchorX: 0, anchorY: 0.5, angle: -90, x: BAR / 2 })],
      },
      list('List_2', { rows: 100, gap: space.m, fit: true, x: BAR, y: 0, width: width - BAR - 12 }, step(['99999'])),
    ],
  },
]);
