import type { Tables } from '../../src/core/tables.gen.ts';
import type { CargoShipInfo, OrdersInfo } from '../../src/net/proto.gen.ts';
import { FEATURE } from '../../src/rules/features.ts';
import { BEFORE_SHIPS, isLoaded, OrderState } from '../../src/rules/orders.ts';
import { priceOf } from '../../src/rules/prices.ts';
import { timeLeft } from '../../src/rules/speedUp.ts';
import { CONTRIBUTION, currency } from '../../src/rules/things.ts';
import { fillable, helpCounts, isForWork, nextSeq, oneNew, rewardOf, SHIP_LOADS } from '../rules/orderBook.ts';
import { setSail, shipAt, tellShip } from '../rules/ships.ts';
import { skip } from '../rules/speedUp.ts';
import type { Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import { mustBe, refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { isOpen } from '../turn/standing.ts';
import { row, rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { isToday, nextDay } from './days.ts';

declare module '../turn/role.ts' {
  interface Role {
    ships: CargoShipInfo[];
  }
}

const LOADS = 4;

/** The load for players whose buildings can't produce anything now, in "OrdersCfg". */
const FEW_PANCAKES = 20041;

/** This value in place of the time of departure means that the ship is back with its reward. */
const BACK = -1;

/**
 * Asks for other goods, which the player can make from ingredients of the town; at most for one work of a craft. A work
 * that nobody has made by midnight gives way to something else, or one load could hold up the ship for many days.
 */
function renew(role: Role, ship: CargoShipInfo, load: OrdersInfo, now: number): void {
  const others = ship.orders_list.flatMap((other) => (other !== load && other.orders_id ? other.orders_id : []));
  const mayBeWork = ![...others, load.orders_id].some((id) => id && isForWork(row('OrdersCfg', id)));
  const isMeant = (one: Tables['OrdersCfg']) => one.id >= SHIP_LOADS && (mayBeWork || !isForWork(one));
  const order = oneNew(fillable(role, {}, isMeant), others, load.orders_id) ?? row('OrdersCfg', FEW_PANCAKES);
  Object.assign(load, {
    seq_id: nextSeq(role),
    orders_id: order.id,
    orders_main_body_id: BEFORE_SHIPS + ship.cargo_ship_id,
    refresh_time: nextDay(now),
    state: OrderState.Open,
    help_role_name: '',
  });
}

/** Empties a ship at the dock, which then asks for a new load. */
function unload(role: Role, ship: CargoShipInfo, now: number): void {
  Object.assign(ship, { start_time: 0, speed_up_time: 0, orders_list: [] });
  for (let index = 1; index <= LOADS; index++) {
    const load = whole<OrdersInfo>('OrdersInfo', { index });
    ship.orders_list.push(load);
    renew(role, ship, load, now);
  }
}

function addShip(role: Role, id: number, now: number): void {
  const ship = whole<CargoShipInfo>('CargoShipInfo', { cargo_ship_id: id });
  role.ships.push(ship);
  unload(role, ship, now);
}

/** Adds ships without a price, whose conditions are met. */
function harbourOf({ role, now }: Turn) {
  if (isOpen(role, row('FunctionOpen', FEATURE.ships)))
    for (const one of rows('OrdersUnlockCfg'))
      if (
        !one.costType.length &&
        isOpen(role, one) &&
        !role.ships.some(({ cargo_ship_id }) => cargo_ship_id === one.id)
      )
        addShip(role, one.id, now);
  return { cargo_ship_list: role.ships, ...helpCounts(role) };
}

/** A load that is still missing on a ship at the dock. */
export function loadAt(role: Role, shipId: number, place: number): OrdersInfo {
  const ship = shipAt(role, shipId);
  const load = ship.orders_list.find(({ index }) => index === place);
  if (!load?.orders_id) return refuse('not there', `no load ${place} on ship ${shipId}`);
  if (ship.start_time || isLoaded(load.state)) refuse('already done');
  if (ship.shipping_num >= row('OrdersUnlockCfg', shipId).shippingNum) refuse('no more today');
  return load;
}

const isAway = ({ start_time }: CargoShipInfo): boolean => start_time > 0;

const returnOf = ({ cargo_ship_id, start_time: start, speed_up_time: skipped }: CargoShipInfo): number =>
  start + timeLeft({ total: row('OrdersUnlockCfg', cargo_ship_id).refreshTime, start, skipped }, start);

const nextBack = ({ ships }: Role): CargoShipInfo | undefined =>
  ships.filter(isAway).sort((a, b) => returnOf(a) - returnOf(b))[0];

/** Ships that carry goods down the river. */
export const ships: Feature = {
  role: () => ({ ships: [] }),
  tells: { S2C_GetShippingOrdersList: harbourOf },

  due: [
    {
      when(role) {
        const ship = nextBack(role);
        return ship && returnOf(ship);
      },
      happen(turn) {
        const ship = nextBack(turn.role);
        if (!ship) return;
        ship.start_time = BACK;
        tellShip(turn, ship.cargo_ship_id);
      },
    },
  ],

  hears: {
    /** Each ship has all its voyages again. Missing loads are replaced, unless friends were asked for them. */
    newDay(turn) {
      const { role, now } = turn;
      if (!isToday(turn)) return;
      for (const ship of role.ships) {
        ship.shipping_num = 0;
        for (const load of ship.orders_list)
          if (!ship.start_time && !isLoaded(load.state) && load.refresh_time <= now) renew(role, ship, load, now);
        tellShip(turn, ship.cargo_ship_id);
      }
    },

    /** The list would open its panel, so each ship has a message of its own. */
    back(turn) {
      for (const { cargo_ship_id } of turn.role.ships) tellShip(turn, cargo_ship_id);
    },
  },

  answers: {
    C2S_GetShippingOrdersList(turn) {
      turn.need(row('FunctionOpen', FEATURE.ships));
      turn.send('S2C_GetShippingOrdersList', harbourOf(turn));
    },

    C2S_Shipment(turn, { cargo_ship_id, orders_index, seq_id }) {
      const load = loadAt(turn.role, cargo_ship_id, orders_index);
      mustBe(load.seq_id, seq_id);
      turn.pay(priceOf(row('OrdersCfg', load.orders_id)));
      load.state = OrderState.Packed;
      setSail(turn, cargo_ship_id);
      tellShip(turn, cargo_ship_id);
    },

    C2S_ShippingReceiveReward(turn, { cargo_ship_id }) {
      const { role, now, reward, send } = turn;
      const ship = shipAt(role, cargo_ship_id);
      if (ship.start_time !== BACK) refuse('not ready');
      for (const { orders_id } of ship.orders_list) reward(rewardOf(row('OrdersCfg', orders_id)));
      reward(currency(CONTRIBUTION, ship.orders_list.length));
      unload(role, ship, now);
      send('S2C_GetShippingOrdersList', harbourOf(turn));
    },

    C2S_CargoShipSpeedup(turn, { cargo_ship_id, ...offer }) {
      const { role, now, send } = turn;
      const ship = shipAt(role, cargo_ship_id);
      if (!isAway(ship)) refuse('already done');
      const { seconds, cost_info } = skip(turn, returnOf(ship) - now, offer);
      ship.speed_up_time += seconds;
      if (returnOf(ship) <= now) ship.start_time = BACK;
      send('S2C_CargoShipSpeedup', { cargo_ship_info: ship, cost_info });
    },

    C2S_CargoShipUnlock(turn, { cargo_ship_id }) {
      const { role, now, need, pay, send } = turn;
      const ship = row('OrdersUnlockCfg', cargo_ship_id);
      if (!ship.costType.length) refuse('not there');
      if (role.ships.some((one) => one.cargo_ship_id === cargo_ship_id)) refuse('already taken');
      need(ship);
      pay(priceOf(ship));
      addShip(role, cargo_ship_id, now);
      send('S2C_GetShippingOrdersList', harbourOf(turn));
    },
  },
};
