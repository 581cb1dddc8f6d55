import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { buildingName, spoken, text } from '../../core/words.ts';
import { careerName } from '../../managers/role/conditionTexts.ts';
import type { BuildingType } from '../../managers/town/buildingType.ts';
import { hasCareerFor } from '../../managers/town/catalogue.ts';
import { allows } from '../shared/allows.ts';

/** Conditions for the level of the player and of a career. If one isn't met, it is told before all others. */
const levels = [1, 19];

/** Whether the player may build something; the price isn't checked. If not, they are told what is missing. */
export function mayBuild(ctrl: PanelControl, kind: BuildingType): boolean {
  if (!hasCareerFor(kind)) {
    const career = careerName(kind.careerId[0] ?? 0);
    ctrl.refuse(text(10661, career), spoken(10864, career));
    return false;
  }
  const { checkCondition } = game.RoleManager;
  const unmet = levels.map((type) => checkCondition(kind, { type })).find(Boolean) ?? checkCondition(kind);
  if (!allows(ctrl, unmet)) return false;
  if (game.SceneManager.checkPreBuilding(kind.id)) return true;
  // Another building is needed first. Buildings of other crafts aren't named.
  const before = kind.prePositionBuilding.find((id) => {
    const row = game.JsonTool.getExcelData('Building', id);
    return row && hasCareerFor(row);
  });
  if (before) ctrl.refuse(text(10670, buildingName(before)), spoken(10887, buildingName(before)));
  return false;
}
