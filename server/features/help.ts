import type { OrdersSeekHelpRecord } from '../../src/net/proto.gen.ts';
import { FEATURE } from '../../src/rules/features.ts';
import { Relation } from '../../src/rules/friends.ts';
import { helpsADay, OrderState, requestsADay } from '../../src/rules/orders.ts';
import { priceOf } from '../../src/rules/prices.ts';
import { bringHelp, callerOf, callsOf, tellNewHelp } from '../rules/helpCalls.ts';
import { rewardOf } from '../rules/orderBook.ts';
import { isFriend } from '../rules/people.ts';
import type { Feature } from '../turn/feature.ts';
import { mustBe, refuse } from '../turn/refusal.ts';
import { HOUR } from '../turn/seconds.ts';
import { row } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { slotAt } from './orders.ts';
import { lent } from './privileges.ts';
import { loadAt } from './ships.ts';
import { helpTown, tellTown, townCalls } from './townHelp.ts';

declare module '../turn/role.ts' {
  interface Role {
    helps: {
      /** Today's requests for help, and today's help for others. */
      asked: number;
      given: number;
      /** Help that has come, the latest last. */
      received: OrdersSeekHelpRecord[];
    };
    /** Orders whose goods were brought since the player last looked at the helpers. */
    newHelp: number[];
  }
}

const AT_BOARD = 1;

/** The least seconds for which a request for help stays: until the next morning, if it was made in the evening. */
const PATIENCE = 12 * HOUR;

/** Sends today's help for others. Without an order's number it isn't an answer. */
const tellHelps = ({ role, send }: Turn, seq_id = 0): void =>
  send('S2C_OrdersHelp', { seq_id, help_count: role.helps.given });

/** Help between friends with the goods of orders. */
export const help: Feature = {
  role: () => ({ helps: { asked: 0, given: 0, received: [] }, newHelp: [] }),

  hears: {
    newDay(turn) {
      Object.assign(turn.role.helps, { asked: 0, given: 0 });
      tellHelps(turn);
    },

    come: tellNewHelp,

    /** The list contains this too, but would open its panel. */
    back(turn) {
      tellNewHelp(turn);
      if (turn.before.helps.given !== turn.role.helps.given) tellHelps(turn);
    },
  },

  answers: {
    C2S_OrdersSeekHelp(turn, { index, orders_type, cargo_ship_id, seq_id }) {
      const { role, now, need, send } = turn;
      need(row('FunctionOpen', FEATURE.orderHelp));
      const order = orders_type === AT_BOARD ? slotAt(role, index) : loadAt(role, cargo_ship_id, index);
      mustBe(order.seq_id, seq_id);
      if (!order.orders_id || order.state !== OrderState.Open) refuse('already done');
      if (role.helps.asked >= requestsADay(lent(role, 'requests'))) refuse('no more today');
      role.helps.asked++;
      order.state = OrderState.Asked;
      order.refresh_time = Math.max(order.refresh_time, now + PATIENCE);
      tellTown(turn, order.seq_id);
      send('S2C_OrdersSeekHelp', { orders_type, orders_info: order, cargo_ship_id });
    },

    /** Friends who are away may have got help since they were saved, or need none any more. */
    C2S_GetSeekHelpOrders(turn) {
      const { role, players, other, send } = turn;
      const fromPlayers = players
        .filter((player) => isFriend(role, player.info.role_id) && callsOf(player).length)
        .map(({ info }) => other(info.role_id).role)
        .flatMap((player) =>
          callsOf(player).map(({ order: { seq_id, orders_id } }) => ({
            seq_id,
            seek_help_name: player.info.name,
            head_image_id: player.info.head_image_id,
            role_type: Relation.Friend,
            orders_id,
          })),
        );
      send('S2C_GetSeekHelpOrders', { seek_help_orders_list: [...fromPlayers, ...townCalls(turn)] });
    },

    C2S_OrdersSeekHelpRecord({ role, send }) {
      role.newHelp = [];
      send('S2C_OrdersSeekHelpRecord', { record_list: role.helps.received });
    },

    /** The helper gets the same reward as the player who asked, who still has to collect it. */
    C2S_OrdersHelp(turn, { seq_id }) {
      const { role, need, pay, reward } = turn;
      need(row('FunctionOpen', FEATURE.orderHelp));
      if (role.helps.given >= helpsADay(lent(role, 'helps'))) refuse('no more today');
      const bring = (): number => {
        const caller = callerOf(turn, seq_id) ?? refuse('not there', `nobody asks for order ${seq_id}`);
        return bringHelp(caller, seq_id, role.info.name);
      };
      const goods = row('OrdersCfg', helpTown(role, seq_id) ?? bring());
      pay(priceOf(goods));
      reward(rewardOf(goods));
      role.helps.given++;
      tellHelps(turn, seq_id);
    },
  },
};
