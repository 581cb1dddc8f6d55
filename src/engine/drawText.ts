import type { Text } from 'pixi.js';
import { texts } from './label.ts';
import { GAP, rowFor } from './sheet.ts';
import { ABOVE, BASE_SIZE, BELOW, fontOf, isFromRight, widthOf } from './typeset.ts';

export type StyledText = Pick<Text, 'text' | 'style' | 'resolution'>;

/** Draws a text in the corner of a canvas, without a margin. Returns its size in pixels. */
export function drawText(
  context: CanvasRenderingContext2D,
  { text, style, resolution }: StyledText,
): { width: number; height: number } {
  const size = style.fontSize as number;
  const { color, width: rim } = (style.stroke ?? { width: 0 }) as { color?: string; width: number };
  const bold = style.fontWeight === 'bold';
  // Characters may reach a little over their end.
  const length = widthOf(text, size, bold) + size / 8;
  const width = Math.ceil((length + rim) * resolution);
  const height = Math.ceil(((ABOVE + BELOW) * size + rim) * resolution);
  const { canvas } = context;
  if (canvas.width < width + GAP) canvas.width = width + GAP;
  if (canvas.height < rowFor(height)) canvas.height = rowFor(height);
  const lang = texts.language();
  // Older browsers know only the language of the canvas.
  for (const place of [canvas, context]) if (place.lang !== lang) place.lang = lang;
  context.resetTransform();
  context.clearRect(0, 0, width + GAP, rowFor(height));
  const scale = size / BASE_SIZE;
  context.scale(resolution * scale, resolution * scale);
  context.font = fontOf(bold);
  context.textRendering = 'geometricPrecision';
  context.textAlign = 'left';
  context.direction = isFromRight(text) ? 'rtl' : 'ltr';
  const at = [rim / 2 / scale, rim / 2 / scale + ABOVE * BASE_SIZE] as const;
  if (color) {
    Object.assign(context, { strokeStyle: color, lineWidth: rim / scale, lineJoin: 'round' });
    context.strokeText(text, ...at);
  }
  context.fillStyle = style.fill as string;
  context.fillText(text, ...at);
  return { width, height };
}
