import { game } from '../core/game.ts';
import type { ThingLists } from './itemLists.ts';

/** A row whose price is another one in the player's second career. */
interface Priced {
  readonly costType: readonly number[];
  readonly costId: readonly number[];
  readonly costCount: readonly number[];
  /** "kind,id,count;kind,id,count"; empty: free. */
  readonly otherCareerCostParam: string;
}

/** What the player pays, in the first career or the second. */
export function careerCost(row: Priced, inSecondCareer: boolean): ThingLists {
  if (!inSecondCareer) return { types: row.costType, ids: row.costId, counts: row.costCount };
  const other = row.otherCareerCostParam;
  const [types = [], ids = [], counts = []] = other ? game.JsonTool.parseItemStringToArray(other) : [];
  return { types, ids, counts };
}
