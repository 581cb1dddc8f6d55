import type { Tables } from '../../src/core/tables.gen.ts';
import { clock } from '../../src/engine/clock.ts';
import { oneOf } from '../../src/engine/random.ts';
import type {
  OrdersInfo,
  OrdersTaskCountInfo,
  OrdersTaskInfo,
  OrdinaryOrdersRecordInfo,
} from '../../src/net/proto.gen.ts';
import { FEATURE } from '../../src/rules/features.ts';
import { DELIVERIES, DELIVERY_NOTE, NOTE_DELIVERIES, OrderState } from '../../src/rules/orders.ts';
import { priceOf } from '../../src/rules/prices.ts';
import { CONTRIBUTION, currency, summed, type Thing, things } from '../../src/rules/things.ts';
import { total } from '../../src/rules/total.ts';
import { useBookkeeper } from '../rules/bookkeepers.ts';
import { asked, fillable, helpCounts, isForWork, nextSeq, oneNew, rewardOf, SHIP_LOADS } from '../rules/orderBook.ts';
import type { Counts } from '../turn/counts.ts';
import { EARLY, type Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import { mustBe, refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { HOUR } from '../turn/seconds.ts';
import { isOpen } from '../turn/standing.ts';
import { find, row, rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { befriend, townsfolk } from './favour.ts';
import { levelOf } from './levels.ts';
import { post } from './mails.ts';

declare module '../turn/role.ts' {
  interface Role {
    /** The places at the order board. */
    orders: OrdersInfo[];
    /** The number of all orders so far, with those of ships. */
    ordersMade: number;
    deliveries: OrdersTaskCountInfo;
    /** The finished orders of each period, by the craft of their goods; 0 for goods without a craft. */
    ordersFinished: Record<Period, Counts>;
    /** The rewards for the day's deliveries that were taken. */
    deliveryRewards: number[];
  }
}

type Period = 'day' | 'week' | 'month';

/** Seconds until the next order, after a delivery or when no order is possible. */
const NEXT = 120;
const RETRY = 60;
/** Seconds until an order that isn't filled is replaced. */
const PATIENCE = 8 * HOUR;

/** The letter with rewards that weren't collected, in "MailCfg". */
const DAY_REWARDS = 63001;

/** The first orders of a new player ask for two or four pancakes. */
const FIRST_ORDERS = 3;
const PANCAKES = 102007;
const A_FEW = 4;

/** The most open orders for works of a craft, which a single bench makes slowly. */
const MOST_WORKS = 3;

/** A place without an order. */
const EMPTY = { state: OrderState.Open, orders_id: 0, orders_main_body_id: 0, help_role_name: '' };

export const slotAt = ({ orders }: Role, place: number): OrdersInfo =>
  orders.find(({ index }) => index === place) ?? refuse('not there', `no place ${place} at the board`);

/** Puts a new order in a place, or leaves it empty for a while. */
function renew(role: Role, slot: OrdersInfo, now: number): void {
  const others = role.orders.filter((other) => other !== slot && other.orders_id);
  const open = others.map(({ orders_id }) => orders_id);
  const isFirst = role.ordersMade < FIRST_ORDERS;
  const mayBeWork = open.filter((id) => isForWork(row('OrdersCfg', id))).length < MOST_WORKS;
  const isMeant = (order: Tables['OrdersCfg']) =>
    order.id < SHIP_LOADS &&
    (mayBeWork || !isForWork(order)) &&
    (!isFirst || (asked(order).id === PANCAKES && asked(order).count <= A_FEW));
  const possible = isFirst ? rows('OrdersCfg').filter(isMeant) : fillable(role, role.items, isMeant);
  const order = oneNew(possible, open, slot.orders_id);
  const people = townsfolk().filter(({ id }) => !others.some((other) => other.orders_main_body_id === id));
  Object.assign(slot, { ...EMPTY, seq_id: nextSeq(role) });
  if (order) Object.assign(slot, { orders_id: order.id, orders_main_body_id: oneOf(people)?.id ?? 0 });
  slot.refresh_time = now + (order ? PATIENCE : RETRY);
}

/** Opens the places that the player's level allows. Returns the new ones. */
function openPlaces({ role, now }: Turn): OrdersInfo[] {
  if (!isOpen(role, row('FunctionOpen', FEATURE.goodsOrders))) return [];
  const opened: OrdersInfo[] = [];
  for (let index = role.orders.length + 1; index <= levelOf(role).ordersCount; index++) {
    const slot = whole<OrdersInfo>('OrdersInfo', { index });
    role.orders.push(slot);
    renew(role, slot, now);
    opened.push(slot);
  }
  return opened;
}

/** Whether a place needs its next order now. An order that a friend has filled stays. */
const isOver = ({ state, refresh_time }: OrdersInfo, now: number): boolean =>
  state !== OrderState.Helped && refresh_time <= now;

/** The present places at the board. Changes during the player's absence aren't reported. */
function boardNow(turn: Turn): OrdersInfo[] {
  const { role, now } = turn;
  openPlaces(turn);
  for (const slot of role.orders) if (isOver(slot, now)) renew(role, slot, now);
  return role.orders;
}

// ---- the day's deliveries ----

const finished = (counts: Counts): number => total(Object.values(counts), (count) => count);

function recordOf(counts: Counts): OrdinaryOrdersRecordInfo {
  const crafts = Object.entries(counts).filter(([craft]) => Number(craft));
  return {
    all_finish_count: finished(counts),
    profession_finish_info: crafts.map(([craft, count]) => ({ profession: Number(craft), finish_count: count })),
  };
}

/** The only craft that makes something; 0 if there are several or none. */
function craftOf(product: number): number {
  const { careerId = [] } = rows('Building').find(({ productList }) => productList.includes(product)) ?? {};
  return careerId.length === 1 ? (careerId[0] ?? 0) : 0;
}

/** The next reward for the day's deliveries; no row when all were taken. */
const taskOf = ({ ordersFinished, deliveryRewards }: Role): OrdersTaskInfo => ({
  task_id: rows('OrdersEveryDayRewardCfg').find(({ id }) => !deliveryRewards.includes(id))?.id ?? 0,
  finish_count: finished(ordersFinished.day),
});

/** The client updates the mark at the board with this message, so it comes after the orders. */
const tellTask = ({ role, send }: Turn): void => send('S2C_PushOrdersTask', { task_info: taskOf(role) });

/** Today's rewards that weren't collected. */
const rewardsLeft = ({ ordersFinished, deliveryRewards }: Role): Thing[] =>
  summed(
    rows('OrdersEveryDayRewardCfg')
      .filter(({ id, finishCount }) => finishCount <= finished(ordersFinished.day) && !deliveryRewards.includes(id))
      .flatMap((row) => things(row.rewardType, row.rewardId, row.rewardCount)),
  );

function takeReward(turn: Turn, id: number): void {
  const { role, reward, send } = turn;
  const { rewardType, rewardId, rewardCount, finishCount } = row('OrdersEveryDayRewardCfg', id);
  if (role.deliveryRewards.includes(id)) refuse('already taken');
  if (taskOf(role).finish_count < finishCount) refuse('not ready');
  role.deliveryRewards.push(id);
  reward(things(rewardType, rewardId, rewardCount));
  send('S2C_OrdersEveryDayReward', { every_day_reward_record: role.deliveryRewards });
}

const boardOf = (turn: Turn) => ({
  orders_list: boardNow(turn),
  task_count: turn.role.deliveries.task_count,
  every_day_reward_record: turn.role.deliveryRewards,
  ...helpCounts(turn.role),
});

/** The neighbours' orders at the board. */
export const orders: Feature = {
  role: (now) => ({
    orders: [],
    ordersMade: 0,
    deliveries: { task_count: DELIVERIES, check_time: now },
    ordersFinished: { day: {}, week: {}, month: {} },
    deliveryRewards: [],
  }),
  tells: { S2C_GetOrdersList: boardOf, S2C_PushOrdersTask: ({ role }) => ({ task_info: taskOf(role) }) },
  updates: {
    S2C_PushOrdersTaskCount: ({ deliveries }) => ({ task_count_info: deliveries }),
    S2C_OrdinaryOrdersRecord: ({ ordersFinished: { day, week, month } }) => ({
      day_record: recordOf(day),
      week_record: recordOf(week),
      month_record: recordOf(month),
    }),
  },

  hears: {
    newDay(turn) {
      const { role, now } = turn;
      const today = clock.date(now * 1000);
      const { ordersFinished, deliveries } = role;
      const left = rewardsLeft(role);
      if (left.length) post(role, now, DAY_REWARDS, left);
      ordersFinished.day = {};
      if (today.getDay() === 1) ordersFinished.week = {};
      if (today.getDate() === 1) ordersFinished.month = {};
      role.deliveryRewards = [];
      // Additional deliveries that the player has bought stay.
      role.deliveries = { task_count: Math.max(deliveries.task_count, DELIVERIES), check_time: now };
      turn.send('S2C_OrdersEveryDayReward', { every_day_reward_record: [] });
      tellTask(turn);
    },

    use({ role }, item, count) {
      if (item === DELIVERY_NOTE) role.deliveries.task_count += count * NOTE_DELIVERIES;
    },

    /** The list would open its panel, so each order has a message of its own. */
    back(turn) {
      for (const order_info of boardNow(turn)) turn.send('S2C_GetOrder', { order_info });
      tellTask(turn);
    },
  },

  /** A new level may open another place. */
  settles(turn) {
    if (turn.before.info.level === turn.role.info.level) return;
    for (const order_info of openPlaces(turn)) turn.send('S2C_GetOrder', { order_info });
  },

  answers: {
    C2S_GetOrdersList(turn) {
      turn.need(row('FunctionOpen', FEATURE.goodsOrders));
      turn.send('S2C_GetOrdersList', boardOf(turn));
      tellTask(turn);
    },

    C2S_GetOrder({ role, now, send }, { index }) {
      const slot = slotAt(role, index);
      if (isOver(slot, now + EARLY)) renew(role, slot, now);
      send('S2C_GetOrder', { order_info: slot });
    },

    C2S_RefreshOrders(turn, { index, card_id, seq_id }) {
      const slot = slotAt(turn.role, index);
      mustBe(slot.seq_id, seq_id);
      if (!slot.orders_id || slot.state === OrderState.Helped) refuse('already done');
      const { orders_id } = slot;
      useBookkeeper(turn.role, card_id);
      renew(turn.role, slot, turn.now);
      if (slot.orders_id === orders_id) refuse('not now', 'the player can make nothing else');
      turn.send('S2C_RefreshOrders', { order_info: slot });
    },

    /** Takes the goods, unless a friend has brought them. */
    C2S_OrdersReceiveReward(turn, { index, seq_id }) {
      const { role, now, pay, reward, send, did } = turn;
      const slot = slotAt(role, index);
      mustBe(slot.seq_id, seq_id);
      if (role.deliveries.task_count < 1) refuse('no more today');
      const order = find('OrdersCfg', slot.orders_id) ?? refuse('not ready');
      if (slot.state !== OrderState.Helped) pay(priceOf(order));
      reward([...rewardOf(order), ...currency(CONTRIBUTION, 1)]);
      role.deliveries.task_count--;
      role.mainTask.privateOrderNum++;
      const craft = craftOf(asked(order).id);
      for (const counts of Object.values(role.ordersFinished)) counts[craft] = (counts[craft] ?? 0) + 1;
      const person = slot.orders_main_body_id;
      Object.assign(slot, { ...EMPTY, refresh_time: now + NEXT });
      send('S2C_GetOrder', { order_info: slot });
      befriend(turn, person, 'ordersCount');
      tellTask(turn);
      did('deliver', order.id);
    },

    C2S_OrdersTaskReward(turn) {
      takeReward(turn, taskOf(turn.role).task_id);
      turn.send('S2C_OrdersTaskReward');
      tellTask(turn);
    },

    C2S_OrdersEveryDayReward(turn, { reward_cfd_id }) {
      takeReward(turn, reward_cfd_id);
      tellTask(turn);
    },
  },
};
