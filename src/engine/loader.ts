import { clock } from './clock.ts';
import { device } from './device.ts';

export type Kind = 'image' | 'skeleton' | 'prefab' | 'sound' | 'atlas' | 'json' | 'video';

/** Turns the bytes of a resource into its usable form. */
export interface Reader<T = unknown> {
  read(bytes: Uint8Array, url: string): Promise<T> | T;
  /** Loads other resources that this one needs. */
  complete?(resource: T): Promise<void>;
  /** The parts of a file, each with an address of its own. */
  parts?(resource: T): Iterable<readonly [url: string, part: unknown]>;
  /** Frees memory that only the renderer can free. */
  free?(resource: T): void;
}

interface Loaded {
  readonly resource: unknown;
  /** The file that held this part. */
  readonly from?: string;
  readonly free?: () => void;
}

const words = new TextDecoder();
export const parseJson = (bytes: Uint8Array) => JSON.parse(words.decode(bytes));

type Files = Readonly<Record<string, unknown>>;

/** The connection counts as free when nothing has arrived for this many milliseconds. */
const QUIET = 500;

/** No answer has come at all. The file isn't damaged and may come another time. */
class Offline extends Error {}

/** Loads resources by address and keeps them until they are released. */
class Loader {
  readonly #readers = new Map<Kind, Reader>([
    ['json', { read: parseJson }],
    // Sounds are decoded when they play, because decoded ones are ten times as large.
    ['sound', { read: (bytes: Uint8Array) => bytes }],
  ]);
  readonly #loaded = new Map<string, Loaded>();
  readonly #coming = new Map<string, Promise<unknown>>();
  /** Files that hold many others of their folder, by address. */
  readonly #bundles = new Map<string, Promise<Files>>();
  /** Files that were read in advance, by address. */
  readonly #prepared = new Map<string, Promise<unknown>>();
  /** Requests without an answer yet, and the time of the last answer. */
  readonly #awaited = new Set<unknown>();
  #lastCame = 0;
  /** The atlas of each picture. */
  #atlases: Readonly<Record<string, { readonly atlas?: string }>> = {};

  /** Each kind's file registers its own. */
  reads<T>(kind: Kind, reader: Reader<T>): void {
    this.#readers.set(kind, reader as Reader);
  }

  /** Takes the list of all pictures, so that one in an atlas can be asked for like any other. */
  async usePictures(list: string): Promise<void> {
    await this.load([list], 'json');
    this.#atlases = this.get(list) ?? {};
  }

  /** Loads missing resources. Addresses without a resource are left out; it fails only when no answer comes at all. */
  async load(urls: readonly string[], kind: Kind): Promise<void> {
    await Promise.all(urls.map((url) => this.#one(url, kind)));
  }

  /** Fetches a file that holds many others of its folder, by their addresses. `load` then finds them at hand. */
  bring(bundle: string): void {
    if (this.#bundles.has(bundle)) return;
    const file = this.#awaiting(device.read(bundle)).then((bytes) => (bytes ? parseJson(bytes) : {}));
    // Without it each file is fetched by itself.
    const files = file.catch(() => {
      this.#bundles.delete(bundle);
      return {};
    });
    this.#bundles.set(bundle, files);
  }

  /** Fetches and reads a resource in advance. `load` then finds it at hand, or tries again after a failure. */
  prepare(url: string, kind: Kind): void {
    const atlas = this.#atlasOf(url, kind);
    if (atlas) return this.prepare(atlas, 'atlas');
    if ([this.#loaded, this.#coming, this.#prepared].some((known) => known.has(url))) return;
    const read = async () => {
      const bytes = await device.read(this.#fileOf(url, kind));
      return bytes && this.#readers.get(kind)?.read(bytes, url);
    };
    this.#prepared.set(
      url,
      this.#awaiting(read()).catch(() => undefined),
    );
  }

  /** Fetches a file, or another one that it needs. */
  fetch(url: string): Promise<Uint8Array | undefined> {
    return device.read(url).catch((error: Error) => {
      throw new Offline(error.message);
    });
  }

  /** Returns a resource if it is loaded; never loads. */
  get<T>(url: string): T | undefined {
    return this.#loaded.get(url)?.resource as T | undefined;
  }

  /** Forgets a resource with its parts. Nodes that show it keep it. */
  release(url: string): void {
    const loaded = this.#loaded.get(url);
    if (!loaded || loaded.from) return;
    loaded.free?.();
    this.#loaded.delete(url);
    for (const [part, { from }] of this.#loaded) if (from === url) this.#loaded.delete(part);
  }

  /** Waits until no other file is on its way; for files that can wait. */
  async whenQuiet(): Promise<void> {
    do await new Promise<void>((resolve) => void clock.after(QUIET, resolve));
    while (this.#awaited.size || clock.steady - this.#lastCame < QUIET);
  }

  /** A text fetched past every cache. */
  async text(url: string): Promise<string | undefined> {
    const answer = await device.request({ method: 'GET', url, headers: {}, timeout: 15_000 });
    return answer.status === 200 ? answer.text : undefined;
  }

  reset(): void {
    this.#loaded.clear();
    this.#coming.clear();
    this.#bundles.clear();
    this.#prepared.clear();
    this.#awaited.clear();
    this.#atlases = {};
  }

  #one(url: string, kind: Kind): Promise<unknown> {
    if (this.#loaded.has(url)) return Promise.resolve();
    const atlas = this.#atlasOf(url, kind);
    if (atlas) return this.#one(atlas, 'atlas');
    const coming =
      this.#coming.get(url) ?? this.#awaiting(this.#read(url, kind)).finally(() => this.#coming.delete(url));
    this.#coming.set(url, coming);
    return coming;
  }

  async #read(url: string, kind: Kind): Promise<void> {
    // A video is loaded while it plays, so its address is enough.
    if (kind === 'video') return void this.#loaded.set(url, { resource: url });
    const reader = this.#readers.get(kind);
    if (!reader) throw new Error(`There is no reader for the kind ${kind}`);
    const ahead = await this.#ahead(url);
    const bytes = ahead === undefined ? await this.fetch(this.#fileOf(url, kind)) : undefined;
    if (!bytes && !ahead) return;
    try {
      const resource = bytes ? await reader.read(bytes, url) : ahead;
      await reader.complete?.(resource);
      this.#loaded.set(url, { resource, free: () => reader.free?.(resource) });
      for (const [part, held] of reader.parts?.(resource) ?? []) this.#loaded.set(part, { resource: held, from: url });
    } catch (error) {
      if (error instanceof Offline) throw error;
      console.error(`${url} is damaged:`, error);
    }
  }

  async #awaiting<T>(coming: Promise<T>): Promise<T> {
    this.#awaited.add(coming);
    try {
      return await coming;
    } finally {
      this.#awaited.delete(coming);
      this.#lastCame = clock.steady;
    }
  }

  #atlasOf(url: string, kind: Kind): string | undefined {
    return kind === 'image' ? this.#atlases[url]?.atlas : undefined;
  }

  /** A picture without an atlas is a WebP file of its own. */
  #fileOf(url: string, kind: Kind): string {
    return kind === 'image' && this.#atlases[url] ? url.replace(/png$/, 'webp') : url;
  }

  async #ahead(url: string): Promise<unknown> {
    // Files that are brought only after this request would keep it waiting.
    const bundles = [...this.#bundles];
    const prepared = await this.#prepared.get(url);
    this.#prepared.delete(url);
    if (prepared) return prepared;
    for (const [bundle, files] of bundles) {
      const held = url.startsWith(bundle.slice(0, bundle.lastIndexOf('/') + 1)) && (await files)[url];
      if (held) return held;
    }
    return undefined;
  }
}

export const loader = new Loader();
