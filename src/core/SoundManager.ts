import { type Channel, clock, sound, tweens } from '../engine/index.ts';
import { game } from './game.ts';
import type { Sound } from './named.gen.ts';
import { SoundTrack, startSound } from './SoundTrack.ts';
import { readStored, writeStored } from './storedRecord.ts';

const STORAGE_KEY = 'audio_settings';

/** Volumes in percent. */
const defaults = { bgmVolume: 30, bgmMuted: false, effectVolume: 35, effectMuted: false };

/** Milliseconds until a requested effect is heard. It counts against other effects from the request on. */
export const EFFECT_DELAY = 100;

/** Plays one piece of music, one voice line, and effects by their rank. */
export class SoundManager {
  #music?: SoundTrack;
  #dialogue?: SoundTrack;
  /** In the order in which they began. */
  #effects: Channel[] = [];
  /** The effects that were requested and aren't heard yet. */
  #wishes: { readonly url: string }[] = [];

  constructor() {
    // Called for the first sound, and again because the engine may have set volumes of its own by then.
    this.#useStored();
    clock.after(1000, () => {
      this.#useStored();
      this.#save();
    });
  }

  #useStored(): void {
    const stored = readStored(STORAGE_KEY, defaults);
    const { bgmVolume, bgmMuted, effectVolume, effectMuted } = { ...defaults, ...stored };
    Object.assign(sound.music, { volume: bgmVolume / 100, muted: bgmMuted });
    Object.assign(sound.effects, { volume: effectVolume / 100, muted: effectMuted });
  }

  /** A sound that is requested while the player is in another app begins when they are back. */
  #begin(...wanted: ConstructorParameters<typeof SoundTrack>): SoundTrack {
    const track = new SoundTrack(...wanted);
    if (game.TTSManager.isAway) track.pause();
    return track;
  }

  // ---- music ----

  /** Plays a "ResourceMusic" row or a file without end. Without `force` the same music goes on untouched. */
  playBGM(music: string | Sound, force = true): void {
    if (!music) return console.warn('SoundManager: BGM URL不能为空');
    const url = typeof music === 'string' ? music : game.JsonTool.getExcelData('ResourceMusic', music)?.url;
    if (!url) return console.error(`SoundManager: 无效的BGM ID [${music}]`);
    if (!force && url === this.#music?.url) return;
    this.stopBGM();
    this.#music = this.#begin(sound.music, url, { loop: true });
  }

  stopBGM(): void {
    this.#music?.stop();
    this.#music = undefined;
  }

  pauseBGM(): void {
    this.#music?.pause();
  }

  resumeBGM(): void {
    this.#music?.resume();
  }

  /** Lowers the music to a share of its volume, over some milliseconds if need be. */
  attenuateBGM(share: number, fade = 0): void {
    const channel = this.#music?.channel;
    if (!channel || share < 0 || share > 1) return;
    tweens.stop(channel);
    if (fade) tweens.to(channel, { volume: share }, fade);
    else channel.volume = share;
  }

  restoreBGM(fade = 0): void {
    this.attenuateBGM(1, fade);
  }

  // ---- effects ----

  /** Loads "ResourceMusic" rows that have to be heard in time. */
  async prepareEffects(ids: readonly number[]): Promise<void> {
    const urls = ids.flatMap((id) => game.JsonTool.getExcelData('ResourceMusic', id)?.url || []);
    // What failed loads again when it is played.
    await game.ResourceManager.load(urls).catch(() => {});
  }

  /**
   * Plays a "ResourceMusic" row unless a sound of higher rank is playing; one of lower rank ends.
   * Only the effect that began first counts. The callback runs when the sound has ended by itself.
   */
  playEffectById(id: Sound, callback?: () => void, loop = false): void {
    const row = game.JsonTool.getExcelData('ResourceMusic', id);
    if (!row?.url) return console.error(`SoundManager: 无效的音效ID [${id}]`);
    const active = this.#effects.find((effect) => !effect.stopped);
    if (active?.url === row.url && row.mutualExclusion) return;
    const rank = active ? rankOf(active.url) : 0;
    if (rank && row.order < rank) return;
    const replaces = rank && row.order > rank;
    if (replaces) active?.stop();
    console.log(`SoundManager: ${rank ? (replaces ? '更高级' : '同级') : ''}音效播放ID: [${id}]`);
    this.playEffect(row.url, callback, loop);
  }

  /** While effects are muted nothing plays, and the callback never runs. */
  playEffect(url: string, callback?: () => void, loop = false, from = 0): void {
    if (!url) return console.warn('SoundManager: 音效URL不能为空');
    if (sound.effects.muted) return;
    sound.effects.stop(url);
    const wish = { url };
    this.#wishes.push(wish);
    const start = () => {
      if (!this.#wishes.includes(wish)) return;
      this.#wishes = this.#wishes.filter((other) => other !== wish);
      // The same sound may have begun meanwhile. It begins again, so that it isn't heard twice.
      sound.effects.stop(url);
      const channel = startSound(sound.effects, url, { loop, from, done: callback });
      if (channel) this.#effects = [...this.#effects.filter((effect) => !effect.stopped), channel];
    };
    game.ResourceManager.load(url)
      .catch(() => {})
      .then(() => clock.after(EFFECT_DELAY, start));
  }

  /** Stops a sound, also one that hasn't begun yet. */
  stopEffect(effect: string | number): void {
    if (!effect) return console.warn('SoundManager: 音效URL不能为空');
    const url = typeof effect === 'string' ? effect : game.JsonTool.getExcelData('ResourceMusic', effect)?.url;
    if (!url) return console.error(`SoundManager: 无效的音效ID [${effect}]`);
    this.#wishes = this.#wishes.filter((wish) => wish.url !== url);
    sound.effects.stop(url);
  }

  getEffect(url: string): Channel | undefined {
    return this.#effects.find((effect) => effect.url === url && !effect.stopped);
  }

  stopAllEffects(): void {
    this.#wishes = [];
    this.stopAllDialogue();
    sound.effects.stop();
  }

  // ---- voice lines ----

  playDialogueById(id: number, callback?: () => void, loop = false): void {
    const row = game.JsonTool.getExcelData('ResourceDialogue', id);
    if (row?.url) this.playDialogue(row.url, callback, loop);
    else console.error(`SoundManager: 无效的音效ID [${id}]`);
  }

  /** Plays a voice line and ends the one before. */
  playDialogue(url: string, callback?: () => void, loop = false, from = 0): void {
    if (!url) return console.warn('SoundManager: 音效URL不能为空');
    if (sound.effects.muted) return;
    this.stopAllDialogue();
    this.#dialogue = this.#begin(sound.effects, url, { loop, from, done: callback });
  }

  stopAllDialogue(): void {
    this.#dialogue?.stop();
    this.#dialogue = undefined;
  }

  /** The player leaves the app: the voice line pauses, effects go on. */
  pauseAllEffects(): void {
    this.#dialogue?.pause();
  }

  resumeAllEffects(): void {
    this.#dialogue?.resume();
  }

  // ---- settings ----

  readonly getBGMVolume = () => inPercent(sound.music.volume);
  readonly getBGMMuted = () => sound.music.muted;
  readonly getEffectVolume = () => inPercent(sound.effects.volume);
  readonly getEffectMuted = () => sound.effects.muted;

  readonly setBGMVolume = (percent: number) => this.#set(sound.music, { volume: share(percent) });
  readonly setBGMMuted = (muted: boolean) => this.#set(sound.music, { muted });
  readonly setEffectVolume = (percent: number) => this.#set(sound.effects, { volume: share(percent) });
  readonly setEffectMuted = (muted: boolean) => this.#set(sound.effects, { muted });

  #set(group: typeof sound.music, change: { readonly volume: number } | { readonly muted: boolean }): void {
    Object.assign(group, change);
    this.#save();
  }

  #save(): void {
    writeStored(STORAGE_KEY, {
      bgmVolume: this.getBGMVolume(),
      bgmMuted: this.getBGMMuted(),
      effectVolume: this.getEffectVolume(),
      effectMuted: this.getEffectMuted(),
    });
  }
}

const share = (percent: number): number => Math.min(Math.max(percent, 0), 100) / 100;
/** Avoids 28.999999999999996 for a volume of 29, which is read out. */
const inPercent = (share: number): number => Math.round(share * 1e4) / 100;

/** The rank of a file is that of the first row that names it; 0 is none. */
const rankOf = (url: string): number =>
  game.JsonTool.getExcelData('ResourceMusic').find((row) => row.url === url)?.order ?? 0;
