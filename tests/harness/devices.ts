import {
  clock,
  type Device,
  device,
  type HttpAnswer,
  type HttpRequest,
  type Socket,
  type TypingField,
} from '../../src/engine/index.ts';
import { disk } from '../../tools/headless.ts';

/** The addresses of files that were read, because a loudspeaker gets only the bytes. */
const addresses = new WeakMap<Uint8Array, string>();

/** Milliseconds that a voice takes for a character. */
export const CHARACTER = 60;

/**
 * Characters that voices leave out or read wrongly, short forms of numbers, colons that sound like the time of day,
 * months with a zero in front, and "hear again", which in Chinese is also "hard of hearing".
 */
export const unheard = /[≥≤×]|\bLv\.|\d[KMB]\b|[\d}][点點]：|(0\d|MM)月|重[听聽]/;

/** A sound that the client has played. */
export interface Heard {
  readonly url: string;
  readonly loop: boolean;
  volume: number;
  /** Whether it still plays. */
  playing: boolean;
}

/** A machine without screen, voice and loudspeaker that records the client's calls. */
export class TestDevices {
  /** Every text that was spoken, with its language, when it began, and whether it was heard to its end. */
  readonly spoken: { text: string; language: string; time: number; isOver: boolean }[] = [];
  readonly sounds: Heard[] = [];
  readonly stored = new Map<string, string>();
  readonly copied: string[] = [];
  readonly requests: HttpRequest[] = [];
  /** Milliseconds that this voice takes for a character. */
  character = CHARACTER;
  /** The text field that is open. */
  field?: TypingField;
  /** Answers requests. Tests can replace it. */
  answer = async ({ url }: HttpRequest): Promise<HttpAnswer> => {
    throw new Error(`Nobody answers at ${url}`);
  };
  /** Connects sockets. Tests can replace it. */
  connect = (url: string): Socket => {
    throw new Error(`Nobody listens at ${url}`);
  };

  /** Replaces the last machine. */
  constructor() {
    const own: Device = {
      decode: disk.decode,
      async read(url) {
        const file = await disk.read(url);
        if (file) addresses.set(file, url);
        return file;
      },
      speech: this.#speech(),
      storage: {
        get: (key) => this.stored.get(key),
        set: (key, text) => void this.stored.set(key, text),
        remove: (key) => void this.stored.delete(key),
      },
      clipboard: { copy: async (text) => this.copied.push(text) > 0 },
      sound: { play: (file, options) => this.#play(file, options) },
      typing: { open: (field) => this.#open(field) },
      shell: undefined,
      system: { name: 'desktop', userAgent: 'test' },
      request: (request) => {
        this.requests.push(request);
        return this.answer(request);
      },
      connect: (url) => this.connect(url),
    };
    Object.assign(device, own);
  }

  /** Types a text into the open field and ends the input, perhaps by Enter. */
  type(text: string, isEntered = false): void {
    const { field } = this;
    if (!field) throw new Error('No text field is open');
    field.changed?.(text);
    this.field = undefined;
    field.closed(text, isEntered);
  }

  /** A touch beside the text field ends the input. */
  leaveField(): void {
    if (this.field) this.type(this.field.text);
  }

  #speech(): Device['speech'] {
    let stop = () => {};
    return {
      speak: (text, language, done) => {
        stop();
        if (unheard.test(text)) console.error('No voice reads this well:', text);
        const said = { text, language, time: clock.now, isOver: false };
        this.spoken.push(said);
        stop = clock.after(text.length * this.character, () => {
          said.isOver = true;
          done();
        });
      },
      cancel: () => stop(),
    };
  }

  #play(file: Uint8Array, { loop, from, volume, done }: Parameters<Device['sound']['play']>[1]) {
    const heard: Heard = { url: addresses.get(file) ?? '', loop, volume, playing: true };
    const start = clock.now;
    const length = lengthOf(file);
    const end = () => {
      heard.playing = false;
      done();
    };
    const stop = loop ? () => {} : clock.after((length - from) * 1000, end);
    this.sounds.push(heard);
    return {
      get position() {
        const position = from + (clock.now - start) / 1000;
        return loop ? position % length : Math.min(position, length);
      },
      get volume() {
        return heard.volume;
      },
      set volume(value) {
        heard.volume = value;
      },
      stop() {
        heard.playing = false;
        stop();
      },
    };
  }

  #open(field: TypingField): () => void {
    this.field = field;
    return () => {
      if (this.field === field) this.field = undefined;
    };
  }
}

/** The length of a sound file in seconds: from the head of a ".wav"; an ".mp3" has the usual 128 kbit a second. */
function lengthOf(file: Uint8Array): number {
  const head = new DataView(file.buffer, file.byteOffset);
  const isWave = file.length > 44 && head.getUint32(0) === 0x52494646;
  return file.length / (isWave ? head.getUint32(28, true) : 16_000);
}
