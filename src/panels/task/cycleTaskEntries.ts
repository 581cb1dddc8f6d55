import { game } from '../../core/game.ts';
import { entry, type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import { entriesOf } from '../../managers/items/prices.ts';
import {
  type Chest,
  type CycleTask,
  chestsOf,
  dayRow,
  lockOf,
  Page,
  pointsOf,
  rowOf,
  State,
  targetOf,
  tasksOf,
  timeLeft,
} from './cycleTasks.ts';

export const nameOfPage = (page: Page): string => spoken(page === Page.Day ? 11674 : 11675);

/** The words for the states of chests and tasks. */
const chestStates = { [State.Done]: 11678, [State.Taken]: 11679, [State.Open]: 11680 };
const taskStates = { [State.Done]: 11686, [State.Open]: 11687, [State.Taken]: 11688 };

/** The time is looked up when it is spoken. */
const timeEntry = (page: Page): FocusItem => ({
  get TTS() {
    return spoken(11673, game.Utilities.formatCountdownTwoUnits(timeLeft(page)));
  },
  gameObj: { name: 'TimeBtn' },
});

function chestWords({ points, dropId, state }: Chest): string {
  const inside = game.ItemManager.getListTTSByItemList(game.ItemManager.getItemListByDropId(dropId));
  return `${spoken(11677, points, inside)},${spoken(chestStates[state])}`;
}

const hasDueChest = (page: Page): boolean => chestsOf(page).some(({ state }) => state === State.Done);

const chestEntry = (page: Page): FocusItem =>
  entry(
    'RewardBtn',
    spoken(11676, nameOfPage(page)),
    ...(hasDueChest(page) ? [spoken(11681)] : []),
    spoken(11698, pointsOf(page)),
    ...chestsOf(page).map(chestWords),
  );

function taskWords(page: Page, task: CycleTask): string[] {
  const row = rowOf(task);
  const about = [nameOfPage(page), row ? text(row.des) : ''];
  const lock = lockOf(task);
  if (lock) return [...about, spoken(11689), lock.tts];
  const { rewardType: types = [], rewardId: ids = [], rewardCount: counts = [] } = row ?? {};
  const rewards = game.ItemManager.getListTTSByItemList(game.ItemManager.getListByArray({ types, ids, counts }));
  const state = spoken(taskStates[task.taskState as State]);
  const prize = spoken(11685, rewards);
  // A finished task needs no numbers.
  if (task.taskState !== State.Open) return [...about, state, prize];
  return [...about, spoken(11684, targetOf(task), task.progress), prize, state];
}

/** A free place for another task, with the first thing of its price. */
function roomWords(): string[] {
  const row = dayRow();
  const price = row ? entriesOf(row).slice(0, 1) : [];
  return [spoken(11690), spoken(11691, game.ItemManager.getListTTSByItemList(price))];
}

/** The number of entries before the first task: the time and the chests. */
const FIRST_TASK = 2;

export const cycleTaskEntries = (page: Page): FocusItem[] => [
  timeEntry(page),
  chestEntry(page),
  ...tasksOf(page).map((task, index) =>
    task.isAdd
      ? rowEntry('AddBtn', index, task, ...roomWords())
      : rowEntry('Button_List_1', index, task, ...taskWords(page, task)),
  ),
  entry('ReturnBtn', spoken(page === Page.Day ? 11695 : 11694)),
];

/** The entry where a reward waits. Tasks come before chests, which they may fill. Without a reward the first entry. */
export function dueEntry(page: Page): number {
  const task = tasksOf(page).findIndex(({ isAdd, taskState }) => !isAdd && taskState === State.Done);
  return task >= 0 ? FIRST_TASK + task : Number(hasDueChest(page));
}
