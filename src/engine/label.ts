import { Container, Sprite, Text, TextStyle, Texture } from 'pixi.js';
import { before } from './align.ts';
import { readable } from './contrast.ts';
import { Image, type Slice } from './image.ts';
import { drawDigits, type Numerals, parse, type Run } from './markup.ts';
import { Node } from './node.ts';
import { kind } from './prefab.ts';
import { fillFields, redraws } from './redraw.ts';
import {
  ABOVE,
  breaksWord,
  forgetWidths,
  isFromRight,
  type Line,
  type Piece,
  shorten,
  sizeOf,
  type Typeface,
  typeset,
} from './typeset.ts';

export const texts = {
  /** Looks up the texts in prefabs: the game returns the words of a reference such as "Text.10024". */
  source: (reference: string): string => reference,
  /** The language of all texts, which decides the forms of Chinese characters. */
  language: (): string => '',
};

interface Tag {
  readonly skin: string;
  readonly slice: Slice;
  /** How far it reaches over the letters at each end. */
  readonly edge: number;
  /** How far it reaches over the line. */
  readonly over?: number;
}

/** Light words turn dark on the picture of a button that can't be pressed, which is light. */
const INK = '#271607';

/** A text that must shrink does so in steps, down to the least share of its size. Down to `word` it keeps words whole. */
const SHRINK = { step: 0.95, least: 0.3, word: 0.75 };

/** A text with simple markup. A side without a given length follows the text as soon as it is read. */
export class Label extends Node {
  static override readonly fields = {
    ...Node.fields,
    fontSize: 'number',
    color: 'string',
    bold: 'boolean',
    stroke: 'number',
    strokeColor: 'string',
    background: 'string',
    tag: 'object',
    ground: 'string',
    wrap: 'boolean',
    align: 'string',
    valign: 'string',
    leading: 'number',
    overflow: 'string',
    numerals: 'object',
    fits: 'object',
    textId: 'string',
    text: 'string',
  } as const;

  /** May contain `<font color size>`, `<br/>` and `<img src width height>`. For texts of players use `escapeText`. */
  declare text: string;
  declare fontSize: number;
  declare color: string;
  declare bold: boolean;
  /** Drawn dark, whatever its colour. Dark letters from a tint look bolder than others. */
  declare inked: boolean;
  /** Width of the outline. */
  declare stroke: number;
  declare strokeColor: string;
  declare background: string;
  /** A plate behind the letters, as wide as they are. */
  declare tag: Tag | undefined;
  /** The colour behind the text. Words that would be hard to read on it are drawn darker or lighter. */
  declare ground: string;
  /** Breaks lines that are wider than the box. */
  declare wrap: boolean;
  declare align: 'left' | 'center' | 'right';
  declare valign: 'top' | 'middle' | 'bottom';
  /** Room between two lines. */
  declare leading: number;
  /** The treatment of a text that is larger than its box. */
  declare overflow: 'visible' | 'hidden' | 'shrink' | 'ellipsis';
  /** Pictures that replace digits. */
  declare numerals: Numerals | undefined;
  /** For the text-fit check: the longest texts that code will show here, or references to them. */
  fits?: readonly string[];
  #textId = '';
  /** True while the text is drawn, so that a change of its box doesn't draw it again. */
  #busy = false;

  /** Reference of the text that a prefab shows: "Text.10024". */
  get textId(): string {
    return this.#textId;
  }
  set textId(reference: string) {
    this.#textId = reference;
    this.text = texts.source(reference);
  }

  /** A font has been loaded, so texts on the stage with one of its characters are drawn again. */
  static useFont(root: Container, characters = /./): void {
    forgetWidths();
    styles.clear();
    const redraw = (part: Container): void => {
      if (part instanceof Label && characters.test(JSON.stringify(part.runs))) part.redraw();
      part.children.forEach(redraw);
    };
    redraw(root);
  }

  override fill(value: unknown): void {
    if (typeof value === 'object') super.fill(value);
    else this.text = String(value ?? '');
  }

  /** The text as it is drawn. */
  protected get runs(): Run[] {
    const runs = parse(this.text);
    return this.numerals ? drawDigits(runs, this.numerals) : runs;
  }

