import { clock, stage } from '../engine/index.ts';
import { since } from './since.ts';

/** The least time to take in a price, by sight or by ear, in milliseconds. */
const LOOK = 1000;

/** Shorter speeches tell little of the voice's pace. */
const TELLING = 20;
/** No voice takes so many milliseconds for a character: nobody has reported its end. */
const SLOWEST = 500;

/** How much was said of a text. */
interface Speech {
  readonly text: string;
  readonly start: number;
  /** When it fell silent, and after how many characters. */
  end?: number;
  length?: number;
}

const isDigit = (char = ''): boolean => char >= '0' && char <= '9';

/** Where the words end in a text; "$6" doesn't stand in "$68". */
function endOf(words: string, text: string): number {
  for (let at = text.indexOf(words); at >= 0; at = text.indexOf(words, at + 1)) {
    const end = at + words.length;
    const isWhole = !(isDigit(words[0]) && isDigit(text[at - 1])) && !(isDigit(words.at(-1)) && isDigit(text[end]));
    if (isWhole) return end;
  }
  return Number.POSITIVE_INFINITY;
}

/** What the player could see and hear of what lies before them. A touch acts only on that, and pays only what it knows. */
export class Perception {
  /** When the touch under way began: a double tap with its first tap. */
  touched = 0;
  /** Whether the touch that acts knows what it pays. */
  knowsPrice = true;
  /** The player has only set a count, which they see. */
  isCounting = false;
  /** Since when the eye has had the same before it. */
  #shown = 0;
  /** What was said since the player came to what is focused. */
  #speeches: Speech[] = [];
  /** Milliseconds for a character. Shells tell only when a speech ends, so the last one that was heard out tells it. */
  #pace = 80;

  constructor() {
    stage.on('wheel', this.showAnew, this);
  }

  /** Lets a touch do what it does, knowing the price or not. */
  act(knowsPrice: boolean, run: () => void): void {
    this.knowsPrice = knowsPrice;
    try {
      run();
    } finally {
      this.knowsPrice = true;
    }
  }

  /** The eye has led a finger, and what shows is new to it, unless the finger was refused or has only counted. */
  follow(isRefused = false): void {
    if (!isRefused && !this.isCounting) this.showAnew();
    this.isCounting = false;
  }

  /** Something else shows: a panel came to the front, or the server had news. */
  showAnew(): void {
    this.#shown = clock.now;
  }

  /** All that shows has been there for long enough to be read. */
  get isSeen(): boolean {
    return since(this.#shown, this.touched) >= LOOK;
  }

  // ---- what is said ----

  /** A text begins, and cuts off the one before. */
  speak(text: string): void {
    this.silence();
    this.#speeches.push({ text, start: clock.now });
  }

  /** The voice was cut off, or has come to the end of its text. */
  silence(isOver = false): void {
    const last = this.#speeches.at(-1);
    if (!last || last.end !== undefined) return;
    const { text, start } = last;
    last.length = isOver ? text.length : this.#lengthOf(last, clock.now);
    last.end = clock.now;
    const pace = (last.end - start) / text.length;
    if (isOver && text.length > TELLING && pace > 0 && pace < SLOWEST) this.#pace = pace;
  }

  /** Something else is focused, or paid: what was heard until now doesn't tell its price. */
  forget(): void {
    this.#speeches = [];
  }

  /** Whether these words had been said to their end when the touch began. Later speech, as of news, doesn't take that back. */
  hasHeard(words: string): boolean {
    return this.#speeches.some(
      (speech) =>
        endOf(words, speech.text) <= this.#lengthOf(speech, this.touched) && this.touched - speech.start >= LOOK,
    );
  }

  /** How many characters had been said by then. */
  #lengthOf({ text, start, end, length }: Speech, time: number): number {
    if (end !== undefined && length !== undefined && time >= end) return length;
    return Math.min(text.length, (time - start) / this.#pace);
  }
}
