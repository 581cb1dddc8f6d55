import { clock } from '../engine/index.ts';
import { type Answers, type Requests, S2CMsgDefine } from './proto.gen.ts';

/** After so long a player who asks again means it, in milliseconds. */
const PATIENCE = 5000;

/** With every second there is less to skip, so a second press asks for another count. */
const counting = /speedup/i;

/** What the server was asked last under each name and hasn't answered yet. */
export class Unanswered {
  readonly #asked = new Map<keyof Requests, { readonly body: string; readonly time: number }>();

  /** Answers whether just this is under way already; if not, it is from now on. */
  repeats(name: keyof Requests, bytes: Uint8Array): boolean {
    const body = bytes.join();
    const last = this.#asked.get(name);
    if (last && clock.now - last.time < PATIENCE && (last.body === body || counting.test(name))) return true;
    this.#asked.set(name, { body, time: clock.now });
    return false;
  }

  /** A refusal may be of anything. What has no answer of its own name is answered by any. */
  hear(answer: keyof Answers): void {
    for (const name of this.#asked.keys()) {
      const own = name.replace('C2S', 'S2C');
      if (answer === own || answer === 'S2C_ErrorResponse' || !(own in S2CMsgDefine)) this.#asked.delete(name);
    }
  }

  forget(): void {
    this.#asked.clear();
  }
}
