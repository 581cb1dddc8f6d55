import { game, service } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { Heard } from '../../net/heard.ts';
import {
  type BountyTaskInfo,
  type CargoShipInfo,
  type OrdersInfo,
  type S2C_GetOrdersList,
  type S2C_GetShippingOrdersList,
  type S2C_OrdersHelpNotice,
  S2CMsgDefine,
} from '../../net/proto.gen.ts';
import { checkFunctionOpen } from '../role/reach.ts';

/** An order at the board or on a ship. */
export interface OrderSlot {
  readonly seqId: number;
  readonly index: number;
  /** 0 open, 1 help was asked for, 2 helped, 3 filled. */
  readonly state: number;
  readonly orderTable?: Tables['OrdersCfg'];
}

export interface CargoShip {
  readonly cargoShipId: number;
  /** Milliseconds; below 0 when the ship is back with its reward. */
  readonly startTime: number;
  readonly ordersList: readonly OrderSlot[];
}

/** A townsperson's favour. */
export interface OrderNpc {
  /** A row of "OrderMainBodyCfg". */
  readonly npcId: number;
  readonly favorCount: number;
}

const HELPED = 2;
/** Notice of an order that a friend has helped with. */
const HELP_NOTICE = 19;
const BOUNTY_TASKS = 53;

const slot = (order: OrdersInfo): OrderSlot => ({
  seqId: order.seq_id,
  index: order.index,
  state: order.state,
  orderTable: order.orders_id ? game.JsonTool.getExcelData('OrdersCfg', order.orders_id) : undefined,
});

/** Keeps the goods orders, the ships and the bounty tasks. */
export class OrderManager {
  readonly #orders = new Map<number, OrderSlot>();
  readonly #ships = new Map<number, CargoShip>();
  readonly #bounties = new Map<number, BountyTaskInfo>();
  /** The last lists as the server told them. */
  #ordersTold?: S2C_GetOrdersList;
  #shipsTold?: S2C_GetShippingOrdersList;
  #bountyStarts = 0;
  /** Orders delivered today. */
  #finishedToday?: number;
  #dayRewards: readonly number[] = [];
  #people: readonly OrderNpc[] = [];

