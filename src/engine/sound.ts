import { device, type Playing } from './device.ts';
import { loader } from './loader.ts';

export interface SoundOptions {
  loop?: boolean;
  /** The start in seconds. */
  from?: number;
  /** Called when the sound ends by itself. */
  done?: () => void;
  failed?: (reason: unknown) => void;
}

/** One sound that plays or pauses. Its volume, from 0 to 1, is multiplied by its group's. */
export class Channel {
  #playing?: Playing;
  #stopped = false;
  /** The place of the pause, in seconds. */
  #rest: number;
  #volume = 1;

  constructor(
    readonly url: string,
    readonly file: Uint8Array,
    readonly group: SoundGroup,
    readonly options: SoundOptions,
  ) {
    this.#rest = options.from ?? 0;
    this.resume();
  }

  /** True once it has ended or been stopped. */
  get stopped(): boolean {
    return this.#stopped;
  }

  /** In seconds. */
  get position(): number {
    return this.#playing?.position ?? this.#rest;
  }

  get volume(): number {
    return this.#volume;
  }
  set volume(volume: number) {
    this.#volume = volume;
    this.tune();
  }

  pause(): void {
    this.#rest = this.position;
    this.#playing?.stop();
    this.#playing = undefined;
  }

  resume(): void {
    if (this.#playing || this.#stopped) return;
    const { loop = false, done, failed } = this.options;
    this.#playing = device.sound.play(this.file, {
      loop,
      from: this.#rest,
      volume: this.#loudness,
      done: () => this.#end(done),
      failed: (reason) => this.#end(() => failed?.(reason)),
    });
  }

  /** Stops it without calling `done`. */
  stop(): void {
    this.pause();
    this.#end();
  }

  /** Follows the group's volume. */
  tune(): void {
    if (this.#playing) this.#playing.volume = this.#loudness;
  }

  get #loudness(): number {
    return this.group.muted ? 0 : this.group.volume * this.#volume;
  }

  #end(tell?: () => void): void {
    if (this.#stopped) return;
    this.#rest = this.position;
    this.#stopped = true;
    this.#playing = undefined;
    this.group.channels.delete(this);
    tell?.();
  }
}

/** Sounds that share a volume. */
export class SoundGroup {
  /** Those that have not stopped, in the order in which they began. */
  readonly channels = new Set<Channel>();
  #volume = 1;
  #muted = false;

  /** `single`: one sound ends the one before. */
  constructor(readonly single: boolean) {}

  /** From 0 to 1. */
  get volume(): number {
    return this.#volume;
  }
  set volume(volume: number) {
    this.#volume = volume;
    for (const channel of this.channels) channel.tune();
  }

  get muted(): boolean {
    return this.#muted;
  }
  set muted(muted: boolean) {
    this.#muted = muted;
    for (const channel of this.channels) channel.tune();
  }

  play(url: string, options: SoundOptions = {}): Channel | undefined {
    const file = loader.get<Uint8Array>(url);
    if (!file) return;
    if (this.single) this.stop();
    const channel = new Channel(url, file, this, options);
    if (!channel.stopped) this.channels.add(channel);
    return channel;
  }

  /** Stops a sound wherever it plays, or all of them. */
  stop(url?: string): void {
    for (const channel of [...this.channels]) if (url === undefined || channel.url === url) channel.stop();
  }
}

/** All sounds besides speech: one piece of music, and any number of effects. */
export const sound = { music: new SoundGroup(true), effects: new SoundGroup(false) };
