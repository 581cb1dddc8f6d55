import { game } from '../../core/game.ts';
import { colored, nameOf, spoken, text } from '../../core/words.ts';
import { entriesOf, type Priced, priceOf } from '../../managers/items/prices.ts';
import { stillNeeded } from './affordable.ts';

/** A list of wanted things, with how much of each the player has: one line for each. */
export const wantedLines = (row: Priced): string =>
  entriesOf(row)
    .map(({ count, havingCount = 0, table }) => {
      return text(10478, count, nameOf(table), colored(havingCount, havingCount >= count), count);
    })
    .join('<br/>');

/** The same to be heard, without what the player has. */
export const wantedWords = (row: Priced): string => game.ItemManager.getListTTSByItemList(entriesOf(row));

/** Whether the player has it all, or what is missing. */
export function wantedState(row: Priced): string {
  const missing = game.ItemManager.checkConsumeItem(priceOf(row));
  return missing.length ? stillNeeded(missing) : spoken(10792);
}
