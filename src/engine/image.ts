import { NineSliceSprite, Sprite, Texture } from 'pixi.js';
import { loader } from './loader.ts';
import { Node } from './node.ts';

/** Corners that keep their size when the picture is stretched: left, top, right, bottom. */
export type Slice = readonly [number, number, number, number];

/** A picture, by address. It takes the picture's own size until it is given one. */
export class Image extends Node {
  #skin = '';
  #slice?: Slice;
  #tint = '#ffffff';

  get skin(): string {
    return this.#skin;
  }
  set skin(skin: string) {
    if (skin === this.#skin) return;
    this.#skin = skin;
    const here = loader.get<Texture>(skin);
    if (here || !skin) this.#draw(here);
    else
      void loader.load([skin], 'image').then(() => {
        if (this.#skin === skin && !this.destroyed) this.#draw(loader.get<Texture>(skin));
      });
  }

  get slice(): Slice | undefined {
    return this.#slice;
  }
  set slice(slice: Slice | undefined) {
    this.#slice = slice;
    this.#draw(loader.get<Texture>(this.#skin));
  }

  /** Colours the picture: "#rrggbb". */
  get color(): string {
    return this.#tint;
  }
  set color(color: string) {
    this.#tint = color;
    if (this.view) this.view.tint = color;
  }

  #draw(texture: Texture = Texture.EMPTY): void {
    if (!this.width && !this.height) this.resize(texture.width, texture.height);
    const [leftWidth, topHeight, rightWidth, bottomHeight] = this.#slice ?? [0, 0, 0, 0];
    const view = this.#slice
      ? new NineSliceSprite({ texture, leftWidth, topHeight, rightWidth, bottomHeight })
      : new Sprite(texture);
    view.tint = this.#tint;
    this.show(view);
  }

  protected override fitView(): void {
    this.view?.setSize(this.width, this.height);
  }
}
