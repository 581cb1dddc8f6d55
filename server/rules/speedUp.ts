import type { CostInfo } from '../../src/net/proto.gen.ts';
import { GEM_TIME, ITEM_TIME, SPEED_UP_ITEM } from '../../src/rules/speedUp.ts';
import { CURRENCY, GEMS, ITEM } from '../../src/rules/things.ts';
import { refuse } from '../turn/refusal.ts';
import type { Turn } from '../turn/turn.ts';

/** A number of speed-up items, or of gems. */
interface Offer {
  readonly count: number;
  readonly use_currency: boolean;
}

/** Takes the price for skipping some seconds, but no more than are left. */
export function skip(
  { pay }: Turn,
  left: number,
  { count, use_currency }: Offer,
): { seconds: number; cost_info: CostInfo } {
  if (left <= 0) refuse('already done');
  if (count < 1) refuse('not now');
  const [type, id, ms] = use_currency ? [CURRENCY, GEMS, GEM_TIME] : [ITEM, SPEED_UP_ITEM, ITEM_TIME];
  const each = ms / 1000;
  const spent = Math.min(count, Math.ceil(left / each));
  pay([{ kind: type, id, count: spent }]);
  return { seconds: Math.min(left, spent * each), cost_info: { type, id, count: spent } };
}
