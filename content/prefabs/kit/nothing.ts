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

/** The same, larger, on a card that takes the place of the list. */
export const nothingOnCard = (name: string, fits: readonly TextId[], fields: Common): Part =>
  column({ name, ground: 'cell', gap: space.l, pad: [space.l, 0], pack: 'center', visible: false, ...fields }, [
    { type: 'Image', skin: ui('asleep'), width: 320, height: 240 },
    label('Label', { fontSize: 34, lines: 3, align: 'center', valign: 'top', fits }),
  ]);
