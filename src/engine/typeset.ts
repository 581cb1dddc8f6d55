import { DOMAdapter } from 'pixi.js';
import type { Run } from './markup.ts';

export interface Typeface {
  size: number;
  bold: boolean;
  /** The factor for the size of all characters and pictures. */
  scale: number;
  /** The width at which lines break. Without it they don't. */
  room?: number;
}

/** A part of a line: characters with the same look, or a picture. */
export type Piece = { x: number; width: number } & (
  | { text: string; size: number; color?: string }
  | { src: string; height: number }
);

export interface Line {
  pieces: Piece[];
  width: number;
  height: number;
  /** From the line's top to its baseline. */
  baseline: number;
}

/** The game's own font. Until it is loaded, any that is easy to read. */
export const FONT = 'game, sans-serif';

/** Has only Latin letters. Browsers thicken those of other fonts, which then touch each other. */
export const BOLD_FONT = 'game bold';

/** Browsers take long for the first text of each size, so all are measured and drawn in this one, and scaled. */
export const BASE_SIZE = 40;
export const fontOf = (bold: boolean): string =>
  bold ? `bold ${BASE_SIZE}px '${BOLD_FONT}', ${FONT}` : `${BASE_SIZE}px ${FONT}`;

/** In parts of the font size: the height of a line above and below its baseline, and the middle of the characters. */
export const ABOVE = 1.005;
export const BELOW = 0.245;
const MIDDLE = (ABOVE - BELOW) / 2;

const cjk = '\\u2e80-\\u9fff\\uac00-\\ud7af\\uf900-\\ufaff\\ufe30-\\ufe4f\\uff01-\\uffef';
const opening = '（《「『【〈〔“‘';
const closing = '、。，．：；？！）》」』】〉〕”’…%';
/** Whether a text is written from right to left, as Arabic and Persian are. */
export const isFromRight = (text: string): boolean => /^\P{L}*[\u0590-\u08ff]/u.test(text);

/** Things that stay together on a line: a word, or one Chinese character, with its punctuation. */
const unit = new RegExp(`\\s+|[${opening}]*(?:[${cjk}]|[^\\s${cjk}]+)[${closing}]*|.`, 'gu');

/** A character with its accents, or all parts of an emoji. */
const characters = /\p{RI}{2}|.(?:[\p{M}\p{EMod}]|\u200d.)*/gsu;

let context: CanvasRenderingContext2D;
/** The widths of texts, in parts of their size. */
const widths = new Map<string, number>();

/** Also called for a new font, whose characters have other widths. */
export function forgetWidths(): void {
  widths.clear();
  // Chromium keeps each text that a canvas has measured until the canvas itself is gone.
  context = DOMAdapter.get().createCanvas(1, 1).getContext('2d') as CanvasRenderingContext2D;
  // Otherwise some screens put each character on a whole pixel, which doesn't scale.
  context.textRendering = 'geometricPrecision';
}
forgetWidths();

export function widthOf(text: string, size: number, bold: boolean): number {
  const key = `${bold} ${text}`;
  let width = widths.get(key);
  if (width === undefined) {
    context.font = fontOf(bold);
    width = context.measureText(text).width / BASE_SIZE;
    if (widths.size > 5000) forgetWidths();
    widths.set(key, width);
  }
  return width * size;
}

/** A last line shorter than this part of the room looks lost. */
const LOST = 2 / 5;

/**
 * Sets a text in lines; an empty text has none. A single word on the last line takes others along. Two lines of Chinese
 * part where a reader pauses, or else between two words, if both have room.
 */
export function typeset(runs: readonly Run[], face: Typeface): Line[] {
  const lines = broken(runs, face, face.room);
  const { room = 0 } = face;
  const parted = lines.length === 2 && partedEvenly(runs, face);
  if (parted) return parted;
  const isOnePiece = runs.every((run) => !('text' in run && run.text.includes('\n')));
  if (lines.length < 2 || !isOnePiece || (lines.at(-1) as Line).width > room * LOST) return lines;
  const even = lines.reduce((sum, { width }) => sum + width, 0) / lines.length;
  for (let width = even * 1.1; width < room; width *= 1.1) {
    const evenly = broken(runs, face, width);
    if (evenly.length === lines.length) return evenly;
  }
  return lines;
}

