import { Container, Graphics } from 'pixi.js';
import { Node } from './node.ts';
import { kind } from './prefab.ts';

type Outline =
  /** Left, top, width and height; `radius` rounds the corners. */
  | { rect: readonly [number, number, number, number]; radius?: number }
  /** Middle and radius. */
  | { circle: readonly [number, number, number] }
  /** Middle, radius, and the angles between which it lies: degrees, clockwise from the right. */
  | { pie: readonly [number, number, number, number, number] }
  /** x and y of each corner. */
  | { polygon: readonly number[] }
  | { polygons: readonly (readonly number[])[] }
  /** x and y of each point of an open line. */
  | { line: readonly number[] }
  | { lines: readonly (readonly number[])[] };

/** A figure with its colours: "#rrggbb" or "#rrggbbaa". */
export type Drawing = Outline & { fill?: string; stroke?: string; strokeWidth?: number };

const RADIANS = Math.PI / 180;

/** Vector drawing: figures, the first one at the bottom. */
export class Shape extends Node {
  static override readonly fields = { ...Node.fields, drawings: 'object' } as const;

  #drawings: Drawing[] = [];
  readonly #figures = this.show(new Container<Graphics>());

  get drawings(): readonly Drawing[] {
    return this.#drawings;
  }
  set drawings(drawings: readonly Drawing[]) {
    this.clear();
    for (const drawing of drawings) this.draw(drawing);
  }

  /** Draws one more figure on top. */
  draw(drawing: Drawing): void {
    this.#figures.addChild(paint(new Graphics(), drawing));
    this.#drawings.push(drawing);
  }

  clear(): void {
    this.#drawings = [];
    for (const figure of this.#figures.removeChildren()) figure.destroy();
  }
}

function paint(on: Graphics, drawing: Drawing): Graphics {
  if ('rect' in drawing) on.roundRect(...drawing.rect, drawing.radius ?? 0);
  else if ('circle' in drawing) on.circle(...drawing.circle);
  else if ('polygon' in drawing) on.poly([...drawing.polygon], true);
  else if ('polygons' in drawing) for (const corners of drawing.polygons) on.poly([...corners], true);
  else if ('line' in drawing) on.poly([...drawing.line], false);
  else if ('lines' in drawing) for (const line of drawing.lines) on.poly([...line], false);
  else {
    const [x, y, radius, from, to] = drawing.pie;
    on.moveTo(x, y)
      .arc(x, y, radius, from * RADIANS, to * RADIANS)
      .closePath();
  }
  if (drawing.fill) on.fill(drawing.fill);
  if (drawing.stroke) on.stroke({ color: drawing.stroke, width: drawing.strokeWidth ?? 1 });
  return on;
}

declare module './prefab.ts' {
  interface Kinds {
    Shape: typeof Shape;
  }
}
kind('Shape', Shape);
