import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { colored, spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { getListByArray } from '../../managers/items/itemLists.ts';
import { type ChangedEvent, type CrewEffect, GAIN, RISK, scorePercents } from '../../rules/bounties.ts';
import { exact } from '../../rules/percents.ts';
import { effectOf, type Task, taskRow } from './bountyTasks.ts';

// Possible events on the way, with the effects of the crew.

export type EventRow = Tables['BountyTaskRiskLibrary'];

const libraries = { [RISK]: 'BountyTaskRiskLibrary', [GAIN]: 'BountyTaskYieldLibrary' } as const;

export const eventRow = (type: number, id: number): EventRow | undefined =>
  game.JsonTool.findRow(libraries[type === GAIN ? GAIN : RISK], id);

/** Events are counted in hundredths of a percent. */
const chanceOf = ({ event_probability }: ChangedEvent): number => event_probability / 100;

const eventsOf = ({ eventList }: CrewEffect, type: number): readonly ChangedEvent[] =>
  eventList.find(({ event_type }) => event_type === type)?.event_info ?? [];

/** The chance of a lucky find, and the crew's part of it, in percent. */
function luckOf(task: Task, { chanceValue }: CrewEffect): { chance: number; added: number } {
  return { chance: exact(100 * (taskRow(task)?.chanceProbability ?? 0)), added: Math.floor(chanceValue) };
}

/** The possible lucky finds, each thing once. */
export function findsOf(task: Task): readonly RewardEntry[] {
  const all = (taskRow(task)?.chanceLibrary ?? []).flatMap((id) => {
    const row = game.JsonTool.findRow('BountyTaskChanceLibrary', id);
    return row ? getListByArray({ types: row.rewardType, ids: row.rewardId, counts: row.rewardCount }) : [];
  });
  return all.filter(({ id }, i) => all.findIndex((other) => other.id === id) === i);
}

/** Draws the three boxes of a task, on its own page or on the crew's. */
export function drawAttributes(box: Node, task: Task, crew: readonly number[]): void {
  const effect = effectOf(task, crew);
  const cells = (type: number, change: (event: ChangedEvent) => string) =>
    eventsOf(effect, type).map((event) => {
      const data = eventRow(type, event.event_id);
      return {
        Icon: uiPicture(data?.typeIconId ?? 0),
        Name: data ? text(data.typeNameId) : '',
        Number: text(10758, chanceOf(event)) + colored(change(event)),
        data,
      };
    });
  const { chance, added } = luckOf(task, effect);
  fill(box, {
    'Box_1.List_Event': cells(RISK, ({ change_value }) => `&nbsp;-${text(10758, change_value)}`),
    'Box_3.List_Event': cells(GAIN, ({ change_value }) => text(10759, change_value)),
    'Box_2.Bar': { value: Math.min((chance + added) / 100, 1) },
    'Box_2.BarLabel': text(10758, chance) + colored(text(10759, added)),
  });
}

/** The change of a chance by the crew in words; empty without a change. */
const changed = (id: 11622 | 11623, percent: number): string => (percent ? spoken(id, percent) : '');

/** The words for the risks, for luck and for the gains. */
export function getAttributeTTS(task: Task, crew: readonly number[]): [risk: string, chance: string, gain: string] {
  const effect = effectOf(task, crew);
  const words = (type: number, title: number, change: (event: ChangedEvent) => string): string => {
    const events = eventsOf(effect, type).map((event) => {
      const row = eventRow(type, event.event_id);
      return [spoken(11615), row ? text(row.typeNameId) : '', spoken(11616, chanceOf(event)), change(event)].join(',');
    });
    return [spoken(title), events.join('') || spoken(11614)].join(',');
  };
  const risk = words(RISK, 11618, (event) =>
    event.change_value >= chanceOf(event) ? spoken(11620) : changed(11623, event.change_value),
  );
  const gain = words(GAIN, 11617, (event) =>
    event.change_value + chanceOf(event) >= 100 ? spoken(11619) : changed(11622, event.change_value),
  );
  const { chance, added } = luckOf(task, effect);
  const finds = findsOf(task);
  const luck = [
    spoken(11621),
    spoken(11616, chance),
    changed(11622, added),
    ...(finds.length ? [spoken(11444), game.ItemManager.getListTTSByItemList(finds)] : []),
  ];
  return [risk, luck.filter(Boolean).join(','), gain];
}

const scoresOf = (task: Task, crew: readonly number[]) => {
  const row = taskRow(task);
  const cards = crew.map((id) => game.CardManager.getCard(id));
  return row ? scorePercents(row, cards) : { curRisk: 0, curChance: 0, curYield: 0 };
};

/** The effect of the crew's scores in words; empty without an effect. */
export function getAttribute(task: Task, crew: readonly number[]): string {
  const { curRisk, curChance, curYield } = scoresOf(task, crew);
  const said = [
    [11353, curRisk],
    [11354, curChance],
    [11355, curYield],
  ] as const;
  return said.map(([name, percent]) => (percent > 0 ? `${spoken(name)},${spoken(11356, percent)}` : '')).join('');
}

export const getBountyRisk = (task: Task, crew: readonly number[]): number => scoresOf(task, crew).curRisk;
