import { game } from '../../core/game.ts';
import type { Conditions } from '../../rules/conditions.ts';

interface Priced {
  readonly costType: readonly number[];
  readonly costId: readonly number[];
  readonly costCount: readonly number[];
}

/** Whether a feature is open to the player. One without a row always is. */
export const checkFunctionOpen = (feature: number): boolean =>
  !game.RoleManager.checkCondition(game.JsonTool.findRow('FunctionOpen', feature));

/** Whether the player meets a row's conditions; of a row that is missing, nobody does. */
export const isMet = (row: Conditions | undefined): boolean => !!row && !game.RoleManager.checkCondition(row);

export const canPay = ({ costType: types, costId: ids, costCount: counts }: Priced): boolean =>
  !game.ItemManager.checkConsumeItem({ types, ids, counts }).length;

/** Whether the player may have what a row offers, and can pay for it. */
export const isWithinReach = (row: (Conditions & Priced) | undefined): boolean => !!row && isMet(row) && canPay(row);
