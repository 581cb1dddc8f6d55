import { arrange, label, layers, row, samples, space } from '../../kit/index.ts';

/** How long an event on the map still lasts. */
export default arrange(
  layers({ width: 180, height: 48, mouseEnabled: false }, [
    row({ name: 'Bg', ground: 'toast', height: 48, pad: [space.m, 0] }, [
      label('Time', { look: 'light', fontSize: 27, align: 'center', fits: samples.time }),
    ]),
  ]),
);
