import { game } from '../../core/game.ts';
import type { Heard } from '../../net/heard.ts';
import {
  type NpcList,
  type OrdersInfo,
  type OrdersTaskCountInfo,
  type OrdersTaskInfo,
  type S2C_GetOrdersList,
  type S2C_GetShippingOrdersList,
  type S2C_OrdersHelpNotice,
  type S2C_OrdersNpcFavorReward,
  type S2C_OrdersSeekHelp,
  S2CMsgDefine,
} from '../../net/proto.gen.ts';
import { ORDER_BOARD } from '../../rules/buildingKinds.ts';
import { FEATURE } from '../../rules/features.ts';
import { OrderState } from '../../rules/orders.ts';
import { canPay } from '../items/itemLists.ts';
import { priceOf } from '../items/prices.ts';
import { due } from '../redpoints/news.ts';
import { checkFunctionOpen } from '../role/reach.ts';
import { BountyRecords } from './BountyRecords.ts';
import { FavourReward, initNpcListByTpl, type OrderNpc, orderNpc } from './favour.ts';
import {
  type CargoShip,
  convertProtoToCargoShip,
  convertProtoToOrder,
  finishCount,
  helpRecord,
  helpRequest,
  type OrderFinishCount,
  type OrderHelpRecord,
  type OrderHelpRequest,
  type OrderSlot,
} from './orderRecords.ts';
import { handleGoodsOrderTimer, isLeaving, PAUSE, stopSlotTimer } from './orderTimers.ts';

export type { OrderNpc } from './favour.ts';
export type * from './orderRecords.ts';

/** An order of the board; those of ships are of type 2. */
const AT_BOARD = 1;

/** The counts of help that several messages carry. */
type HelpCounts = Pick<S2C_GetShippingOrdersList, 'seek_help_count' | 'current_seek_help_count' | 'help_count'>;

/** Keeps the player's orders, those of the board and of ships, with friends' help and bounty tasks. */
export class OrderManager extends BountyRecords {
  /** By their places. */
  #orders: readonly OrderSlot[] = [];
  #ships: readonly CargoShip[] = [];
  /** The last lists as the server sent them. */
  #ordersTold?: S2C_GetOrdersList;
  #shipsTold?: S2C_GetShippingOrdersList;

  #helpRecords: readonly OrderHelpRecord[] = [];
  #helpRequests: readonly OrderHelpRequest[] = [];
  /** Today's requests for help, and today's help for others. */
  applyHelpCount = 0;
  helpCount = 0;

  #finished: { readonly [period in 'day' | 'week' | 'month']?: OrderFinishCount | null } = {};
  #dayRewards: readonly number[] = [];
  #left: OrdersTaskCountInfo = { task_count: 0, check_time: 0 };
  /** The day's deliveries and their rewards. */
  #task?: OrdersTaskInfo;
  #people: OrderNpc[] = [];

