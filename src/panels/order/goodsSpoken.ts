import { game } from '../../core/game.ts';
import { entry, type FocusItem, nameOf, rowEntry, soMany, spoken } from '../../core/words.ts';
import { priceOf } from '../../managers/items/prices.ts';
import type { OrdersTaskInfo } from '../../net/proto.gen.ts';
import { DELIVERIES, OrderState } from '../../rules/orders.ts';
import { lackWords } from '../shared/thing.ts';
import { helpsLeft } from './GoodsOrderMethod.ts';
import { coinsFor, emptyTitle, goodsOf, hasGoods, type Place, thingsFor, timeLeft, unlockLevel } from './goodsSlots.ts';
import { helperOf, isHelped } from './helpNews.ts';
import { isTaskReached, taskRewards, taskRow } from './ordersTask.ts';

const { max } = Math;

/** The entries of the board besides its orders. */
export function mainEntries(task?: OrdersTaskInfo): FocusItem[] {
  const { task_count: left } = game.OrderManager.getOrderTaskCountInfo();
  const plenty = left >= DELIVERIES ? [spoken(11457, left)] : [spoken(11456, left)];
  return [
    entry('OrderCountBtn', spoken(11454, left), ...plenty),
    entry('Button_All_Order', spoken(10281)),
    ...taskEntries(task),
    entry('QueryBtn', spoken(10606)),
    entry('NpcPageBtn', spoken(11460)),
  ];
}

function taskEntries(task?: OrdersTaskInfo): FocusItem[] {
  const row = taskRow(task);
  const [reward] = taskRewards(task);
  if (!row || !task) return [];
  const { finish_count: done } = task;
  const prize = soMany(reward?.count, reward?.table);
  const state = spoken(11459, done, max(row.finishCount - done, 0), prize);
  const news = isTaskReached(task) ? [spoken(10171)] : [];
  return [entry('DailyBtn', spoken(11458, row.finishCount), state, ...news)];
}

export const orderEntries = (places: readonly Place[]): FocusItem[] =>
  places.map((place) => ({
    ...rowEntry('Button_List_Order', place.index, place, wordsOf(place)),
    about: place.slot?.seqId,
  }));

/** The words for a place, with an order or without. */
export function wordsOf(place: Place): string {
  const time = timeLeft(place);
  const next = time > 0 ? spoken(72065, game.Utilities.formatCountdownTwoUnits(time)) : emptyTitle(place);
  return getOrderTTSDesc(place) || next;
}

/** The words for an order; empty without one. */
export function getOrderTTSDesc(place: Place): string {
  const { slot, order } = place;
  if (!slot) return [spoken(10291), spoken(10292, unlockLevel(place))].join(',');
  if (!order) return '';
  const [goods] = goodsOf(order);
  const wanted = soMany(goods?.count, goods?.table);
  const stillWanted = [
    spoken(10290, game.Utilities.formatCountdownTwoUnits(timeLeft(place))),
    ...(slot.state === OrderState.Asked ? [spoken(10284)] : []),
    ...(hasGoods(order) ? [spoken(10283)] : []),
    spoken(10031),
    wanted,
    ...lackWords(goodsOf(order)),
  ];
  return [
    spoken(10676, nameOf(order.person)),
    ...(isHelped(slot) ? [spoken(10285, helperOf(slot)), wanted] : stillWanted),
    spoken(10320),
    game.ItemManager.getListTTSByItemList([...coinsFor(order.row), ...thingsFor(order.row)]),
    game.StringUtil.getString('TextItem', order.person.descId),
  ].join(',');
}

/** The actions for the chosen order. */
export function optionEntries({ slot, order }: Place): FocusItem[] {
  const { getGainListTTSByItemList } = game.ItemManager;
  const about = slot?.seqId;
  if (isHelped(slot)) return [{ ...entry('submitBtn', spoken(72071)), about }];
  const lacking = order ? game.ItemManager.checkConsumeItem(priceOf(order.row)) : [];
  return [
    { ...entry('submitBtn', spoken(11576), ...(lacking.length ? [getGainListTTSByItemList(lacking)] : [])), about },
    entry('FindHelpBtn', spoken(10295), spoken(10303, helpsLeft())),
    entry('RefreshBtn', spoken(10296), ...(slot?.state === OrderState.Asked ? [spoken(10628)] : [])),
  ];
}
