import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { portrait, uiPicture } from '../../core/uiPicture.ts';
import { type FocusItem, helpEntry, nameOf, rowEntry, spoken, text } from '../../core/words.ts';
import type { List, Node } from '../../engine/index.ts';
import type { ThingLists } from '../../managers/items/itemLists.ts';
import type { NoticeName } from '../../managers/redpoints/notices.ts';
import { CONDITION } from '../../rules/conditions.ts';
import { ownHead } from '../shared/ownLook.ts';
import { artOf, lackWords, owned } from '../shared/thing.ts';

type Skin = Tables['RoleDecoration'];
type Head = Tables['RoleHead'];

/** A skin, a head, a frame or a chat bubble: the columns of all their tables, and those that only some have. */
export type LookRow = Pick<Skin, keyof Skin & keyof Head> & Partial<Skin & Head>;

export interface LookKind {
  readonly isSkin?: true;
  readonly tab: { readonly name: number; readonly picture: number; readonly said: number };
  readonly notice: NoticeName;
  /** The name of its page, and of the nodes that differ there. */
  readonly view: string;
  readonly list: string;
  readonly price: string;
  readonly image: string;
  rows(): readonly LookRow[];
  worn(): number;
  has(id: number): boolean;
  /** The end of a look in milliseconds; below 0 for none, undefined for one that was never owned. */
  end(id: number): number | undefined;
  /** The picture on the page, and the one in the list. */
  picture(row: LookRow): string;
  icon(row: LookRow): string;
  buy(id: number): void;
  wear(id: number): void;
}

const rowsOf = (table: 'RoleDecoration' | 'RoleHead' | 'RoleHeadFrame' | 'RoleChatBubble') => (): readonly LookRow[] =>
  game.JsonTool.getExcelData(table) as readonly Tables[typeof table][];

const person = ({ imageId }: LookRow): string => portrait(imageId);
const thing = ({ imageId }: LookRow): string => uiPicture(imageId);

/** In the order of their tabs. */
export const kinds: readonly LookKind[] = [
  {
    isSkin: true,
    notice: 'skin',
    tab: { name: Show.outfits, picture: Picture.coat, said: Say.outfits },
    view: 'Skin',
    list: 'Bg_3.List_6',
    price: 'List_8',
    image: 'Image',
    rows: rowsOf('RoleDecoration'),
    worn: () => game.RoleManager.getImageId(),
    has: (id) => game.RoleManager.hasImage(id),
    end: () => undefined,
    picture: person,
    icon: ({ headImageId = 0 }) => portrait(game.JsonTool.findRow('RoleHead', headImageId)?.imageId),
    buy: (skin_image_id) => game.SenderService.C2S_BuyRoleSkinImage({ skin_image_id }),
    wear: (image_id) => game.SenderService.C2S_ChangeImage({ image_id }),
  },
  {
    notice: 'head',
    tab: { name: Show.portraits, picture: Picture.head, said: Say.portraits },
    view: 'Head',
    list: 'Bg_2.List_7',
    price: 'List_9',
    image: 'Image',
    rows: rowsOf('RoleHead'),
    worn: () => game.RoleManager.getHeadId(),
    has: (id) => game.RoleManager.hasHead(id),
    end: (id) => game.RoleManager.getHeadImageInfo(id)?.expireTime,
    picture: person,
    icon: person,
    buy: (head_image_id) => game.SenderService.C2S_BuyRoleHeadImage({ head_image_id }),
    wear: (head_image_id) => game.SenderService.C2S_ChangeHeadImage({ head_image_id }),
  },
  {
    notice: 'frame',
    tab: { name: Show.frames, picture: Picture.frame, said: Say.frames },
    view: 'Frame',
    list: 'Bg_2.List_10',
    price: 'List_11',
    image: 'Bottom_2',
    rows: rowsOf('RoleHeadFrame'),
    worn: () => game.RoleManager.getFrameId(),
    has: (id) => game.RoleManager.hasFrame(id),
    end: (id) => game.RoleManager.getFrameImageInfo(id)?.expireTime,
    picture: thing,
    icon: thing,
    buy: (head_frame_id) => game.SenderService.C2S_BuyRoleHeadFrame({ head_frame_id }),
    wear: (head_frame_id) => game.SenderService.C2S_ChangeHeadFrame({ head_frame_id }),
  },
  {
    notice: 'bubble',
    tab: { name: Show.bubbles, picture: Picture.bubble, said: Say.bubbles },
    view: 'Bubble',
    list: 'Bg_2.List_12',
    price: 'List_13',
    image: 'Bottom_2',
    rows: rowsOf('RoleChatBubble'),
    worn: () => game.RoleManager.getBubbleId(),
    has: (id) => game.RoleManager.hasBubble(id),
    end: (id) => game.RoleManager.getBubbleImageInfo(id)?.expireTime,
    picture: thing,
    icon: thing,
    buy: (chat_bubble_id) => game.SenderService.C2S_BuyRoleChatBubble({ chat_bubble_id }),
    wear: (chat_bubble_id) => game.SenderService.C2S_ChangeChatBubble({ chat_bubble_id }),
  },
];

/** The name of a kind's entries, and of the buttons in its list. */
export const pressOf = ({ list }: LookKind): string => list.replace(/.*\./, 'Button_');

