import { Image } from '../engine/index.ts';
import type { Footprint } from '../rules/ground.ts';
import { TILE } from './tile.ts';

/** The picture of a building, which stands on its lower edge. Square ones are as wide as the building's cells. */
export class BuildingPicture extends Image {
  readonly #width: number;

  constructor(skin: string, { width, height }: Footprint) {
    super();
    this.#width = width * TILE.width;
    const side = 1 / (Math.abs(width - height) + 2);
    this.anchorX = width > height ? 1 - side : side;
    this.anchorY = 1;
    this.x = (TILE.width / 4) * Math.min(width, height) * (width - height);
    this.mouseEnabled = false;
    this.skin = skin;
  }

  protected override fitContent(width: number, height: number): void {
    if (width === height) super.fitContent(this.#width, this.#width);
    else super.fitContent(width, height);
  }
}
