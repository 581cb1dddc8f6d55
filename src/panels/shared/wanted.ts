import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { colored, nameOf, spoken, text } from '../../core/words.ts';
import { entriesOf, type Priced, priceOf } from '../../managers/items/prices.ts';
import { stillNeeded } from './allows.ts';

/** The wanted things with the player's amounts, one line each. */
export const wantedLines = (row: Priced): string =>
  entriesOf(row)
    .map(({ count, havingCount = 0, table }) => {
      return text(Show.wantedThing, count, nameOf(table), colored(havingCount, havingCount >= count), count);
    })
    .join('<br/>');

/** The wanted things in spoken words, without the player's amounts. */
export const wantedWords = (row: Priced): string => game.ItemManager.getListTTSByItemList(entriesOf(row));

/** The missing things in words, or that nothing is missing. */
export function wantedState(row: Priced): string {
  const missing = game.ItemManager.checkConsumeItem(priceOf(row));
  return missing.length ? stillNeeded(missing) : spoken(Say.allThere);
}
