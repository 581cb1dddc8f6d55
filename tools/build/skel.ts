import type { Animation, Move, Part, Skeleton } from '../../content/skeletons/skeleton.ts';

/** Key frames in one round of a movement. Between them the movement is linear. */
const frames = 24;

/** The format's numbers for the movements of a bone. */
const kinds = { turn: 0, shift: 1, stretch: 4 } as const;

/** Writes the figure as a binary skeleton of Spine 4.2. The client can't play more than this (`unused.ts`). */
export function skel({ width, height, bones, slots, parts, animations }: Skeleton): Uint8Array {
  const out = new Writer();
  const names = Object.keys(parts);
  const boneAt = (name: string) => bones.findIndex((bone) => bone.name === name);
  const partAt = (name: string) => names.indexOf(name) + 1; // 0 is no part
  /** The pictures of each bone in all animations and at rest. */
  const drawn = slots.map(({ bone, part }) => [
    ...new Set([part, ...Object.values(animations).map(({ shows }) => shows?.[bone] ?? part)]),
  ]);
  const changing = slots.map((slot, i) => ({ ...slot, i })).filter(({ i }) => (drawn[i] as string[]).length > 1);

  out.int(0).int(1); // a hash that nobody compares
  out
    .text('4.2.43')
    .floats(-width / 2, 0, width, height, 100)
    .byte(0);
  out.list(names, (name) => out.text(name));

  out.list(bones, ({ name, parent, x, y }, i) => {
    out.text(name);
    if (i) out.count(boneAt(parent ?? ''));
    out.floats(0, x, y, 1, 1, 0, 0, 0).byte(0).byte(0);
  });
  out.list(slots, ({ bone, part }) => {
    out.text(bone).count(boneAt(bone)).int(-1).int(-1);
    out.count(partAt(part)).count(0);
  });
  out.empty(4); // constraints of four kinds

  out.list(drawn, (shown, i) => {
    out.count(i).list(shown.filter(Boolean), (part) => {
      const { picture, joint } = parts[part] as Part;
      out.count(partAt(part)).byte(0);
      out.floats(picture.width / 2 - joint[0], joint[1] - picture.height / 2, 1, 1, picture.width, picture.height);
    });
  });
  out.empty(2); // skins with other pictures, and events

  out.list(Object.entries(animations), ([name, animation]) => {
    out.text(name).empty(1); // how many timelines there are in all, which readers skip
    out.list(changing, ({ bone, part, i }) => {
      out.count(i).count(1).byte(0).count(1).floats(0);
      out.count(partAt(animation.shows?.[bone] ?? part));
    });
    out.list(Object.entries(animation.moves), ([bone, move]) => {
      out.count(boneAt(bone));
      writeMove(out, animation, move);
    });
    out.empty(7); // timelines of constraints, attachments, drawing order and events
  });
  return out.bytes();
}

function writeMove(out: Writer, { seconds }: Animation, move: Move): void {
  const used = (Object.keys(kinds) as (keyof typeof kinds)[]).filter((kind) => move[kind]);
  out.list(used, (kind) => {
    const keys = Array.from({ length: frames + 1 }, (_, i) => [move[kind]?.(i / frames) ?? 0].flat());
    if (new Set(keys.map(String)).size === 1) keys.length = 1; // it stays as it is
    out.byte(kinds[kind]).count(keys.length).count(0);
    keys.forEach((key, i) => {
      out.floats((seconds * i) / frames, ...key);
      if (i) out.byte(0);
    });
  });
}

/** Writes values in the form of the format. */
class Writer {
  readonly #bytes: number[] = [];
  readonly #view = new DataView(new ArrayBuffer(4));

  bytes(): Uint8Array {
    return Uint8Array.from(this.#bytes);
  }

  byte(value: number): this {
    this.#bytes.push(value & 255);
    return this;
  }

  int(value: number): this {
    this.#view.setInt32(0, value);
    return this.#four();
  }

  floats(...values: number[]): this {
    for (const value of values) {
      this.#view.setFloat32(0, value);
      this.#four();
    }
    return this;
  }

  /** A whole number from 0 on, in as few bytes as possible. */
  count(value: number): this {
    if (value < 0) throw new Error('A skeleton names a bone or a part that it does not have');
    for (; value > 127; value >>>= 7) this.byte((value & 127) | 128);
    return this.byte(value);
  }

  text(value: string): this {
    const bytes = new TextEncoder().encode(value);
    this.count(bytes.length + 1).#bytes.push(...bytes);
    return this;
  }

  list<T>(items: readonly T[], write: (item: T, index: number) => void): void {
    this.count(items.length);
    items.forEach(write);
  }

  empty(lists: number): this {
    for (let i = 0; i < lists; i++) this.count(0);
    return this;
  }

  #four(): this {
    for (let i = 0; i < 4; i++) this.byte(this.#view.getUint8(i));
    return this;
  }
}
