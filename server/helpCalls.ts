import type { OrdersInfo } from '../src/net/proto.gen.ts';
import { Relation } from '../src/rules/friends.ts';
import { OrderState } from '../src/rules/orders.ts';
import { setSail, tellShip } from './features/ships.ts';
import { refuse } from './refusal.ts';
import type { Role } from './role.ts';
import type { Turn } from './turn.ts';

/** Older help is forgotten. */
const RECORDS = 50;

/** An order for which its player asks help; the ship is 0 for one of the board. */
export interface HelpCall {
  readonly order: OrdersInfo;
  readonly ship: number;
}

export const callsOf = ({ orders, ships }: Role): HelpCall[] =>
  [
    ...orders.map((order) => ({ order, ship: 0 })),
    ...ships.flatMap(({ cargo_ship_id: ship, orders_list }) => orders_list.map((order) => ({ order, ship }))),
  ].filter(({ order }) => order.state === OrderState.Asked);

/** A friend brings the player what an order asks for. Answers the row of the order. */
export function bringHelp(turn: Turn, seq_id: number, help_role_name: string): number {
  const { role, now, send } = turn;
  const { order, ship } = callsOf(role).find((call) => call.order.seq_id === seq_id) ?? refuse('not there');
  const { orders_id, index } = order;
  const { received } = role.helps;
  received.push({ seq_id, help_role_name, role_type: Relation.Friend, orders_id, help_time: now });
  received.splice(0, received.length - RECORDS);
  order.state = OrderState.Helped;
  send('S2C_OrdersHelpNotice', { seq_id, index });
  if (ship && setSail(turn, ship)) tellShip(turn, ship);
  return orders_id;
}
