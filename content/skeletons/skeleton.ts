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
}

/** A jointed figure that stands on (0, 0). */
export interface Skeleton {
  readonly width: number;
  readonly height: number;
  /** Parents before their children. */
  readonly bones: readonly Bone[];
  /** What is drawn at which bone, from back to front. */
  readonly slots: readonly { readonly bone: string; readonly part: string }[];
  readonly parts: Readonly<Record<string, Part>>;
  readonly animations: Readonly<Record<string, Animation>>;
}

/** The skeletons of a file by name. */
export type Skeletons = Readonly<Record<string, Skeleton>>;

/** The figure at rest as one picture. */
export function still({ width, height, bones, slots, parts }: Skeleton): Picture {
  const places = new Map<string, [number, number]>();
  for (const { name, parent = '', x, y } of bones) {
    const [left, up] = places.get(parent) ?? [width / 2, height];
    places.set(name, [left + x, up - y]);
  }
  const shapes = slots.map(({ bone, part }) => {
    const { picture, joint } = parts[part] as Part;
    const [x, y] = places.get(bone) as [number, number];
    return at(x - joint[0], y - joint[1], picture.shapes);
  });
  return picture(width, height, ...shapes);
}
