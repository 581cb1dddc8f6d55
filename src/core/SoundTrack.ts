import { type Channel, loader, type SoundOptions, sound } from '../engine/index.ts';
import { game } from './game.ts';

type SoundGroup = typeof sound.music;

/** Starts a loaded sound, and reports one that can't be played. */
export function startSound(group: SoundGroup, url: string, options: SoundOptions): Channel | undefined {
  const failed = (reason: unknown) => console.error(`SoundManager: 音效播放错误 [${url}]`, reason);
  const channel = group.play(url, { ...options, failed });
  if (channel && !channel.stopped) return channel;
  console.error('音效通道创建失败');
}

/** A piece of music or a voice line. It is loaded first, and plays only if it is still wanted then. */
export class SoundTrack {
  #channel?: Channel;
  #state: 'wanted' | 'resting' | 'over' = 'wanted';

  constructor(
    readonly group: SoundGroup,
    readonly url: string,
    readonly options: SoundOptions,
  ) {
    this.#start();
  }

  /** Undefined until the sound plays. */
  get channel(): Channel | undefined {
    return this.#channel;
  }

  pause(): void {
    if (this.#state === 'wanted') this.#state = 'resting';
    this.#channel?.pause();
  }

  /** Continues after a pause; a file that failed to load is tried again. */
  resume(): void {
    if (this.#state !== 'resting') return;
    this.#state = 'wanted';
    if (this.#channel) this.#channel.resume();
    else this.#start();
  }

  stop(): void {
    this.#state = 'over';
    this.#channel?.stop();
  }

  async #start(): Promise<void> {
    // Music is large and not urgent, so it waits until all other files are loaded.
    if (this.group === sound.music && !loader.get(this.url)) await loader.whenQuiet();
    if (this.#state === 'over') return;
    // The resource service has reported the failure.
    await game.ResourceManager.load(this.url).catch(() => {});
    if (this.#state === 'wanted' && !this.#channel) this.#channel = startSound(this.group, this.url, this.options);
  }
}
