/** Values by their keys. They are never changed, but replaced: so what can't be saved is easily undone. */
export class Shelf<K, T> {
  readonly #values = new Map<K, T>();
  /** What has been replaced since the last save, as it was saved. */
  readonly #saved = new Map<K, T | undefined>();
  #all?: readonly T[];

  get(key: K): T | undefined {
    return this.#values.get(key);
  }

  get all(): readonly T[] {
    this.#all ??= [...this.#values.values()];
    return this.#all;
  }

  set(key: K, value: T): void {
    if (!this.#saved.has(key)) this.#saved.set(key, this.get(key));
    this.#values.set(key, value);
    this.#all = undefined;
  }

  /** What has to be saved, with its keys. */
  get changed(): [K, T][] {
    return [...this.#saved.keys()].map((key) => [key, this.get(key) as T]);
  }

  /** All of it is saved. */
  keep(): void {
    this.#saved.clear();
  }

  /** All of it is again as it was saved. */
  undo(): void {
    for (const [key, value] of this.#saved)
      if (value === undefined) this.#values.delete(key);
      else this.#values.set(key, value);
    this.#all = undefined;
    this.keep();
  }
}
