import { type BoxOptions, type Common, column, layers, plateOf } from './boxes.ts';
import { roundButton } from './buttons.ts';
import { label, type TextId } from './label.ts';
import type { Part } from './layout.ts';
import { screen, space, touch, ui } from './theme.ts';

export interface DialogOptions extends BoxOptions {
  /** Its title, when it never changes. */
  title?: TextId;
  /** The titles that the screen gives it, in "Title.Label". */
  titles?: readonly TextId[];
  /** The name of its closing button. */
  close?: string;
  /** Who of the town looks over it from behind the title. */
  host?: string;
  /** Leaves out the roof over the title, where something else stands there. */
  open?: boolean;
  /** Whether a lantern hangs on its left corner. */
  lit?: boolean;
}

/** How far the title and the closing button reach over the plate. */
const OVER = 36;

/** Somebody of the town, whom the title hides from the chest down. */
export const townsperson = (name: string): Part => ({
  type: 'Image',
  skin: `resources/image/character/bust/${name}.png`,
  width: 210,
  height: 270,
  layout: { centerX: 0, top: -OVER - 236 },
});

/** Where a ribbon lies across the upper edge of a plate that is so wide. */
export const across = (width: number) => ({ x: touch, y: -OVER, width: width - 2 * touch });

/** Over the title of a box so wide, as over the sign of the game. */
export const roof = (width: number): Part => ({
  type: 'Image',
  skin: ui('roof'),
  slice: [66, 0, 66, 0],
  x: touch - 30,
  y: -OVER - 46,
  width: width - 2 * touch + 60,
  height: 64,
});

export const cornerLamp: Part = {
  type: 'Image',
  skin: ui('lantern'),
  x: -30,
  y: -OVER - 26,
  width: 124,
  height: 126,
};

/** A box over a dimmed screen: a plate with a title across its upper edge, and the parts in a column. */
export function dialog(
  { title, titles = [], close, host, open = !!host, lit = !open, ...options }: DialogOptions,
  parts: readonly Part[],
): Part {
  const width = options.width ?? screen.width - 2 * space.l;
  const head: Part[] = [];
  if (title || titles.length) head.push(ribbonTitle('Title', title ?? titles, across(width)));
  if (close) head.push(roundButton(close, 'close', { x: width - 72, y: -OVER }));
  // The ribbon takes some of the room above.
  return column({ ground: 'box', width, pad: [space.xl, space.xl + space.l, space.xl], gap: space.l, ...options }, [
    ...(host ? [townsperson(host)] : []),
    ...(open ? [] : [roof(width)]),
    ...(lit ? [cornerLamp] : []),
    ...parts,
    ...head,
  ]);
}

/** A ribbon with a title in "Label": one that never changes, or any of those that the screen gives it. */
export const ribbonTitle = (name: string, title: TextId | readonly TextId[], fields: BoxOptions = {}): Part =>
  layers({ name, ground: 'title', height: 80, pad: [48, 0], align: 'start', ...fields }, [
    label('Label', {
      look: 'ribbon',
      align: 'center',
      height: 72,
      ...(typeof title === 'object' ? { fits: title } : { textId: title }),
    }),
  ]);

/**
 * Tells beside an open box how to go on. Its plate hides the words of the screen behind it, and leaves a tap to what takes
 * it anywhere.
 */
export const goOn = (name: string, textId: TextId, fields: Common): Part => ({
  ...plateOf('notice'),
  mouseThrough: true,
  name,
  width: 500,
  height: 64,
  nodes: [label('', { look: 'light', textId, align: 'center', x: space.l, width: 500 - 2 * space.l, height: 64 })],
  ...fields,
});
