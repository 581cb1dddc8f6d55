import { frames, type Label, make, stage } from '../engine/index.ts';

const SECOND = 1000;

/** Counts the frames in a second and the time that scripts take in one. */
export class Statistics {
  readonly #label = stage.root.add(
    make({ type: 'Label', name: 'Stat', x: 50, y: 150, fontSize: 24, color: '#ffffff', background: '#222222' }),
  ) as Label;
  #count = 0;
  #scripts = 0;
  #since = performance.now();

  constructor() {
    frames.each(this, this.#tick);
  }

  close(): void {
    frames.clearAll(this);
    this.#label.destroy();
  }

  #tick(): void {
    const start = performance.now();
    this.#count += 1;
    // This runs when the frame is done.
    setTimeout(() => {
      this.#scripts += performance.now() - start;
    });
    if (start - this.#since < SECOND) return;
    const each = (this.#scripts / this.#count).toFixed(1);
    this.#label.text = `${Math.round((this.#count * SECOND) / (start - this.#since))} FPS, ${each} ms`;
    this.#count = 0;
    this.#scripts = 0;
    this.#since = start;
  }
}
