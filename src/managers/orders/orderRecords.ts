import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type {
  CargoShipInfo,
  FinishSeekHelpOrders,
  OrdersInfo,
  OrdersSeekHelpRecord,
  OrdinaryOrdersRecordInfo,
} from '../../net/proto.gen.ts';
import type { OrderState } from '../../rules/orders.ts';
import { timeLeft } from '../../rules/speedUp.ts';

// Times in these records are milliseconds.

/** A place at the board or on a ship, with its order. */
export interface OrderSlot {
  /** Help requests and notices name orders by it. */
  readonly seqId: number;
  /** Its place, from 1. */
  readonly index: number;
  /** A row of "OrdersCfg"; 0 while the place waits for its next order. */
  readonly orderId: number;
  /** The customer, a row of "OrderMainBodyCfg". */
  readonly bodyId: number;
  /** The time at which the next order comes to this place. */
  readonly cdTime: number;
  readonly state: OrderState;
  /** The name of the player who brought the goods. */
  readonly helper: string;
  readonly orderTable?: Tables['OrdersCfg'];
  readonly OrderMainBodyCfgData?: Tables['OrderMainBodyCfg'];
}

export interface CargoShip {
  readonly Index: number;
  readonly cargoShipId: number;
  /** 0 while it is loaded, below 0 when it is back with its reward. */
  readonly startTime: number;
  readonly ordersList: readonly OrderSlot[];
  readonly speedUpTime: number;
  /** The rest of the voyage when the server told of it. */
  readonly cdTime: number;
  readonly isLock: 0;
  readonly unlockTable: Tables['OrdersUnlockCfg'];
  /** Voyages made today. */
  readonly shippingNum: number;
}

/** A player who asks for the goods of an order. */
export interface OrderHelpRequest {
  readonly seqId: number;
  readonly name: string;
  /** 1 a friend, 2 and 0 others. */
  readonly type: number;
  readonly orderId: number;
  /** A row of "RoleHead". */
  readonly headId: number;
}

export interface OrderHelpRecord extends Omit<OrderHelpRequest, 'headId'> {
  readonly time: number;
}

export interface OrderFinishCount {
  readonly allFinishCount: number;
  readonly careerFinishInfo: readonly { readonly careerId: number; readonly finishCount: number }[];
}

export const convertProtoToOrder = (order: OrdersInfo): OrderSlot => ({
  seqId: order.seq_id,
  index: order.index,
  orderId: order.orders_id,
  bodyId: order.orders_main_body_id,
  cdTime: order.refresh_time * 1000,
  state: order.state,
  helper: order.help_role_name,
  ...(order.orders_id && {
    orderTable: game.JsonTool.findRow('OrdersCfg', order.orders_id),
    OrderMainBodyCfgData: game.JsonTool.findRow('OrderMainBodyCfg', order.orders_main_body_id),
  }),
});

/** A ship that the data tables don't know is left out. */
export function convertProtoToCargoShip(ship: CargoShipInfo): CargoShip[] {
  const unlockTable = game.JsonTool.findRow('OrdersUnlockCfg', ship.cargo_ship_id);
  if (!unlockTable) return [];
  const startTime = ship.start_time * 1000;
  const speedUpTime = ship.speed_up_time * 1000;
  const voyage = { total: unlockTable.refreshTime * 1000, start: startTime, skipped: speedUpTime };
  return [
    {
      Index: ship.cargo_ship_id - 1,
      cargoShipId: ship.cargo_ship_id,
      startTime,
      ordersList: ship.orders_list.map(convertProtoToOrder).sort((a, b) => a.index - b.index),
      speedUpTime,
      cdTime: startTime > 0 ? Math.max(timeLeft(voyage, game.ServerTimeManager.serverTime), 0) : 0,
      isLock: 0,
      unlockTable,
      shippingNum: ship.shipping_num,
    },
  ];
}

export const helpRequest = (message: FinishSeekHelpOrders): OrderHelpRequest => ({
  seqId: message.seq_id,
  name: message.seek_help_name,
  type: message.role_type,
  orderId: message.orders_id,
  headId: message.head_image_id,
});

export const helpRecord = (message: OrdersSeekHelpRecord): OrderHelpRecord => ({
  seqId: message.seq_id,
  name: message.help_role_name,
  type: message.role_type,
  orderId: message.orders_id,
  time: message.help_time * 1000,
});

export const finishCount = (record: OrdinaryOrdersRecordInfo | null): OrderFinishCount | undefined =>
  record
    ? {
        allFinishCount: record.all_finish_count,
        careerFinishInfo: record.profession_finish_info.map(({ profession, finish_count }) => ({
          careerId: profession,
          finishCount: finish_count,
        })),
      }
    : undefined;
