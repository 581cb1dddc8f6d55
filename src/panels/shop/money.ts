import { game } from '../../core/game.ts';
import { Show } from '../../core/named.gen.ts';
import { text } from '../../core/words.ts';

/** The price of an offer, a row of "RechargeCfg". */
export const priceOfOffer = (offer: number): number =>
  (game.JsonTool.getExcelData('RechargeCfg', offer)?.price ?? 0) / 100;

/** The sign of the player's market. */
export const marketSign = (): string => text(game.LoginManager.isInChina ? Show.yuanSign : Show.dollarSign);

/** A sum in the writing of the player's market. */
export const money = (sum: number): string => marketSign() + sum;
