import { arrange, ground, label, layers, row, space, ui } from '../../kit/index.ts';

const size = { width: 680, height: 72 };
const words = { look: 'light', fits: ['恭喜五香豆腐干大王的小吃摊升到了第十级！'], layout: { centerY: 0 } } as const;

/** News of the town that run through a banner. It grows from its middle. */
export default arrange(
  layers({ ...size, anchorX: 0.5, anchorY: 0.5, mouseEnabled: false }, [
    { type: 'Image', name: 'Bg', skin: ground.notice.skin, slice: ground.notice.slice },
    row({ pad: [space.l, 0], gap: space.m }, [
      { type: 'Image', name: 'Icon', skin: ui('sound_on'), width: 56, height: 56 },
      layers({ name: 'Tips', clip: true }, [label('Label', words)]),
    ]),
  ]),
);
