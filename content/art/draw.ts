import { icons as fluent } from '@iconify-json/fluent-emoji-flat';
import { mix, recolour, saturation } from './recolour.ts';

/** A drawing of a fixed size: SVG shapes that the build turns into pixels. */
export interface Picture {
  readonly width: number;
  readonly height: number;
  readonly shapes: string;
}

/** Pictures by their address below resources/image. */
export type Pictures = Readonly<Record<string, Picture>>;

export const color = {
  cream: '#fff6de',
  sand: '#fbe8c2',
  /** Buttons, which plates must not look like. */
  butter: '#ffe0a3',
  white: '#ffffff',
  /** The darkest plates on which plain words stand. */
  day: '#a2d1cc',
  jade: '#5ead83',
  jadeLight: '#7fc59c',
  jadeDark: '#3f8a64',
  /** Plates with light words, darker than any button. */
  pine: '#2b6b58',
  /** What leads on: light letters can be read on it. */
  green: '#2c7c56',
  brown: '#7f5b31',
  brownLight: '#a47d4e',
  brownDark: '#5b3f20',
  gold: '#f5b83d',
  goldLight: '#ffd470',
  red: '#e0604a',
  redLight: '#f08a73',
  gray: '#b9b2a0',
  grayLight: '#d3cdbd',
  /** Shadows in the evening. */
  dusk: '#353770',
  focus: '#f31041',
} as const;

export const picture = (width: number, height: number, ...shapes: string[]): Picture => ({
  width,
  height,
  shapes: shapes.join(''),
});

type Attributes = Readonly<Record<string, string | number>>;

/** One SVG element. Attribute names are written as SVG writes them. */
export function shape(name: string, attributes: Attributes, ...inside: string[]): string {
  const written = Object.entries(attributes).map(([key, value]) => ` ${key}="${value}"`);
  return `<${name}${written.join('')}>${inside.join('')}</${name}>`;
}

/** The soft brown outline that all things share. */
export const outline = (width = 3, stroke: string = color.brown): Attributes => ({
  stroke,
  'stroke-width': width,
  'stroke-linejoin': 'round',
  'stroke-linecap': 'round',
});

export const box = (x: number, y: number, width: number, height: number, rx: number, fill: string, more?: Attributes) =>
  shape('rect', { x, y, width, height, rx, fill, ...more });

export const circle = (cx: number, cy: number, r: number, fill: string, more?: Attributes) =>
  shape('circle', { cx, cy, r, fill, ...more });

export const oval = (cx: number, cy: number, rx: number, ry: number, fill: string, more?: Attributes) =>
  shape('ellipse', { cx, cy, rx, ry, fill, ...more });

export const path = (d: string, fill: string, more?: Attributes) => shape('path', { d, fill, ...more });

/** A line without a fill. */
export const line = (d: string, width: number, stroke: string) => path(d, 'none', outline(width, stroke));

/** Shapes that share one soft outline. */
export const inked = (width: number, ...shapes: string[]) => shape('g', outline(width), ...shapes);

/** For shapes without an outline among inked ones. */
export const flat = { stroke: 'none' } as const;

/** Shapes moved, and scaled or turned about their own origin. */
export const at = (x: number, y: number, shapes: string, scale: number | string = 1, turn = 0) =>
  shape('g', { transform: `translate(${x} ${y}) rotate(${turn}) scale(${scale})` }, shapes);

/** The same shapes with outlines `times` as wide, so that scaled drawings have the lines of their neighbours. */
export const penned = (shapes: string, times: number): string =>
  shapes.replace(/stroke-width="([\d.]+)"/g, (_, width) => `stroke-width="${Math.round(10 * times * width) / 10}"`);

/** Emoji glare beside all that is drawn for the town, so the warm light of its evening lies on them: most on bright colours. */
const inEvening = (shapes: string) => recolour(shapes, (fill) => mix(fill, '#dcb184', 0.08 + 0.26 * saturation(fill)));

/** An emoji drawing in a square of the given size at the origin, with the outline of all things. */
export function emoji(name: string, size: number): string {
  const drawn = fluent.icons[name]?.body;
  if (!drawn) throw new Error(`There is no emoji ${name}`);
  // Outlines may reach over the frame of the drawing.
  const body = inEvening(drawn.replace('M0 0h32v32H0z', 'M-2-2h36v36H-2z'));
  return at(size / 18, size / 18, shape('g', outline(2.6), body) + body, size / 36);
}

/** A square picture of one emoji. */
export const icon = (name: string, size = 96): Picture => picture(size, size, emoji(name, size));
