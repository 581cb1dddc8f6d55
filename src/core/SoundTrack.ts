import { type Channel, loader, type SoundOptions, sound } from '../engine/index.ts';
import { game } from './game.ts';

type SoundGroup = typeof sound.music;

/** Starts a loaded sound, and tells the developer of one that can't be heard. */
export function startSound(group: SoundGroup, url: string, options: SoundOptions): Channel | undefined {
  const failed = (reason: unknown) => console.error(`SoundManager: 音效播放错误 [${url}]`, reason);
  const channel = group.play(url, { ...options, failed });
  if (channel && !channel.stopped) return channel;
  console.error('音效通道创建失败');
}

/** The music or the voice line that is wanted. It loads first, and is heard only if it is still wanted by then. */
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

  /** Nothing until it can be heard. */
  get channel(): Channel | undefined {
    return this.#channel;
  }

  pause(): void {
    if (this.#state === 'wanted') this.#state = 'resting';
    this.#channel?.pause();
  }

  /** Goes on where it rested; a file that didn't load gets another chance. */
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
    // Music is large, and nobody waits for it.
    if (this.group === sound.music && !loader.get(this.url)) await loader.whenQuiet();
    if (this.#state === 'over') return;
    // The resource service has told the developer what didn't load.
    await game.ResourceManager.load(this.url).catch(() => {});
    if (this.#state === 'wanted' && !this.#channel) this.#channel = startSound(this.group, this.url, this.options);
  }
}
