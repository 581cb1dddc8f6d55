import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { colored, spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { rewardsOf } from '../../managers/items/prices.ts';
import { GAIN, RISK, scorePercents } from '../../rules/bounties.ts';
import { exact } from '../../rules/percents.ts';
import type { Task } from './bountyTasks.ts';

// Possible events on the way, with the effects of the crew.

export type EventRow = Tables['BountyTaskRiskLibrary'];

export const eventRow = (type: number, id: number): EventRow | undefined =>
  game.JsonTool.findRow(type === GAIN ? 'BountyTaskYieldLibrary' : 'BountyTaskRiskLibrary', id);

/** A possible event: its chance, and what the crew changes, in percent. */
interface Chance {
  readonly row: EventRow;
  readonly chance: number;
  readonly change: number;
}

/** The chances for a task with a crew: of events by their type, and of a lucky find. */
function chancesFor({ event_list, row }: Task, crew: readonly number[]) {
  const { eventList, chanceValue } = game.OrderManager.getCardEffectEvent(event_list, crew);
  const events = (type: number): Chance[] =>
    (eventList.find(({ event_type }) => event_type === type)?.event_info ?? []).flatMap((event) => {
      const row = eventRow(type, event.event_id);
      return row ? { row, chance: event.event_probability / 100, change: event.change_value } : [];
    });
  return { events, luck: exact(100 * row.chanceProbability), added: Math.floor(chanceValue) };
}

export function findsOf({ row }: Task): readonly RewardEntry[] {
  const all = row.chanceLibrary.flatMap((id) => rewardsOf(game.JsonTool.findRow('BountyTaskChanceLibrary', id)));
  return all.filter(({ id }, i) => all.findIndex((other) => other.id === id) === i);
}

/** Draws the three boxes of a task, on its own page or on the crew's. */
export function drawAttributes(box: Node, task: Task, crew: readonly number[]): void {
  const { events, luck, added } = chancesFor(task, crew);
  const cells = (type: number, changed: (percent: number) => string) =>
    events(type).map(({ row, chance, change }) => ({
      Icon: uiPicture(row.typeIconId),
      Name: text(row.typeNameId),
      Number: text(Show.percent, chance) + colored(changed(change)),
      data: row,
    }));
  fill(box, {
    'Box_1.List_Event': cells(RISK, (percent) => `&nbsp;-${text(Show.percent, percent)}`),
    'Box_3.List_Event': cells(GAIN, (percent) => text(Show.percentMore, percent)),
    'Box_2.Bar': { value: Math.min((luck + added) / 100, 1) },
    'Box_2.BarLabel': text(Show.percent, luck) + colored(text(Show.percentMore, added)),
  });
}

/** The change of a chance by the crew in words; empty without a change. */
const changed = (id: Say.crewAdds | Say.crewTakesOff, percent: number): string => (percent ? spoken(id, percent) : '');

export function getAttributeTTS(task: Task, crew: readonly number[]): [risk: string, chance: string, gain: string] {
  const { events, luck, added } = chancesFor(task, crew);
  const words = (type: number, title: number, changes: (event: Chance) => string): string => {
    const said = events(type).map((event) =>
      [spoken(Say.maybe), text(event.row.typeNameId), spoken(Say.percent, event.chance), changes(event)].join(','),
    );
    return [spoken(title), said.join('') || spoken(Say.none)].join(',');
  };
  const finds = findsOf(task);
  const found = [
    spoken(Say.luckTitle),
    spoken(Say.percent, luck),
    changed(Say.crewAdds, added),
    ...(finds.length ? [spoken(Say.withLuck), game.ItemManager.getListTTSByItemList(finds)] : []),
  ];
  return [
    words(RISK, Say.trouble, ({ chance, change }) =>
      change >= chance ? spoken(Say.crewPreventsIt) : changed(Say.crewTakesOff, change),
    ),
    found.filter(Boolean).join(','),
    words(GAIN, Say.goodMoments, ({ chance, change }) =>
      change + chance >= 100 ? spoken(Say.crewMakesItCertain) : changed(Say.crewAdds, change),
    ),
  ];
}

const scoresOf = ({ row }: Task, crew: readonly number[]) =>
  scorePercents(
    row,
    crew.map((id) => game.CardManager.getCard(id)),
  );

/** The effect of the crew's scores in words; empty without an effect. */
export function getAttribute(task: Task, crew: readonly number[]): string {
  const { curRisk, curChance, curYield } = scoresOf(task, crew);
  const said = [
    [Say.risk, curRisk],
    [Say.luck, curChance],
    [Say.gain, curYield],
  ] as const;
  return said
    .map(([name, percent]) => (percent > 0 ? `${spoken(name)},${spoken(Say.attributePercent, percent)}` : ''))
    .join('');
}

export const getBountyRisk = (task: Task, crew: readonly number[]): number => scoresOf(task, crew).curRisk;
