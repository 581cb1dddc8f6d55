import type { Tables } from '../../core/tables.gen.ts';
import { entriesOf, givenAs } from '../../managers/items/prices.ts';
import type { OrderSlot } from '../../managers/orders/OrderManager.ts';

// What orders and loads ask for, and what they give.

/** The goods of an order or a load, with the player's amounts; there is always one thing. */
export const goodsOf = (order?: OrderSlot) => entriesOf(order?.orderTable);

export const coinsFor = (order?: Tables['OrdersCfg']) => givenAs('resource', order);
export const thingsFor = (order?: Tables['OrdersCfg']) => givenAs('item', order);
