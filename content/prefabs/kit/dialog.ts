import { type BoxOptions, column, layers } from './boxes.ts';
import { roundButton } from './buttons.ts';
import { label, type TextId } from './label.ts';
import type { Part } from './layout.ts';
import { screen, space, touch } from './theme.ts';

export interface DialogOptions extends BoxOptions {
  name: string;
  /** The titles that the screen gives it, in "Title.Label". */
  titles?: readonly TextId[];
  /** The name of its closing button. */
  close?: string;
}

/** How far the title and the closing button reach over the plate. */
const OVER = 36;

/** A box over a dimmed screen: a plate with a title across its upper edge, and the parts in a column. */
export function dialog({ titles, close, ...options }: DialogOptions, parts: readonly Part[]): Part {
  const width = options.width ?? screen.width - 2 * space.l;
  const ribbon = { y: -OVER, x: touch, width: width - 2 * touch };
  const head: Part[] = [];
  if (titles) head.push(ribbonTitle('Title', titles, ribbon));
  if (close) head.push(roundButton(close, 'close', { x: width - 72, y: -OVER }));
  return column({ ground: 'panel', width, pad: [space.xl, space.xl + space.l], gap: space.l, ...options }, [
    ...parts,
    ...head,
  ]);
}

/** A ribbon with a title that fits, in "Label". */
export const ribbonTitle = (name: string, titles: readonly TextId[], fields: BoxOptions = {}): Part =>
  layers({ name, ground: 'title', height: 80, pad: [48, 0], align: 'start', ...fields }, [
    label('Label', { look: 'title', fits: titles, align: 'center', height: 72 }),
  ]);
