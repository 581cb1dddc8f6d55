import { game } from '../../core/game.ts';
import { type Node, Script } from '../../engine/index.ts';

export enum Zone {
  Circle = 1,
  Ellipse = 2,
  Rectangle = 3,
}

/** The ground that only sounds different. */
export const WATER = 'water';
export const HUM = 'resources/Music/sound_1.wav';

/** Within this share of the way to the edge the sound is at its loudest. */
const LOUD = 0.3;

/** Notices a character in a zone, and lets the zone's sound grow towards its middle. */
export class DistanceCalculator extends Script {
  onEnter?: (label: string) => void;
  onExit?: (label: string) => void;
  #isInside = false;

  constructor(
    readonly player: Node,
    readonly map: Node,
    readonly zone: Zone,
  ) {
    super();
  }

  get #hums(): boolean {
    return this.node.name !== WATER;
  }

  /** How far the character is from the middle, as shares of the way to the edge; 1 is the edge. */
  get #distance(): { x: number; y: number } {
    const { node, player, map, zone } = this;
    const from = player.toStage(player.width / 2, player.height / 2);
    const middle = zone === Zone.Rectangle ? node.toStage(node.width / 2, node.height / 2) : node.toStage(0, 0);
    return {
      x: (from.x - middle.x) / map.scale.x / (node.width / 2),
      y: (from.y - middle.y) / map.scale.y / (node.height / 2),
    };
  }

  get volume(): number {
    const { x, y } = this.#distance;
    if (this.zone === Zone.Circle) return Math.max(0, 1 - Math.hypot(x, y));
    const share = Math.max(Math.abs(x), Math.abs(y));
    return share <= LOUD ? 1 : Math.max(0, Number((1.4 - 1.4 * share).toFixed(3)));
  }

  override update(): void {
    const { x, y } = this.#distance;
    const isInside = this.zone === Zone.Rectangle ? Math.max(Math.abs(x), Math.abs(y)) <= 1 : Math.hypot(x, y) <= 1;
    if (isInside !== this.#isInside) this.#cross(isInside);
    const channel = isInside && this.#hums && game.SoundManager.getEffect(HUM);
    if (channel) channel.volume = this.volume;
  }

  override destroy(): void {
    if (this.#isInside && this.#hums) game.SoundManager.stopEffect(HUM);
  }

  #cross(isInside: boolean): void {
    this.#isInside = isInside;
    const { name } = this.node;
    if (this.#hums && isInside) game.SoundManager.playEffect(HUM, undefined, true);
    else if (this.#hums) game.SoundManager.stopEffect(HUM);
    if (name) (isInside ? this.onEnter : this.onExit)?.(name);
  }
}
