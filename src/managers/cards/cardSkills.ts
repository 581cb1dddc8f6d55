import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { rowsBy } from '../../rules/rowsBy.ts';

/** A skill as players read it. */
export interface CardSkillEntry {
  /** One "CardSkill" id. */
  readonly skillId: readonly number[];
  readonly name: string;
  readonly desc: string;
}

type Effect = Tables['CardSkillEffect'];

/** The kind of step that comes with the card's level; all others come with its star. */
const BY_LEVEL = 1;

const stepsOf = rowsBy((step: Tables['CardSkillTree']) => step.cardId);

/** Whole percents of a fraction. 0.29 is 29 of them, though computers count 28.999. */
const percents = (fraction = 0): number => Math.floor(Number((100 * fraction).toFixed(6)));

type Events = 'BountyTaskRiskLibrary' | 'BountyTaskYieldLibrary';

/** What happens on bounty tasks, by name, and how much of it. */
const event =
  (events: Events, unit = 1): Amounts =>
  ([id = 0, amount = 0]) => {
    const row = game.JsonTool.getExcelData(events, id);
    return [row ? game.StringUtil.getString('Text', row.typeNameId) : '', Math.floor(amount / unit)];
  };

type Amounts = (params: readonly number[]) => readonly unknown[];
const share: Amounts = ([part]) => [percents(part)];
const risk = event('BountyTaskRiskLibrary');
const gain = event('BountyTaskYieldLibrary');

/** What stands in the places of an effect's description, by its type. */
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
  const values = amounts[skillType]?.(skillParam);
  return values ? [game.StringUtil.getString('CardSkillText', skillEffectDesId, ...values)] : [];
}

function skillOf(id: number): Omit<CardSkillEntry, 'skillId'> {
  const skill = game.JsonTool.getExcelData('CardSkill', id);
  if (!skill) return { name: '', desc: '' };
  const effects = skill.skillEffectId.map((effect) => game.JsonTool.getExcelData('CardSkillEffect', effect));
  return {
    name: game.StringUtil.getString('CardSkillText', skill.skillNameId),
    desc: effects.flatMap((effect) => (effect ? describe(effect) : [])).join('。'),
  };
}

/** The skill that a card has by its level, if there is one, and then the one by its star. */
export function getCardCurrentSkill(cardId: number, level: number, star: number): CardSkillEntry[] {
  const steps = stepsOf(game.JsonTool.getExcelData('CardSkillTree'), cardId);
  const byLevel = steps
    .filter((step) => step.skillType === BY_LEVEL && step.starLevelId <= level)
    .flatMap((step) => game.CardManager.getLevelTable(step.starLevelId, cardId).cardSkillId ?? []);
  const byStar = steps
    .filter((step) => step.skillType !== BY_LEVEL && step.starLevelId <= star)
    .flatMap((step) => game.CardManager.getStarTable(step.starLevelId, cardId).cardSkillId ?? []);
  return [byLevel.at(-1), byStar.at(-1)].flatMap((id) => (id ? [{ skillId: [id], ...skillOf(id) }] : []));
}
