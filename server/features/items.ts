import { isIdleTicket } from '../../src/rules/activityLottery.ts';
import { chooseFromDrop } from '../../src/rules/drops.ts';
import { isLoaded } from '../../src/rules/orders.ts';
import { COINS, currency, ENERGY, GEMS, ITEM, item, type Thing, things } from '../../src/rules/things.ts';
import { total } from '../../src/rules/total.ts';
import { WAREHOUSE, warehouseSize } from '../../src/rules/warehouse.ts';
import { fromDrop } from '../rules/drops.ts';
import { callerOf } from '../rules/helpCalls.ts';
import { type Counts, currencyList, itemLists } from '../turn/counts.ts';
import type { Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { find, row, rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { lent } from './privileges.ts';

declare module '../turn/role.ts' {
  interface Role {
    /** The expansions that the player has bought, and other additional places. */
    warehouse: { addTimes: number; otherAdd: number };
  }
}

/** The category of gifts whose contents the player chooses. */
const CHOICE = 203;

/** More can't be opened at once, because all players wait meanwhile. The backpack offers fewer. */
const MOST_AT_ONCE = 1000;

function take({ pay }: Turn, id: number, count: number): void {
  if (count < 1) refuse('not now');
  pay(item(id, count));
}

const stored = (counts: Counts): number => total(itemLists(counts).warehouse_item_list, (one) => one.item_count);

/** Whether an item lies in the warehouse; all others lie in the backpack. */
export const isStored = (id: number): boolean => stored({ [id]: 1 }) > 0;

/** Whether there is any room in the warehouse. */
export function hasRoom(role: Role): boolean {
  const { addTimes, otherAdd } = role.warehouse;
  const extra = otherAdd + lent(role, 'places');
  return (
    stored(role.items) < warehouseSize(row('InventoryType', WAREHOUSE), rows('WarehouseExpansion'), addTimes, extra)
  );
}

/** Refuses things that have no room. A warehouse that isn't full takes all of them. */
export function needRoom(role: Role, given: readonly Thing[]): void {
  if (given.some(({ kind, id }) => kind === ITEM && isStored(id)) && !hasRoom(role)) refuse('full');
}

/** Whether goods are still missing: for an order, a load or a bounty of the player, or for one that others ask for. */
function isWanted(turn: Turn, seq_id: number): boolean {
  const { orders, ships, bounties, townHelp } = turn.role;
  const isMeant = (one: { readonly seq_id: number }) => one.seq_id === seq_id;
  const order = [...orders, ...ships.flatMap(({ orders_list }) => orders_list)].find(isMeant);
  if (order) return !isLoaded(order.state);
  return [...bounties.tasks, ...townHelp.calls].some(isMeant) || !!callerOf(turn, seq_id);
}

/** Purse, backpack and warehouse, and the use of items. */
export const items: Feature = {
  role: () => ({
    currencies: { [COINS]: 0, [GEMS]: 0, [ENERGY]: 0 },
    items: {},
    warehouse: { addTimes: 0, otherAdd: 0 },
  }),
  tells: {
    S2C_RoleCurrencyInfo: ({ role }) => ({ currency_list: currencyList(role.currencies) }),
    S2C_RoleItemPackageInfo: ({ role }) => ({ item_list: itemLists(role.items).item_list }),
    S2C_RoleWarehouseInfo: ({ role }) => ({
      ...role.warehouse,
      warehouse_item_list: itemLists(role.items).warehouse_item_list,
    }),
  },

  answers: {
    C2S_UseItem(turn, { item_id, use_count }) {
      const { canUse, dropId, itemType } = row('ItemCfg', item_id);
      if (!canUse || itemType === CHOICE || use_count > MOST_AT_ONCE) refuse('not now');
      take(turn, item_id, use_count);
      if (dropId) turn.reward(fromDrop(dropId, use_count));
      turn.did('use', item_id, use_count);
      turn.send('S2C_UseItem');
    },

    C2S_ChooseItem(turn, { item_id, use_count, items }) {
      const { dropId } = row('ItemCfg', item_id);
      take(turn, item_id, use_count);
      const ids = items.map((choice) => choice.item_id);
      const chosen = chooseFromDrop(row('DropRewardCfg', dropId), ids, use_count) ?? refuse('not there');
      turn.reward(chosen);
    },

    C2S_SellItem(turn, { item_id, count }) {
      const { canSell, sellPriceId, sellPriceCount } = row('ItemCfg', item_id);
      if (!canSell) refuse('not now');
      take(turn, item_id, count);
      turn.reward(currency(sellPriceId, sellPriceCount * count));
    },

    C2S_WarehouseAddNum({ role: { warehouse }, pay, send }) {
      const { costType, costId, costNum } = find('WarehouseExpansion', warehouse.addTimes + 1) ?? refuse('full');
      pay(things(costType, costId, costNum));
      warehouse.addTimes++;
      send('S2C_WarehouseAddNum', { addTimes: warehouse.addTimes });
    },

    C2S_BuyGoods(turn, { goods_info, seq_id }) {
      const { role, now, pay, give, send } = turn;
      if (seq_id && !isWanted(turn, seq_id)) refuse('not there');
      const { item_id, item_count } = goods_info ?? refuse('not there');
      const { diamondPrice } = row('ItemCfg', item_id);
      const isIdle = isIdleTicket(rows('ActivityLotteryCfg'), item_id, now * 1000);
      if (!diamondPrice || item_count < 1 || isIdle) refuse('not there');
      const goods = item(item_id, item_count);
      needRoom(role, goods);
      pay(currency(GEMS, item_count * diamondPrice));
      give(goods);
      send('S2C_BuyGoods');
    },
  },
};
