import { random } from '../../src/engine/random.ts';
import { chooseFromDrop, openDrop } from '../../src/rules/drops.ts';
import { currency, item } from '../../src/rules/things.ts';
import { refuse } from '../refusal.ts';
import { row } from '../tables.ts';
import type { Answering, Turn } from '../turn.ts';

/** A gift from which the player chooses. */
const CHOICE = 203;

function take({ pay }: Turn, id: number, count: number): void {
  if (count < 1) refuse('not now');
  pay(item(id, count));
}

/** What can be done with the things in the bag. */
export const items: Answering = {
  C2S_UseItem(turn, { item_id, use_count }) {
    const { canUse, dropId, itemType } = row('ItemCfg', item_id);
    if (!canUse || itemType === CHOICE) refuse('not now');
    take(turn, item_id, use_count);
    const reward_info = turn.give(openDrop(row('DropRewardCfg', dropId), use_count, random));
    turn.send('S2C_UseItem');
    turn.send('S2C_PushReward', { reward_info });
  },

  C2S_ChooseItem(turn, { item_id, use_count, items }) {
    const { dropId } = row('ItemCfg', item_id);
    take(turn, item_id, use_count);
    const ids = items.map((choice) => choice.item_id);
    const chosen = chooseFromDrop(row('DropRewardCfg', dropId), ids, use_count) ?? refuse('not there');
    turn.send('S2C_PushReward', { reward_info: turn.give(chosen) });
  },

  C2S_SellItem(turn, { item_id, count }) {
    const { canSell, sellPriceId, sellPriceCount } = row('ItemCfg', item_id);
    if (!canSell) refuse('not now');
    take(turn, item_id, count);
    turn.send('S2C_PushReward', { reward_info: turn.give(currency(sellPriceId, sellPriceCount * count)) });
  },
};
