import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { CellOf, RootOf } from '../../core/screens.ts';
import { portrait } from '../../core/uiPicture.ts';
import { entry, type FocusItem, helpEntry, nameOf, rowEntry, soMany, spoken, text } from '../../core/words.ts';
import { getListByRewardInfo } from '../../managers/items/itemLists.ts';
import { artOf, owned } from '../shared/thing.ts';
import * as bounty from './bountyTasks.ts';
import { BountyState, type Task } from './bountyTasks.ts';

/** The pages of the panel. The tasks stay visible below all others. */
export type Page = 'OrderPlace' | 'BountyDetail' | 'Card' | 'OrderReward';

const SPECIAL = 2;

/** The pictures of one to five stars, and of special tasks. */
const starRows = [0, 0, 1, 2, 3] as const;
const SPECIAL_STARS = 4;

const extrasOf = ({ extra_reward }: Task) => (extra_reward ? getListByRewardInfo(extra_reward) : []);

type TaskCell = CellOf<'BountyOrder', 'OrderPlace.List_Order'>;

export class BountyOrderMethod extends PanelMethod {
  static openUI(root: RootOf<'BountyOrder'>, page: Page): void {
    fill(root, {
      // The task stays visible behind the choice of a crew.
      BountyDetail: { visible: page === 'BountyDetail' || page === 'Card' },
      Card: { visible: page === 'Card' },
      OrderReward: { visible: page === 'OrderReward' },
    });
  }

  static refreshOrderTime(root: RootOf<'BountyOrder'>): void {
    const { left, limit, nextIn } = bounty.startsLeft();
    const next = `${bounty.sign('resources/image/kit/refresh.png')} ${text(Show.oneMoreTripIn, game.Utilities.shortCountdown(nextIn))}`;
    fill(root, {
      'OrderPlace.OrderTimes': limit
        ? text(Show.tripsLeft, left, `${limit} ${bounty.sign('resources/image/kit/plus.png')}`)
        : '',
      'OrderPlace.NextTime': { visible: nextIn > 0, text: next },
    });
  }

  static initOrderPlace(root: RootOf<'BountyOrder'>, tasks: readonly Task[]): void {
    const list = root.find('OrderPlace.List_Order');
    list.render = (cell, index) => BountyOrderMethod.refreshItem(cell, index);
    list.array = tasks.map((data) => ({ data }));
    BountyOrderMethod.refreshOrderTime(root);
  }

  static refreshItem(cell: TaskCell, index: number): void {
    const task = cell.dataSource.data as Task;
    const { row } = task;
    const isSpecial = task.task_type === SPECIAL;
    const stars = isSpecial ? SPECIAL_STARS : starRows[row.starLevel - 1];
    fill(cell, {
      Bottom_1: { visible: !isSpecial },
      Bottom_2: { visible: isSpecial },
      'OrderIconBg.Bg_1': { visible: isSpecial },
      'OrderIconBg.Bg_2': { visible: isSpecial },
      'OrderIconBg.OrderIcon': portrait(row.imageId),
      OrderName: `${bounty.sign('resources/image/sign/for_order.png', 50)} ${text(row.nameId)}`,
      OrderDesc: text(row.desId),
      FoodLabel: { visible: extrasOf(task).length > 0 },
      FoodList: extrasOf(task).map((data) => ({ Icon: artOf(data).Icon, data })),
    });
    for (const place of [0, 1, 2, 3, 4]) fill(cell, { [`List_Star${place}`]: { visible: place === stars } });
    fill(cell, { [`List_Star${stars}`]: Array.from({ length: row.starLevel }, () => ({})) });
    BountyOrderMethod.drawState(cell, task, index);
  }

  /** Draws the parts that change with the time. */
  static drawState(cell: TaskCell, task: Task, index: number): void {
    const state = bounty.getBountyState(task);
    const isOpen = state === BountyState.Open;
    const cost = bounty.costOf(task);
    fill(cell, {
      Lit: { visible: state === BountyState.Finished },
      BtnCheck: { visible: isOpen },
      BtnIng: { visible: state === BountyState.Running, label: bounty.clockText(bounty.backIn(task)) },
      BtnReward: { visible: state === BountyState.Finished },
      BoxItem: { visible: isOpen && !!cost },
      Bottom_3: { visible: isOpen },
      'Bottom_3.Label': bounty.clockText(bounty.replacedIn(task), 26),
    });
    if (cost) fill(cell.find('BoxItem'), { ...artOf(cost), Number: owned(cost) });
    const dot = `BountOrderList_BtnFinish${index}`;
    if (state === BountyState.Finished) game.RedPointManager.addRedPoint(dot, cell.find('BtnReward'));
    else game.RedPointManager.removeRedPoint(dot);
  }

  static drawTimes(root: RootOf<'BountyOrder'>, tasks: readonly Task[]): void {
    const list = root.find('OrderPlace.List_Order');
    tasks.forEach((task, i) => {
      const cell = list.cellAt(i);
      if (cell) BountyOrderMethod.drawState(cell, task, i);
    });
    BountyOrderMethod.refreshOrderTime(root);
  }

  static initOrderPlaceByA11y(tasks: readonly Task[]): FocusItem[] {
    return [startsEntry(), helpEntry(), ...tasks.map(taskEntry), helpEntry()];
  }
}

function startsEntry(): FocusItem {
  const { left, limit, nextIn } = bounty.startsLeft();
  if (!limit) return entry('OrderTimes');
  const next = nextIn > 0 ? [spoken(Say.oneMoreTripIn, game.Utilities.formatCountdownTwoUnits(nextIn))] : [];
  return entry('OrderTimes', spoken(Say.tripsLeft, left, limit), ...next, spoken(Say.tapToAddTrips));
}

export const buttons = {
  [BountyState.Open]: 'BtnCheck',
  [BountyState.Running]: 'BtnIng',
  [BountyState.Finished]: 'BtnReward',
};

function taskEntry(task: Task, index: number): FocusItem {
  const { starLevel, nameId, desId } = task.row;
  const state = bounty.getBountyState(task);
  const words = [spoken(Say.bountyStars, starLevel), text(nameId), text(desId), ...stateWords(task, state)];
  return rowEntry(buttons[state], index, task, ...words);
}

function stateWords(task: Task, state: BountyState): string[] {
  if (state === BountyState.Finished) return [spoken(Say.backHome)];
  if (state === BountyState.Running)
    return [spoken(Say.crewBackIn, game.Utilities.formatCountdownTwoUnits(bounty.backIn(task))), spoken(Say.onTheRoad)];
  const cost = bounty.costOf(task);
  const extras = extrasOf(task).map(({ table }) => nameOf(table));
  return [
    ...(cost
      ? [spoken(Say.bountyCosts, soMany(cost.count, cost.table)), spoken(Say.stockForBounty, cost.havingCount ?? 0)]
      : []),
    ...(extras.length ? [spoken(Say.alsoBrings), ...extras] : []),
    spoken(Say.notStartedYet),
    spoken(Say.tapToSeeBounty),
  ];
}
