import { game } from '../../core/game.ts';
import type { ThingLists } from './itemLists.ts';

/** A data row that has a price. */
export interface Priced {
  readonly costType: readonly number[];
  readonly costId: readonly number[];
  readonly costCount: readonly number[];
}

export const priceOf = ({ costType: types, costId: ids, costCount: counts }: Priced): ThingLists => ({
  types,
  ids,
  counts,
});

/** What the player's second career pays instead: "kind,id,count;kind,id,count", or nothing. */
export function secondCareerPrice({ otherCareerCostParam: text }: { otherCareerCostParam: string }): ThingLists {
  const [types = [], ids = [], counts = []] = text ? game.JsonTool.parseItemStringToArray(text) : [];
  return { types, ids, counts };
}
