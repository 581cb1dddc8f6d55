import { random } from '../../engine/index.ts';

/** A set of numbers from which one is taken at random. */
export class NumberPool {
  readonly #numbers: number[] = [];
  readonly #known = new Set<number>();

  add(value: number): void {
    if (this.#known.has(value)) return;
    this.#known.add(value);
    this.#numbers.push(value);
  }

  /** Takes a free number; undefined when there is none. */
  take(): number | undefined {
    const last = this.#numbers.pop();
    if (last === undefined) return;
    const at = Math.floor(random() * (this.#numbers.length + 1));
    const taken = this.#numbers[at] ?? last;
    if (at < this.#numbers.length) this.#numbers[at] = last;
    this.#known.delete(taken);
    return taken;
  }

  clear(): void {
    this.#numbers.length = 0;
    this.#known.clear();
  }
}
