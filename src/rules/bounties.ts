import type { Tables } from '../core/tables.gen.ts';
import { currentSkills, type DataTables } from './cards.ts';
import { type RewardLists, thingsOf } from './rewards.ts';
import type { Timer } from './speedUp.ts';
import { summed, things } from './things.ts';
import { total } from './total.ts';

/** Events of bounty tasks, by `event_type`. */
export const RISK = 1;
export const GAIN = 2;

/** Types of skills that make an event on the way more or less likely: a risk, a good moment, a lucky find. */
const skillTypes = { [RISK]: 3, [GAIN]: 6 } as const;
const LUCK = 10;

/** Cooks can't be sent away. */
export const COOK = 1001;

/** Brings back a start, and the seconds after which one comes back by itself. */
export const START_TICKET = 402028;
export const START_TIME = 2400;

export type BountyRow = Tables['BountyTaskLibrary'];

/** The fields of a task that rules need. Times are seconds. */
export interface Bounty {
  /** 1 common, 2 special. */
  readonly task_type: number;
  readonly task_id: number;
  /** 0: not started. */
  readonly start_time: number;
  readonly speed_up_time: number;
}

/** A task's row. Common and special tasks have tables of their own. */
export const bountyRow = (tables: DataTables, { task_type, task_id }: Pick<Bounty, 'task_type' | 'task_id'>) =>
  tables.find(task_type === 1 ? 'BountyTaskLibrary' : 'SpecialBountyTaskLibrary', task_id);

/** The most starts that a player of this level can hold; nothing for a level without a row. */
export const startLimit = (tables: DataTables, level: number): number | undefined =>
  tables.rows('BountyTask').find(({ levelRange: [low = 0, high = 0] }) => level >= low && level <= high)?.recoverLimit;

/** A crew's trip, in milliseconds. */
export const tripOf = (
  { waitTime }: BountyRow,
  { start_time, speed_up_time }: Pick<Bounty, 'start_time' | 'speed_up_time'>,
): Timer => ({ total: waitTime * 1000, start: start_time * 1000, skipped: speed_up_time * 1000 });

/** All rewards of a task: those of its row and the extra ones, each thing once. */
export const promised = ({ rewardType, rewardId, rewardCount }: BountyRow, extra: RewardLists | null) =>
  summed([...things(rewardType, rewardId, rewardCount), ...thingsOf(extra)]);

/** A card that is sent, or could be. */
export interface Member {
  readonly id: number;
  readonly level: number;
  readonly star: number;
}

/** An event that may happen on the way. Its chance is counted in hundredths of a percent. */
export interface BountyEvent {
  readonly event_id: number;
  readonly event_probability: number;
}

export interface EventGroup<E = BountyEvent> {
  readonly event_type: number;
  readonly event_info: readonly E[];
}

/** An event, and by how many percent a crew makes it less likely, or a good one more likely. */
export interface ChangedEvent extends BountyEvent {
  readonly change_value: number;
}

export interface CrewEffect {
  readonly eventList: readonly EventGroup<ChangedEvent>[];
  /** The skills that change something, and in the same order the cards that bring them. */
  readonly hadSkillList: readonly number[];
  readonly hadCardList: readonly number[];
  /** By how many percent a lucky find is more likely. */
  readonly chanceValue: number;
}

/** Skills count in hundredths of a percent. */
const percent = (hundredths: number): number => Number((hundredths / 100).toFixed(2));

/** The changes that the skills of a crew bring to the events on the way. */
export function crewEffect(tables: DataTables, groups: readonly EventGroup[], crew: readonly Member[]): CrewEffect {
  const effects = crew.flatMap(({ id: card, level, star }) =>
    currentSkills(tables, card, level, star).flatMap(({ skillId: [skill = 0] }) =>
      (tables.find('CardSkill', skill)?.skillEffectId ?? []).flatMap((id) => {
        const row = tables.find('CardSkillEffect', id);
        return row ? [{ card, skill, type: row.skillType, values: row.skillParam }] : [];
      }),
    ),
  );
  type Effect = (typeof effects)[number];
  const used = new Map<number, number>();
  const sum = (own: readonly Effect[], value: 0 | 1): number => {
    for (const { skill, card } of own) if (!used.has(skill)) used.set(skill, card);
    return percent(total(own, ({ values }) => values[value] ?? 0));
  };
  const eventList = ([GAIN, RISK] as const).flatMap((kind) => {
    const group = groups.find(({ event_type }) => event_type === kind);
    const own = effects.filter(({ type }) => type === skillTypes[kind]);
    const change = ({ event_id }: BountyEvent) =>
      sum(
        own.filter(({ values }) => values[0] === event_id),
        1,
      );
    return group
      ? [{ event_type: kind, event_info: group.event_info.map((event) => ({ ...event, change_value: change(event) })) }]
      : [];
  });
  const chanceValue = sum(
    effects.filter(({ type }) => type === LUCK),
    0,
  );
  return { eventList, hadSkillList: [...used.keys()], hadCardList: [...used.values()], chanceValue };
}

/** The scores of a crew, as percents of what a task asks for. NaN where the rows name no score. */
export function scorePercents(
  { riskBase = Number.NaN, riskMax = 0, chanceBase = Number.NaN, chanceMax = 0, yieldMax = 0 }: BountyRow,
  crew: readonly { readonly score: number; readonly table: Partial<Tables['Card']> }[],
): { curRisk: number; curChance: number; curYield: number } {
  const sum = (factor: 'scoreRisk' | 'scoreChance' | 'scoreYield') =>
    total(crew, ({ score, table }) => score * (table[factor] ?? Number.NaN));
  const percent = (value: number, most: number) => (most ? Math.floor((value / most) * 100) : Number.NaN);
  return {
    curRisk: Math.max(percent(riskBase - sum('scoreRisk'), riskMax), 0),
    curChance: Math.min(percent(chanceBase + sum('scoreChance'), chanceMax), 100),
    curYield: Math.min(percent(sum('scoreYield'), yieldMax), 100),
  };
}
