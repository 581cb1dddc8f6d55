import { game } from '../../core/game.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import { portrait, uiPicture } from '../../core/uiPicture.ts';
import { colored, nameOf, text } from '../../core/words.ts';
import { ease, escapeText, type Image, type List, type Node, tweens } from '../../engine/index.ts';
import type { OrderSlot } from '../../managers/orders/OrderManager.ts';
import type { OrdersTaskInfo, S2C_PushNpcVisitTaskInfo } from '../../net/proto.gen.ts';
import { DELIVERIES, OrderState } from '../../rules/orders.ts';
import { twoHops } from '../shared/hop.ts';
import { artOf, countOf } from '../shared/thing.ts';
import {
  coinsFor,
  emptyTitle,
  getMaxHelpCount,
  goodsOf,
  hasGoods,
  type Order,
  type Place,
  thingsFor,
  timeLeft,
  unlockLevel,
} from './goodsSlots.ts';
import { helperOf, isHelped } from './helpNews.ts';
import { inOneRow } from './inOneRow.ts';
import { isTaskReached, taskRewards, taskRow } from './ordersTask.ts';

/** The place of the button that delivers the goods, and its place without the other button. */
const SUBMIT = 470;
const MIDDLE = 270;

const HOUR = 3_600_000;

/** The distance between the currencies and the items of a reward. */
const GAP = 8;

/** In "ResourceUI". */
const READY = 10230;
const PLAIN = 10267;
const marks: { readonly [state in OrderState]?: number } = { [OrderState.Asked]: 10226, [OrderState.Helped]: 10227 };

/** The words on the way to a visit, by the number of steps. */
const steps: Readonly<Record<number, number>> = { 3: 12004, 5: 12005, 8: 12006 };
const VISIT = 12007;

/** The place where the banner is hidden. */
const HIDDEN = -300;

const picture = (id: number, size: number): string => `<img src='${uiPicture(id)}' width='${size}' height='${size}'/>`;

export class GoodsOrderMethod extends PanelMethod {
  /** A time in minutes and seconds, if it is less than an hour. */
  static formatReturnTime(ms: number): string {
    if (ms >= HOUR) return game.Utilities.formatCountdownTwoUnits(ms);
    const seconds = Math.round(ms / 1000);
    const two = (count: number) => String(count).padStart(2, '0');
    return `${two(Math.floor(seconds / 60))}:${two(seconds % 60)}`;
  }

  static initMainInfoUI(root: Node, places: readonly Place[]): void {
    fill(root, {
      Dialog: { visible: false },
      'Order.List_Order': places.map(cellOf),
      'Order.Bg_2.Reward.rewardLabel_1': text(10358, Math.max(helpsLeft(), 0), getMaxHelpCount()),
    });
    GoodsOrderMethod.refreshTimes(root);
  }

  /** Highlights the place whose order is shown. */
  static onSelectOrder(root: Node, selected: number): void {
    const list = root.find('Order.List_Order') as List;
    for (const { index } of list.array.map(({ data }) => data as Place)) {
      const cell = list.cellAt(index);
      if (cell) fill(cell, { Frame: { visible: index === selected } });
    }
  }

  static showOrderContent(root: Node, place: Place): void {
    const { order } = place;
    fill(root, {
      'Order.Bg_2.Title': order ? text(10470, nameOf(order.person)) : emptyTitle(place),
      'Order.Bg_2.OrderInfo': { visible: !!order },
      'Order.Bg_2.Reward': { visible: !!order },
    });
    if (order) drawOrder(root.find('Order.Bg_2') as Node, order, place.slot);
    if (order) fill(root, { 'Order.Bg_2.Reward.FindHelpBtn': { label: text(isAsked(place) ? 10355 : 10354) } });
  }

  static drawTimes(root: Node, places: readonly Place[]): void {
    const list = root.find('Order.List_Order') as List;
    for (const place of places) {
      const cell = list.cellAt(place.index);
      if (cell && place.slot) fill(cell, { refreshLabel: { text: timeText(place) } });
    }
  }

  /** Shows the day's deliveries with their reward; without a task, the last reward of the day was taken. */
  static refreshDailyReward(root: Node, task: OrdersTaskInfo): void {
    const row = taskRow(task);
    const [reward] = taskRewards(task);
    const isReached = isTaskReached(task);
    const count = colored(task.finish_count, isReached);
    fill(root, {
      'Order.DailyReward.Bg': reward ? artOf(reward).Bg : '',
      'Order.DailyReward.Icon': reward ? artOf(reward).Icon : '',
      'Order.DailyReward.Num': reward ? countOf(reward) : '',
      'Order.DailyReward.Number.Label': row ? `${count}/${row.finishCount}` : text(10432),
    });
  }

