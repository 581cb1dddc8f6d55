import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { nameOf } from '../../core/words.ts';

/** The values of a town: currencies, with their signs in "ResourceUI". */
const kinds = [
  { currency: 201, sign: 10906 },
  { currency: 202, sign: 10905 },
  { currency: 203, sign: 10904 },
] as const;

/** The gains of the town's values by a level of a building. */
export const townValues = ({ index }: Tables['BuildingLevel']) =>
  kinds.map(({ currency, sign }, i) => ({
    Icon: uiPicture(sign),
    Name: nameOf(game.JsonTool.getExcelData('CurrencyCfg', currency)),
    value: index[i] ?? 0,
  }));
