import { game } from '../../core/game.ts';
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
export const convertProtoToOrder = (order: OrdersInfo) => ({
  /** Help requests and notices name orders by it. */
  seqId: order.seq_id,
  /** Its place, from 1. */
  index: order.index,
  /** A row of "OrdersCfg"; 0 while the place waits for its next order. */
  orderId: order.orders_id,
  /** The customer, a row of "OrderMainBodyCfg". */
  bodyId: order.orders_main_body_id,
  /** The time at which the next order comes to this place. */
  cdTime: order.refresh_time * 1000,
  state: order.state as OrderState,
  /** The name of the player who brought the goods. */
  helper: order.help_role_name,
  ...(order.orders_id && {
    orderTable: game.JsonTool.findRow('OrdersCfg', order.orders_id),
    OrderMainBodyCfgData: game.JsonTool.findRow('OrderMainBodyCfg', order.orders_main_body_id),
  }),
});

export type OrderSlot = Readonly<ReturnType<typeof convertProtoToOrder>>;

/** A ship with its load. One that the data tables don't know is left out. */
export function convertProtoToCargoShip(ship: CargoShipInfo) {
  const unlockTable = game.JsonTool.findRow('OrdersUnlockCfg', ship.cargo_ship_id);
  if (!unlockTable) return [];
  const startTime = ship.start_time * 1000;
  const speedUpTime = ship.speed_up_time * 1000;
  const voyage = { total: unlockTable.refreshTime * 1000, start: startTime, skipped: speedUpTime };
  return [
    {
      Index: ship.cargo_ship_id - 1,
      cargoShipId: ship.cargo_ship_id,
      /** 0 while it is loaded, below 0 when it is back with its reward. */
      startTime,
      ordersList: ship.orders_list.map(convertProtoToOrder).sort((a, b) => a.index - b.index) as readonly OrderSlot[],
      speedUpTime,
      /** The rest of the voyage when the server sent it. */
      cdTime: startTime > 0 ? Math.max(timeLeft(voyage, game.ServerTimeManager.serverTime), 0) : 0,
      isLock: 0,
      unlockTable,
      /** Voyages made today. */
      shippingNum: ship.shipping_num,
    },
  ];
}

export type CargoShip = Readonly<ReturnType<typeof convertProtoToCargoShip>[number]>;

/** A player who asks for the goods of an order. */
export const helpRequest = (message: FinishSeekHelpOrders) => ({
  seqId: message.seq_id,
  name: message.seek_help_name,
  /** 1 a friend, 2 and 0 others. */
  type: message.role_type,
  orderId: message.orders_id,
  /** A row of "RoleHead". */
  headId: message.head_image_id,
});

export type OrderHelpRequest = Readonly<ReturnType<typeof helpRequest>>;

/** A player who has brought the goods of an order. */
export const helpRecord = (message: OrdersSeekHelpRecord) => ({
  seqId: message.seq_id,
  name: message.help_role_name,
  type: message.role_type,
  orderId: message.orders_id,
  time: message.help_time * 1000,
});

export type OrderHelpRecord = Readonly<ReturnType<typeof helpRecord>>;

export const finishCount = (record: OrdinaryOrdersRecordInfo) => ({
  allFinishCount: record.all_finish_count,
  careerFinishInfo: record.profession_finish_info.map(({ profession, finish_count }) => ({
    careerId: profession,
    finishCount: finish_count,
  })),
});

export type OrderFinishCount = Readonly<ReturnType<typeof finishCount>>;
