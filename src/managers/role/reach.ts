import { game } from '../../core/game.ts';
import { type Conditions, meetsAll } from '../../rules/conditions.ts';
import { canPay } from '../items/itemLists.ts';
import { type Priced, priceOf } from '../items/prices.ts';
import { standing } from './standing.ts';

// Quick answers about the player's means, without reasons.

/** Whether the player meets a row's conditions; false for a missing row. */
export const isMet = (row: Conditions | undefined): boolean => !!row && meetsAll(standing, row);

/** Whether a feature is open to the player. One without a row always is. */
export function checkFunctionOpen(feature: number): boolean {
  const row = game.JsonTool.findRow('FunctionOpen', feature);
  return !row || isMet(row);
}

export const isAffordable = (row: Priced): boolean => canPay(priceOf(row));

/** Whether the player meets a row's conditions and can pay its price. */
export const isWithinReach = (row: (Conditions & Priced) | undefined): boolean =>
  !!row && isAffordable(row) && isMet(row);
