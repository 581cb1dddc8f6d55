import { Image, type Node, stage } from '../../engine/index.ts';

/** Two pictures side by side that take turns without end. */
export class LoopingBackground {
  readonly tiles: readonly Image[];
  readonly #parent: Node;

  constructor(
    parent: Node,
    skin: string,
    { width, height }: { width: number; height: number },
    readonly speed = 5,
  ) {
    this.#parent = parent;
    this.tiles = ['bg1', 'bg2'].map((name, i) => {
      const tile = parent.add(Object.assign(new Image(), { name, skin }), i);
      tile.resize(width, height);
      tile.x = i * width;
      return tile;
    });
  }

  /** Stands still while the view does, near both ends of the ground. */
  bgMoveByJoystick(character: Node, x: number): void {
    const half = stage.width / 2;
    const width = character.parentNode?.width ?? this.#parent.width;
    if (!x || !this.speed || character.x <= half || character.x >= width - half) return;
    for (const tile of this.tiles) tile.x -= x * this.speed;
    const [first, second] = this.tiles as [Image, Image];
    wrap(first, second);
    wrap(second, first);
  }
}

function wrap(tile: Image, other: Image): void {
  if (tile.x <= -tile.width) tile.x = other.x + other.width;
  else if (tile.x >= 0 && other.x > tile.x) other.x = tile.x - other.width;
}
