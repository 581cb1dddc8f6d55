import { type Common, column } from './boxes.ts';
import { label, type TextId } from './label.ts';
import type { Part } from './layout.ts';
import { space, ui } from './theme.ts';

/** Stands where a list has nothing to show: the town's cat asleep, and what to do. `PanelMethod.ts` brings it up. */
export const nothing = (name: string, fits: readonly TextId[], fields: Common = {}): Part =>
  column({ name, width: 440, gap: space.m, layout: { centerX: 0, centerY: 0 }, visible: false, ...fields }, [
    { type: 'Image', skin: ui('asleep'), width: 240, height: 180 },
    label('Label', { lines: 3, align: 'center', valign: 'top', fits }),
  ]);
