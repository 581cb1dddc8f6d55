/** A part of a text with the same look throughout. */
export interface TextRun {
  readonly text: string;
  /** Only set if it differs from the label's own. */
  readonly color?: string;
  readonly size?: number;
}

/** A picture within a text. */
export interface PictureRun {
  readonly src: string;
  readonly width: number;
  readonly height: number;
}

type Font = Omit<TextRun, 'text'>;
export type Run = TextRun | PictureRun;

/** Pictures in place of digits, all of one size; `*` in the address stands for the digit. */
export interface Numerals {
  readonly src: string;
  readonly width: number;
  readonly height: number;
}

const entities: Readonly<Record<string, string>> = { lt: '<', gt: '>', amp: '&', quot: '"', nbsp: '\u00a0' };
const special = /<(\/?)(font|br|img)\b([^>]*)>|&(\w+);/gi;

/** Makes a player's text safe to show: markup in it is drawn as typed. */
export function escapeText(text: string): string {
  return text.replace(/&/g, '&amp;').replace(/</g, '&lt;');
}

const quotes: Readonly<Record<string, string>> = { '‘': "'", '’': "'", '“': '"', '”': '"' };

/** The font's curly quotes are as wide as a Chinese character, which tears words such as "l’eau" apart. */
export const closeUp = (text: string): string =>
  /[\u2e80-\u9fff]/.test(text) ? text : text.replace(/[‘’“”]/g, (quote) => quotes[quote] ?? quote);

/** Reads `<font color size>`, `<br/>`, `<img src width height>` and line breaks. All else is text. */
export function parse(written: string): Run[] {
  const text = closeUp(written);
  const runs: Run[] = [];
  const fonts: Font[] = [{}];
  const add = (part: string) => part && runs.push({ ...fonts.at(-1), text: part });
  let from = 0;
  for (const found of text.matchAll(special)) {
    const [all, close, name, attributes = '', entity] = found;
    const tag = name?.toLowerCase();
    const letter = entity && entities[entity];
    if (entity && !letter) continue;
    add(text.slice(from, found.index));
    from = found.index + all.length;
    if (letter) add(letter);
    else if (tag === 'br') add('\n');
    else if (tag === 'img') runs.push(picture(read(attributes)));
    else if (!close) fonts.push({ ...fonts.at(-1), ...font(read(attributes)) });
    else if (fonts.length > 1) fonts.pop();
  }
  add(text.slice(from));
  return runs;
}

/** Replaces digits by pictures. */
export function drawDigits(runs: readonly Run[], { src, width, height }: Numerals): Run[] {
  return runs.flatMap((run): Run[] => {
    if ('src' in run) return [run];
    const parts = run.text.split(/(\d)/).filter(Boolean);
    return parts.map((part) =>
      /\d/.test(part) ? { src: src.replace('*', part), width, height } : { ...run, text: part },
    );
  });
}

function read(attributes: string): Record<string, string> {
  return Object.fromEntries(
    [...attributes.matchAll(/(\w+)\s*=\s*(?:'([^']*)'|"([^"]*)"|([^\s/]+))/g)].map((a) => [a[1], a[2] ?? a[3] ?? a[4]]),
  );
}

function font({ color, size }: Record<string, string>): Font {
  return { ...(color && { color }), ...(size && { size: Number.parseFloat(size) }) };
}

function picture({ src = '', width = '0', height = width }: Record<string, string>): PictureRun {
  return { src, width: Number.parseFloat(width), height: Number.parseFloat(height) };
}
