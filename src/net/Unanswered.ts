import { clock } from '../engine/index.ts';
import { encode } from './codec.ts';
import { type Answers, paying, type Requests, S2CMsgDefine } from './proto.gen.ts';

/** After so long a player who asks again means it, in milliseconds. */
const PATIENCE = 5000;

/** Names are refused in a message of their own. */
const refusals = new Set<keyof Answers>(['S2C_ErrorResponse', 'S2C_CheckName']);

/** The other requests and their answers have the same name. */
const answers: { readonly [K in keyof Requests]?: keyof Answers } = { C2S_EnterGameRequest: 'S2C_EnterGameResponse' };

/** What the server was asked under each name and hasn't answered yet, so that an impatient tap pays nothing twice. */
export class Unanswered {
  /** When each was asked, by what it says. */
  readonly #asked = new Map<keyof Requests, Map<string, number>>();

  get names(): (keyof Requests)[] {
    return [...this.#asked.keys()];
  }

  /** Answers whether just this is under way already; if not, it is from now on. */
  repeats(name: keyof Requests, record: object): boolean {
    const falling = paying.get(name);
    const wish = encode(name, falling ? { ...record, [falling]: 0 } : record).join();
    const asked = this.#asked.get(name) ?? new Map<string, number>();
    if (clock.now - (asked.get(wish) ?? Number.NEGATIVE_INFINITY) < PATIENCE) return true;
    // What was spent is gone, so there an earlier request counts too. Of choices and questions the last one holds.
    if (!paying.has(name)) asked.clear();
    this.#asked.set(name, asked.set(wish, clock.now));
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