export const priceOfLook = ({ buyCostType: types, buyCostId: ids, buyCostCount: counts }: LookRow): ThingLists => ({
  types,
  ids,
  counts,
});

/** Whether a condition of the look isn't met. Skins have none. */
const isBarred = (row: LookRow): boolean => !!row.functionType && !!game.RoleManager.checkCondition(row);

function lookOf(kind: LookKind, row: LookRow) {
  const isOwned = kind.has(row.id);
  const isPriced = row.buyCostId.length > 0;
  const isLocked = !isOwned && (!!kind.isSkin || isPriced || !!row.conditionId || isBarred(row));
  return { row, isOwned, isLocked, isWorn: row.id === kind.worn(), needsBuying: isLocked && isPriced };
}

export type Look = ReturnType<typeof lookOf>;

/** All looks of a kind, the player's own first. */
export const allLooks = (kind: LookKind): Look[] =>
  kind
    .rows()
    .map((row) => lookOf(kind, row))
    .sort(
      (a, b) => Number(b.isOwned) - Number(a.isOwned) || (a.row.order ?? 0) - (b.row.order ?? 0) || a.row.id - b.row.id,
    );

const words = (id: number): string => (id ? game.StringUtil.getString('TextItem', id) : '');

/** The path of a kind's list. */
export const pathOf = ({ view, list }: LookKind): string => `Decoration.${view}.${list}`;

/** The missing condition of a look, if it is about a card. */
function cardWords(row: LookRow): string {
  const { functionParam1: [cardId = 0] = [], functionParam2: [first, second] = [], functionType = [] } = row;
  if (!isBarred(row)) return '';
  const name = nameOf(game.JsonTool.findRow('Card', cardId));
  if (functionType.length > 1) return text(Show.raiseLevelAndStar, name, first, second);
  if (game.RoleManager.checkCondition(row, { type: CONDITION.ownLevel, cardId }))
    return text(Show.raisePersonToLevel, name, first);
  return game.RoleManager.checkCondition(row, { type: CONDITION.cardStar, cardId })
    ? text(Show.raisePersonToStar, name, first)
    : '';
}

/** The end of a look that the player has, or the way to get it. */
function dateOf(kind: LookKind, { row, isOwned }: Look): string {
  if (!isOwned) return words(row.conditionId) || cardWords(row);
  const end = kind.end(row.id) ?? -1;
  return text(Show.yours, end < 0 ? text(Show.forGood) : game.Utilities.timestampToDate(end));
}

/** The label of the button. */
const offerOf = ({ isWorn, isLocked, needsBuying }: Look): string =>
  text(isWorn ? Show.inUse : needsBuying ? Show.buy : isLocked ? Show.locked : Show.wear);

export class LooksMethod extends PanelMethod {
  static initTabs(root: RootOf<'Role'>): void {
    fill(root, {
      'Decoration.List_5': kinds.map(({ tab }, data) => ({ Tab: uiPicture(tab.picture), Name: text(tab.name), data })),
    });
  }

  static initLook(root: RootOf<'Role'>, kind: LookKind, id: number): void {
    for (const { view } of kinds) fill(root, { [`Decoration.${view}`]: { visible: view === kind.view } });
    fill(root, { 'Decoration.Frame.Face': ownHead() });
    const looks = allLooks(kind);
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
    const price = needsBuying ? game.ItemManager.getListByArray(priceOfLook(row)) : [];
    fill(view, {
      Name: nameOf(row),
      [kind.isSkin ? 'Des' : 'Date']: about,
      [kind.image]: kind.picture(row),
      [`WearBtn_${kind.view}`]: { label: offerOf(look), gray: look.isLocked && !look.needsBuying },
      [kind.price]: price.map((thing) => ({ Icon: artOf(thing).Icon, Label: owned(thing) })),
    });
  }

  static initTabsByA11y(): FocusItem[] {
    const tabs = kinds.map(({ tab }, index) => rowEntry('Button_List_5', index, index, spoken(tab.said)));
    return [...tabs, helpEntry('QueryBtn_3')];
  }

  static initLooksByA11y(kind: LookKind): FocusItem[] {
    return allLooks(kind).map((look, index) => {
      const words = [spoken(kind.isSkin ? Say.outfit : Say.style), nameOf(look.row), ...stateWords(kind, look)];
      return rowEntry(pressOf(kind), index, look.row, ...words.filter(Boolean));
    });
  }
}

function stateWords(kind: LookKind, look: Look): string[] {
  const { row, isWorn, isLocked, needsBuying } = look;
  if (!isLocked || isWorn) {
    const about = kind.isSkin ? words(row.desId ?? 0) : validity(kind.end(row.id));
    return [spoken(isWorn ? Say.inUse : Say.tapToWear), about];
  }
  const card = cardWords(row);
  if (card || !needsBuying) return [spoken(Say.locked), card || words(row.conditionId)];
  const price = game.ItemManager.getListByArray(priceOfLook(row));
  return [
    spoken(Say.locked),
    spoken(Say.tapToBuyFor, game.ItemManager.getListTTSByItemList(price)),
    ...lackWords(price),
  ];
}

function validity(end = 0): string {
  if (!end) return '';
  return (
    spoken(Say.yours) + (end < 0 ? spoken(Say.forGood) : game.Utilities.timestampToDate(end, spoken(Say.dateFormat)))
  );
}
