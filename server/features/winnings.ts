import { asReward } from '../../src/rules/rewards.ts';
import { HEAD, summed, type Thing } from '../../src/rules/things.ts';
import type { Feature } from '../turn/feature.ts';
import type { Turn } from '../turn/turn.ts';

/** What a request, a payment or a draw has brought. */
interface Winning {
  /** Its number. */
  readonly note: number;
  readonly things: readonly Thing[];
  /** The card that came with it; 0 for none. */
  readonly card: number;
  /** It comes from a payment, for which the client may be waiting. */
  readonly isPaid: boolean;
  /** The panel of the request shows it, if it is still open. */
  readonly isAnswer: boolean;
}

declare module '../turn/role.ts' {
  interface Role {
    winnings: {
      /** The number of the last one. */
      count: number;
      /** Winnings that the client hasn't shown yet. */
      untold: Winning[];
    };
  }
}

/** The winnings that are remembered. A client that never reports them as shown has got them all the same. */
const KEPT = 50;

/**
 * Tells what the player got, again on every return until the client has shown it. Returns its number. The time keeps
 * numbers from coming twice when the town was restored from a copy: an open client knows those that it has shown.
 */
export function tellSurely(
  { role: { winnings }, until }: Turn,
  things: readonly Thing[],
  { card = 0, isPaid = false, isAnswer = false }: Partial<Winning> = {},
): number {
  winnings.count = Math.max(winnings.count + 1, until);
  winnings.untold.push({ note: winnings.count, things: summed(things), card, isPaid, isAnswer });
  winnings.untold.splice(0, winnings.untold.length - KEPT);
  return winnings.count;
}

function tell({ send }: Turn, { note, things, card, isAnswer }: Winning): void {
  const head_image_list = things.flatMap(({ kind, id }) => (kind === HEAD ? id : []));
  send('S2C_PushReward', { reward_info: asReward(things), note, card_id: card, head_image_list, is_answer: isAnswer });
}

/** The last number that a turn has sent. */
const told = new WeakMap<Turn, number>();

function tellAgain(turn: Turn): void {
  const { untold, count } = turn.role.winnings;
  if (untold.some(({ isPaid }) => isPaid)) {
    turn.send('S2C_RechargeRecord', turn.role.recharge);
    turn.send('S2C_PushRecharge');
  }
  for (const winning of untold) tell(turn, { ...winning, isAnswer: false });
  told.set(turn, count);
}

/** Rewards that are repeated until the client has shown them. */
export const winnings: Feature = {
  role: () => ({ winnings: { count: 0, untold: [] } }),

  hears: { back: tellAgain, come: tellAgain },

  settles(turn) {
    if (turn.earned.length) tellSurely(turn, turn.earned, { isAnswer: true });
    const last = told.get(turn) ?? turn.before.winnings.count;
    for (const winning of turn.role.winnings.untold) if (winning.note > last) tell(turn, winning);
  },

  answers: {
    C2S_RewardShown({ role, send }, { note }) {
      role.winnings.untold = role.winnings.untold.filter((winning) => winning.note !== note);
      send('S2C_RewardShown', { note });
    },
  },
};
