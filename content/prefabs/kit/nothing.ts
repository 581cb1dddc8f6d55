import { type Common, column, layers } from './boxes.ts';
import { label, type TextId } from './label.ts';
import type { Part } from './layout.ts';
import { space, ui } from './theme.ts';
import { meadow } from './town.ts';

/** Stands where a list has nothing to show: the town's cat asleep, and what to do. `PanelMethod.ts` brings it up. */
export const nothing = (name: string, fits: readonly TextId[], fields: Common = {}): Part =>
  column({ name, width: 440, gap: space.m, layout: { centerX: 0, centerY: 0 }, visible: false, ...fields }, [
    { type: 'Image', skin: ui('asleep'), width: 240, height: 180 },
    label('Label', { lines: 3, align: 'center', valign: 'top', fits }),
  ]);

/** The same, larger, on a meadow in a card that takes the place of the list. */
export function nothingOnCard(
  name: string,
  fits: readonly TextId[],
  fields: Common & { width: number; height: number },
): Part {
  const { width, height } = fields;
  const horizon = height * 0.62;
  return layers({ name, ground: 'cell', visible: false, ...fields }, [
    meadow(width, height, horizon),
    { type: 'Image', skin: ui('asleep'), x: (width - 320) / 2, y: horizon - 100, width: 320, height: 240 },
    label('Label', { fontSize: 34, lines: 3, align: 'center', fits, x: 40, y: horizon - 260, width: width - 80 }),
  ]);
}
