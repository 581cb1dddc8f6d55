import { clock, frames, stage } from '../engine/index.ts';
import { since } from './since.ts';

/** Milliseconds that a player needs at least to see or hear a price. */
const LOOK = 1000;
/** Those in which a fast phone draws what is new. They count towards that time. */
const DRAWING = 50;
/** Milliseconds in which a quick player still taps for the screen, or the words, before. */
const NOTICE = 700;

/** Shorter speeches say little about the voice's pace. */
const TELLING = 20;
/** No voice takes this many milliseconds for a character. A longer time means that the end was never reported. */
const SLOWEST = 500;

/** A text with the part of it that was said. */
interface Speech {
  readonly text: string;
  readonly start: number;
  /** The time at which it fell silent, and the characters said by then. */
  end?: number;
  length?: number;
}

/** How long the player has been able to see something. */
class Sight {
  /** The time from which it could be seen. */
  start = 0;

  /** It is new and complete, but a slow phone still takes a while to draw it. */
  renew(): void {
    this.start = clock.now;
    frames.once(0, this, this.#draw);
  }

  /** The next frame is drawn, and the player sees it afterwards. */
  #draw(): void {
    clock.after(0, () => {
      this.start = clock.now;
    });
  }

  /** Milliseconds for which it could be seen at the time of a touch. */
  ageAt(time: number): number {
    // A busy phone reports touches late. Only if the device's clock was set back does this begin in the future.
    const isEarly = time < this.start && this.start <= clock.now;
    return isEarly ? 0 : since(this.start, time);
  }
}

const isDigit = (char = ''): boolean => char >= '0' && char <= '9';

/** The end of the words in a text; "$6" isn't found in "$68". */
function endOf(words: string, text: string): number {
  for (let at = text.indexOf(words); at >= 0; at = text.indexOf(words, at + 1)) {
    const end = at + words.length;
    const isWhole = !(isDigit(words[0]) && isDigit(text[at - 1])) && !(isDigit(words.at(-1)) && isDigit(text[end]));
    if (isWhole) return end;
  }
  return Number.POSITIVE_INFINITY;
}

/** Knows what the player could see and hear before a touch. A touch acts only on that, and pays only a known price. */
export class Perception {
  #touched = 0;
  /** The player knows the price that the present touch pays. */
  knowsPrice = true;
  /** The player has only changed a count, which is visible. */
  isCounting = false;
  /** What the screen shows now. */
  readonly #shown = new Sight();
  #isSeen = false;
  /** The panel in front. */
  readonly #came = new Sight();
  /** The speeches since the focus came to its entry. */
  #speeches: Speech[] = [];
  /** Milliseconds for a character. They are measured only with speeches that were heard to the end. */
  #pace = 80;

  constructor() {
    stage.on('wheel', this.showAnew, this);
  }

  /** The start of the present touch; for a double tap that of its first tap. */
  get touched(): number {
    return this.#touched;
  }
  set touched(time: number) {
    // The end of a touch tells its beginning again.
    if (time === this.#touched) return;
    this.#touched = time;
    this.newsEnd = 0;
    this.#isSeen = this.#shown.ageAt(time) >= LOOK - DRAWING;
  }

  /** Runs the action of a touch. */
  act(knowsPrice: boolean, run: () => void): void {
    this.knowsPrice = knowsPrice;
    try {
      run();
    } finally {
      this.knowsPrice = true;
    }
  }

  /** After a touch by sight the screen shows something new, unless the touch was refused or only changed a count. */
  follow(isRefused = false): void {
    if (!isRefused && !this.isCounting) this.showAnew();
    this.isCounting = false;
  }

  /** The screen changed by itself: a panel came to the front, or the server had news. */
  showAnew(): void {
    this.#shown.renew();
    this.#isSeen = false;
  }

  /** The screen had shown the same for long enough to be read when the touch began, and still does. */
  get isSeen(): boolean {
    return this.#isSeen;
  }

  /** How often the player has turned to something else. */
  turns = 0;

  /** By sight, the player has pressed something else while the server still had to answer. */
  hasGoneOn = false;

  /** Another panel comes to the front. */
  come(): void {
    this.turns++;
    this.#came.start = clock.now;
    this.forget();
  }

  /** It is complete. A slow phone has taken a while for that. */
  appear(): void {
    this.#came.renew();
    this.showAnew();
    this.newsEnd = 0;
  }

  /** The panel has just come, so the touch may have been meant for the one before. */
  get isNew(): boolean {
    return this.ageAt(this.touched) < NOTICE;
  }

  /** Milliseconds for which the panel had been in front at a time. */
  ageAt(time: number): number {
    return this.#came.ageAt(time);
  }

  // ---- what is said ----

  /**
   * The time at which the player will have heard what came of their last step. A late reward is told only then. What a
   * panel says when it opens can be cut off.
   */
  newsEnd = 0;

  /** The speech that has just begun starts with such news. */
  report(news: string): void {
    this.newsEnd = clock.now + news.length * this.#pace;
  }

  /** A text begins, and cuts off the one before. */
  speak(text: string): void {
    this.silence();
    this.#speeches.push({ text, start: clock.now });
  }

  /** The voice was cut off, or has reached the end of its text. */
  silence(isOver = false): void {
    this.newsEnd = 0;
    const last = this.#speeches.at(-1);
    if (!last || last.end !== undefined) return;
    const { text, start } = last;
    last.length = isOver ? text.length : this.#lengthOf(last, clock.now);
    last.end = clock.now;
    const pace = (last.end - start) / text.length;
    if (isOver && text.length > TELLING && pace > 0 && pace < SLOWEST) this.#pace = pace;
  }

  /** Whether these words belong to what was said last, or is still being said. */
  isLast(words: string): boolean {
    return !!this.#speeches.at(-1)?.text.includes(words);
  }

  /** The focus moved, or something was paid: earlier speeches don't tell the next price. */
  forget(): void {
    this.#speeches = [];
  }

  /** The touch came long enough after the first words about the focused entry to be meant for it. */
  get isAnswer(): boolean {
    const [first] = this.#speeches;
    return !!first && since(first.start, this.touched) >= NOTICE;
  }

  /** Whether these words had been said to their end when the touch began. Later speeches change nothing. */
  hasHeard(words: string): boolean {
    return this.#speeches.some(
      (speech) =>
        endOf(words, speech.text) <= this.#lengthOf(speech, this.touched) && this.touched - speech.start >= LOOK,
    );
  }

  /** The characters that had been said at a time. */
  #lengthOf({ text, start, end, length }: Speech, time: number): number {
    if (end !== undefined && length !== undefined && time >= end) return length;
    return Math.min(text.length, (time - start) / this.#pace);
  }
}
