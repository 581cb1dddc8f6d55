import { arrange, layers, plate, roundButton, screen, space } from '../../kit/index.ts';
import { clock, countdown, hearts, hills, hint, levelName, ROW, result, table, whole } from './parts.ts';

const { width } = screen;
const FIELD = { y: 220, height: 1080 } as const;

/** A work grows under the taps of its maker, who stands where the last one fell. */
export default arrange(
  layers({ ...whole }, [
    layers({ name: 'GameClick', ...whole }, [
      hills(),
      table(FIELD.y + FIELD.height - 40),
      levelName('Bottom_1'),
      hint('Label'),
      plate('Bg_2', 'inset', { layout: { left: space.m, right: space.m, top: FIELD.y }, height: FIELD.height }),
      {
        type: 'Image',
        name: 'Image',
        skin: 'resources/image/game/handiwork/sugar_2.png',
        x: 50,
        y: 450,
        width: 620,
        height: 620,
      },
      { type: 'VBox', name: 'ClickVBox', x: 0, ...FIELD, width },
      clock('Bottom_2'),
      hearts({ x: 464, y: ROW + 8 }),
    ]),
    {
      type: 'Skeleton',
      name: 'SpineAnimation',
      source: 'resources/spine/otter.skel',
      animation: 'Idle',
      x: 564,
      y: 1190,
      scale: { x: 0.9, y: 0.9 },
    },
    ...countdown,
    roundButton('BackButton', 'back', { x: space.l, y: 56, visible: false }),
    result({
      name: 'Result',
      won: ['Label_1', 'Label_2', 'Label_3'],
      lost: ['Label_1', 'Label_2', 'Label_3'],
      list: hearts,
      close: ['ConfirmBtn', 10024],
    }),
  ]),
);
