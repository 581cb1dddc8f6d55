import { NineSliceSprite, Sprite, type Texture } from 'pixi.js';
import { clock } from './clock.ts';
import { loader } from './loader.ts';
import { Node } from './node.ts';
import { kind } from './prefab.ts';
import { redraws } from './redraw.ts';

/** Corners that keep their size when the picture is stretched: left, top, right, bottom. */
export type Slice = readonly [left: number, top: number, right: number, bottom: number];

/** Milliseconds until a picture is requested again for which no answer came. */
const RETRY = 5000;

/** A picture, by address. Without a given size it takes its own. */
export class Image extends Node {
  static override readonly fields = { ...Node.fields, slice: 'object', color: 'string', skin: 'string' } as const;

  /** The address of the picture, which shows once it is loaded. */
  declare skin: string;
  declare slice: Slice | undefined;
  /** Colours the picture: "#rrggbb". */
  declare color: string;
  declare protected view?: Sprite | NineSliceSprite;
  /** The address that was requested last. */
  #asked = '';
  #isComing = false;

  /** The picture's own size, once it is loaded. */
  get source(): { readonly width: number; readonly height: number } | undefined {
    return loader.get<Texture>(this.shown);
  }

  override fill(value: unknown): void {
    if (typeof value === 'string') this.skin = value;
    else super.fill(value);
  }

  /** The address of the picture that shows now. */
  protected get shown(): string {
    return this.skin;
  }

  override get isComing(): boolean {
    return this.#isComing;
  }

  override redraw(): void {
    const texture = loader.get<Texture>(this.shown);
    if (texture) this.#draw(texture);
    else this.show(undefined);
    if (this.shown === this.#asked) return;
    this.#asked = this.shown;
    this.#isComing = !texture && !!this.shown;
    if (!this.#isComing) return;
    const { shown } = this;
    const arrived = () => {
      if (this.shown !== shown || this.destroyed) return;
      this.#isComing = false;
      this.redraw();
    };
    const offline = () => {
      // The next drawing requests it again.
      this.#asked = '';
      this.#isComing = false;
      clock.after(RETRY, () => this.shown === shown && !this.destroyed && this.redraw());
    };
    void loader.load([shown], 'image').then(arrived, offline);
  }

  #draw(texture: Texture): void {
    if (this.view && this.view instanceof NineSliceSprite === !!this.slice) this.view.texture = texture;
    else this.show(this.slice ? new NineSliceSprite(texture) : new Sprite(texture));
    if (this.slice && this.view instanceof NineSliceSprite)
      [this.view.leftWidth, this.view.topHeight, this.view.rightWidth, this.view.bottomHeight] = this.slice;
    if (this.view) this.view.tint = this.color;
    this.fitContent(texture.width, texture.height);
    this.fitView();
  }

  protected override fitView(): void {
    this.view?.setSize(this.width, this.height);
  }
}

redraws(Image, { skin: '', slice: undefined, color: '#ffffff' });

declare module './prefab.ts' {
  interface Kinds {
    Image: typeof Image;
  }
}
kind('Image', Image);
