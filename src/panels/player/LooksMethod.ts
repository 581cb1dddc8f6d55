import { game } from '../../core/game.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, nameOf, rowEntry, spoken, text } from '../../core/words.ts';
import type { List, Node } from '../../engine/index.ts';
import { artOf, owned } from '../shared/thing.ts';
import { isBarred, kinds, type Look, type LookKind, type LookRow, looksOf, pressOf, priceOf } from './looks.ts';

/** Types of conditions about a card: its level and its star. */
const LEVEL = 4;
const STAR = 5;

const words = (id: number): string => (id ? game.StringUtil.getString('TextItem', id) : '');

const pathOf = ({ view, list }: LookKind): string => `Decoration.${view}.${list}`;

/** The list of each kind, by the names of its entries. */
export const lookLists = Object.fromEntries(kinds.map((kind) => [pressOf(kind), pathOf(kind)]));

/** The missing condition of a look, if it is about a card. */
function cardWords(row: LookRow): string {
  const { functionParam1: [cardId = 0] = [], functionParam2: [first, second] = [], functionType = [] } = row;
  if (!isBarred(row)) return '';
  const name = nameOf(game.JsonTool.findRow('Card', cardId));
  if (functionType.length > 1) return text(60100, name, first, second);
  if (game.RoleManager.checkCondition(row, { type: LEVEL, cardId })) return text(60004, name, first);
  return game.RoleManager.checkCondition(row, { type: STAR, cardId }) ? text(60005, name, first) : '';
}

/** The end of a look that the player has, or the way to get it. */
function dateOf(kind: LookKind, { row, isOwned }: Look): string {
  if (!isOwned) return words(row.conditionId) || cardWords(row);
  const end = kind.end(row.id) ?? -1;
  return text(10130, end < 0 ? text(10149) : game.Utilities.timestampToDate(end));
}

/** The label of the button. Frames and bubbles show it even if only their description tells the way to get them. */
function offerOf(kind: LookKind, { row, isWorn, isOwned, needsBuying }: Look): string {
  if (isWorn) return text(10125);
  if (needsBuying) return text(10532);
  const isFree = !kind.isSkin && !isBarred(row) && !(kind.view === 'Head' && row.conditionId);
  return text(isOwned || isFree ? 10124 : 10126);
}

export class LooksMethod extends PanelMethod {
  static initTabs(root: Node): void {
    fill(root, {
      'Decoration.List_5': kinds.map(({ tab }, data) => ({ Tab: uiPicture(tab.picture), Name: text(tab.name), data })),
    });
  }

  static initLook(root: Node, kind: LookKind, id: number): void {
    for (const { view } of kinds) fill(root, { [`Decoration.${view}`]: { visible: view === kind.view } });
    const looks = looksOf(kind);
    (root.find(pathOf(kind)) as List).array = looks.map((look) => {
      const { row, isWorn, isLocked } = look;
      const picture = kind.icon(row);
      return {
        Frame: { visible: row.id === id },
        Image: picture,
        LockImage: { skin: picture, visible: isLocked },
        Lock: { visible: isLocked },
        Wear: { visible: isWorn },
        data: row,
      };
    });
    const shown = looks.find(({ row }) => row.id === id);
    if (shown) LooksMethod.drawLook(root.find(`Decoration.${kind.view}`) as Node, kind, shown);
  }

  static drawLook(view: Node, kind: LookKind, look: Look): void {
    const { row, isOwned, needsBuying } = look;
    const about = kind.isSkin ? words(isOwned ? (row.desId ?? 0) : row.conditionId) : dateOf(kind, look);
    const price = needsBuying ? game.ItemManager.getListByArray(priceOf(row)) : [];
    fill(view, {
      Name: nameOf(row),
      [kind.isSkin ? 'Des' : 'Date']: about,
      [kind.image]: kind.picture(row),
      [`WearBtn_${kind.view}`]: { label: offerOf(kind, look) },
      [kind.price]: price.map((thing) => ({ Icon: artOf(thing).Icon, Label: owned(thing) })),
    });
  }

  static initTabsByA11y(): FocusItem[] {
    const tabs = kinds.map(({ tab }, index) => rowEntry('Button_List_5', index, index, spoken(tab.said)));
    return [...tabs, entry('QueryBtn_3', spoken(10606))];
  }

  static initLooksByA11y(kind: LookKind): FocusItem[] {
    return looksOf(kind).map((look, index) => {
      const words = [spoken(kind.isSkin ? 10099 : 10104), nameOf(look.row), ...stateWords(kind, look)];
      return rowEntry(pressOf(kind), index, look.row, ...words.filter(Boolean));
    });
  }
}

function stateWords(kind: LookKind, look: Look): string[] {
  const { row, isWorn, isLocked, needsBuying } = look;
  if (!isLocked || isWorn) {
    const about = kind.isSkin ? words(row.desId ?? 0) : validity(kind.end(row.id));
    return [spoken(isWorn ? 10100 : 10102), about];
  }
  const card = cardWords(row);
  if (card || !needsBuying) return [spoken(10101), card || words(row.conditionId)];
  const price = game.ItemManager.getListByArray(priceOf(row));
  return [spoken(10101), spoken(10680, game.ItemManager.getListTTSByItemList(price))];
}

function validity(end = 0): string {
  if (!end) return '';
  return spoken(10105) + (end < 0 ? spoken(10230) : game.Utilities.timestampToDate(end, spoken(10185)));
}
