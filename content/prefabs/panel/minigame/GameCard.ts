import { arrange, layers, type Part, progress, Show, screen, ui } from '../../kit/index.ts';
import { countdown, hills, hint, levelName, picture, ROW, result, rounds, table, timer, whole } from './parts.ts';

const { width } = screen;
const BOARD = { y: 430, height: 880 } as const;
const MIDDLE = BOARD.y + BOARD.height / 2;

/** The rows of each board, and how wide its cards are. */
const boards: readonly (readonly [width: number, rows: readonly number[]])[] = [
  [300, [2, 2]],
  [216, [3, 3]],
  [216, [3, 2, 3]],
  [164, [3, 4, 3]],
  [166, [3, 3, 3, 3]],
  [156, [4, 4, 4, 4]],
];

const GAP = 16;

/** A token for each pair. */
const pairs = { size: 90, gap: 5, columns: 6, looks: ['Wait', 'Win'] } as const;

const board = (type: number): Part => {
  const [wide, rows] = boards[type] ?? [0, []];
  const high = Math.round((wide * 196) / 160);
  const top = (BOARD.height - rows.length * (high + GAP) + GAP) / 2;
  const slots = rows.flatMap((count, row) =>
    Array.from({ length: count }, (_, column) => ({
      x: (width - count * (wide + GAP) + GAP) / 2 + column * (wide + GAP),
      y: top + row * (high + GAP),
    })),
  );
  const cards = slots.map(
    (place, i): Part => ({
      type: 'Node',
      name: `Item_Box_${i}`,
      ...place,
      width: wide,
      height: high,
      mouseThrough: false,
      nodes: [
        {
          type: 'Image',
          name: 'Image',
          skin: picture('pairs/back'),
          anchorX: 0.5,
          anchorY: 0.5,
          x: wide / 2,
          y: high / 2,
          width: wide,
          height: high,
        },
      ],
    }),
  );
  return layers({ name: `Type${type}`, x: 0, y: 0, width, height: BOARD.height, visible: type === 4 }, cards);
};

/** Lies under the cards. */
const cloth: Part = {
  type: 'Shape',
  x: 12,
  y: BOARD.y + 8,
  drawings: [
    { rect: [0, 0, width - 24, BOARD.height + 12], radius: 20, fill: '#f8e6c4', stroke: '#7f5b31', strokeWidth: 4 },
    {
      polygons: Array.from({ length: 63 }, (_, i) => {
        const [x, y] = [60 + (i % 7) * 96, 60 + Math.floor(i / 7) * 96];
        return [x, y - 42, x + 42, y, x, y + 42, x - 42, y];
      }),
      fill: '#f0cfa4',
    },
    { rect: [12, 12, width - 48, BOARD.height - 12], radius: 12, stroke: '#d0553e', strokeWidth: 8 },
  ],
};

const sparks = (name: string): Part =>
  layers({ name, x: 0, y: 0, width: 160, height: 160, anchorX: 0.5, anchorY: 0.5, visible: false }, [
    { type: 'Image', skin: 'resources/image/effect/star.png', width: 160, height: 160 },
  ]);

/** Cards to be found in pairs. Each pair flies down to the others. */
export default arrange(
  layers({ ...whole }, [
    hills(),
    // The cards lie on it, too.
    table(BOARD.y, BOARD.y + BOARD.height),
    cloth,
    layers({ name: 'Box_1', ...whole }, [
      levelName('LevelButton'),
      hint('Notice'),
      {
        type: 'Skeleton',
        name: 'SpineRender',
        source: 'resources/spine/otter.skel',
        animation: 'IdleNH',
        x: 120,
        y: 440,
        scale: { x: 0.65, y: 0.65 },
      },
      progress('TimeProgressBar', { x: 230, y: 324, width: 430, fill: 'gold' }),
      {
        type: 'Image',
        name: 'TimeImage',
        skin: ui('clock'),
        anchorX: 0.5,
        anchorY: 0.5,
        x: 230,
        y: 340,
        width: 64,
        height: 64,
      },
      rounds({ x: width / 2, y: ROW }, pairs),
    ]),
    layers(
      { name: 'Box', x: 0, ...BOARD, width },
      boards.map((_, type) => board(type)),
    ),
    { type: 'Node', name: 'Box_End', x: width / 2, y: ROW + 45 },
    sparks('BoxL'),
    sparks('BoxR'),
    timer(MIDDLE, BOARD.height / 2),
    ...countdown(MIDDLE),
    result({
      name: 'BoxResult',
      won: ['Label_1', 'Label_1_1', 'Label_1_2'],
      lost: ['Label_1', 'Label_2', 'Label'],
      list: (fields) => rounds(fields, pairs),
      close: ['CloseButton', Show.continue],
    }),
  ]),
);
