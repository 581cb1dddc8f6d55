import type { OrdersInfo } from '../../src/net/proto.gen.ts';
import { Relation } from '../../src/rules/friends.ts';
import { OrderState } from '../../src/rules/orders.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import type { Turn } from '../turn/turn.ts';
import { isFriend } from './people.ts';
import { setSail, tellShip } from './ships.ts';

/** The number of helps that are remembered. */
const RECORDS = 50;

/** An order of the board, or a load of a ship; `ship` is 0 for the board. */
export interface Asked {
  readonly order: OrdersInfo;
  readonly ship: number;
}

const inState = ({ orders, ships }: Role, state: OrderState): Asked[] =>
  [
    ...orders.map((order) => ({ order, ship: 0 })),
    ...ships.flatMap(({ cargo_ship_id: ship, orders_list }) => orders_list.map((order) => ({ order, ship }))),
  ].filter(({ order }) => order.state === state);

/** The orders for which the player asks for help. */
export const callsOf = (role: Role): Asked[] => inState(role, OrderState.Asked);

/** The friend who asks for the goods of an order. One who is away may have got them since they were saved. */
export function callerOf({ role, players, other }: Turn, seq_id: number): Turn | undefined {
  const asks = (player: Role) => callsOf(player).some(({ order }) => order.seq_id === seq_id);
  const friend = players.find((player) => isFriend(role, player.info.role_id) && asks(player));
  const caller = friend && other(friend.info.role_id);
  return caller && asks(caller.role) ? caller : undefined;
}

const tellHelp = ({ send }: Turn, { seq_id, index, help_role_name }: OrdersInfo): void =>
  send('S2C_OrdersHelpNotice', { seq_id, index, help_role_name });

/** Brings the goods of an order. Returns the row of the order. */
export function bringHelp(
  turn: Turn,
  seq_id: number,
  help_role_name: string,
  role_type: Relation = Relation.Friend,
): number {
  const { role, now } = turn;
  const { order, ship } = callsOf(role).find((call) => call.order.seq_id === seq_id) ?? refuse('not there');
  const { orders_id } = order;
  const { received } = role.helps;
  received.push({ seq_id, help_role_name, role_type, orders_id, help_time: now });
  received.splice(0, received.length - RECORDS);
  role.newHelp.push(seq_id);
  Object.assign(order, { state: OrderState.Helped, help_role_name });
  if (ship && setSail(turn, ship)) tellShip(turn, ship);
  tellHelp(turn, order);
  return orders_id;
}

/** Tells about all help that the player hasn't seen yet. */
export function tellNewHelp(turn: Turn): void {
  const { role } = turn;
  const there = inState(role, OrderState.Helped).filter(({ order }) => role.newHelp.includes(order.seq_id));
  role.newHelp = there.map(({ order }) => order.seq_id);
  for (const { order } of there) tellHelp(turn, order);
}
