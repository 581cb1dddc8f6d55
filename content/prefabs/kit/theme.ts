import { color as paint } from '../../art/draw.ts';
import { barCorner, corner } from '../../art/ui.ts';

/** The look of every screen. What prefabs use of colours, sizes and pictures stands here and nowhere else. */

export const color = {
  ...paint,
  /** Texts on every plate and button of the kit. */
  ink: '#271607',
  /** Texts on dark grounds. */
  light: '#fff7e2',
  /** Around texts that the screens colour themselves. */
  outline: '#140a02',
} as const;

/** Font sizes. The smallest are 11 px high on a phone of 360 × 640; the first is for where there is no room for them. */
export const size = { tight: 24, small: 27, count: 26, text: 30, title: 38, large: 48, huge: 85 } as const;

/** Room between and around things. */
export const space = { s: 8, m: 16, l: 24, xl: 40 } as const;

/** What fingers press is at least this high and wide. */
export const touch = 88;

/** Every screen is laid out in this space. Its bar with the title keeps clear of a phone's camera. */
export const screen = { width: 720, height: 1560, top: 64 } as const;

/**
 * A page reaches so far beyond its screen: it fills the longest phones, also while it is still growing, and its rim shows
 * only beside the street.
 */
export const bleed = { x: 32, y: 200 } as const;

/** The edges of the widest desktop, as a screen in its middle sees them. */
export const wide = { left: -4 * screen.width, right: 5 * screen.width, width: 9 * screen.width } as const;

/** A picture of the interface by its name. */
export const ui = (name: string): string => `resources/image/kit/${name}.png`;

const round = [corner, corner, corner, corner] as const;
const bar = [barCorner, barCorner, barCorner, barCorner] as const;

/** Plates that stretch to any size, with the colour on which texts stand. */
export const ground = {
  /** Full screens lie on it. Words upon it have an outline, as its colours change. */
  page: { skin: ui('page'), slice: [6, 2, 6, 2], fill: '#2f5f7d' },
  panel: { skin: ui('panel'), slice: round, fill: paint.cream },
  /** A box over a darkened screen. */
  box: { skin: ui('panel_box'), slice: round, fill: paint.cream },
  inset: { skin: ui('panel_inset'), slice: round, fill: paint.sand },
  /** Behind goods that stand on plates of their own. */
  wood: { skin: ui('panel_wood'), slice: round, fill: '#dba063' },
  cell: { skin: ui('cell'), slice: round, fill: '#fffcf2' },
  selected: { skin: ui('cell_selected'), slice: round, fill: '#e6f5ea' },
  /** What waits to be taken. */
  due: { skin: ui('cell_due'), slice: round, fill: '#fff0bd' },
  jade: { skin: ui('panel_jade'), slice: round, fill: paint.pine },
  brown: { skin: ui('panel_brown'), slice: round, fill: paint.brownLight },
  field: { skin: ui('field'), slice: round, fill: paint.white },
  title: { skin: ui('title'), slice: [44, corner, 44, corner], fill: '#c2452f' },
  toast: { skin: ui('toast'), slice: round, fill: paint.brownDark },
  /** For words that run over other words. */
  notice: { skin: ui('notice'), slice: round, fill: paint.brownDark },
  /** Hangs over buildings. */
  board: { skin: ui('board'), slice: [24, 24, 24, 24], fill: paint.brownDark },
  /** A line of a chat, with its tip at the upper left. */
  chat: { skin: ui('chat'), slice: [32, 32, 24, 24], fill: '#fffef2' },
  trough: { skin: ui('bar'), slice: bar, fill: '#fff9e6' },
  /** The part of a bar that isn't filled. */
  groove: { skin: ui('groove'), slice: bar, fill: '#eed7ad' },
  filled: { skin: ui('bar_jade'), slice: bar, fill: paint.jade },
  gold: { skin: ui('bar_gold'), slice: bar, fill: paint.gold },
} as const;

export type Ground = keyof typeof ground;

/** Colours of buttons, each with the fill on which its label stands. */
export const buttons = {
  /** What the screen is for. */
  jade: paint.green,
  /** Everything else that can be done. */
  cream: paint.butter,
  /** What costs or brings money. */
  gold: paint.gold,
  brown: paint.brownLight,
  /** What cannot be undone. */
  red: paint.red,
} as const;

export type ButtonColor = keyof typeof buttons;

interface TextStyle {
  readonly fontSize: number;
  readonly color: string;
  readonly bold?: boolean;
  /** The plate for which the screen's own colours are made readable. */
  readonly ground?: string;
  readonly stroke?: number;
  readonly strokeColor?: string;
  readonly tag?: object;
}

/** On all light plates, which are no darker than this. */
const onPlate = { color: color.ink, ground: color.day } as const;

export const text = {
  text: { fontSize: size.text, ...onPlate },
  /** What is read second. */
  small: { fontSize: size.small, ...onPlate, color: '#4a2c10' },
  title: { fontSize: size.title, ...onPlate, bold: true },
  large: { fontSize: size.large, ...onPlate, bold: true },
  /** On the page itself, whose colours change: a small sign lies behind the words. */
  sky: {
    fontSize: 32,
    bold: true,
    color: color.light,
    ground: '#7c4f2a',
    tag: { skin: ui('plaque'), slice: [20, 20, 20, 20], edge: 20, over: 7 },
  },
  /** For texts that the screen colours itself: the outline makes every colour readable on every plate. */
  tinted: { fontSize: size.text, color: color.light, stroke: 4, strokeColor: color.outline },
  /** On ribbons. */
  ribbon: { fontSize: 36, color: color.light, bold: true, stroke: 5, strokeColor: '#7d2a1a' },
  /** On green plates that aren't buttons. */
  sign: { fontSize: size.text, color: color.light, bold: true, ground: paint.pine },
  /** On green buttons. */
  call: { fontSize: size.text, color: color.light, bold: true, ground: paint.green },
  /** Tabs, which the screen colours jade or brown. */
  tab: { fontSize: 25, color: color.brown, bold: true, ground: color.day },
  /** Upon pictures, such as the count of an item. */
  caption: {
    fontSize: size.tight,
    bold: true,
    color: color.ink,
    stroke: 6,
    strokeColor: color.cream,
    ground: color.cream,
  },
  /** On the map and the sky, for words that are too small for a sign. */
  place: {
    fontSize: size.tight,
    bold: true,
    color: color.light,
    stroke: 6,
    strokeColor: '#3d2614',
    ground: '#3d2614',
  },
  /** How many there are of a thing: a small plate at the lower right of its picture, whatever lies below. */
  count: {
    fontSize: size.count,
    bold: true,
    color: color.ink,
    ground: '#fffdf0',
    tag: { skin: ui('tag'), slice: [15, 15, 15, 15], edge: 9 },
  },
  /** Toasts, in one of five colours. */
  toast: { fontSize: size.text, color: color.light, stroke: 4, strokeColor: color.outline },
  /** Upon dark plates. */
  light: { fontSize: size.text, color: color.light, ground: color.brownDark },
  /** The countdown of the games. */
  huge: { fontSize: size.huge, color: color.light, bold: true, stroke: 12, strokeColor: color.outline },
} as const satisfies Record<string, TextStyle>;

export type TextLook = keyof typeof text;
