import { clock } from '../clock.ts';
import type { Playing, PlayOptions, Speaker } from '../device.ts';
import { stage } from '../stage.ts';

declare global {
  interface Navigator {
    /** Only iPhones have it. */
    readonly audioSession?: { type: string };
  }
}

/** Sounds up to this length in seconds stay decoded, so that they start at once. */
const short = 5;

/** Seconds of a fade. A sound that begins in its middle, is cut off or lowered would click without one. */
const FADE = 0.03;

/** Seconds until a sound is heard. Every ".mp3" begins with a silence that would feel like a delay. */
function silenceBefore(buffer: AudioBuffer): number {
  const ears = Array.from({ length: buffer.numberOfChannels }, (_, ear) => buffer.getChannelData(ear));
  const first = Math.min(...ears.map((ear) => ear.findIndex((one) => Math.abs(one) > 0.02)));
  return Math.max(first, 0) / buffer.sampleRate;
}

/** Milliseconds in which a sound begins, unless the system has stopped the mixer, as it does while the phone rings. */
const LATE = 1000;

/** For browsers that play no sounds, such as an iPhone's in Lockdown Mode. Each sound ends at once: some words wait for that. */
export const silence: Speaker = {
  play(_, { loop, done }) {
    if (!loop) clock.after(0, done);
    return { position: 0, volume: 0, stop() {} };
  },
};

/** Chromium ignores all further calls of `resume` after one that came too early, unless `suspend` comes before. */
function restart(mixer: AudioContext): void {
  void mixer.suspend();
  void mixer.resume();
}

/**
 * Plays sound files through the browser's mixer. A browser lets it sound only if it opens while the player's first
 * touch counts. A phone shell doesn't mind, and as opening freezes the picture for a moment, there it waits for a
 * sound.
 */
export function browserSpeaker(): Speaker {
  let opened = window.NativeShell ? undefined : new AudioContext();
  const decoded = new WeakMap<Uint8Array, Promise<AudioBuffer>>();
  /** The system stops the mixer while the phone rings, or when the headphones go. */
  const goOn = () => {
    if (opened && opened.state !== 'running') restart(opened);
  };
  // A phone may refuse that until the next touch, and that touch may make no sound.
  stage.on('release', goOn);

  function decode(mixer: AudioContext, file: Uint8Array): Promise<AudioBuffer> {
    // Decoding destroys the bytes, so it gets a copy.
    const buffer = decoded.get(file) ?? mixer.decodeAudioData(Uint8Array.from(file).buffer);
    decoded.set(file, buffer);
    const forget = () => decoded.delete(file);
    buffer.then(({ duration }) => duration > short && forget(), forget);
    return buffer;
  }

  return {
    play(file, options) {
      opened ??= new AudioContext();
      const mixer = opened;
      // An iPhone in silent mode would mute the sounds, but not the voice. Players by ear need both.
      if (stage.isByEar && navigator.audioSession) navigator.audioSession.type = 'playback';
      goOn();
      const sound = new Sound(mixer, options);
      decode(mixer, file).then((buffer) => sound.start(buffer), options.failed);
      return sound;
    },
  };
}

class Sound implements Playing {
  readonly #mixer: AudioContext;
  readonly #options: PlayOptions;
  readonly #loudness: GainNode;
  #volume: number;
  #source?: AudioBufferSourceNode;
  #started = 0;
  #stopped = false;

  constructor(mixer: AudioContext, options: PlayOptions) {
    this.#mixer = mixer;
    this.#options = options;
    this.#loudness = mixer.createGain();
    this.#loudness.connect(mixer.destination);
    this.#volume = options.volume;
    this.#loudness.gain.value = options.from ? 0 : options.volume;
  }

  start(buffer: AudioBuffer): void {
    if (this.#stopped) return;
    const { loop, from, done } = this.#options;
    const source = this.#mixer.createBufferSource();
    source.buffer = buffer;
    source.loop = loop;
    source.onended = () => {
      this.#loudness.disconnect();
      if (!this.#stopped) done();
    };
    source.connect(this.#loudness);
    source.start(0, from ? from % buffer.duration : silenceBefore(buffer));
    this.volume = this.#volume;
    this.#source = source;
    this.#started = this.#mixer.currentTime;
    clock.after(LATE, () => this.#check());
  }

  #check(): void {
    if (this.#stopped || this.#mixer.currentTime > this.#started) return;
    // After a call, an iPhone may report that the mixer runs although it stands still until it is stopped. On Linux, a
    // mixer that has lost its loudspeaker looks the same, but stopping it there would freeze the page.
    if (navigator.audioSession) restart(this.#mixer);
    if (this.#options.loop) return;
    // Otherwise all sounds of that time would be heard at once when the mixer goes on.
    this.stop();
    this.#options.done();
  }

  get position(): number {
    const { from, loop } = this.#options;
    const length = this.#source?.buffer?.duration;
    if (!length) return from;
    const position = from + this.#mixer.currentTime - this.#started;
    return loop ? position % length : Math.min(position, length);
  }

  get volume(): number {
    return this.#volume;
  }
  set volume(volume: number) {
    this.#volume = volume;
    this.#loudness.gain.setTargetAtTime(volume, this.#mixer.currentTime, FADE / 6);
  }

  stop(): void {
    this.#stopped = true;
    this.volume = 0;
    // A mixer that stands still would play the fade when it goes on.
    this.#source?.stop(this.#mixer.state === 'running' ? this.#mixer.currentTime + FADE : 0);
  }
}