  override updateOrderInfo(...heard: Heard): void {
    super.updateOrderInfo(...heard);
    const [record, id] = heard;
    switch (id) {
      case S2CMsgDefine.S2C_GetOrdersList:
        this.#ordersTold = record;
        this.#orders = record.orders_list.map(convertProtoToOrder).sort(byPlace);
        for (const slot of this.#orders) handleGoodsOrderTimer(slot);
        this.#dayRewards = record.every_day_reward_record;
        this.#setHelpCounts(record);
        break;
      case S2CMsgDefine.S2C_GetOrder:
        this.#setOrder(record.order_info, PAUSE);
        break;
      case S2CMsgDefine.S2C_RefreshOrders:
        this.#setOrder(record.order_info);
        break;
      case S2CMsgDefine.S2C_OrdinaryOrdersRecord:
        this.#finished = {
          day: record.day_record && finishCount(record.day_record),
          week: record.week_record && finishCount(record.week_record),
          month: record.month_record && finishCount(record.month_record),
        };
        break;
      case S2CMsgDefine.S2C_OrdersEveryDayReward:
        this.#dayRewards = record.every_day_reward_record;
        break;
      case S2CMsgDefine.S2C_PushOrdersTaskCount:
        if (record.task_count_info) this.#left = record.task_count_info;
        break;
      case S2CMsgDefine.S2C_PushOrdersTask:
        this.#task = record.task_info ?? undefined;
        this.checkOrderBuildingRedPoint();
        break;

      case S2CMsgDefine.S2C_GetShippingOrdersList:
        this.#shipsTold = record;
        this.#ships = record.cargo_ship_list.flatMap(convertProtoToCargoShip).sort(byShip);
        this.#setHelpCounts(record);
        break;
      case S2CMsgDefine.S2C_Shipment: {
        const { helpCount } = this;
        this.#setHelpCounts(record);
        if (!this.#setShip(record.cargo_ship_info)) this.helpCount = helpCount;
        break;
      }
      case S2CMsgDefine.S2C_CargoShipSpeedup:
        this.#setShip(record.cargo_ship_info);
        break;

      case S2CMsgDefine.S2C_OrdersSeekHelp:
        this.#hearSeekHelp(record);
        break;
      case S2CMsgDefine.S2C_OrdersSeekHelpRecord:
        this.#helpRecords = record.record_list.map(helpRecord);
        break;
      case S2CMsgDefine.S2C_GetSeekHelpOrders:
        this.#helpRequests = record.seek_help_orders_list.map(helpRequest);
        break;
      case S2CMsgDefine.S2C_OrdersHelp:
        this.#helpRequests = this.#helpRequests.filter(({ seqId }) => seqId !== record.seq_id);
        this.helpCount = record.help_count;
        break;

      case S2CMsgDefine.S2C_OrdersNpcListMessage:
        this.#meetPeople();
        for (const npc of record.npc_list) this.#setPerson(npc.npcId, npc);
        break;
      case S2CMsgDefine.S2C_OrdersNpcFavorReward:
        this.#hearReward(record);
        break;
      case S2CMsgDefine.S2C_PushOrdersNpcInfo:
        this.#setPerson(record.npc_id, { favorCount: record.favor_count });
    }
  }

  /** A friend has delivered the goods of an order. */
  notifyOrderHelpRecord({ seq_id, index, help_role_name: helper }: S2C_OrdersHelpNotice): void {
    const news = { state: OrderState.Helped, helper };
    const isMeant = ({ seqId }: OrderSlot) => seqId === seq_id;
    const ship = this.#ships.find(({ ordersList }) => ordersList.some(isMeant));
    if (this.#orders.some(isMeant)) {
      this.#orders = withNews(this.#orders, seq_id, news);
      stopSlotTimer(index);
    } else if (ship) this.#setLoad(ship.cargoShipId, seq_id, news);
    else return;
    game.RedPointManager.addRedPointInfo('orderHelp', seq_id);
  }

  // ---- what others read ----

  readonly getOrderList = () => [...this.#orders];
  readonly getCargoShipList = () => [...this.#ships];
  /** Empty until the server has sent them, like the next one. */
  readonly getOrderDataOriginal = () => ({ ...this.#ordersTold });
  readonly getShipOrderDataOriginal = () => ({ ...this.#shipsTold });
  readonly getHelpRecordList = () => [...this.#helpRecords];
  readonly getHelpList = () => [...this.#helpRequests];
  /** The orders finished in a day, a week or a month; empty until the server has sent the data. */
  readonly getDayOrderRecord = () => ({ ...this.#finished.day });
  readonly getWeekOrderRecord = () => ({ ...this.#finished.week });
  readonly getMonthOrderRecord = () => ({ ...this.#finished.month });
  /** Rows of "OrdersEveryDayRewardCfg" whose reward was taken today. */
  readonly getDayRewardRecord = () => [...this.#dayRewards];
  readonly getOrderTaskCountInfo = () => ({ ...this.#left });
  /** The task that the day's deliveries count towards; nothing until the server has sent the data. */
  readonly getDailyOrderData = () => this.#task;
  readonly getOrderNpcListData = () => this.#people;

  /** Whether an order still exists: at the board, on a ship, as a bounty or as somebody's call for help. */
  isAsked(seqId: number): boolean {
    const orders = this.#orders.filter((slot) => !isLeaving(slot));
    const slots = [...orders, ...this.#ships.flatMap(({ ordersList }) => ordersList), ...this.#helpRequests];
    const tasks = this.getBountyTaskTotalData().task_info_list;
    return slots.some((slot) => slot.seqId === seqId) || tasks.some(({ seq_id }) => seq_id === seqId);
  }

  /** Also before the server has sent how many are left. */
  hasDeliveriesLeft(): boolean {
    return this.#left.task_count > 0 || !this.#left.check_time;
  }

  hasDeliverableOrder(): boolean {
    return checkFunctionOpen(FEATURE.goodsOrders) && this.#orders.some(canDeliver);
  }

  isHaveNpcAvailableReward(): boolean {
    return this.#people.some(({ rewardStatus }) => rewardStatus.some(({ status }) => status === FavourReward.Ready));
  }

  hasNews(): boolean {
    return this.hasDeliverableOrder() || this.isHaveNpcAvailableReward() || due('dayReward');
  }

  /** Marks the order board on the map while something waits there. */
  checkOrderBuildingRedPoint(): void {
    const row = this.#task && game.JsonTool.findRow('OrdersEveryDayRewardCfg', this.#task.task_id);
    const isBuilt = game.BuildingManager.getUtil('Home') && game.SceneManager.getBuildingDataById(ORDER_BOARD);
    if (!this.#task || !row || !isBuilt) return;
    const isReached = this.#task.finish_count >= row.finishCount;
    game.BuildingManager.updateOrderBubbleState(
      isReached || this.hasDeliverableOrder() || this.isHaveNpcAvailableReward(),
    );
  }

  override clearAll(): void {
    super.clearAll();
    this.#orders = [];
    this.#ships = [];
    this.#ordersTold = undefined;
    this.#shipsTold = undefined;
    this.#helpRecords = [];
    this.#helpRequests = [];
    this.applyHelpCount = 0;
    this.helpCount = 0;
    this.#finished = {};
    this.#dayRewards = [];
    this.#left = { task_count: 0, check_time: 0 };
    this.#task = undefined;
    this.#people = [];
  }

  // ---- changes ----

  #setHelpCounts({ seek_help_count, current_seek_help_count, help_count }: HelpCounts): void {
    this.applyHelpCount = seek_help_count + current_seek_help_count;
    this.helpCount = help_count;
  }

  #setOrder(order: OrdersInfo | null, pause?: number): void {
    if (!order) return;
    const slot = convertProtoToOrder(order);
    this.#orders = [...this.#orders.filter(({ index }) => index !== slot.index), slot].sort(byPlace);
    handleGoodsOrderTimer(slot, pause);
    if (!this.#ordersTold) return;
    const others = this.#ordersTold.orders_list.filter(({ index }) => index !== order.index);
    this.#ordersTold = { ...this.#ordersTold, orders_list: [...others, order].sort(byPlace) };
  }

  /** Returns whether the player has the ship. */
  #setShip(message: Parameters<typeof convertProtoToCargoShip>[0] | null): boolean {
    const [ship] = message ? convertProtoToCargoShip(message) : [];
    if (!ship || !this.#ships.some(({ cargoShipId }) => cargoShipId === ship.cargoShipId)) return false;
    this.#ships = this.#ships.map((other) => (other.cargoShipId === ship.cargoShipId ? ship : other));
    return true;
  }

  #hearSeekHelp({ orders_type, orders_info, cargo_ship_id }: S2C_OrdersSeekHelp): void {
    this.applyHelpCount += 1;
    if (!orders_info) return;
    const { seq_id, state, refresh_time } = orders_info;
    if (orders_type !== AT_BOARD) return this.#setLoad(cargo_ship_id, seq_id, { state });
    // An order with a request for help may stay longer, because help takes time.
    const news = { state, ...(refresh_time > 0 && { cdTime: refresh_time * 1000 }) };
    this.#orders = withNews(this.#orders, seq_id, news);
    const slot = this.#orders.find(({ seqId }) => seqId === seq_id);
    if (slot) handleGoodsOrderTimer(slot);
  }

  #setLoad(shipId: number, seqId: number, news: Partial<OrderSlot>): void {
    this.#ships = this.#ships.map((ship) =>
      ship.cargoShipId === shipId ? { ...ship, ordersList: withNews(ship.ordersList, seqId, news) } : ship,
    );
  }

  /** The list holds all people, also those whom the player hasn't met. */
  #meetPeople(): void {
    if (!this.#people.length) this.#people = initNpcListByTpl();
  }

  /** Some servers send only the favour, or only the rewards that were taken. */
  #hearReward({ npc_id, favor_count, favor_id_list }: S2C_OrdersNpcFavorReward): void {
    const known = this.#people.find(({ npcId }) => npcId === npc_id);
    if (!known) return;
    const receiveReward = [...new Set([...known.receiveReward, ...favor_id_list])];
    this.#setPerson(npc_id, { favorCount: favor_count || known.favorCount, receiveReward });
  }

  /** People whose favour can't be won are in no list. */
  #setPerson(npcId: number, news: Partial<NpcList>): void {
    this.#meetPeople();
    this.#people = this.#people
      .map((person) => (person.npcId === npcId ? orderNpc({ ...person, ...news }) : person))
      .sort((a, b) => b.favorCount - a.favorCount);
  }
}

/** Whether an order can be handed over today: a friend has brought the goods, or the player has them. */
export const canDeliver = ({ state, orderTable }: OrderSlot): boolean =>
  game.OrderManager.hasDeliveriesLeft() &&
  (state === OrderState.Helped || (!!orderTable && canPay(priceOf(orderTable))));

const withNews = (orders: readonly OrderSlot[], seqId: number, news: Partial<OrderSlot>): OrderSlot[] =>
  orders.map((order) => (order.seqId === seqId ? { ...order, ...news } : order));

const byPlace = (a: { readonly index: number }, b: { readonly index: number }): number => a.index - b.index;

const byShip = (a: CargoShip, b: CargoShip): number => a.cargoShipId - b.cargoShipId;
