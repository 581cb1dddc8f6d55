import { device } from './device.ts';
import { Label } from './label.ts';
import { closeUp, type Run } from './markup.ts';
import { kind } from './prefab.ts';
import { redraws } from './redraw.ts';

/** A field for typing. Raises `input` for each change by the player, and `enter` when Enter ends it. */
export class TextInput extends Label {
  static override readonly fields = {
    ...Label.fields,
    prompt: 'string',
    promptColor: 'string',
    maxChars: 'number',
    digits: 'boolean',
  } as const;

  override mouseThrough = false;
  /** Shows while nothing has been typed. */
  declare prompt: string;
  declare promptColor: string;
  /** The longest text; 0 is no limit. */
  maxChars = 0;
  /** Takes digits only. */
  digits = false;
  /** What the player has typed. */
  #typed = '';
  #close?: () => void;

  /** The place of the box on the stage. */
  readonly place = (): { x: number; y: number; width: number; height: number } => {
    const from = this.toStage(0, 0);
    const to = this.toStage(this.width, this.height);
    return { x: from.x, y: from.y, width: to.x - from.x, height: to.y - from.y };
  };

  constructor() {
    super();
    this.on('tap', () => this.open());
  }

  /** Lets the player type. */
  open(): void {
    this.#close = device.typing.open({
      text: this.text,
      isProposed: this.isProposed,
      prompt: closeUp(this.prompt),
      maxChars: this.maxChars,
      digits: this.digits,
      place: this.place,
      fontSize: this.fontSize,
      color: this.color,
      changed: (text) => this.type(text),
      closed: (text, isEntered) => {
        this.#close = undefined;
        if (text === undefined) return;
        this.type(text);
        if (isEntered) this.emit('enter', this.text);
      },
    });
  }

  override destroy(): void {
    this.#close?.();
    this.#close = undefined;
    super.destroy();
  }

  protected override get runs(): Run[] {
    return [this.text ? { text: closeUp(this.text) } : { text: closeUp(this.prompt), color: this.promptColor }];
  }

  /** The next letter replaces the text, which comes from the game, such as a random name, or has been answered. */
  get isProposed(): boolean {
    return this.text !== this.#typed;
  }

  /** The text was refused, or has served its purpose. */
  answered(): void {
    this.#typed = '';
  }

  /** Takes what the player has typed. */
  type(text: string): void {
    this.#typed = text;
    if (text === this.text) return;
    this.text = text;
    this.emit('input', text);
  }
}

redraws(TextInput, { prompt: '', promptColor: '#a8a29a', valign: 'middle', overflow: 'hidden' });

declare module './prefab.ts' {
  interface Kinds {
    TextInput: typeof TextInput;
  }
}
kind('TextInput', TextInput);
