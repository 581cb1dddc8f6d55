import { game } from '../../core/game.ts';
import { Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { CellOf, RootOf } from '../../core/screens.ts';
import { nameOf, text } from '../../core/words.ts';
import type { CardRecord } from '../../managers/cards/CardManager.ts';
import type { MapEvent } from '../../managers/games/BigEventManager.ts';
import { rewardsOf } from '../../managers/items/prices.ts';
import { total } from '../../rules/total.ts';
import { drawStaffCard, drawStars } from '../shared/staffCard.ts';
import { artOf } from '../shared/thing.ts';
import * as events from './mapEvents.ts';

/** The layers over the map: an event, its next step, and a question. */
export enum Layer {
  Map = 1,
  Event = 2,
  Staff = 3,
  Question = 4,
}

/** The boxes of each layer. Those of earlier layers lie under the cover. */
const boxes: Readonly<Record<Layer, readonly string[]>> = {
  [Layer.Map]: [],
  [Layer.Event]: ['Main'],
  [Layer.Staff]: ['Game', 'Card'],
  [Layer.Question]: ['Dialog'],
};

/** The boxes for the stages of an event. */
const stages = { choices: 'Main.Box_1', underWay: 'Main.Box_2', over: 'Main.Box_3' } as const;

const EVENT_TIME = 'Event_Time';

/** How much lower the words of a choice stand that asks for nothing. */
const ALONE = 32;

/** The things that events can bring, each once. */
function prizes() {
  const all = game.JsonTool.getExcelData('EventSelect').flatMap(rewardsOf);
  return all.filter(({ id }, i) => all.findIndex((other) => other.id === id) === i);
}

export class BigEventMethod extends PanelMethod {
  static switchLayer(root: RootOf<'BigEvent'>, layer: Layer): void {
    fill(root, { Bg: { visible: layer > Layer.Map, zOrder: 10 * layer - 1 } });
    for (const name of boxes[layer]) fill(root, { [name]: { zOrder: 10 * layer } });
    fill(root, { Dialog: { visible: layer === Layer.Question } });
    if (layer < Layer.Staff) fill(root, { Game: { visible: false }, Card: { visible: false } });
    if (layer > Layer.Map) return;
    fill(root, { Main: { visible: false } });
    game.TimerManager.removeTask(EVENT_TIME);
  }

  /** While there are no events, says when to come back, and what for. */
  static drawQuiet(root: RootOf<'BigEvent'>): void {
    const { dayFinishNum = [] } = game.BigEventManager.getBigEventInfo() ?? {};
    const helped = total(dayFinishNum, ({ num }) => num);
    fill(root, {
      Quiet: { visible: !events.getCurEventList().length },
      'Quiet.Today': { visible: helped > 0, text: text(Show.helpedToday, helped) },
    });
    root.find('Quiet.List_5').array = prizes().map((thing) => ({ ...artOf(thing), Number: '' }));
  }

  // ---- an event ----

  static #initMain(root: RootOf<'BigEvent'>, event: MapEvent, stage: keyof typeof stages, story: number): void {
    BigEventMethod.switchLayer(root, Layer.Event);
    fill(root, {
      Main: { visible: true },
      'Main.Bg_3.Title': events.titleOf(event),
      'Main.Bg_4.TextPanel.Label': events.words(story),
    });
    const view = root.find('Main.Bg_4.TextPanel');
    const lines = view.find('Label');
    lines.y = Math.max(0, (view.height - lines.height) / 2);
    view.scrollY = 0;
    for (const [one, box] of Object.entries(stages)) fill(root, { [box]: { visible: one === stage } });
    game.TimerManager.removeTask(EVENT_TIME);
  }

  static initChoices(root: RootOf<'BigEvent'>, event: MapEvent): void {
    const { eventDesId = 0, selectId = [] } = events.contentOf(event) ?? {};
    BigEventMethod.#initMain(root, event, 'choices', eventDesId);
    const choices = selectId.flatMap((id) => events.choiceOf(id) ?? []);
    root.find('Main.Box_1.List_1').array = choices.map((choice) => {
      const visible = choice.eventTime > 0;
      const { need } = events.getEventNeedText(choice);
      // Without anything else, its words are in the middle.
      const y = need || visible ? 0 : ALONE;
      return {
        Des: { text: events.words(choice.textId), y: y + 14 },
        Next: { y: y + 28 },
        Need: need,
        Time: { visible, text: game.Utilities.formatDurationBSeconds(choice.eventTime) },
        Bg_2: { visible },
        Image: { visible },
        data: choice,
      };
    });
  }

  /** Shows work that is under way, and calls `done` at its end. */
  static initTask(root: RootOf<'BigEvent'>, event: MapEvent, left: number, done: () => void): void {
    BigEventMethod.#initMain(root, event, 'underWay', events.contentOf(event)?.eventDesId ?? 0);
    const show = (ms: number) => fill(root, { 'Main.Box_2.Bg.Time': game.Utilities.formatCountdownTwoUnits(ms) });
    game.TimerManager.addCountdown(EVENT_TIME, left, show, done);
  }

  static initOutcome(root: RootOf<'BigEvent'>, event: MapEvent, outcome: events.Choice): void {
    BigEventMethod.#initMain(root, event, 'over', outcome.textId);
    root.find('Main.Box_3.List_4').array = rewardsOf(outcome).map((thing) => ({
      ...artOf(thing),
      Number: String(thing.count),
      Name: nameOf(thing.table),
    }));
  }

  // ---- who is sent ----

  static initCardList(
    root: RootOf<'BigEvent'>,
    cards: readonly CardRecord[],
    choice: events.Choice,
    picked: readonly number[],
  ): void {
    BigEventMethod.switchLayer(root, Layer.Staff);
    fill(root, { Card: { visible: true }, 'Card.List.BottomBox.Label': events.getEventNeedText(choice).need });
    const list = root.find('Card.List.List_2');
    list.render = (cell) => BigEventMethod.drawCard(cell, cell.dataSource.data, picked);
    list.array = cards.map((data) => ({ data }));
  }

  /** Cards that are away are dim. */
  static drawCard(cell: CellOf<'BigEvent', 'Card.List.List_2'>, card: CardRecord, picked: readonly number[]): void {
    const isAway = events.eventWith(card.id) !== undefined;
    drawStaffCard(cell.find('Card'), card.table, isAway);
    drawStars(cell.find('Card.Star'), card.star);
    fill(cell, {
      'Card.Star': { visible: !isAway },
      'Card.Label': { visible: isAway },
      Frame: { visible: picked.includes(card.id) },
      Level: text(Show.level, card.level),
      'Bottom_2.Score': String(card.score),
    });
  }

  static initDialogUI(root: RootOf<'BigEvent'>, question: events.Question): void {
    BigEventMethod.switchLayer(root, Layer.Question);
    const [first, second] = events.questions[question];
    fill(root, { 'Dialog.Label_1': text(first), 'Dialog.Label_2': text(second) });
  }
}
