import { clock } from './clock.ts';
import { frames } from './frames.ts';
import { Node } from './node.ts';
import { kind } from './prefab.ts';
import { report } from './report.ts';

/** The values of one field by time, in order: `[[0, 0.2], [500, 1]]`. Between them it changes steadily. */
export type Track = readonly (readonly [ms: number, value: number])[];

/** A motion: tracks by the path of a node below the animator ("" is itself), and by field ("alpha", "scale.x"). */
export interface Motion {
  readonly loop?: boolean;
  readonly tracks: Readonly<Record<string, Readonly<Record<string, Track>>>>;
}

/** Moves itself and the nodes below it through key frames. Raises `end` with the name of a finished motion. */
export class Animator extends Node {
  static override readonly fields = { ...Node.fields, motions: 'object' } as const;

  motions: Readonly<Record<string, Motion>> = {};
  #playing = '';
  #begun = 0;
  #length = 0;
  #speed = 1;

  /** The name of the motion that is under way. */
  get playing(): string {
    return this.#playing;
  }

  /** Plays a motion from its start, in place of the one that is under way; at twice its speed if `speed` is 2. */
  play(name: string, speed = 1): void {
    const motion = this.motions[name];
    if (!motion) return report(`${this.path} has no motion ${name}`);
    const tracks = Object.values(motion.tracks).flatMap((fields) => Object.values(fields));
    this.#length = Math.max(0, ...tracks.map((track) => track.at(-1)?.[0] ?? 0));
    this.#playing = name;
    this.#begun = clock.now;
    this.#speed = speed;
    this.#show(motion, 0);
    // What goes on for ever, such as a beckoning hand, looks the same with half the frames.
    if (motion.loop) frames.stroll(this, this.#step);
    else frames.animate(this, this.#step, this.#begun + this.#length / speed);
  }

  /** Stops the motion; all nodes stay where they are. */
  stop(): void {
    this.#playing = '';
    frames.clear(this, this.#step);
  }

  /** Returns whether it is seen. What goes on for ever needn't move while it isn't. */
  #step(): boolean {
    const name = this.#playing;
    const motion = this.motions[name];
    const endless = motion?.loop && this.#length > 0;
    if (endless && !this.isDrawn) return false;
    const time = (clock.now - this.#begun) * this.#speed;
    if (motion) this.#show(motion, endless ? time % this.#length : time);
    if (endless || (motion && time < this.#length)) return true;
    this.stop();
    if (motion) this.emit('end', name);
    return true;
  }

  #show(motion: Motion, time: number): void {
    for (const [path, fields] of Object.entries(motion.tracks)) {
      const node = path ? this.find(path) : this;
      for (const [field, track] of Object.entries(fields)) if (node) set(node, field, valueAt(track, time));
    }
  }
}

function set(node: Node, field: string, value: number): void {
  const [first = '', second] = field.split('.');
  const holder = (second ? node[first as 'scale'] : node) as unknown as Record<string, number>;
  holder[second ?? first] = value;
}

function valueAt(track: Track, time: number): number {
  const next = track.findIndex(([at]) => at > time);
  if (next < 0) return track.at(-1)?.[1] ?? 0;
  const [to, value] = track[next] as Track[number];
  const [from, start] = track[Math.max(0, next - 1)] as Track[number];
  return to === from ? value : start + ((value - start) * (time - from)) / (to - from);
}

declare module './prefab.ts' {
  interface Kinds {
    Animator: typeof Animator;
  }
}
kind('Animator', Animator);
