import type { Drawing } from '../../../src/engine/index.ts';
import { type Common, column, layers } from './boxes.ts';
import { label, type TextId } from './label.ts';
import type { Part } from './layout.ts';
import { color, space, ui } from './theme.ts';
import { awning, meadow } from './town.ts';

/** Stands where a list has nothing to show: the town's cat asleep, and what to do. `PanelMethod.ts` brings it up. */
export const nothing = (name: string, fits: readonly TextId[], fields: Common = {}): Part =>
  column({ name, width: 440, gap: space.m, layout: { centerX: 0, centerY: 0 }, visible: false, ...fields }, [
    { type: 'Image', skin: ui('asleep'), width: 240, height: 180 },
    label('Label', { lines: 3, align: 'center', valign: 'top', fits }),
  ]);

interface CardOptions extends Common {
  width: number;
  height: number;
  /** Two people of the town, who sit behind the cat. */
  folk?: readonly [string, string];
}

/** How far the table of the two people is above the foot of their card. */
const TABLE = 200;

/** The same on a meadow, in a card that takes the place of the list. */
export function nothingOnCard(name: string, fits: readonly TextId[], { folk, ...fields }: CardOptions): Part {
  const { width, height } = fields;
  const table = height - TABLE;
  const horizon = folk ? table - 376 : Math.round(height * 0.62);
  const cat = (y: number): Part => ({
    type: 'Image',
    skin: ui('asleep'),
    x: (width - 240) / 2,
    y,
    width: 240,
    height: 180,
  });
  const words = { lines: 3, align: 'center', fits, x: 48, width: width - 96 } as const;
  return layers({ name, ground: 'cell', visible: false, ...fields }, [
    meadow(width, height, horizon, !!folk),
    ...(folk
      ? [
          { type: 'Shape', x: 24, y: horizon - 376, drawings: sign(width - 48, SIGN, horizon - 420) } as const,
          {
            type: 'Image',
            skin: 'resources/image/view/lanterns.png',
            x: 8,
            y: 8,
            width: width - 16,
            height: 120,
          } as const,
          ...party(folk, width, table),
          cat(table - 162),
          label('Label', { fontSize: 36, ...words, y: horizon - 376, height: SIGN }),
        ]
      : [cat(horizon - 40), label('Label', { fontSize: 34, ...words, y: horizon - 220 })]),
  ]);
}

/** How high the sign with the words is. */
const SIGN = 176;

/** A paper sign in a frame of wood, on two cords that hang from so far above it. */
const sign = (width: number, height: number, cords: number): Drawing[] => [
  ...[72, width - 78].map((x) => ({ rect: [x, -cords, 6, cords + 8], fill: color.brown }) as const),
  { rect: [0, 0, width, height], radius: 24, fill: '#b98048', ...inked },
  { rect: [10, 10, width - 20, height - 20], radius: 16, fill: '#fffaec', ...inked },
];

const inked = { stroke: color.brown, strokeWidth: 4 } as const;

/** Two people at a table, whose upper edge is at `top`. */
const party = (folk: readonly [string, string], width: number, top: number): Part[] => [
  ...folk.map(
    (who, i): Part => ({
      type: 'Image',
      skin: `resources/image/character/${who}.png`,
      width: 304,
      height: 391,
      x: i ? width - 288 : -16,
      y: top - 378,
    }),
  ),
  { type: 'Shape', drawings: [{ rect: [16, top + 130, width - 32, 36], radius: 18, fill: '#7f9c62' }] },
  { ...awning(width - 48, 124), x: 24, y: top },
  { type: 'Shape', drawings: [{ rect: [16, top - 12, width - 32, 28], radius: 10, fill: '#f0cf98', ...inked }] },
];
