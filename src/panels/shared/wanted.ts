import { game } from '../../core/game.ts';
import { nameOf, text } from '../../core/words.ts';
import { type Priced, priceOf } from '../../managers/items/prices.ts';

/** The colours of what the player has, when it is enough and when it isn't. */
interface Colors {
  readonly enough: string;
  readonly lacking: string;
}

/** What somebody wants and how much of it the player has, one line for each thing. */
export const wantedLines = (row: Priced, { enough, lacking }: Colors): string =>
  game.ItemManager.getListByArray(priceOf(row))
    .map(({ count, havingCount = 0, table }) => {
      const owned = game.StringUtil.getColorText(String(havingCount), havingCount >= count ? enough : lacking);
      return text(10478, count, nameOf(table), owned, count);
    })
    .join('<br/>');
