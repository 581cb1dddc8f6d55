import { arrange, layers, type Part, roundButton, Show, screen, space } from '../../kit/index.ts';
import { clock, countdown, hills, hint, levelName, ROW, result, rounds, table, timer, whole } from './parts.ts';

/** Where bubbles drift; the game reckons with its corner. */
const AREA = { x: 25, y: 253, width: 670, height: 1080 } as const;

/** Bubbles begin in rows of three and two. Among them the sky is free for the countdown. */
const starts = [0, 1, 2, 3, 4].flatMap((row) =>
  (row % 2 ? [225, 445] : row === 2 ? [110, 560] : [110, 335, 560]).map((x) => ({ x, y: 120 + row * 210 })),
);
const SKY = AREA.y + 120 + 2 * 210;
const places = [...starts, { x: 110, y: 330 }, { x: 560, y: 330 }].map(
  (place, i): Part => ({ type: 'Node', name: `pos${i}`, ...place }),
);

/** The otter's thoughts in bubbles: the gloomy ones are to be popped. */
export default arrange(
  layers({ ...whole }, [
    hills(),
    table(AREA.y + AREA.height - 72),
    layers({ name: 'Box', ...whole }, [
      levelName('LevelButton'),
      hint('Notice'),
      {
        type: 'Skeleton',
        source: 'resources/spine/otter.skel',
        animation: 'Idle',
        x: screen.width / 2,
        y: AREA.y + AREA.height - 40,
        scale: { x: 0.9, y: 0.9 },
      },
      layers({ name: 'DefaultPos', ...AREA }, places),
      layers({ name: 'BullleArea', ...AREA }, [{ type: 'Node', name: 'MoveEndPos', x: 440, y: 1140 }]),
      clock('Bottom_2'),
      rounds({ x: 464, y: ROW - 8 }, { size: 100, gap: 14, columns: 4 }),
    ]),
    timer(SKY),
    ...countdown(SKY),
    roundButton('BackButton', 'back', { x: space.l, y: 56, visible: false }),
    result({
      name: 'BoxResult',
      won: ['Label_1', 'Label_1_1', 'Label_1_2'],
      lost: ['Label_1', 'Label_2', 'Label'],
      list: (fields) => rounds(fields, { size: 100, gap: 14, columns: 4 }),
      close: ['CloseButton', Show.continue],
    }),
  ]),
);
