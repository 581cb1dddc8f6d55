import type { CargoShipInfo } from '../../src/net/proto.gen.ts';
import { isLoaded } from '../../src/rules/orders.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import type { Turn } from '../turn/turn.ts';
import { helpCounts } from './orderBook.ts';

export const shipAt = ({ ships }: Role, id: number): CargoShipInfo =>
  ships.find(({ cargo_ship_id }) => cargo_ship_id === id) ?? refuse('not there', `no ship ${id}`);

/** Sends a ship off if its last load is aboard. Returns whether it did. */
export function setSail({ role, now, did }: Turn, shipId: number): boolean {
  const ship = shipAt(role, shipId);
  if (!ship.orders_list.every(({ state }) => isLoaded(state))) return false;
  ship.start_time = now;
  ship.shipping_num++;
  did('sail', shipId);
  return true;
}

export const tellShip = ({ role, send }: Turn, shipId: number): void =>
  send('S2C_Shipment', { cargo_ship_info: shipAt(role, shipId), ...helpCounts(role) });
