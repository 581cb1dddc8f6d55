import { currency, ENERGY, GEMS, item } from '../../src/rules/things.ts';
import { total } from '../../src/rules/total.ts';
import { WAREHOUSE, warehouseSize } from '../../src/rules/warehouse.ts';
import { type Counts, itemLists } from '../counts.ts';
import { refuse } from '../refusal.ts';
import { find, row } from '../tables.ts';
import type { Answering } from '../turn.ts';

const stored = (counts: Counts): number => total(itemLists(counts).warehouse_item_list, (one) => one.item_count);

/** What players buy when they run short. */
export const purchases: Answering = {
  /** A warehouse that isn't full yet takes a whole purchase. */
  C2S_BuyGoods({ role, pay, give, send }, { goods_info }) {
    const { item_id, item_count } = goods_info ?? refuse('not there');
    const { diamondPrice } = row('ItemCfg', item_id);
    if (!diamondPrice || item_count < 1) refuse('not there');
    const size = warehouseSize(row('InventoryType', WAREHOUSE), [], 0, 0);
    if (stored({ [item_id]: item_count }) && stored(role.items) >= size) refuse('full');
    pay(currency(GEMS, item_count * diamondPrice));
    give(item(item_id, item_count));
    send('S2C_BuyGoods');
  },

  C2S_Role_BuyEnergy({ role, now, pay, give, send }) {
    const offer = find('EnergySupplement', role.info.buyEnergy + 1) ?? refuse('no more today');
    pay(currency(offer.costId[0] ?? 0, offer.costCount[0] ?? 0));
    give(currency(ENERGY, offer.rewardCount[0] ?? 0));
    role.info.buyEnergy = offer.id;
    role.energyBought = now;
    send('S2C_Role_BuyEnergy', { buyEnergy: offer.id });
  },

  C2S_TongBaoShop_Open: ({ send }) => send('S2C_TongBaoShop_Open'),
};