/** Where a reader of Chinese pauses: between sentences, or else at commas, or in a list. */
const pauses = ['。？！', '，：；', '、'].map((marks) => new RegExp(`[${marks}](?![${closing}]|$)`, 'g'));

/** Knows the words of Chinese, which has no spaces between them. Older browsers lack it. */
const segmenter = 'Segmenter' in Intl ? new Intl.Segmenter('zh', { granularity: 'word' }) : undefined;
/** Two characters that stay together: a number and its unit, or a word and its punctuation. */
const joined = new RegExp(`^[\\d${opening}]|[${closing}]$`);

/** The places where a Chinese text can part, the best kind first. */
function* partings(text: string): Generator<number[]> {
  for (const pause of pauses) yield Array.from(text.matchAll(pause), ({ index }) => index + 1);
  if (!segmenter || !/\p{Script=Han}/u.test(text)) return;
  yield Array.from(segmenter.segment(text), ({ index }) => index).filter(
    (at) => at && !joined.test(text.slice(at - 1, at + 1)),
  );
}

/** Two lines that are split near the middle; undefined when there is no place for that, or one line would be lost or full. */
function partedEvenly([run, ...more]: readonly Run[], face: Typeface): Line[] | undefined {
  if (more.length || !run || !('text' in run) || run.text.includes('\n')) return undefined;
  const { text } = run;
  const { room = 0 } = face;
  for (const places of partings(text)) {
    const ways = places.map((at) =>
      [text.slice(0, at), text.slice(at)].flatMap((part) => broken([{ ...run, text: part }], face, room)),
    );
    const [best] = ways
      .filter((lines) => lines.length === 2 && lines.every(({ width }) => width > room / 4))
      .sort((a, b) => longest(a) - longest(b));
    if (best) return best;
  }
  return undefined;
}

const longest = (lines: readonly Line[]): number => Math.max(...lines.map(({ width }) => width));

/** Whether a word is longer than a line, and has to be broken. */
export const breaksWord = (runs: readonly Run[], { size, bold, scale, room = Number.POSITIVE_INFINITY }: Typeface) =>
  runs.some(
    (run) =>
      'text' in run && run.text.match(unit)?.some((word) => widthOf(word, (run.size ?? size) * scale, bold) > room),
  );

/** Breaks a text into lines of at most this length. */
function broken(runs: readonly Run[], face: Typeface, room = Number.POSITIVE_INFINITY): Line[] {
  const lines: Piece[][] = runs.length ? [[]] : [];
  for (const part of parts(runs, face)) {
    const line = lines.at(-1) as Piece[];
    const full = line.length > 0 && endOf(line) + part.width > room;
    if (part === lineBreak) lines.push([]);
    else if (!full) append(line, part);
    // The space at which a line breaks is dropped. At its end it would push a centred line aside.
    else {
      const last = line.at(-1) as Piece;
      if ('text' in last) last.text = last.text.trimEnd();
      if (!('text' in part) || part.text.trim()) lines.push([{ ...part }]);
    }
  }
  return lines.map((pieces) => measured(pieces, face));
}

/** Adds a piece to the end of a line. A text with the same look is joined to the last one. */
function append(line: Piece[], part: Piece): void {
  const last = line.at(-1);
  if (last && 'text' in last && 'text' in part && last.size === part.size && last.color === part.color) {
    last.text += part.text;
    last.width += part.width;
  } else line.push({ ...part, x: endOf(line) });
}

const lineBreak: Piece = { x: 0, width: 0, text: '\n', size: 0 };

