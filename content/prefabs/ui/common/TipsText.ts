import { arrange, label, layers, screen, space } from '../../kit/index.ts';

/** A short text that appears at the bottom, rises and fades. It stands on its lower edge. */
export default arrange(
  layers({ width: screen.width, height: 100, anchorY: 1, mouseEnabled: false }, [
    layers({ ground: 'notice', width: 680, pad: [space.l, 0] }, [
      label('TipsText', {
        look: 'toast',
        lines: 2,
        align: 'center',
        fits: ['获得 加速沙漏 999K', 'You need the building “Sweet Potato Stall” at level 10'],
      }),
    ]),
  ]),
);
