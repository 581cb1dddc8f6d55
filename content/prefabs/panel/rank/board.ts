import {
  color,
  column,
  ground,
  label,
  layers,
  list,
  type Part,
  plateOf,
  pressArea,
  row,
  Show,
  samples,
  size,
  space,
  type TextId,
  ui,
} from '../../kit/index.ts';

export const places: readonly TextId[] = [
  Show.notOnBoardYet,
  `Text.${Show.yourPlace} 100`,
  `Text.${Show.notInTop} 100`,
];

/** The star of each, and the step on which they stand. */
const medals = {
  First: { star: ui('star'), fill: '#ffd568', light: '#ffe9a8', rise: 28 },
  Second: { star: 'resources/image/sign/star_silver.png', fill: '#d3dee6', light: '#eef4f7', rise: 12 },
  Third: { star: 'resources/image/sign/star_bronze.png', fill: '#edb78d', light: '#f8d5b6', rise: 0 },
} as const;

/** One of the first three: the head with its star, on a step that tells who it is. */
function winner(
  name: keyof typeof medals,
  place: number,
  width: number,
  side: number,
  high: number,
  more: readonly Part[],
): Part {
  const { star, fill, light, rise } = medals[name];
  const isFirst = place === 1;
  const whole = { width: side, height: side } as const;
  const badge = isFirst ? 84 : 60;
  // The large one keeps clear of what stands above.
  const up = isFirst ? -14 : -20;
  const head = layers(whole, [
    { type: 'Image', skin: ground.inset.skin, slice: ground.inset.slice, ...whole },
    { type: 'Image', name: 'Head', width: side - 16, height: side - 16 },
    { type: 'Image', skin: star, x: -badge / 3, y: up, width: badge, height: badge },
    label('', {
      text: `${place}`,
      fontSize: isFirst ? 36 : size.small,
      bold: true,
      align: 'center',
      x: badge / 6 - 20,
      y: up + (isFirst ? 20 : 13),
      width: 40,
    }),
    { type: 'Image', name: 'LevelBg', skin: ui('round_cream'), x: side - 36, y: side - 44, width: 44, height: 44 },
    label('Level', {
      fontSize: 27,
      align: 'center',
      fits: samples.level,
      x: side - 32,
      y: side - 44,
      width: 36,
      height: 40,
    }),
  ]);
  const named = 68;
  const tall = named + high + rise + 20;
  const step: Part = {
    type: 'Shape',
    drawings: [
      { rect: [0, 0, width, tall], radius: 18, fill, stroke: color.brown, strokeWidth: 4 },
      { rect: [8, 7, width - 16, 8], radius: 4, fill: light },
    ],
  };
  return column({ name, width }, [
    head,
    layers({ height: tall }, [
      step,
      column({ height: tall, pad: [space.s, 12, space.s], pack: 'center' }, [
        label('Name', {
          bold: true,
          align: 'center',
          fits: [...samples.player, Show.stillFree],
          fontSize: isFirst ? 34 : 28,
          lines: 2,
          leading: -8,
          height: named,
        }),
        column({ height: high, pack: 'center' }, more),
      ]),
    ]),
    pressArea(`DetailBtn_${place}`),
  ]);
}

/** The first three of a board; the first one stands in the middle, in the light. `more` is what they reached, so `high`. */
export function podium(width: number, high: number, more: readonly Part[]): Part {
  const first = Math.round(width * 0.38);
  const other = (width - first) / 2;
  const light: Part = {
    type: 'Image',
    skin: 'resources/image/effect/glow.png',
    zOrder: -1,
    color: '#fff0c4',
    x: width / 2 - 230,
    y: -126,
    width: 460,
    height: 460,
  };
  return layers({}, [
    light,
    row({ align: 'end' }, [
      winner('Second', 2, other, 120, high, more),
      winner('First', 1, first, 196, high, more),
      winner('Third', 3, other, 120, high, more),
    ]),
  ]);
}

/** The head of whoever has a line. */
export const face: Part = layers({ width: 72, height: 72 }, [
  plateOf('inset'),
  { type: 'Image', name: 'Head', width: 64, height: 64 },
]);

/** The lines from the fourth place on. */
export const lines = (parts: readonly Part[], height = 88): Part =>
  list(
    'List_2',
    { gap: space.s },
    row({ ground: 'cell', height, pad: [space.m, 0], gap: space.s }, [...parts, pressArea('Button_List_2')]),
  );
