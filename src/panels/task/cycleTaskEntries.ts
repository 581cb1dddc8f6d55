import type { FocusItem } from '../../core/FocusItem.ts';
import { game } from '../../core/game.ts';
import { entry, spoken, text } from '../../core/words.ts';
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

/** What a page is called. */
export const nameOfPage = (page: Page): string => spoken(page === Page.Day ? 11674 : 11675);

/** What is said of the state of a chest, and of a task. */
const chestStates = { [State.Done]: 11678, [State.Taken]: 11679, [State.Open]: 11680 };
const taskStates = { [State.Done]: 11686, [State.Open]: 11687, [State.Taken]: 11688 };

/** The time goes on, so it is told as it is when somebody listens. */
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

const chestEntry = (page: Page): FocusItem =>
  entry(
    'RewardBtn',
    spoken(11676, nameOfPage(page)),
    spoken(11698, pointsOf(page)),
    ...chestsOf(page).map(chestWords),
    spoken(11681),
  );

function taskWords(page: Page, task: CycleTask): string[] {
  const row = rowOf(task);
  const about = [nameOfPage(page), row ? text(row.des) : ''];
  const lock = lockOf(task);
  if (lock) return [...about, spoken(11689), lock.tts];
  const { rewardType: types = [], rewardId: ids = [], rewardCount: counts = [] } = row ?? {};
  const rewards = game.ItemManager.getListTTSByItemList(game.ItemManager.getListByArray({ types, ids, counts }));
  return [
    ...about,
    spoken(11684, targetOf(task), task.progress),
    spoken(11685, rewards),
    spoken(taskStates[task.taskState as State]),
  ];
}

/** Room for one more task, and the first thing that it costs. */
function roomWords(): string[] {
  const row = dayRow();
  const price = row ? entriesOf(row).slice(0, 1) : [];
  return [spoken(11690), spoken(11691, game.ItemManager.getListTTSByItemList(price))];
}

export const cycleTaskEntries = (page: Page): FocusItem[] => [
  timeEntry(page),
  chestEntry(page),
  ...tasksOf(page).map((task, index) => ({
    TTS: (task.isAdd ? roomWords() : taskWords(page, task)).join(','),
    gameObj: { name: task.isAdd ? 'AddBtn' : 'Button_List_1', index },
    data: task,
  })),
  entry('ReturnBtn', spoken(page === Page.Day ? 11695 : 11694)),
];
