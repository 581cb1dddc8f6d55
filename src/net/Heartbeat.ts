import { frames, type Stop } from '../engine/index.ts';
import { patiently } from './patiently.ts';

/** Milliseconds between two beats, and until an answer counts as missing. */
const TIME = { period: 180_000, answer: 5000 };

const nothing = (): void => {};

interface Line {
  /** Sends a beat, if the connection is open. */
  beat(): void;
  /** A request still has no answer, whatever else came. */
  isLate(): void;
  /** A beat has no answer. */
  isDead(): void;
}

/** Finds out whether a connection still works: it may break without a word. */
export class Heartbeat {
  #stopWait: Stop = nothing;
  /** Ends the wait for answers to requests; undefined while none is awaited. */
  #stopAsking?: Stop;
  /** Called at the answers to the beats that are under way, in their order. */
  #next: (() => void)[] = [];

  constructor(private readonly line: Line) {}

  /** A beat still has no answer. */
  get isAwaited(): boolean {
    return this.#next.length > 0;
  }

  start(whenAnswered?: () => void): void {
    this.send(whenAnswered);
    frames.loop(TIME.period, this, this.send);
  }

  stop(): void {
    this.#stopWait();
    this.#endAsking();
    this.#next = [];
    frames.clear(this, this.send);
  }

  /** Sends a heartbeat. The server answers in order, so its answer comes after those to all earlier requests. */
  send(whenAnswered = nothing): void {
    this.#stopWait();
    this.#stopWait = patiently(TIME.answer, () => this.line.isDead());
    this.#next.push(whenAnswered);
    this.line.beat();
  }

  awaitAnswer(): void {
    this.#stopAsking ??= patiently(TIME.answer, () => {
      this.#stopAsking = undefined;
      this.line.isLate();
    });
  }

  /** A message has come. `isAwaited`: a request still waits for an answer. */
  hear(isAnswer: boolean, isAwaited: boolean): void {
    if (!isAwaited) this.#endAsking();
    if (isAnswer) {
      this.#stopWait();
      this.#next.shift()?.();
    }
  }

  #endAsking(): void {
    this.#stopAsking?.();
    this.#stopAsking = undefined;
  }
}
