import { game } from '../../core/game.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { nameFor, text } from '../../core/words.ts';
import { rowOf } from '../../managers/items/itemLists.ts';
import { Ask } from '../../rules/mapEvents.ts';
import { cardName, tradeOf } from '../shared/staffCard.ts';
import type { Choice } from './mapEvents.ts';

/** In "ResourceUI". */
const SCORE = 10420;
const STAFF = 10097;
const DICE = 10438;

/** The names of the scores follow this row of "TextEvent". */
const SCORE_NAMES = 103;

/** The picture before an option's demand, and the values for its words. */
interface Need {
  readonly picture: string;
  readonly values: readonly (string | number)[];
}

const staff = (...values: (string | number)[]): Need => ({ picture: uiPicture(STAFF), values: [' ', ...values] });

const cardOf = (id: number): string => cardName(game.JsonTool.getExcelData('Card', id) ?? {});

const needs: Readonly<Record<number, (first: number, second: number, third: number) => Need>> = {
  [Ask.Thing](kind, id, count) {
    const thing = rowOf(kind, id);
    const picture = game.JsonTool.getExcelData('ResourceItem', thing?.icon ?? 0)?.url ?? '';
    return { picture, values: [' ', ' ', nameFor(count, thing), count] };
  },
  [Ask.Score](kind, least) {
    const name = game.StringUtil.getString('TextEvent', SCORE_NAMES + kind);
    return { picture: uiPicture(SCORE), values: [game.RoleManager.getScoreByType(kind), name, least] };
  },
  [Ask.Stars]: (card, star, count) => (card ? staff(cardOf(card), star) : staff(' ', star, count)),
  [Ask.Trade](career, least, count) {
    const { name } = tradeOf({ career });
    return least ? staff(name, least, count) : staff(name, ' ', count);
  },
  [Ask.Cards]: (card, count) => staff(card ? cardOf(card) : ' ', count),
  [Ask.Dice]: (points) => ({ picture: uiPicture(DICE), values: [' ', points] }),
  [Ask.Team]: (career, least, most) => staff(career ? tradeOf({ career }).name : ' ', least, most),
};

/** The demand of an option, shown and spoken; undefined if it has none. */
export function getEventNeedText({ needTextId, eventfunctionType, eventfunctionParam }: Choice): {
  need: string;
  needTTS: string;
} {
  const [first = 0, second = 0, third = 0] = eventfunctionParam;
  const need = needs[eventfunctionType]?.(first, second, third);
  if (!need) return { need: '', needTTS: '' };
  // Without a name in it, the text would contain two blanks.
  const words = game.StringUtil.getString('TextEvent', needTextId, ...need.values)
    .replace(/ +/g, ' ')
    .trim();
  const picture = `<img src='${need.picture}' width='40' height='40'/>`;
  return { need: `${text(85000)}${picture} ${words}`, needTTS: `${text(85000)}${words}` };
}
