import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { spoken, text } from '../../core/words.ts';
import type { BuildingType } from '../../managers/town/buildingType.ts';
import { hasCareerFor } from '../../managers/town/catalogue.ts';

/** The levels of the player and of a career: of several conditions, these say best how to go on. */
const levels = [1, 19];

const nameOfCareer = (id: number): string => {
  const row = game.JsonTool.getExcelData('RoleCareer', id);
  return row ? game.StringUtil.getString('TextStage', row.shortNameId) : '';
};

/** Whether the player may build something, if it can be paid. If not, they are told what is missing. */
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

/** Something else has to stand first. Buildings of crafts that the player lacks are not spoken of. */
function refuseWithout(ctrl: PanelControl, { prePositionBuilding }: BuildingType): false {
  const rows = prePositionBuilding.map((id) => game.JsonTool.getExcelData('Building', id));
  const before = rows.find((row) => row && hasCareerFor(row));
  const name = before && game.StringUtil.getString('TextBuilding', before.nameId);
  if (name) ctrl.refuse(text(10670, name), spoken(10887, name));
  return false;
}
