import { arrange, dim, found, layers, panel, Show, screen, space, touch } from '../../kit/index.ts';
import { exchange, info, record } from './poolDialogs.ts';
import { draw } from './poolDraw.ts';
import { main } from './poolPage.ts';
import { results } from './results.ts';

const { width, height } = screen;

const page = panel({ title: Show.festivalDraw, help: true }, [main]);

const help = { x: width - space.l - touch, y: screen.top, width: touch, height: touch, layout: undefined };

/** Pools to draw from, what lies in them, and what was won. */
export default {
  ...page,
  nodes: [
    ...(page.nodes ?? []),
    ...(arrange(
      layers({ width, height }, [
        found('Info2Button', help),
        dim('Bg', { visible: false }),
        info,
        record,
        exchange,
        results(Show.tapToGoOn),
        ...draw,
      ]),
    ).nodes ?? []),
  ],
};
