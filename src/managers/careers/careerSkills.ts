import { game } from '../../core/game.ts';
import { colored, text } from '../../core/words.ts';
import { AFTER_FAILURE, type SkillSum, sumSkills } from '../../rules/careers.ts';
import { percents } from '../../rules/percents.ts';
import type { AttributeInfo } from './careerInfo.ts';

type Scale = (value: number) => number;
const percent: Scale = (fraction) => percents(fraction, 2);

/** Values of a type that have an effect are shown with this scale; the others stay as they are. */
const scales: Readonly<Record<number, readonly (Scale | undefined)[]>> = {
  1: [percent],
  2: [undefined, percent],
  3: [(hundredths) => hundredths / 100],
  4: [percent, percent],
  5: [percent],
  6: [percent],
  7: [percent],
};

export function getAttributeSkillInfo(careerId: number, attributeId: number): AttributeSkillInfo[] {
  const attribute = game.CareerManager.getCareerAttrById(careerId, attributeId);
  return attribute ? skillsOf([attribute]) : [];
}

/** The skills of all sub-attributes of a career together. */
export const getCareerAttrSkillInfo = (careerId: number): AttributeSkillInfo[] =>
  skillsOf(game.CareerManager.getCareerAttrList(careerId));

const skillsOf = (attributes: readonly AttributeInfo[]): AttributeSkillInfo[] => sumOf(attributes).map(show);

export const sumOf = (attributes: readonly AttributeInfo[]): SkillSum[] =>
  sumSkills(
    attributes
      .flatMap(({ skillList }) => skillList)
      .flatMap((id) => game.JsonTool.findRow('SubAttributeSkillLevelCfg', id) ?? []),
  );

function show({ level: table, values }: SkillSum) {
  const { id, skillType: type } = table;
  const scale = scales[type] ?? [];
  const skillParam = values.map((value, i) => scale[i]?.(value) ?? value);
  const { desId = 0, effectResearch = 0 } = game.JsonTool.getExcelData('SubAttributeSkillCfg', type) ?? {};
  const words = skillParam.map((value, i) =>
    type === AFTER_FAILURE && i === 0 ? game.Utilities.formatCountdownTwoUnits(value * 1000) : String(value),
  );
  return {
    /** The first of its levels, and that row. */
    id,
    table,
    type,
    /** Its values, fractions in percents. */
    skillParam,
    active: skillParam.some((value, i) => scale[i] && value > 0),
    isVisible: !!effectResearch && skillParam.every((value) => value !== 0),
    text: text(desId, ...words.map((word) => colored(word))),
    TTS: text(desId, ...words),
  };
}

export type AttributeSkillInfo = Readonly<ReturnType<typeof show>>;
