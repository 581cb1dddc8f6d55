import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import { PrefabsConfig } from '../../core/resourceLists.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, nameOf, spoken, text } from '../../core/words.ts';
import type { Label, Node } from '../../engine/index.ts';
import { getListByArray, getListByRewardInfo, rowOf } from '../../managers/items/itemLists.ts';
import type { BountyTaskEventAffectInfo, BountyTaskEventInfo, S2C_BountyTaskResults } from '../../net/proto.gen.ts';
import { RISK } from '../../rules/bounties.ts';
import { artOf, exactCount } from '../shared/thing.ts';
import { eventRow } from './bountyAttributes.ts';
import { promisedBy, type Task } from './bountyTasks.ts';

/** The room around the text in a box of the story, and the distance of its ruled lines. */
const AROUND = 333;
const PITCH = 48;

export class BountyResultsMethod extends PanelMethod {
  static initReward(root: RootOf<'BountyOrder'>, result: S2C_BountyTaskResults, task: Task): void {
    const page = root.find('OrderReward');
    BountyResultsMethod.refreshRewardDesUI(page, storiesOf(result));
    fill(page, { 'ListReward.List': rewardCells(result, task) });
  }

  /** Puts the boxes one below the other. */
  static refreshRewardDesUI(page: Node, stories: readonly Story[]): void {
    const content = page.find('ContentPanel.ContentBox') as Node;
    for (const box of [...content.nodes]) box.destroy();
    for (const { title, words, picture, isGood } of stories) {
      const box = content.add(game.ResourceManager.make(PrefabsConfig.RewardDesBox) as Node);
      fill(box, {
        Label: title,
        RewardDesc: words,
        RewardIcon: uiPicture(picture),
        Type0: { visible: isGood === false },
        Type1: { visible: isGood === true },
      });
      const { height } = box.find('RewardDesc') as Label;
      fill(box, { List: Array.from({ length: Math.ceil(height / PITCH) }, () => ({})) });
      box.height = height + AROUND;
    }
  }

  static initOrderRewardByA11y(result: S2C_BountyTaskResults): FocusItem[] {
    // The things come last, so the first story tells how to get there.
    const stories = storiesOf(result).map(({ said }, i) =>
      entry(`info${i + 1}Button`, said, ...(i ? [] : [spoken(Say.swipeForMore)])),
    );
    const reward = game.ItemManager.getListTTSByRewardInfo(result.task_reward);
    return [...stories, entry('CityBtn', spoken(Say.theyBringHome), reward, spoken(Say.tapToCollectHaul))];
  }
}

function rewardCells({ task_reward }: S2C_BountyTaskResults, task: Task): object[] {
  const promised = promisedBy(task);
  return (task_reward ? getListByRewardInfo(task_reward) : []).map((data) => {
    const before = promised.find(({ id }) => id === data.id)?.count;
    const change =
      before === undefined
        ? Picture.sparkleWithPlus
        : data.count > before
          ? Picture.arrowUp
          : data.count < before
            ? Picture.arrowDown
            : 0;
    return {
      ...artOf(data),
      Name: nameOf(data.table),
      Num: exactCount(data),
      Logo: { visible: change > 0, skin: uiPicture(change) },
      data,
    };
  });
}

// The story of a bounty task, part by part.

type Result = S2C_BountyTaskResults;

/** A part of the story, shown and spoken. */
interface Story {
  readonly title: string;
  readonly words: string;
  readonly said: string;
  readonly picture: Picture;
  /** Whether it made the reward larger; undefined if nothing happened. */
  readonly isGood?: boolean;
}

/** Names a thing of the reward: in a text with its picture, or only by its name. */
type Telling = (thing: Pick<RewardEntry, 'table'>) => string;
const shown: Telling = (thing) => `<img src='${artOf(thing).Icon}' width='25' height='25'/>${nameOf(thing.table)}`;
const heard: Telling = ({ table }) => nameOf(table);

function storiesOf(result: Result): Story[] {
  const find = game.JsonTool.findRow('BountyTaskChanceLibrary', result.chance_library_id);
  const stories = result.final_event_list.map((group) => eventStory(group, result));
  if (find) stories.push(findStory(find));
  return stories.length ? stories : [quiet()];
}

const quiet = (): Story => ({
  title: text(Show.quietTrip),
  words: text(Show.nothingHappened),
  said: [spoken(Say.quietTrip), text(Show.nothingHappened)].join(','),
  picture: Picture.quietTrip,
});

function eventStory({ event_type, event_info }: BountyTaskEventInfo, result: Result): Story {
  const isGood = event_type !== RISK;
  const effects = result.event_affect_list.filter((effect) => effect.event_type === event_type && effect.skill_affect);
  const rows = event_info.map(({ event_id }) => eventRow(event_type, event_id));
  const tell = (telling: Telling, pause: string) =>
    event_info.map(({ event_id, event_value }, i) => {
      const row = rows[i];
      // A task tells the same story each time.
      const chosen = row?.desId[game.Utilities.randomInt(String(result.seq_id), row.desId.length)] ?? 0;
      const own = effects.filter((effect) => effect.event_id === event_id);
      const change = isGood
        ? gain(own, effects.length > 0, telling)
        : loss(own, event_value, effects.length > 0, telling);
      const words = `${text(Show.onTheWay, row ? text(row.typeNameId) : '')}${text(Show.sentenceBreak)}${text(chosen)}`;
      return change ? words + pause + change + text(Show.fullStop) : words;
    });
  return {
    title: text(isGood ? Show.goodMoments : Show.troubleOnTheWay),
    words: tell(shown, '\n').join('\n'),
    said: [spoken(isGood ? Say.goodMomentsOnTheWay : Say.troubleOnTheWay), tell(heard, ',').join(' ')].join(','),
    picture: rows.at(-1)?.imageId[0] ?? 0,
    isGood,
  };
}

type Effects = readonly BountyTaskEventAffectInfo[];

const thingOf = ({ type, id }: Effects[number]) => ({ table: rowOf(type, id) });

function loss(own: Effects, value: number, isLess: boolean, telling: Telling): string {
  const lost = text(Show.costPartOfReward) + text(Show.percentLost, value / 100);
  if (!isLess) return text(Show.nobodyCouldHelp) + lost;
  const saved = own.map(
    (effect) =>
      `${text(Show.comma)}${text(Show.butStaffSaved)}${telling(thingOf(effect))}${text(Show.percentOfThing, effect.percentage)}`,
  );
  return lost + saved.join('');
}

function gain(own: Effects, isMore: boolean, telling: Telling): string {
  if (!isMore) return text(Show.tookWhatTheyCould);
  const more = own.map((effect) => telling(thingOf(effect)) + text(Show.percentOfThing, effect.percentage));
  return more.length ? [text(Show.staffBroughtMore), ...more].join(text(Show.comma)) : '';
}

function findStory(row: Tables['BountyTaskChanceLibrary']): Story {
  const things = getListByArray({ types: row.rewardType, ids: row.rewardId, counts: row.rewardCount });
  const counted = things.map((thing) => `${shown(thing)} ×${exactCount(thing)}`);
  return {
    title: text(Show.luckyFind),
    words: `${text(row.desId)}\n${text(Show.theyFound)}${counted.join('')}${text(Show.fullStop)}`,
    said: [
      spoken(Say.luckyFind),
      text(row.desId),
      spoken(Say.theyFound, things.map((thing) => `${nameOf(thing.table)},${exactCount(thing)}`).join(',')),
    ].join(','),
    picture: row.imageId,
    isGood: true,
  };
}
