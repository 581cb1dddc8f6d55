import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import type { Conditions } from '../../rules/conditions.ts';

/** Whether all conditions of a row are met. If not, the player is told the first missing one. */
export function allowsUse(ctrl: PanelControl, row: Conditions | undefined): boolean {
  const unmet = game.RoleManager.checkCondition(row);
  if (!unmet) return true;
  // A row that can't be unlocked at all has no words.
  if (unmet === true) ctrl.refuse('');
  else ctrl.refuse(unmet.text, unmet.tts);
  return false;
}

/** Whether a feature is open. If not, the player is told its conditions. */
export const allowsFeature = (ctrl: PanelControl, feature: number): boolean =>
  allowsUse(ctrl, game.JsonTool.getExcelData('FunctionOpen', feature));
