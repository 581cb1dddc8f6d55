import { game } from '../../core/game.ts';
import { type Conditions, meetsAll } from '../../rules/conditions.ts';
import { canPay } from '../items/itemLists.ts';
import { type Priced, priceOf } from '../items/prices.ts';
import { standing } from './standing.ts';

// Quick questions about what the player can have, for those who don't tell why not.

/** Whether the player meets a row's conditions; of a row that is missing, nobody does. */
export const isMet = (row: Conditions | undefined): boolean => !!row && meetsAll(standing, row);

/** Whether a feature is open to the player. One without a row always is. */
export function checkFunctionOpen(feature: number): boolean {
  const row = game.JsonTool.findRow('FunctionOpen', feature);
  return !row || isMet(row);
}

export const isAffordable = (row: Priced): boolean => canPay(priceOf(row));

/** Whether the player can have what a row offers, now. */
export const isWithinReach = (row: (Conditions & Priced) | undefined): boolean =>
  !!row && isAffordable(row) && isMet(row);