  /** The width of its longest line. */
  get lineWidth(): number {
    return sizeOf(this.#set(this.runs), this.leading).width;
  }

  protected override fitView(): void {
    if (!this.#busy) this.redraw();
  }

  override redraw(): void {
    const { runs } = this;
    if (!runs.length && !this.background && !this.view) return;
    const lines = this.#set(runs);
    const { width, height } = sizeOf(lines, this.leading);
    this.#busy = true;
    this.fitContent(width + 2 * this.#edge, height);
    if (this.overflow === 'hidden') this.clip = width > this.width || height > this.height;
    this.#draw(lines, height);
    this.#busy = false;
  }

  /** Fits the text into its box, as `overflow` says. */
  #set(runs: readonly Run[]): Line[] {
    const { leading, overflow, follows } = this;
    const width = follows.width ? Number.POSITIVE_INFINITY : this.width - 2 * this.#edge;
    const height = follows.height ? Number.POSITIVE_INFINITY : this.height;
    const face: Typeface = { size: this.fontSize, bold: this.bold, scale: 1 };
    if (this.wrap && !follows.width) face.room = width;
    const holds = (lines: Line[]) => {
      const size = sizeOf(lines, leading);
      return size.width <= width && size.height <= height;
    };
    let lines = typeset(runs, face);
    if (overflow === 'ellipsis' && !holds(lines)) return shorten(lines, face, leading, width, height);
    if (overflow !== 'shrink') return lines;
    const keepsWords = lines.length > 1 && !breaksWord(runs, { ...face, scale: SHRINK.word });
    while (face.scale > SHRINK.least && (!holds(lines) || (keepsWords && breaksWord(runs, face)))) {
      face.scale *= SHRINK.step;
      lines = typeset(runs, face);
    }
    return lines;
  }

  #draw(lines: readonly Line[], height: number): void {
    const drawn: Container[] = [];
    if (this.background) drawn.push(this.#backdrop());
    let y = (this.height - height) * before[this.valign];
    for (const line of lines) {
      const x = this.#edge + (this.width - 2 * this.#edge - line.width) * before[this.align];
      if (this.tag && line.width) drawn.push(this.#tagFor(this.tag, x, y, line));
      const turned = isFromRight(line.pieces.map((piece) => ('text' in piece ? piece.text : '')).join(''));
      for (const piece of line.pieces)
        drawn.push(this.#piece(piece, x + (turned ? line.width - piece.x - piece.width : piece.x), y, line));
      y += line.height + this.leading;
    }
    this.show(drawn.length > 1 ? new Container({ children: drawn }) : drawn[0]);
  }

  #backdrop(): Container {
    const sprite = new Sprite({ texture: Texture.WHITE, tint: this.background });
    sprite.setSize(this.width, this.height);
    return sprite;
  }

  /** The room between the letters and the end of their tag. */
  get #edge(): number {
    return this.tag?.edge ?? 0;
  }

  #tagFor({ edge, over = 0, ...look }: Tag, x: number, y: number, line: Line): Container {
    const plate = new Image();
    fillFields(plate, look);
    plate.resize(line.width + 2 * edge, line.height + 2 * over);
    plate.x = x - edge;
    plate.y = y - over;
    return plate;
  }

  #piece(piece: Piece, x: number, y: number, line: Line): Container {
    if ('src' in piece) {
      const image = new Image();
      image.resize(piece.width, piece.height);
      image.x = x;
      image.y = y + (line.height - piece.height) / 2;
      image.skin = piece.src;
      return image;
    }
    const color = piece.color ?? this.color;
    const textColor = this.inked ? INK : this.ground ? readable(color, this.ground) : color;
    const style = styleOf(piece.size, textColor, this.bold, this.stroke, this.strokeColor);
    const text = new MeasuredText({ text: piece.text, style, roundPixels: true });
    text.box = { minX: 0, minY: 0, maxX: piece.width + this.stroke, maxY: line.height + this.stroke };
    // Styles are shared and never change, so their listeners are removed.
    style.removeAllListeners();
    text.x = x - this.stroke / 2;
    text.y = y + line.baseline - ABOVE * piece.size - this.stroke / 2;
    return text;
  }
}

/** A text with a known size. PixiJS would measure it once more wherever a filter draws it. */
class MeasuredText extends Text {
  box = {};

  protected override updateBounds(): void {
    Object.assign(this._bounds, this.box);
  }
}

const styles = new Map<string, TextStyle>();

/** The style that all texts with the same look share. */
function styleOf(size: number, color: string, bold: boolean, stroke: number, strokeColor: string): TextStyle {
  const key = `${size} ${color} ${bold} ${stroke} ${strokeColor}`;
  let style = styles.get(key);
  if (style) return style;
  style = new TextStyle({
    fontSize: size,
    fontWeight: bold ? 'bold' : 'normal',
    fill: color,
    stroke: stroke ? { color: strokeColor, width: stroke, join: 'round' } : undefined,
  });
  styles.set(key, style);
  return style;
}

redraws(Label, {
  text: '',
  fontSize: 30,
  color: '#7f5b31',
  bold: false,
  inked: false,
  stroke: 0,
  strokeColor: '#000000',
  background: '',
  tag: undefined,
  ground: '',
  wrap: false,
  align: 'left',
  valign: 'top',
  leading: 0,
  overflow: 'visible',
  numerals: undefined,
});

declare module './prefab.ts' {
  interface Kinds {
    Label: typeof Label;
  }
}
kind('Label', Label);
