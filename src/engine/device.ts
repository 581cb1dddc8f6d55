/** What the client asks of the machine it runs on. A browser has one form of each, a test a silent, recording one. */
export interface Device {
  /** The bytes of a resource; nothing when it is missing. */
  read(url: string): Promise<Uint8Array | undefined>;
  speech: Speech;
  storage: Storage;
  clipboard: { copy(text: string): Promise<boolean> };
  sound: Speaker;
  /** The phone shell around the client, when there is one. */
  shell?: Shell;
  system: { readonly name: 'android' | 'ios' | 'desktop'; readonly userAgent: string };
  request(request: HttpRequest): Promise<HttpAnswer>;
  connect(url: string): Socket;
}

export interface Speech {
  /** Speaks at once, in place of what is being said; `done` comes when the text ends by itself. */
  speak(text: string, language: string, done: () => void): void;
  cancel(): void;
}

export interface Storage {
  get(key: string): string | undefined;
  set(key: string, text: string): void;
  remove(key: string): void;
}

/** Makes sounds audible. Times are seconds, volumes 0 to 1. */
export interface Speaker {
  play(sound: unknown, options: PlayOptions): Channel;
}

export interface PlayOptions {
  loop: boolean;
  from: number;
  volume: number;
  done(): void;
  failed(reason: string): void;
}

export interface Channel {
  readonly position: number;
  volume: number;
  stop(): void;
}

export interface Shell {
  call(message: string, json: string): string | null;
  /** Tells the function when the network comes and goes; 0 is lost. */
  onNetwork?(changed: (status: number) => void): void;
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

/** The machine in use; `start` puts it here. */
export const device = {} as Device;
