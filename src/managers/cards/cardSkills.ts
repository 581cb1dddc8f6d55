import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import * as rules from '../../rules/cards.ts';
import { percents } from '../../rules/percents.ts';
import type { CardRecord } from './cardRecords.ts';
import { tables } from './tables.ts';

/** A skill as players read it. */
export interface CardSkillEntry extends rules.SkillStep {
  readonly name: string;
  readonly desc: string;
}

type Effect = Tables['CardSkillEffect'];

type Events = 'BountyTaskRiskLibrary' | 'BountyTaskYieldLibrary';

/** Names a kind of event on bounty tasks, and by how much the skill changes it. */
const event =
  (events: Events, unit = 1): Amounts =>
  ([id = 0, amount = 0]) => {
    const row = game.JsonTool.getExcelData(events, id);
    return [row ? game.StringUtil.getString('Text', row.typeNameId) : '', Math.floor(amount / unit)];
  };

type Amounts = (params: readonly number[]) => readonly unknown[];
const share: Amounts = ([part = 0]) => [percents(part)];
const risk = event('BountyTaskRiskLibrary');
const gain = event('BountyTaskYieldLibrary');

/** The values for the description of an effect, by its type. */
const amounts: Readonly<Record<number, Amounts>> = {
  1: share,
  2: share,
  3: event('BountyTaskRiskLibrary', 100),
  4: risk,
  5: risk,
  6: event('BountyTaskYieldLibrary', 100),
  7: gain,
  8: gain,
  9: (counts) => counts,
  10: ([luck = 0]) => [Math.floor(luck / 100)],
};

function describe({ skillType, skillParam, skillEffectDesId }: Effect): string[] {
  const values = skillEffectDesId && amounts[skillType]?.(skillParam);
  return values ? [game.StringUtil.getString('CardSkillText', skillEffectDesId, ...values)] : [];
}

/** Both are empty for a skill that does not exist. */
export function getSkillName(id: number): string {
  const skill = game.JsonTool.getExcelData('CardSkill', id);
  return skill ? game.StringUtil.getString('CardSkillText', skill.skillNameId) : '';
}

export function getSkillDesc(id: number): string {
  const effects = game.JsonTool.getExcelData('CardSkill', id)?.skillEffectId ?? [];
  return effects
    .map((effect) => game.JsonTool.getExcelData('CardSkillEffect', effect))
    .flatMap((effect) => (effect ? describe(effect) : []))
    .join('。');
}

function inWords(step: rules.SkillStep): CardSkillEntry {
  const [id = 0] = step.skillId;
  return { ...step, name: getSkillName(id), desc: getSkillDesc(id) };
}

/** All skills of a card; those that it doesn't have yet come last. */
export const getCardLevenAndStarSkill = (cardId: number, level: number, star: number): CardSkillEntry[] =>
  rules.skillSteps(tables, cardId, level, star).map(inWords);

/** The skill that a card uses by its level, if there is one, and then the one by its star. */
export const getCardCurrentSkill = (cardId: number, level: number, star: number): CardSkillEntry[] =>
  rules.currentSkills(tables, cardId, level, star).map(inWords);

export const getCurrentSkillEffect = (cardId: number, level: number, star: number, type: number): number =>
  rules.skillEffect(tables, cardId, level, star, type);

export const getCurrentSkillEffectByCard = ({ id, level, star }: CardRecord, type: number): number =>
  getCurrentSkillEffect(id, level, star, type);
