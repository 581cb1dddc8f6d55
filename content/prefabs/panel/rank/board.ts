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
  samples,
  size,
  space,
  type TextId,
  ui,
} from '../../kit/index.ts';

export const places: readonly TextId[] = [10461, 'Text.10401 100', 'Text.10400 100'];

/** The star of each, and the step on which what they reached stands. */
const medals = {
  First: { star: ui('star'), fill: '#ffd568' },
  Second: { star: 'resources/image/sign/star_silver.png', fill: '#dbe4ea' },
  Third: { star: 'resources/image/sign/star_bronze.png', fill: '#f0bf98' },
} as const;

/** One of the first three: the head with its star, and below it who it is. */
function winner(
  name: keyof typeof medals,
  place: number,
  width: number,
  side: number,
  high: number,
  more: readonly Part[],
): Part {
  const { star, fill } = medals[name];
  const whole = { width: side, height: side } as const;
  const head = layers(whole, [
    { type: 'Image', skin: ground.inset.skin, slice: ground.inset.slice, ...whole },
    { type: 'Image', name: 'Head', width: side - 16, height: side - 16 },
    { type: 'Image', skin: star, x: -22, y: -18, width: 60, height: 60 },
    label('', { text: `${place}`, fontSize: size.small, bold: true, align: 'center', x: -12, y: -2, width: 40 }),
    { type: 'Image', name: 'LevelBg', skin: ui('round_cream'), x: side - 36, y: side - 36, width: 44, height: 44 },
    label('Level', {
      fontSize: 27,
      align: 'center',
      fits: samples.level,
      x: side - 32,
      y: side - 36,
      width: 36,
      height: 40,
    }),
  ]);
  const step: Part = {
    type: 'Shape',
    drawings: [{ rect: [0, 0, width - 2 * space.s, high], radius: 14, fill, stroke: color.brownLight, strokeWidth: 3 }],
  };
  return column({ name, ground: 'cell', width, pad: [space.s, space.s, space.s + 4], gap: 4 }, [
    head,
    label('Name', {
      bold: true,
      align: 'center',
      fits: [...samples.player, 10424],
      ...(width < 200 ? { fontSize: 28, lines: 2, leading: -8 } : { fontSize: place === 1 ? 32 : size.text }),
    }),
    layers({ height: high }, [step, column({ height: high, pad: [6, 0], pack: 'center' }, more)]),
    pressArea(`DetailBtn_${place}`),
  ]);
}

/** The first three of a board; the first one stands in the middle. `more` is what they reached, on a step so `high`. */
export function podium(width: number, high: number, more: readonly Part[]): Part {
  const first = Math.round(width * 0.34);
  const other = (width - first - 2 * space.s) / 2;
  return row({ gap: space.s, align: 'end' }, [
    winner('Second', 2, other, 112, high, more),
    winner('First', 1, first, 144, high, more),
    winner('Third', 3, other, 112, high, more),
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
