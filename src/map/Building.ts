import type { BuildingInfo } from '../managers/town/buildingInfo.ts';
import type { BuildingType } from '../managers/town/buildingType.ts';
import type { Cell } from '../rules/ground.ts';
import { BuildingSprite } from './BuildingSprite.ts';

/** A building on the map: the cells that it covers, from its front corner backwards, and its node. */
export class Building {
  /** Its id in the records; 0 until the server has accepted it. */
  id = 0;
  x: number;
  y: number;
  width: number;
  height: number;
  /** Turned over by the player. */
  isFlip = false;
  readonly sprite: BuildingSprite;
  /** Waits for the server to accept that the ribbon is cut. */
  completeCallback?: (building: BuildingInfo) => void;

  constructor(
    readonly data: BuildingType,
    { x, y }: Cell,
  ) {
    this.x = x;
    this.y = y;
    this.width = data.width;
    this.height = data.height;
    this.sprite = new BuildingSprite(data);
  }

  /** Turns the building over. One that isn't square then covers other cells. */
  flip(): void {
    this.isFlip = !this.isFlip;
    for (const part of ['Image', 'Building']) {
      const art = this.sprite.made(part);
      if (!art) continue;
      art.scale.x *= -1;
      art.x *= -1;
    }
    if (this.width === this.height) return;
    [this.width, this.height] = [this.height, this.width];
    this.sprite.stretch(this);
  }
}

type Own = Building;
declare module '../managers/town/needs.ts' {
  interface Building extends Own {}
}
