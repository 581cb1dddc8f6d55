import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { portrait, uiPicture } from '../../core/uiPicture.ts';
import { type FocusItem, helpEntry, nameFor, nameOf, rowEntry, soMany, spoken, text } from '../../core/words.ts';
import { escapeText } from '../../engine/index.ts';
import { entriesOf } from '../../managers/items/prices.ts';
import type { OrderHelpRecord, OrderHelpRequest } from '../../managers/orders/OrderManager.ts';
import { helpsADay } from '../../rules/orders.ts';
import { PRIVILEGE } from '../../rules/privileges.ts';
import { artIn, artOf, countOf, framedArtOf, lackWords, owned } from '../shared/thing.ts';
import { coinsFor, thingsFor } from './orders.ts';

/** The lists of the panel by their tabs; 0 before the server's first answer. */
export enum Page {
  None = 0,
  Requests = 1,
  Records = 2,
}

const tabs = [
  { name: Show.whoNeedsHelp, picture: Picture.helpingHand, said: Say.whoNeedsHelp },
  { name: Show.whoHelpedYou, picture: Picture.list, said: Say.whoHelpedYou },
] as const;

const FRIEND = 1;

/** The relations between players. */
const kinds: Readonly<Record<number, number>> = { 0: Say.otherNeighbour, 1: Say.friend, 2: Say.neighbour };

type Helper = Omit<OrderHelpRequest, 'headId'>;

const kindText = ({ type }: Helper): string => text(type === FRIEND ? Show.friend : Show.neighbour);
const whoIs = ({ name, type }: Helper) => [spoken(Say.playerName, name), spoken(kinds[type] ?? Say.otherNeighbour)];

export const orderOf = ({ orderId }: Helper) => game.JsonTool.findRow('OrdersCfg', orderId);

/** The goods of a request; there is always one thing. */
export const needOf = (request: Helper): readonly RewardEntry[] => entriesOf(orderOf(request));

export const getMaxOrderCount = (): number => helpsADay(game.ActivityManager.getPrivilegeFuncInfo(PRIVILEGE.helps));

/** A privilege may have ended after its help was given. */
const helpsLeft = (): number => Math.max(0, getMaxOrderCount() - game.OrderManager.helpCount);

export const canHelp = (): boolean => helpsLeft() > 0;

const latestFirst = (): OrderHelpRecord[] => game.OrderManager.getHelpRecordList().sort((a, b) => b.time - a.time);

export class OrderHelpMethod extends PanelMethod {
  static initTabs(root: RootOf<'OrderHelp'>): void {
    const list = root.find('List_1');
    list.array = tabs.map(({ name, picture }, i) => ({ Tab: uiPicture(picture), Name: text(name), data: i + 1 }));
  }

  static showPage(root: RootOf<'OrderHelp'>, page: Page): void {
    fill(root, {
      Tips: { visible: false },
      Town: { visible: true },
      List_3: { visible: page === Page.Requests },
      List_2: { visible: page === Page.Records },
    });
  }

  static initTimes(root: RootOf<'OrderHelp'>): void {
    fill(root, { LabelTimes: text(Show.timesToHelpLeft, helpsLeft()) });
  }

  static initRequests(root: RootOf<'OrderHelp'>): void {
    fill(root, { List_3: game.OrderManager.getHelpList().map(requestCell) });
  }

  static initRecords(root: RootOf<'OrderHelp'>): void {
    fill(root, { List_2: latestFirst().map(recordCell) });
  }

  static initTabsByA11y(): FocusItem[] {
    const entries = tabs.map(({ said }, index) => rowEntry('Button_List_1', index, index + 1, spoken(said)));
    return [...entries, helpEntry()];
  }

  /** What a double tap on a request does today, and how often. */
  static offerWords(): string {
    return canHelp()
      ? [spoken(Say.tapToHelp), spoken(Say.timesToHelpLeft, helpsLeft())].join()
      : spoken(Say.enoughForToday);
  }

  static initPageByA11y(page: Page): FocusItem[] {
    if (page === Page.None) return [];
    return page === Page.Requests ? OrderHelpMethod.initRequestsByA11y() : OrderHelpMethod.initRecordsByA11y();
  }

  static initRequestsByA11y(): FocusItem[] {
    return game.OrderManager.getHelpList().map((request, index) => {
      const order = orderOf(request);
      const lists = [entriesOf(order), coinsFor(order), thingsFor(order)];
      const [need = '', coins = '', things = ''] = lists.map((list) => game.ItemManager.getListTTSByItemList(list));
      const lacks = lackWords(needOf(request));
      const has = lacks.length ? lacks : [spoken(Say.youHaveItAll)];
      const words = [...whoIs(request), spoken(Say.required), need, ...has, spoken(Say.gives), coins, things];
      return { ...rowEntry('Button_List_3', index, request, ...words), about: request.seqId };
    });
  }

  /** In the order of their arrival. Each entry is known by the row in which it is drawn. */
  static initRecordsByA11y(): FocusItem[] {
    const rows = latestFirst();
    return game.OrderManager.getHelpRecordList().map((record) => {
      const [thing] = needOf(record);
      const date = game.Utilities.timestampToDate(record.time, spoken(Say.helpDateFormat));
      const brought = soMany(thing?.count, thing?.table);
      const words = [...whoIs(record), date, spoken(Say.broughtYou), brought];
      return rowEntry('Record', rows.indexOf(record), record, ...words);
    });
  }
}

const counted = (thing: RewardEntry) => ({ Number: countOf(thing), data: thing });

/** Names of other players are shown without markup. */
function requestCell(request: OrderHelpRequest) {
  const order = orderOf(request);
  const [need] = needOf(request);
  return {
    Head: portrait(game.JsonTool.findRow('RoleHead', request.headId)?.imageId),
    PlayerName: escapeText(request.name),
    Type: kindText(request),
    OrderName: nameOf(need?.table),
    ...artIn('Item', need),
    'Item.Number': need ? owned(need) : '',
    List_4: coinsFor(order).map((thing) => ({ ...artOf(thing), ...counted(thing) })),
    List_5: thingsFor(order).map((thing) => ({ ...framedArtOf(thing), ...counted(thing) })),
    data: request,
  };
}

function recordCell(record: OrderHelpRecord) {
  const [thing] = needOf(record);
  return {
    Content: text(
      Show.helpRecord,
      escapeText(record.name),
      kindText(record),
      thing?.count,
      nameFor(thing?.count, thing?.table),
    ),
    Date: game.Utilities.timestampToDate(record.time, text(Show.helpDateFormat)),
    data: record,
  };
}
