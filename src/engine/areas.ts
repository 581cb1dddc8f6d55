import { Circle, Polygon, Rectangle } from 'pixi.js';
import type { HitArea } from './node.ts';

/** Shapes for `hitArea`, in the node's own coordinates. */
export const area = {
  rectangle: (x: number, y: number, width: number, height: number): HitArea => new Rectangle(x, y, width, height),

  /** Takes the corners one after the other: x, y, x, y … */
  polygon: (...corners: number[]): HitArea => new Polygon(corners),

  circle: (x: number, y: number, radius: number): HitArea => new Circle(x, y, radius),

  /** The area that belongs to any of the given ones. */
  union: (...areas: HitArea[]): HitArea => ({ contains: (x, y) => areas.some((one) => one.contains(x, y)) }),

  without: (whole: HitArea, hole: HitArea): HitArea => ({
    contains: (x, y) => whole.contains(x, y) && !hole.contains(x, y),
  }),
};