/** The parts of a text in order: pictures, line breaks, and words, between which lines may break. */
function* parts(runs: readonly Run[], face: Typeface): Generator<Piece> {
  const { scale, bold, room } = face;
  for (const run of runs) {
    if ('src' in run) {
      yield { x: 0, width: run.width * scale, height: run.height * scale, src: run.src };
      continue;
    }
    const size = (run.size ?? face.size) * scale;
    const piece = (text: string): Piece => ({ x: 0, width: widthOf(text, size, bold), text, size, color: run.color });
    for (const [i, text] of run.text.split('\n').entries()) {
      if (i) yield lineBreak;
      // A text that fits isn't split into words.
      const fits = room === undefined || (runs.length === 1 && widthOf(text, size, bold) <= room);
      if (!fits) yield* words(text, room, piece);
      else if (text) yield piece(text);
    }
  }
}

/** Splits a text where lines may break. A word that is longer than a line comes in characters. */
function* words(text: string, room: number, piece: (text: string) => Piece): Generator<Piece> {
  for (const word of text.match(unit) ?? []) {
    const whole = piece(word);
    if (whole.width <= room) yield whole;
    else for (const character of word.match(characters) ?? []) yield piece(character);
  }
}

function endOf(line: readonly Piece[]): number {
  const last = line.at(-1);
  return last ? last.x + last.width : 0;
}

/** Makes a line of these pieces. An empty one is as high as the text around it. */
function measured(pieces: Piece[], face: Typeface): Line {
  let size = pieces.length ? 0 : face.size * face.scale;
  let picture = 0;
  for (const piece of pieces) {
    if ('text' in piece) piece.width = widthOf(piece.text, piece.size, face.bold);
    if ('text' in piece) size = Math.max(size, piece.size);
    else picture = Math.max(picture, piece.height);
  }
  const height = Math.max(picture, size * (ABOVE + BELOW));
  return { pieces, width: endOf(pieces), height, baseline: height / 2 + size * MIDDLE };
}

/** The size of a text with this room between its lines. */
export function sizeOf(lines: readonly Line[], leading: number): { width: number; height: number } {
  return {
    width: Math.max(0, ...lines.map((line) => line.width)),
    height: lines.reduce((sum, line) => sum + line.height, Math.max(0, lines.length - 1) * leading),
  };
}

/** Cuts a text to a box; three dots stand for what is missing. */
export function shorten(
  lines: readonly Line[],
  face: Typeface,
  leading: number,
  width: number,
  height: number,
): Line[] {
  const kept = [...lines];
  while (kept.length > 1 && sizeOf(kept, leading).height > height) kept.pop();
  return kept.map((line, i) => {
    const cut = i === kept.length - 1 && kept.length < lines.length;
    return cut || line.width > width ? withDots(line, face, width) : line;
  });
}

/** The most characters of a text that fit, found by halving: somebody may have pasted a whole book. */
function startOf(text: string, fits: (start: string) => boolean): string {
  const all = [...text];
  let [most, tooMany] = [0, all.length];
  while (tooMany - most > 1) {
    const half = (most + tooMany) >> 1;
    if (fits(all.slice(0, half).join(''))) most = half;
    else tooMany = half;
  }
  return all.slice(0, most).join('');
}

function withDots(line: Line, face: Typeface, width: number): Line {
  const pieces = line.pieces.map((piece) => ({ ...piece }));
  const size = face.size * face.scale;
  const dots = { x: 0, width: widthOf('…', size, face.bold), text: '…', size };
  while (pieces.length && endOf(pieces) + dots.width > width) {
    const last = pieces.pop() as Piece;
    if (!('text' in last)) continue;
    const end = (text: string) => last.x + widthOf(text, last.size, face.bold);
    const text = startOf(last.text, (start) => end(start) + dots.width <= width);
    if (text) pieces.push({ ...last, text, width: end(text) - last.x });
  }
  append(pieces, dots);
  return measured(pieces, face);
}
