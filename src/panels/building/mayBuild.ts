import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { spoken, text } from '../../core/words.ts';
import type { BuildingType } from '../../managers/town/buildingType.ts';
import { hasCareerFor } from '../../managers/town/catalogue.ts';

/** Conditions for the level of the player and of a career. If one isn't met, it is told before all others. */
const levels = [1, 19];

const nameOfCareer = (id: number): string => {
  const row = game.JsonTool.getExcelData('RoleCareer', id);
  return row ? game.StringUtil.getString('TextStage', row.shortNameId) : '';
};

/** Whether the player may build something; the price isn't checked. If not, they are told what is missing. */
export function mayBuild(ctrl: PanelControl, kind: BuildingType): boolean {
  if (!hasCareerFor(kind)) {
    const career = nameOfCareer(kind.careerId[0] ?? 0);
    ctrl.refuse(text(10661, career), spoken(10864, career));
    return false;
  }
  const { checkCondition } = game.RoleManager;
  const unmet = levels.map((type) => checkCondition(kind, { type })).find(Boolean) ?? checkCondition(kind);
  if (unmet) {
    if (unmet === true) ctrl.refuse('');
    else ctrl.refuse(unmet.text, unmet.tts);
    return false;
  }
  return game.SceneManager.checkPreBuilding(kind.id) || refuseWithout(ctrl, kind);
}

/** Another building is needed first. Buildings of other crafts aren't named. */
function refuseWithout(ctrl: PanelControl, { prePositionBuilding }: BuildingType): false {
  const rows = prePositionBuilding.map((id) => game.JsonTool.getExcelData('Building', id));
  const before = rows.find((row) => row && hasCareerFor(row));
  const name = before && game.StringUtil.getString('TextBuilding', before.nameId);
  if (name) ctrl.refuse(text(10670, name), spoken(10887, name));
  return false;
}
