/** The machine on which the client runs. A browser has one form of each part, a test a silent one that records. */
export interface Device {
  /** The bytes of a resource; undefined when it is missing. */
  read(url: string): Promise<Uint8Array | undefined>;
  decode(picture: Uint8Array): Promise<Pixels>;
  speech: Speech;
  storage: Storage;
  clipboard: { copy(text: string): Promise<boolean> };
  sound: Speaker;
  typing: Typing;
  /** The phone shell around the client, when there is one. */
  shell?: Shell;
  /** Only phone shells speak by themselves, so a phone's browser without one counts as a desktop. */
  system: {
    readonly name: 'android' | 'ios' | 'desktop';
    readonly userAgent: string;
    /** It is played with fingers, such as a phone's browser. */
    readonly hasTouch?: boolean;
  };
  /** Fails without an answer; any status counts as an answer. */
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
  /** Speaks at once, in place of the last text. `done` is called when it ends by itself. A rate of 1 is the voice's own. */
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
  /** The sound has ended by itself. */
  done(): void;
  failed(reason: unknown): void;
}

export interface Playing {
  readonly position: number;
  volume: number;
  stop(): void;
}

/** The system's own text field, so that phones show their keyboard and screen readers read it. */
export interface Typing {
  /** Opens the field in place of an open one. The returned function closes it without a result. */
  open(field: TypingField): () => void;
}

export interface TypingField {
  text: string;
  /** The player hasn't typed the text, so what they type takes its place. */
  isProposed?: boolean;
  /** Tells the player what to type. */
  prompt: string;
  /** The longest text; 0 is no limit. */
  maxChars: number;
  digits: boolean;
  /** The place on the stage that the field covers; without it the middle. */
  place?(): { x: number; y: number; width: number; height: number };
  fontSize?: number;
  color?: string;
  changed?(text: string): void;
  /** The player is done, perhaps by Enter. Undefined means that they gave the text up. */
  closed(text: string | undefined, isEntered?: boolean): void;
}

export interface Shell {
  call(message: string, json: string): string | null;
  /** Registers a function that is called when the network changes; 0 is lost. */
  onNetwork?(changed: (status: number) => void): void;
  /** The shell's own picture for the first seconds. */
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

/** The machine in use, set when the stage starts. */
export const device = {} as Device;