  /** Lets a banner about a visit slide in, and ends the last one. */
  static playNpcApearAnimation(root: Node, { task_check_count, npc_id }: S2C_PushNpcVisitTaskInfo): void {
    const words = npc_id ? VISIT : steps[task_check_count];
    if (!words) return;
    const banner = root.find('OrderFinish') as Node;
    tweens.finish(banner);
    fill(banner, { 'Bg.Label': text(words) });
    Object.assign(banner, { x: HIDDEN, visible: true });
    const slide = [
      [{ x: 0 }, 500, { ease: ease.Bounce.Out }],
      [{ x: HIDDEN }, 1000, { delay: 3000 }],
    ] as const;
    tweens.chain(banner, slide, () => {
      banner.visible = false;
    });
  }

  /** A customer hops, says thank you and leaves. Until then the old picture stays. */
  static thank(root: Node, { index }: Place, done: () => void): void {
    const guest = (root.find('Order.List_Order') as List).cellAt(index)?.find<Image>('headIcon');
    const thanks = root.find('Thanks') as Node;
    if (!guest?.visible) return;
    tweens.finish(thanks);
    const at = guest.toStage(0, 0);
    const { x, y } = root.fromStage(at.x, at.y);
    fill(thanks, { Image: guest.skin });
    Object.assign(thanks, { x, y, alpha: 1, visible: true });
    tweens.chain(thanks, [twoHops(y), [{ alpha: 0 }, 250, { delay: 250 }]], () => {
      thanks.visible = false;
      done();
    });
  }

  /** Shows the deliveries that are left today. */
  static refreshTimes(root: Node): void {
    const { task_count } = game.OrderManager.getOrderTaskCountInfo();
    fill(root, { 'Order.OrderCount.Lable': `${text(10995, task_count, DELIVERIES)} ${picture(10485, 34)}` });
  }
}

export const helpsLeft = (): number => getMaxHelpCount() - game.OrderManager.applyHelpCount;

const isAsked = ({ slot }: Place): boolean => slot?.state === OrderState.Asked;

const timeText = (place: Place): string =>
  `${picture(10552, 26)} ${GoodsOrderMethod.formatReturnTime(timeLeft(place))}`;

function cellOf(place: Place) {
  const { slot, order } = place;
  const [goods] = order ? goodsOf(order) : [];
  const isReady = !!order && hasGoods(order);
  const mark = slot && marks[slot.state];
  const hasTime = timeLeft(place) > 0 && !(order && isHelped(slot));
  return {
    Bg: uiPicture(!slot || isReady ? READY : PLAIN),
    headIcon: { visible: !!order, skin: portrait(order?.person.resChaId) },
    Goods: goods ? artOf(goods).Icon : '',
    UI_sp_panel_sybt: { visible: hasTime },
    refreshLabel: { visible: hasTime, text: timeText(place) },
    unlockLabel: { visible: !slot, text: slot ? '' : text(10399, unlockLevel(place)) },
    finish: { visible: !!order && !!mark, skin: uiPicture(mark ?? 0) },
    Logo: { visible: isReady },
    data: place,
  };
}

function drawOrder(box: Node, order: Order, slot?: OrderSlot): void {
  const { row, person } = order;
  const [goods] = goodsOf(order);
  if (!goods) return;
  const { Bg, Icon } = artOf(goods);
  const { havingCount = 0, count } = goods;
  const stock = colored(game.StringUtil.formatNumber(havingCount), havingCount >= count);
  fill(box, {
    'OrderInfo.Desc': game.StringUtil.getString('TextItem', person.descId),
    'OrderInfo.Bg': Bg,
    'OrderInfo.Bg.icon': Icon,
    'OrderInfo.Name': `${nameOf(goods.table)} ×${count}`,
    'OrderInfo.require': isHelped(slot) ? text(10514, escapeText(helperOf(slot))) : text(12045, stock),
    'Reward.ListCurrency': coinsFor(row).map((thing) => ({
      icon: artOf(thing).Icon,
      num: countOf(thing),
      data: thing,
    })),
    'Reward.ListReward': thingsFor(row).map((thing) => ({
      iconBg: artOf(thing).Bg,
      num: countOf(thing),
      data: thing,
    })),
    'Reward.submitBtn': { label: text(isHelped(slot) ? 10357 : 10356), x: isHelped(slot) ? MIDDLE : SUBMIT },
  });
  inOneRow(box, 'Reward.ListCurrency', 'Reward.ListReward', GAP);
  for (const name of ['FindHelpBtn', 'RefreshBtn', 'rewardLabel_1'])
    fill(box, { [`Reward.${name}`]: { visible: !isHelped(slot) } });
}
