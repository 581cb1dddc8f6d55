import { arrange, label, layers, space } from '../../kit/index.ts';

/** The name of a picture button, shown above it while a finger holds it. It stands on the middle of its lower edge. */
export default arrange(
  layers(
    { ground: 'toast', width: 280, height: 64, anchorX: 0.5, anchorY: 1, pad: [space.m, 0], mouseEnabled: false },
    [label('Label', { look: 'light', align: 'center', fits: ['每日任务', 'Daily Tasks'] })],
  ),
);
