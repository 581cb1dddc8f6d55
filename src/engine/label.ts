import { Text } from 'pixi.js';
import { Node } from './node.ts';

/** A text in a box. */
export class Label extends Node {
  readonly #drawn = this.show(new Text({ style: { fontFamily: 'game', fontSize: 30, fill: '#7f5b31' } }));

  get text(): string {
    return this.#drawn.text;
  }
  set text(text: string) {
    this.#drawn.text = text;
  }

  get fontSize(): number {
    return this.#drawn.style.fontSize;
  }
  set fontSize(size: number) {
    this.#drawn.style.fontSize = size;
  }

  get color(): string {
    return this.#drawn.style.fill as string;
  }
  set color(color: string) {
    this.#drawn.style.fill = color;
  }

  override get width(): number {
    return super.width || this.#drawn.width;
  }
  override set width(width: number) {
    super.width = width;
  }

  override get height(): number {
    return super.height || this.#drawn.height;
  }
  override set height(height: number) {
    super.height = height;
  }
}
