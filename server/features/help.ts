import type { OrdersInfo, OrdersSeekHelpRecord } from '../../src/net/proto.gen.ts';
import { Relation } from '../../src/rules/friends.ts';
import { helpsADay, OrderState, requestsADay } from '../../src/rules/orders.ts';
import { priceOf } from '../../src/rules/prices.ts';
import type { Feature } from '../feature.ts';
import { rewardOf } from '../orderBook.ts';
import { refuse } from '../refusal.ts';
import type { Role } from '../role.ts';
import { row } from '../tables.ts';
import { isFriend } from './friends.ts';
import { slotAt } from './orders.ts';
import { lent } from './privileges.ts';
import { loadAt, setSail, tellShip } from './ships.ts';

declare module '../role.ts' {
  interface Role {
    helps: {
      /** How often the player has asked for help today, and has given it. */
      asked: number;
      given: number;
      /** Help that has come, the latest last. */
      received: OrdersSeekHelpRecord[];
    };
  }
}

/** The feature in "FunctionOpen". */
const HELP = 11;

const AT_BOARD = 1;

/** Older help is forgotten. */
const RECORDS = 50;

/** An order for which its player asks help; the ship is 0 for one of the board. */
interface Request {
  readonly order: OrdersInfo;
  readonly ship: number;
}

const requestsOf = ({ orders, ships }: Role): Request[] =>
  [
    ...orders.map((order) => ({ order, ship: 0 })),
    ...ships.flatMap(({ cargo_ship_id: ship, orders_list }) => orders_list.map((order) => ({ order, ship }))),
  ].filter(({ order }) => order.state === OrderState.Asked);

/** Friends bring each other the goods of orders. */
export const help: Feature = {
  role: () => ({ helps: { asked: 0, given: 0, received: [] } }),

  hears: {
    newDay({ role }) {
      Object.assign(role.helps, { asked: 0, given: 0 });
    },
  },

  answers: {
    C2S_OrdersSeekHelp({ role, need, send }, { index, orders_type, cargo_ship_id }) {
      need(row('FunctionOpen', HELP));
      const order = orders_type === AT_BOARD ? slotAt(role, index) : loadAt(role, cargo_ship_id, index);
      if (!order.orders_id || order.state !== OrderState.Open) refuse('not now');
      if (role.helps.asked >= requestsADay(lent(role, 'requests'))) refuse('no more today');
      role.helps.asked++;
      order.state = OrderState.Asked;
      send('S2C_OrdersSeekHelp', { orders_type, orders_info: order, cargo_ship_id });
    },

    C2S_GetSeekHelpOrders({ role, players, send }) {
      const seek_help_orders_list = players
        .filter(({ info }) => isFriend(role, info.role_id))
        .flatMap((player) =>
          requestsOf(player).map(({ order: { seq_id, orders_id } }) => ({
            seq_id,
            seek_help_name: player.info.name,
            role_type: Relation.Friend,
            orders_id,
          })),
        );
      send('S2C_GetSeekHelpOrders', { seek_help_orders_list });
    },

    C2S_OrdersSeekHelpRecord: ({ role, send }) =>
      send('S2C_OrdersSeekHelpRecord', { record_list: role.helps.received }),

    /** Who helps is paid like the one who ordered, whose own reward waits. */
    C2S_OrdersHelp({ role, players, other, now, need, pay, reward, send }, { seq_id }) {
      need(row('FunctionOpen', HELP));
      if (role.helps.given >= helpsADay(lent(role, 'helps'))) refuse('no more today');
      const isMeant = ({ order }: Request) => order.seq_id === seq_id;
      const friend = players.find((player) => isFriend(role, player.info.role_id) && requestsOf(player).some(isMeant));
      const turn = other((friend ?? refuse('not there', `nobody asks for order ${seq_id}`)).info.role_id);
      const { order, ship } = requestsOf(turn.role).find(isMeant) ?? refuse('not there');
      const goods = row('OrdersCfg', order.orders_id);
      pay(priceOf(goods));
      reward(rewardOf(goods));
      role.helps.given++;
      send('S2C_OrdersHelp', { seq_id, help_count: role.helps.given });

      const { received } = turn.role.helps;
      received.push({
        seq_id,
        help_role_name: role.info.name,
        role_type: Relation.Friend,
        orders_id: goods.id,
        help_time: now,
      });
      received.splice(0, received.length - RECORDS);
      order.state = OrderState.Helped;
      turn.send('S2C_OrdersHelpNotice', { seq_id, index: order.index });
      if (ship && setSail(turn, ship)) tellShip(turn, ship);
    },
  },
};
