import { device } from './device.ts';

export type Kind = 'image' | 'skeleton' | 'prefab' | 'sound' | 'atlas' | 'json' | 'video';

/** Turns the bytes of a resource into what its users take; each kind registers its own. */
export type Reader = (bytes: Uint8Array, url: string) => Promise<unknown> | unknown;

const text = new TextDecoder();
const json: Reader = (bytes) => JSON.parse(text.decode(bytes));

/** Loads resources by address and keeps them until they are released. */
class Loader {
  readonly #readers = new Map<Kind, Reader>([
    ['json', json],
    ['prefab', json],
  ]);
  readonly #loaded = new Map<string, unknown>();
  readonly #coming = new Map<string, Promise<unknown>>();

  reads(kind: Kind, reader: Reader): void {
    this.#readers.set(kind, reader);
  }

  /** Loads what is not here yet. An address that gives nothing stays out; the others arrive all the same. */
  async load(urls: readonly string[], kind: Kind): Promise<void> {
    await Promise.all(urls.map((url) => this.#one(url, kind)));
  }

  /** What has been loaded; never loads. */
  get<T>(url: string): T | undefined {
    return this.#loaded.get(url) as T | undefined;
  }

  release(url: string): void {
    this.#loaded.delete(url);
  }

  /** A text fetched past every cache. */
  async text(url: string): Promise<string | undefined> {
    const answer = await device.request({ method: 'GET', url, headers: {}, timeout: 15_000 });
    return answer.status === 200 ? answer.text : undefined;
  }

  reset(): void {
    this.#loaded.clear();
    this.#coming.clear();
  }

  #one(url: string, kind: Kind): Promise<unknown> {
    if (this.#loaded.has(url)) return Promise.resolve(this.#loaded.get(url));
    const coming = this.#coming.get(url) ?? this.#read(url, kind).finally(() => this.#coming.delete(url));
    this.#coming.set(url, coming);
    return coming;
  }

  async #read(url: string, kind: Kind): Promise<unknown> {
    const reader = this.#readers.get(kind);
    if (!reader) throw new Error(`Nothing reads ${kind}`);
    const bytes = await device.read(url);
    const resource = bytes && (await reader(bytes, url));
    if (resource !== undefined) this.#loaded.set(url, resource);
    return resource;
  }
}

export const loader = new Loader();
