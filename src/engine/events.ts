// biome-ignore lint/suspicious/noExplicitAny: each event has arguments of its own
type Handler = (...args: any[]) => void;

interface Listener {
  readonly fn: Handler;
  readonly owner: object | undefined;
  readonly once: boolean;
}

/** Events by name. A function with the same owner listens once, and never to an event that is under way. */
export class Events {
  readonly #listeners = new Map<string, readonly Listener[]>();
  /** Each node that ends stops listening, though hardly any ever did. */
  readonly #owners = new WeakSet<object>();

  on(name: string, fn: Handler, owner?: object): void {
    this.#add(name, { fn, owner, once: false });
  }

  once(name: string, fn: Handler, owner?: object): void {
    this.#add(name, { fn, owner, once: true });
  }

  off(name: string, fn: Handler, owner?: object): void {
    const left = this.#of(name).filter((l) => l.fn !== fn || l.owner !== owner);
    if (left.length) this.#listeners.set(name, left);
    else this.#listeners.delete(name);
  }

  offAll(owner: object): void {
    if (!this.#owners.delete(owner)) return;
    for (const [name, list] of this.#listeners)
      for (const listener of list) if (listener.owner === owner) this.off(name, listener.fn, owner);
  }

  raise(name: string, ...args: unknown[]): void {
    for (const listener of this.#of(name)) {
      if (!this.#of(name).includes(listener)) continue;
      if (listener.once) this.off(name, listener.fn, listener.owner);
      listener.fn.apply(listener.owner, args);
    }
  }

  clear(): void {
    this.#listeners.clear();
  }

  #of(name: string): readonly Listener[] {
    return this.#listeners.get(name) ?? [];
  }

  #add(name: string, listener: Listener): void {
    if (listener.owner) this.#owners.add(listener.owner);
    const list = this.#of(name);
    if (!list.some((l) => l.fn === listener.fn && l.owner === listener.owner))
      this.#listeners.set(name, [...list, listener]);
  }
}
