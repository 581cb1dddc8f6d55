import { at, type Picture, picture } from '../art/draw.ts';

/** A drawn part that turns about one point of its picture. */
export interface Part {
  readonly picture: Picture;
  readonly joint: readonly [x: number, y: number];
}

/** A joint, placed from its parent's; y points up, as in all skeletons. */
export interface Bone {
  readonly name: string;
  readonly parent?: string;
  readonly x: number;
  readonly y: number;
}

/** How a bone moves in one round: each takes the share of the round that has passed, 0 to 1. */
export interface Move {
  /** Degrees against the clock. */
  readonly turn?: (t: number) => number;
  readonly shift?: (t: number) => readonly [x: number, y: number];
  readonly stretch?: (t: number) => readonly [x: number, y: number];
}

export interface Animation {
  readonly seconds: number;
  readonly moves: Readonly<Record<string, Move>>;
  /** What is drawn at a bone instead of its part at rest; '' hides it. */
  readonly shows?: Readonly<Record<string, string>>;
}

/** A jointed figure that stands on (0, 0). */
export interface Skeleton {
  readonly width: number;
  readonly height: number;
  /** Pixels drawn for each one of the figure, where screens show it enlarged. */
  readonly sharp?: number;
  /** Parents before their children. */
  readonly bones: readonly Bone[];
  /** What is drawn at which bone, from back to front; '' is nothing until an animation shows a part there. */
  readonly slots: readonly { readonly bone: string; readonly part: string }[];
  readonly parts: Readonly<Record<string, Part>>;
  readonly animations: Readonly<Record<string, Animation>>;
}

/** The skeletons of a file by name. */
export type Skeletons = Readonly<Record<string, Skeleton>>;

/** The figure as one picture, as its first animation begins. */
export function still({ width, height, bones, slots, parts, animations }: Skeleton): Picture {
  const moves = Object.values(animations)[0]?.moves ?? {};
  const places = new Map<string, readonly [x: number, y: number, turn: number]>();
  for (const { name, parent = '', x, y } of bones) {
    const [left, top, turn] = places.get(parent) ?? [width / 2, height, 0];
    const [cos, sin] = [Math.cos((turn * Math.PI) / 180), Math.sin((turn * Math.PI) / 180)];
    places.set(name, [left + x * cos + y * sin, top + x * sin - y * cos, turn - (moves[name]?.turn?.(0) ?? 0)]);
  }
  const shapes = slots.map(({ bone, part }) => {
    const { picture, joint } = parts[part] as Part;
    const [x, y, turn] = places.get(bone) as [number, number, number];
    return at(x, y, at(-joint[0], -joint[1], picture.shapes), 1, turn);
  });
  return picture(width, height, ...shapes);
}
