/** What the client asks of the machine it runs on. A browser has one form of each, a test a silent, recording one. */
export interface Device {
  /** The bytes of a resource; nothing when it is missing. */
  read(url: string): Promise<Uint8Array | undefined>;
  /** What a picture file holds. */
  decode(picture: Uint8Array): Promise<Pixels>;
  speech: Speech;
  storage: Storage;
  clipboard: { copy(text: string): Promise<boolean> };
  sound: Speaker;
  typing: Typing;
  /** The phone shell around the client, when there is one. */
  shell?: Shell;
  /** Only a phone shell speaks by itself, so a phone's browser without one counts as a desktop. */
  system: {
    readonly name: 'android' | 'ios' | 'desktop';
    readonly userAgent: string;
    /** A desktop that fingers can touch, such as a phone's browser. */
    readonly hasTouch?: boolean;
  };
  /** Fails when no answer comes; an answer of any status is an answer. */
  request(request: HttpRequest): Promise<HttpAnswer>;
  connect(url: string): Socket;
}

/** A decoded picture. Without a screen only its size is known. */
export interface Pixels {
  readonly width: number;
  readonly height: number;
  readonly bitmap?: ImageBitmap;
}

export interface Speech {
  /**
   * Speaks at once, in place of what is being said; `done` comes when the text ends by itself.
   * The volume goes from 0 to 1, and 1 is also the voice's usual rate.
   */
  speak(text: string, language: string, done: () => void, manner?: { volume: number; rate: number }): void;
  cancel(): void;
}

export interface Storage {
  get(key: string): string | undefined;
  set(key: string, text: string): void;
  remove(key: string): void;
}

/** Makes sounds audible; the stage's `sound` decides which and how loud. Times are seconds, volumes 0 to 1. */
export interface Speaker {
  play(file: Uint8Array, options: PlayOptions): Playing;
}

export interface PlayOptions {
  loop: boolean;
  from: number;
  volume: number;
  /** The sound has come to its end by itself. */
  done(): void;
  failed(reason: unknown): void;
}

export interface Playing {
  readonly position: number;
  volume: number;
  stop(): void;
}

/** The system's own field for typing, so that phones show their keyboard and screen readers read it. */
export interface Typing {
  /** Opens the field in place of one that is open; the answer closes it without a word. */
  open(field: TypingField): () => void;
}

export interface TypingField {
  text: string;
  /** What is to be typed, for the eye and the ear. */
  prompt: string;
  /** The longest text; 0 is no limit. */
  maxChars: number;
  digits: boolean;
  /** Where it covers the stage now; without it the field stands in the middle. */
  place?(): { x: number; y: number; width: number; height: number };
  fontSize?: number;
  color?: string;
  changed?(text: string): void;
  /** The player is done; nothing when the text was given up. */
  closed(text: string | undefined): void;
}

export interface Shell {
  call(message: string, json: string): string | null;
  /** Tells the function when the network comes and goes; 0 is lost. */
  onNetwork?(changed: (status: number) => void): void;
  /** The shell's own picture over the first seconds. */
  splash?: { progress(share: number): void; hide(): void };
}

export interface HttpRequest {
  method: string;
  url: string;
  headers: Record<string, string>;
  body?: string;
  timeout: number;
}

export interface HttpAnswer {
  status: number;
  text: string;
  headers: Record<string, string>;
}

export interface Socket {
  onOpen: () => void;
  onMessage: (bytes: Uint8Array) => void;
  onError: (reason: unknown) => void;
  onClose: () => void;
  send(bytes: Uint8Array): void;
  close(): void;
}

/** The machine in use; whoever starts the stage puts it here. */
export const device = {} as Device;
