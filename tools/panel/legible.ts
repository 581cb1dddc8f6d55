import type { Canvas, ImageData } from '@napi-rs/canvas';
import { Color, type Container, Text } from 'pixi.js';
import { brightness } from '../../src/engine/contrast.ts';
import { Label, type Node, stage } from '../../src/engine/index.ts';
import { drawn } from './picture.ts';

/** The least contrast for small text, and for large or bold text. */
const LEAST = 4.5;
const LARGE = { size: 24, least: 3 };
/** The least width of an outline that makes text readable. */
const OUTLINE = 4;
/** Pixels with a smaller difference, of 255, look the same. */
const SAME = 15;

/** A text with the label that shows it. */
export interface ShownText {
  readonly label: Label;
  readonly text: Text;
  /** Its visible part. */
  readonly box: Box;
}

export interface Box {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

/** All texts in these nodes. */
export const textsOf = (nodes: readonly Node[]): ShownText[] =>
  nodes.flatMap((label) =>
    label instanceof Label ? textsIn(label).map((text) => ({ label, text, box: windowOf(text, label) })) : [],
  );

/** Whether text is meant to be read: it isn't cut off by a list, and isn't the outline of the same words. */
export function isRead({ text, box }: ShownText, i: number, all: readonly ShownText[]): boolean {
  const { top, bottom, width, height } = text.getBounds();
  const isRim = all
    .slice(i + 1)
    .some((above) => above.text.text === text.text && Math.abs(above.box.top + above.box.bottom - top - bottom) < 9);
  return !isRim && box.right - box.left > width / 2 && box.bottom - box.top > 0.8 * height;
}

/** The texts that a label draws itself, without those of its children. */
const textsIn = (part: Container): Text[] =>
  part.children.flatMap((child) => (child instanceof Text ? child : 'nodes' in child ? [] : textsIn(child)));

export const isIn = (node: Node | undefined, outer: Node): boolean =>
  !!node && (node === outer || isIn(node.parentNode, outer));

/** The box of a node on the stage. */
export function boxOf(node: Node): Box {
  const [from, to] = [node.toStage(0, 0), node.toStage(node.width, node.height)];
  return { left: from.x, top: from.y, right: to.x, bottom: to.y };
}

export const common = (one: Box, other: Box): Box => ({
  left: Math.max(one.left, other.left),
  top: Math.max(one.top, other.top),
  right: Math.min(one.right, other.right),
  bottom: Math.min(one.bottom, other.bottom),
});

/** The part of a text that no clipping hides. */
function windowOf(text: Text, around: Node | undefined): Box {
  if (!around) return common(text.getBounds(), boxOf(stage.root));
  const box = windowOf(text, around.parentNode);
  return around.clip ? common(box, boxOf(around)) : box;
}

/** Text with too little contrast to its background. */
export async function weakTexts(screen: Node, shown: readonly Node[]): Promise<[ShownText, contrast: number][]> {
  // Grey nodes take as long as all others together, and disabled ones needn't be read.
  const disabled = shown.filter(({ gray }) => gray);
  // This draws the words of buttons anew.
  for (const node of disabled) node.gray = false;
  const all = textsOf(shown);
  const read = all.filter(isRead).filter(({ label }) => !disabled.some((node) => isIn(label, node)));
  const front = pixelsOf(await drawn(screen, stage));
  for (const { text } of all) text.renderable = false;
  const back = pixelsOf(await drawn(screen, stage));
  for (const { text } of all) text.renderable = true;
  for (const node of disabled) node.gray = true;
  return read.flatMap((one): [ShownText, number][] => {
    const { label, text } = one;
    const contrast = contrastOf(one, front, back);
    const isLarge = label.bold && Number(text.style.fontSize) * text.worldTransform.d >= LARGE.size;
    return contrast < (isLarge ? LARGE.least : LEAST) ? [[one, contrast]] : [];
  });
}

type Pixels = Uint8ClampedArray;

const pixelsOf = (canvas: Canvas) => canvas.getContext('2d').getImageData(0, 0, canvas.width, canvas.height);

const ratio = (one: number, other: number) => (Math.max(one, other) + 0.05) / (Math.min(one, other) + 0.05);

/** Whether a pixel belongs to the text. */
const isInked = (front: Pixels, back: Pixels, at: number): boolean =>
  [at, at + 1, at + 2].some((channel) => Math.abs((front[channel] ?? 0) - (back[channel] ?? 0)) > SAME);

/** The contrast that nine tenths of a text reach, to its outline or to the background. */
function contrastOf({ text, box }: ShownText, { data: front, width }: ImageData, { data: back }: ImageData): number {
  const { fill, stroke } = text.style;
  const own = new Color(fill as string).toRgbArray();
  const alpha = text.getGlobalAlpha(false);
  // Most texts have a background of few colours.
  const known = new Map<number, number>();
  const contrastAt = (at: number): number => {
    const behind = Array.from(back.subarray(at, at + 3), (channel) => channel / 255);
    const ink = behind.map((share, i) => share + ((own[i] ?? 0) - share) * alpha);
    return ratio(brightness(ink), brightness(behind));
  };
  const inked: number[] = [];
  let blank = 1;
  // Every second pixel is enough.
  for (let y = Math.floor(box.top); y < box.bottom; y += 2)
    for (let x = Math.floor(box.left); x < box.right; x += 2) {
      const at = 4 * (y * width + x);
      const color = ((back[at] ?? 0) << 16) | ((back[at + 1] ?? 0) << 8) | (back[at + 2] ?? 0);
      const contrast = known.get(color) ?? contrastAt(at);
      known.set(color, contrast);
      if (isInked(front, back, at)) inked.push(contrast);
      else blank = Math.max(blank, contrast);
    }
  // The text is covered, or has the colour of its background.
  if (!inked.length) return blank < 1.1 ? blank : LEAST;
  const around = typeof stroke === 'object' && stroke && 'width' in stroke && Number(stroke.width) >= OUTLINE;
  const outlined = around ? ratio(brightness(own), brightness(new Color(stroke.color as string).toRgbArray())) : 0;
  return Math.max(outlined, inked.sort((a, b) => a - b)[Math.floor(inked.length / 10)] ?? 0);
}