  updateOrderInfo(...[record, id]: Heard): void {
    switch (id) {
      case S2CMsgDefine.S2C_GetOrdersList:
        this.#orders.clear();
        this.#ordersTold = record;
        record.orders_list.forEach(this.#setOrder, this);
        this.#dayRewards = record.every_day_reward_record;
        break;
      case S2CMsgDefine.S2C_GetOrder:
      case S2CMsgDefine.S2C_RefreshOrders:
        if (record.order_info) this.#changeOrder(record.order_info);
        break;
      case S2CMsgDefine.S2C_OrdersEveryDayReward:
        this.#dayRewards = record.every_day_reward_record;
        break;
      case S2CMsgDefine.S2C_OrdinaryOrdersRecord:
        this.#finishedToday = record.day_record?.all_finish_count;
        break;
      case S2CMsgDefine.S2C_GetShippingOrdersList:
        this.#ships.clear();
        this.#shipsTold = record;
        record.cargo_ship_list.forEach(this.#setShip, this);
        break;
      case S2CMsgDefine.S2C_Shipment:
      case S2CMsgDefine.S2C_CargoShipSpeedup:
        if (record.cargo_ship_info) this.#setShip(record.cargo_ship_info);
        break;
      case S2CMsgDefine.S2C_OrdersSeekHelp:
        if (record.orders_info) this.#changeState(record.orders_info.seq_id, record.orders_info.state);
        break;
      case S2CMsgDefine.S2C_OrdersNpcListMessage:
        this.#people = record.npc_list;
        break;
      case S2CMsgDefine.S2C_PushBountyTask:
        this.#bounties.clear();
        record.task_info_list.forEach(this.#setBounty, this);
        break;
      case S2CMsgDefine.S2C_GetBountyTask:
        record.task_info_list.forEach(this.#setBounty, this);
        break;
      case S2CMsgDefine.S2C_PushBountyTaskCount:
        this.#bountyStarts = record.task_count_info?.task_count ?? 0;
        break;
      case S2CMsgDefine.S2C_RefreshBountyTask:
      case S2CMsgDefine.S2C_BountyTaskStart:
      case S2CMsgDefine.S2C_BountyTaskRefresh:
      case S2CMsgDefine.S2C_BountyTaskSpeedup:
      case S2CMsgDefine.S2C_BountyTaskReceiveReward:
        if (record.task_info) this.#setBounty(record.task_info);
    }
  }

  /** A friend has delivered the goods of an order. */
  notifyOrderHelpRecord({ seq_id }: S2C_OrdersHelpNotice): void {
    if (this.#changeState(seq_id, HELPED)) game.RedPointManager.addRedPointInfo(HELP_NOTICE, seq_id);
  }

  getCargoShipList(): CargoShip[] {
    return [...this.#ships.values()];
  }

  /** The orders as the server told them; empty until then, as are the ships. */
  getOrderDataOriginal(): Partial<S2C_GetOrdersList> {
    return { ...this.#ordersTold };
  }

  getShipOrderDataOriginal(): Partial<S2C_GetShippingOrdersList> {
    return { ...this.#shipsTold };
  }

  getBountyTaskTotalData(): { task_info_list: BountyTaskInfo[] } {
    return { task_info_list: [...this.#bounties.values()] };
  }

  /** Empty until the server has told. */
  getDayOrderRecord(): { allFinishCount?: number } {
    return { allFinishCount: this.#finishedToday };
  }

  /** Those who know the player, with their favour. */
  getOrderNpcListData(): readonly OrderNpc[] {
    return this.#people;
  }

  getDayRewardRecord(): number[] {
    return [...this.#dayRewards];
  }

  hasBountyOrderFinish(): boolean {
    const now = game.ServerTimeManager.serverTime / 1000;
    return (
      checkFunctionOpen(BOUNTY_TASKS) &&
      [...this.#bounties.values()].some((task) => {
        const library = task.task_type === 1 ? 'BountyTaskLibrary' : 'SpecialBountyTaskLibrary';
        const row = task.start_time ? game.JsonTool.getExcelData(library, task.task_id) : undefined;
        return row !== undefined && now - (task.start_time - task.speed_up_time) >= row.waitTime;
      })
    );
  }

  hasBountyOrderTimes(): boolean {
    return checkFunctionOpen(BOUNTY_TASKS) && this.#bountyStarts > 0;
  }

  clearAll(): void {
    this.#orders.clear();
    this.#ships.clear();
    this.#bounties.clear();
    this.#ordersTold = undefined;
    this.#shipsTold = undefined;
    this.#bountyStarts = 0;
    this.#finishedToday = undefined;
    this.#dayRewards = [];
    this.#people = [];
  }

  #changeOrder(order: OrdersInfo): void {
    this.#setOrder(order);
    if (!this.#ordersTold) return;
    const others = this.#ordersTold.orders_list.filter(({ index }) => index !== order.index);
    this.#ordersTold = { ...this.#ordersTold, orders_list: [...others, order] };
  }

  #setOrder(order: OrdersInfo): void {
    this.#orders.set(order.index, slot(order));
  }

  #setShip(ship: CargoShipInfo): void {
    this.#ships.set(ship.cargo_ship_id, {
      cargoShipId: ship.cargo_ship_id,
      startTime: ship.start_time * 1000,
      ordersList: ship.orders_list.map(slot),
    });
  }

  #setBounty(task: BountyTaskInfo): void {
    this.#bounties.set(task.task_index, task);
  }

  /** Answers whether the player has the order. */
  #changeState(seqId: number, state: number): boolean {
    const change = (order: OrderSlot) => (order.seqId === seqId ? { ...order, state } : order);
    const known = [...this.#orders.values(), ...this.getCargoShipList().flatMap((ship) => ship.ordersList)];
    for (const [index, order] of this.#orders) this.#orders.set(index, change(order));
    for (const [id, ship] of this.#ships) this.#ships.set(id, { ...ship, ordersList: ship.ordersList.map(change) });
    return known.some((order) => order.seqId === seqId);
  }
}

declare module '../../core/game.ts' {
  interface Game {
    OrderManager: OrderManager;
  }
}
service('OrderManager', () => new OrderManager());
