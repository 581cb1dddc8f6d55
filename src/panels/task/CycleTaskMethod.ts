import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { colored, text } from '../../core/words.ts';
import { type List, type Node, tweens } from '../../engine/index.ts';
import { entriesOf } from '../../managers/items/prices.ts';
import { artOf } from '../shared/thing.ts';
import {
  type CycleTask,
  chestsOf,
  dayRow,
  isHidden,
  lockOf,
  Page,
  pointsOf,
  rowOf,
  State,
  targetOf,
  tasksOf,
} from './cycleTasks.ts';

/** Pictures in "ResourceUI". */
const CHEST = 11150;
const EMPTY_CHEST = 11149;
const ADD = 10915;

const looks = {
  [Page.Day]: { picture: 11154, points: 12169, other: 12173 },
  [Page.Week]: { picture: 11155, points: 12170, other: 12174 },
};

/** The height of a task's details, before its rewards or without any. */
const SHORT = 112;
const LONG = 420;

/** The rewards of a task, the largest amount last. */
function rewardsOf(page: Page, task: CycleTask): readonly RewardEntry[] {
  const { rewardType: types = [], rewardId: ids = [], rewardCount: counts = [] } = rowOf(task) ?? {};
  const shown = game.ItemManager.getListByArray({ types, ids, counts }).filter(
    ({ type, id }) => !isHidden(page, type, id),
  );
  const most = shown.findIndex(({ count }) => count === Math.max(...shown.map((reward) => reward.count)));
  return [...shown.filter((_, i) => i !== most), ...shown.slice(most, most + 1)];
}

function detail(task: CycleTask): string {
  const lock = lockOf(task);
  if (lock) return colored(lock.text, false);
  const target = targetOf(task);
  return text(12172, colored(task.progress, task.progress >= target), target);
}

export class CycleTaskMethod extends PanelMethod {
  static initUI(root: Node, page: Page): void {
    const { picture, points, other } = looks[page];
    fill(root.find('Main') as Node, {
      Image: uiPicture(picture),
      'Reward.Bottom.Label': text(points),
      ReturnBtn: { label: text(other) },
    });
    CycleTaskMethod.initActiveUI(root, page);
    CycleTaskMethod.initTaskUI(root, page);
  }

  static drawTime(root: Node, left: number): void {
    fill(root, { 'Main.Time.Label': text(10211) + game.Utilities.formatCountdownTwoUnits(left) });
  }

  // ---- the points, and the chests that they open ----

  static initActiveUI(root: Node, page: Page): void {
    const chests = chestsOf(page);
    const list = root.find('Main.Reward.List_3') as List;
    CycleTaskMethod.#alongBar(root.find('Main.Reward.RewardPro') as Node, list, chests.length);
    fill(root.find('Main.Reward') as Node, {
      Label: text(10241, pointsOf(page)),
      RewardPro: { value: pointsOf(page) / (chests.at(-1)?.points ?? 1) },
      List_3: chests.map((chest) => ({
        Icon: { skin: uiPicture(chest.state === State.Taken ? EMPTY_CHEST : CHEST), gray: chest.state === State.Taken },
        Number: text(12171, chest.points),
        data: chest,
      })),
    });
  }

  /** Puts the chests along the bar. The last one stands at its end. */
  static #alongBar(bar: Node, list: List, count: number): void {
    const width = list.cell?.width ?? 0;
    const gap = (bar.width + width / 2 - count * width) / count;
    Object.assign(list, { repeatX: count, spaceX: gap, x: bar.x + gap });
  }

  /** Shakes the chests that can be opened. */
  static shakeChests(root: Node): void {
    const list = root.find('Main.Reward.List_3') as List;
    list.array.forEach(({ data }, i) => {
      const icon = list.cellAt(i)?.child('Icon');
      if (icon && data.state === State.Done) tweens.shake(icon, 5, 500);
    });
  }

  // ---- the tasks ----

  static initTaskUI(root: Node, page: Page): void {
    const list = root.find('Main.List_1') as List;
    list.render = CycleTaskMethod.handleTaskList;
    list.array = tasksOf(page).map((task) => CycleTaskMethod.#taskCell(page, task));
  }

  static #taskCell(page: Page, task: CycleTask): object {
    const row = rowOf(task);
    const isLocked = !!lockOf(task);
    const hasRewards = !isLocked && !task.isAdd;
    const rewards = rewardsOf(page, task).map((thing) => ({
      Icon: artOf(thing).Icon,
      Number: text(12177, thing.count),
      data: thing,
    }));
    return {
      Icon: uiPicture(row?.iconId ?? 0),
      Name: row ? text(row.des) : '',
      Detail: { text: task.isAdd ? '' : detail(task), width: hasRewards ? SHORT : LONG },
      Bottom_2: { visible: hasRewards },
      List_2: { array: rewards, visible: hasRewards },
      Button_List_1: {
        visible: hasRewards && task.taskState !== State.Taken,
        label: text(10040),
        gray: task.taskState === State.Open,
      },
      Done: { visible: task.taskState === State.Taken },
      Add: { visible: task.isAdd },
      Button_List_1_1: { visible: !task.isAdd },
      data: task,
    };
  }

  /** A free place for another task shows its price. */
  static handleTaskList(cell: Node): void {
    const price = cell.dataSource.data.isAdd && dayRow();
    if (!price) return;
    const [first] = entriesOf(price);
    fill(cell.find('Add') as Node, {
      Logo: uiPicture(ADD),
      Icon: first ? artOf(first).Icon : '',
      Number: first ? String(first.count) : '',
    });
  }
}
