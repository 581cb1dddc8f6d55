import { game } from '../../core/game.ts';
import { nameOf, spoken, text } from '../../core/words.ts';
import { type Priced, priceOf } from '../../managers/items/prices.ts';
import { stillNeeded } from './affordable.ts';
import { colors } from './price.ts';

const thingsOf = (row: Priced) => game.ItemManager.getListByArray(priceOf(row));

/** What somebody wants and how much of it the player has, one line for each thing. */
export const wantedLines = (row: Priced): string =>
  thingsOf(row)
    .map(({ count, havingCount = 0, table }) => {
      const owned = game.StringUtil.getColorText(
        String(havingCount),
        havingCount >= count ? colors.enough : colors.lacking,
      );
      return text(10478, count, nameOf(table), owned, count);
    })
    .join('<br/>');

/** The same to be heard, without what the player has. */
export const wantedWords = (row: Priced): string => game.ItemManager.getListTTSByItemList(thingsOf(row));

/** Whether the player has it all, or what is missing. */
export function wantedState(row: Priced): string {
  const missing = game.ItemManager.checkConsumeItem(priceOf(row));
  return missing.length ? stillNeeded(missing) : spoken(10792);
}
