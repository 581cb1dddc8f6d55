/** Values by key. They are replaced rather than changed, so that unsaved changes can be undone. */
export class Shelf<K, T> {
  readonly #values = new Map<K, T>();
  /** The saved versions of the values that were replaced since. */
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

  /** The values to save, with their keys. */
  get changed(): [K, T][] {
    return [...this.#saved.keys()].map((key) => [key, this.get(key) as T]);
  }

  /** Called when all changes are saved. */
  keep(): void {
    this.#saved.clear();
  }

  /** Restores the saved values. */
  undo(): void {
    for (const [key, value] of this.#saved)
      if (value === undefined) this.#values.delete(key);
      else this.#values.set(key, value);
    this.#all = undefined;
    this.keep();
  }
}
