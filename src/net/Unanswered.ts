import { clock } from '../engine/index.ts';
import { type Answers, type Requests, S2CMsgDefine } from './proto.gen.ts';

/** After so long a player who asks again means it, in milliseconds. */
const PATIENCE = 5000;

/** With every second there is less to skip, so a second press asks for another count. */
const counting = /speedup/i;

/** What was spent is gone, so here an earlier request counts too. Of choices and questions the last one holds. */
const spending = /Buy|Sell|Use|Combination|Up(Star)?Level/;

/** Names are refused in a message of their own. */
const refusals = new Set<keyof Answers>(['S2C_ErrorResponse', 'S2C_CheckName']);

/** The other requests and their answers have the same name. */
const answers: { readonly [K in keyof Requests]?: keyof Answers } = { C2S_EnterGameRequest: 'S2C_EnterGameResponse' };

/** What the server was asked under each name and hasn't answered yet. */
export class Unanswered {
  /** When each was asked, by its body. */
  readonly #asked = new Map<keyof Requests, Map<string, number>>();

  get names(): (keyof Requests)[] {
    return [...this.#asked.keys()];
  }

  /** Answers whether just this is under way already; if not, it is from now on. */
  repeats(name: keyof Requests, bytes: Uint8Array): boolean {
    const body = counting.test(name) ? '' : bytes.join();
    const asked = this.#asked.get(name) ?? new Map<string, number>();
    if (clock.now - (asked.get(body) ?? Number.NEGATIVE_INFINITY) < PATIENCE) return true;
    if (!spending.test(name)) asked.clear();
    this.#asked.set(name, asked.set(body, clock.now));
    return false;
  }

  /** A refusal may be of anything. What has no answer of its own name is answered by any. */
  hear(answer: keyof Answers): void {
    for (const name of this.#asked.keys()) {
      const own = answers[name] ?? name.replace('C2S', 'S2C');
      if (answer === own || refusals.has(answer) || !(own in S2CMsgDefine)) this.#asked.delete(name);
    }
  }

  forget(): void {
    this.#asked.clear();
  }
}
