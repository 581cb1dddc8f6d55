import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { colored, entry, type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import { type List, type Node, tweens } from '../../engine/index.ts';
import { entriesOf, rewardsOf } from '../../managers/items/prices.ts';
import { artOf } from '../shared/thing.ts';
import * as cycle from './cycleTasks.ts';
import { type Chest, type CycleTask, Page, State } from './cycleTasks.ts';

const looks = {
  [Page.Day]: { picture: Picture.dayBackdrop, points: Show.today, other: Show.weeklyTasks },
  [Page.Week]: { picture: Picture.weekBackdrop, points: Show.thisWeek, other: Show.dailyTasks },
};

/** The rewards of a task, the largest amount last. */
function prizesOf(page: Page, task: CycleTask): readonly RewardEntry[] {
  const shown = rewardsOf(cycle.taskRow(task)).filter(({ type, id }) => !cycle.isHidden(page, type, id));
  const most = shown.findIndex(({ count }) => count === Math.max(...shown.map((reward) => reward.count)));
  return [...shown.filter((_, i) => i !== most), ...shown.slice(most, most + 1)];
}

/** The first thing of the price for another task. */
const priceOfRoom = (): readonly RewardEntry[] => entriesOf(cycle.dayRow()).slice(0, 1);

/** How far the picture of a chest reaches beyond its place. */
const OVER = 8;

export class CycleTaskMethod extends PanelMethod {
  static initUI(root: RootOf<'CycleTask'>, page: Page): void {
    const { picture, points, other } = looks[page];
    fill(root.find('Main'), {
      Image: uiPicture(picture),
      'Reward.Bottom.Label': text(points),
      ReturnBtn: { label: text(other) },
      List_1: cycle.tasksOf(page).map((task) => taskCell(page, task)),
    });
    CycleTaskMethod.drawTime(root, page);
    CycleTaskMethod.initActiveUI(root, page);
  }

  static drawTime(root: RootOf<'CycleTask'>, page: Page): void {
    fill(root, {
      'Main.Time.Label': text(Show.tasksTimeLeft) + game.Utilities.formatCountdownTwoUnits(cycle.renewedIn(page)),
    });
  }

  static initActiveUI(root: RootOf<'CycleTask'>, page: Page): void {
    const chests = cycle.chestsOf(page);
    const list = root.find('Main.Reward.List_3');
    CycleTaskMethod.#alongBar(root.find('Main.Reward.RewardPro'), list, chests.length);
    fill(root.find('Main.Reward'), {
      Label: text(Show.taskPoints, cycle.pointsOf(page)),
      RewardPro: { value: cycle.pointsOf(page) / (chests.at(-1)?.points ?? 1) },
      List_3: chests.map((chest) => ({
        Icon: {
          skin: uiPicture(chest.state === State.Taken ? Picture.emptyTaskChest : Picture.taskChest),
          gray: chest.state === State.Taken,
        },
        Number: text(Show.chestPoints, chest.points),
        data: chest,
      })),
    });
  }

  /** Puts each chest before the point of the bar that opens it. */
  static #alongBar(bar: Node, list: List, count: number): void {
    const width = list.cell?.width ?? 0;
    const step = bar.width / count;
    Object.assign(list, { repeatX: count, spaceX: step - width, x: bar.x + step - width - OVER });
  }

  static shakeChests(root: RootOf<'CycleTask'>): void {
    const list = root.find('Main.Reward.List_3');
    list.array.forEach(({ data }, i) => {
      const icon = list.cellAt(i)?.child('Icon');
      if (icon && data.state === State.Done) tweens.shake(icon, 5, 500);
    });
  }
}

