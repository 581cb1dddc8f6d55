import { escapeText } from '../engine/index.ts';

const levels = {
  log: { tag: '[LOG] ', color: '#FFFFFF' },
  warn: { tag: '[WARN] ', color: '#FFD700' },
  error: { tag: '[ERROR] ', color: '#FF0000' },
} as const;
type Level = keyof typeof levels;
const names = Object.keys(levels) as Level[];

const LOG_MAX_COUNT = 200;

/** The last lines of the console while the developer panel is open, each in the colour of its level. */
export class ConsoleLog {
  #entries: string[] = [];
  readonly #originals = { log: console.log, warn: console.warn, error: console.error };
  readonly #changed: () => void;

  constructor(changed: () => void) {
    this.#changed = changed;
    for (const level of names)
      console[level] = (...said: unknown[]) => {
        const line = [`[${new Date().toLocaleString()}] `, ...said];
        this.#originals[level](...line);
        this.append(levels[level].tag + line.map(String).join(' '), level);
      };
  }

  /** All lines, as simple markup. */
  get text(): string {
    return this.#entries.join('<br/>');
  }

  /** Logged text may contain markup, which is shown as it was written. */
  append(line: string, level: Level = 'log'): void {
    const entry = `<font color='${levels[level].color}'>${escapeText(line)}</font>`;
    this.#entries = [...this.#entries, entry].slice(-LOG_MAX_COUNT);
    this.#changed();
  }

  clear(): void {
    this.#entries = [];
    console.log('日志已清空');
  }

  /** Gives the console back its own functions. */
  restore(): void {
    Object.assign(console, this.#originals);
  }
}
