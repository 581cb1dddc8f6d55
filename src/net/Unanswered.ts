import { clock } from '../engine/index.ts';
import { encode } from './codec.ts';
import { type Answers, paying, type Requests, S2CMsgDefine } from './proto.gen.ts';

/** The last message of the server about a step with a reward. */
const REWARD = 'S2C_PushReward';

/** The answers that don't have their request's name. */
const answers: { readonly [K in keyof Requests]?: keyof Answers } = {
  C2S_EnterGameRequest: 'S2C_EnterGameResponse',
  C2S_CargoShipUnlock: 'S2C_GetShippingOrdersList',
  C2S_GetSaleShopInfo: 'S2C_GetAllSaleShopInfo',
  C2S_MapEvent_Dispath: 'S2C_getEventInfo',
  C2S_Activity_GetRewards: REWARD,
  C2S_ChooseItem: REWARD,
  C2S_MailReceiveReward: REWARD,
  C2S_OrdersReceiveReward: REWARD,
  C2S_ReceiveLevelReward: REWARD,
  C2S_ReceiveRecipeReward: REWARD,
  C2S_ReceiveSaleReward: REWARD,
  C2S_Research_PaintingReward: REWARD,
  C2S_SellItem: REWARD,
  C2S_ShippingReceiveReward: REWARD,
  C2S_VisitTask_Finish: REWARD,
};

/** A line comes back to its writer. Some servers send no other answer. */
const echoes: { readonly [K in keyof Answers]?: keyof Requests } = {
  S2C_WorldChat: 'C2S_Chat',
  S2C_PrivateChat: 'C2S_Chat',
};

/** Keeps the requests that the server hasn't answered yet, so that an impatient second tap doesn't pay twice. */
export class Unanswered {
  /** The times of the requests, by their content. */
  readonly #asked = new Map<keyof Requests, Map<string, number>>();
  /** The number of all requests so far. */
  count = 0;
  /** Milliseconds that the last answer took, and when it came. */
  pace = 0;
  answered = 0;

  get names(): (keyof Requests)[] {
    return [...this.#asked.keys()];
  }

  /** Returns whether the same request is under way already. If not, it is from now on. */
  repeats(name: keyof Requests, record: object): boolean {
    const falling = paying.get(name);
    const wish = encode(name, falling ? { ...record, [falling]: 0 } : record).join();
    const asked = this.#asked.get(name) ?? new Map<string, number>();
    if (asked.has(wish)) return true;
    // A payment stays in force, so earlier ones count too. Of choices and questions only the last one counts.
    if (!paying.has(name)) asked.clear();
    this.#asked.set(name, asked.set(wish, clock.steady));
    this.count++;
    return false;
  }

  /**
   * A refusal may answer any request, so payments stay under way until all is answered. Requests without a known
   * answer are answered by any message.
   */
  hear(answer: keyof Answers): void {
    const now = clock.steady;
    for (const [name, times] of this.#asked) {
      const own = answers[name] ?? name.replace('C2S', 'S2C');
      const isAnswered = answer === own || echoes[answer] === name;
      if (isAnswered) {
        this.pace = now - Math.max(...times.values());
        this.answered = now;
      }
      const isRefused = answer === 'S2C_CheckName' || (answer === 'S2C_ErrorResponse' && !paying.has(name));
      if (isAnswered || isRefused || !(own in S2CMsgDefine)) this.#asked.delete(name);
    }
  }

  /** Forgets what was asked until a moment of the steady clock. */
  forget(until = Number.POSITIVE_INFINITY): void {
    for (const [name, times] of this.#asked) {
      for (const [wish, time] of times) if (time <= until) times.delete(wish);
      if (!times.size) this.#asked.delete(name);
    }
  }
}
