import { arrange, dim, layers, screen } from '../../kit/index.ts';

/** The veil over everything while the client waits for the server. */
export default arrange(
  layers({ width: screen.width, height: screen.height, mouseThrough: false }, [
    dim('', { alpha: 0.5 }),
    {
      type: 'Image',
      name: 'Hourglass',
      skin: 'resources/image/load/hourglass.png',
      layout: { centerX: 0, centerY: 0 },
    },
  ]),
);