function taskCell(page: Page, task: CycleTask): object {
  const row = cycle.taskRow(task);
  const lock = cycle.lockOf(task);
  const hasRewards = !lock && !task.isAdd;
  const target = cycle.targetOf(task);
  const [price] = priceOfRoom();
  const rewards = prizesOf(page, task).map((thing) => ({
    Icon: artOf(thing).Icon,
    Number: text(Show.rewardCount, thing.count),
    data: thing,
  }));
  return {
    Lit: { visible: hasRewards && task.taskState === State.Done },
    Icon: uiPicture(row?.iconId ?? 0),
    Name: row ? text(row.des) : '',
    Lock: lock ? colored(lock.text, false) : '',
    Detail: hasRewards ? text(Show.taskProgress, colored(task.progress, task.progress >= target), target) : '',
    Bottom_2: { visible: hasRewards },
    List_2: { array: rewards, visible: hasRewards },
    Button_List_1: {
      visible: hasRewards && task.taskState !== State.Taken,
      gray: task.taskState === State.Open,
    },
    Done: { visible: task.taskState === State.Taken },
    Add: { visible: task.isAdd },
    'Add.Logo': uiPicture(Picture.add),
    'Add.Icon': artOf(price).Icon,
    'Add.Number': String(price?.count ?? ''),
    Button_List_1_1: { visible: !task.isAdd },
    data: task,
  };
}

export const nameOfPage = (page: Page): string => spoken(page === Page.Day ? Say.daily : Say.weekly);

const chestStates = { [State.Done]: Say.chestReady, [State.Taken]: Say.chestOpened, [State.Open]: Say.chestNotReady };
const taskStates = { [State.Done]: Say.taskDone, [State.Open]: Say.taskNotDone, [State.Taken]: Say.taskCollected };

/** The time is looked up when it is spoken. */
const timeEntry = (page: Page): FocusItem => ({
  get TTS() {
    return spoken(Say.newTasksIn, game.Utilities.formatCountdownTwoUnits(cycle.renewedIn(page)));
  },
  gameObj: { name: 'TimeBtn' },
});

function chestWords({ points, dropId, state }: Chest): string {
  const inside = game.ItemManager.getListTTSByItemList(game.ItemManager.getItemListByDropId(dropId));
  return `${spoken(Say.chestForPoints, points, inside)},${spoken(chestStates[state])}`;
}

const hasDueChest = (page: Page): boolean => cycle.chestsOf(page).some(({ state }) => state === State.Done);

const chestEntry = (page: Page): FocusItem =>
  entry(
    'RewardBtn',
    spoken(Say.chestsOfPage, nameOfPage(page)),
    spoken(Say.taskPoints, cycle.pointsOf(page)),
    ...cycle.chestsOf(page).map(chestWords),
    ...(hasDueChest(page) ? [spoken(Say.tapToOpenChests)] : []),
  );

function taskWords(page: Page, task: CycleTask): string[] {
  const row = cycle.taskRow(task);
  const about = [nameOfPage(page), row ? text(row.des) : ''];
  const lock = cycle.lockOf(task);
  if (lock) return [...about, spoken(Say.taskNotOpen), lock.tts];
  return [
    ...about,
    spoken(Say.taskProgress, cycle.targetOf(task), task.progress),
    spoken(Say.taskReward, game.ItemManager.getListTTSByItemList(rewardsOf(row))),
    spoken(taskStates[task.taskState as State]),
  ];
}

/** A free place for another task, with its price. */
function roomWords(): string[] {
  return [spoken(Say.addTask), spoken(Say.taskPrice, game.ItemManager.getListTTSByItemList(priceOfRoom()))];
}

/** The number of entries before the first task: the time and the chests. */
const FIRST_TASK = 2;

export const cycleTaskEntries = (page: Page): FocusItem[] => [
  timeEntry(page),
  chestEntry(page),
  ...cycle
    .tasksOf(page)
    .map((task, index) =>
      task.isAdd
        ? rowEntry('AddBtn', index, task, ...roomWords())
        : rowEntry('Button_List_1', index, task, ...taskWords(page, task)),
    ),
  entry('ReturnBtn', spoken(page === Page.Day ? Say.goToWeeklyTasks : Say.goToDailyTasks)),
];

/** The entry where a reward waits. Tasks come before chests, which they may fill. Without a reward the first entry. */
export function dueEntry(page: Page): number {
  const task = cycle.tasksOf(page).findIndex(({ isAdd, taskState }) => !isAdd && taskState === State.Done);
  return task >= 0 ? FIRST_TASK + task : Number(hasDueChest(page));
}
