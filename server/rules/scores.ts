import { levelId } from '../../src/rules/buildings.ts';
import { buildingScore, type SCORE } from '../../src/rules/scores.ts';
import { total } from '../../src/rules/total.ts';
import type { Role } from '../turn/role.ts';
import { find } from '../turn/tables.ts';

/** The score of a finished story task. */
const STORY = 10;

/** The scores of a role, by their kinds. */
export function scoresOf({ cards, careers, mainTask, buildings }: Role): Record<keyof typeof SCORE, number> {
  const scores = {
    staff: total(cards, ({ score }) => score),
    crafts: total(careers, ({ sub_attributes }) => total(sub_attributes, (skill) => skill.sub_attribute_value)),
    stories: STORY * mainTask.finishPlot.length,
    buildings: total(buildings, ({ building_id: id, level }) =>
      buildingScore(find('Building', id), find('BuildingLevel', levelId(id, level))),
    ),
  };
  return { total: total(Object.values(scores), (score) => score), ...scores };
}
