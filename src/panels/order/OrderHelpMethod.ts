import { game } from '../../core/game.ts';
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
  { name: 10378, picture: 10354, said: 10315 },
  { name: 10377, picture: 10355, said: 10314 },
] as const;

const FRIEND = 1;

/** The relations between players, in "TextTTS". */
const kinds: Readonly<Record<number, number>> = { 0: 10318, 1: 10316, 2: 10317 };

type Helper = Omit<OrderHelpRequest, 'headId'>;

const kindText = ({ type }: Helper): string => text(type === FRIEND ? 10373 : 10374);
const whoIs = ({ name, type }: Helper) => [spoken(10068, name), spoken(kinds[type] ?? 10318)];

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
    fill(root, { LabelTimes: text(10376, helpsLeft()) });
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
    return canHelp() ? [spoken(10321), spoken(78034, helpsLeft())].join() : spoken(10521);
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
      const has = lacks.length ? lacks : [spoken(10283)];
      const words = [...whoIs(request), spoken(10031), need, ...has, spoken(10320), coins, things];
      return { ...rowEntry('Button_List_3', index, request, ...words), about: request.seqId };
    });
  }

  /** In the order of their arrival. Each entry is known by the row in which it is drawn. */
  static initRecordsByA11y(): FocusItem[] {
    const rows = latestFirst();
    return game.OrderManager.getHelpRecordList().map((record) => {
      const [thing] = needOf(record);
      const date = game.Utilities.timestampToDate(record.time, spoken(10324));
      const brought = soMany(thing?.count, thing?.table);
      const words = [...whoIs(record), date, spoken(10325), brought];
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
    Content: text(10372, escapeText(record.name), kindText(record), thing?.count, nameFor(thing?.count, thing?.table)),
    Date: game.Utilities.timestampToDate(record.time, text(10375)),
    data: record,
  };
}
