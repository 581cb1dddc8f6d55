import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { CellOf, RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { portrait, uiPicture } from '../../core/uiPicture.ts';
import {
  colored,
  entry,
  type FocusItem,
  helpEntry,
  MOVING,
  nameOf,
  rowEntry,
  soMany,
  spoken,
  text,
} from '../../core/words.ts';
import { ease, type Node, tweens } from '../../engine/index.ts';
import { getListByArray } from '../../managers/items/itemLists.ts';
import { entriesOf, listed } from '../../managers/items/prices.ts';
import type { CargoShip, OrderSlot } from '../../managers/orders/OrderManager.ts';
import { canSail } from '../../managers/redpoints/orderNotices.ts';
import { BEFORE_SHIPS, isLoaded, OrderState } from '../../rules/orders.ts';
import { type Timer, timeLeft } from '../../rules/speedUp.ts';
import { ITEM, summed, things } from '../../rules/things.ts';
import { demandsOf } from '../shared/allows.ts';
import { hop } from '../shared/hop.ts';
import { artIn, artOf, countOf, lackWords, owned } from '../shared/thing.ts';
import { helperOf } from './friendsHelp.ts';
import { goodsOf, thingsFor } from './orders.ts';
import { helpSigns } from './signs.ts';

/** Things that ships may bring besides the reward. */
const finds = [121002, 121003, 121004, 121005, 121006];

/** The distance at which a ship is out of sight. */
const AWAY = 480;

/** The ship that shows before the first answer. */
const FIRST_SHIP = 24001;

/** The boxes over the ships. */
export enum Layer {
  None = 1,
  SpeedUp = 2,
  Packing = 3,
}

/** States of a ship that the player doesn't have. */
export enum Lock {
  Owned = 0,
  ForSale = 1,
  /** Its conditions aren't met yet. */
  Later = 2,
}

/** A place at the dock, with a ship or without. */
export interface ShipEntry {
  readonly cargoShipId: number;
  readonly isLock: Lock;
  readonly unlockTable: Tables['OrdersUnlockCfg'];
  readonly ship?: CargoShip;
}

export function shipsAtDock(): ShipEntry[] {
  const owned = game.OrderManager.getCargoShipList();
  return game.JsonTool.getExcelData('OrdersUnlockCfg').map((unlockTable) => {
    const { id: cargoShipId, costId } = unlockTable;
    const ship = owned.find((one) => one.cargoShipId === cargoShipId);
    const isLock = ship ? Lock.Owned : costId.length ? Lock.ForSale : Lock.Later;
    return { cargoShipId, isLock, unlockTable, ship };
  });
}

/** A ship has the name of its customer. */
export const shipName = ({ ship }: ShipEntry): string => nameOf(ship?.ordersList[0]?.OrderMainBodyCfgData);

export const isBack = ({ ship }: ShipEntry): boolean => !!ship && ship.startTime < 0;
export const isSailing = ({ ship }: ShipEntry): boolean => !!ship && ship.startTime > 0;

const voyagesLeft = ({ ship, unlockTable }: ShipEntry): number => unlockTable.shippingNum - (ship?.shippingNum ?? 0);

/** The ship is at the dock and can be loaded. */
export const isLoading = ({ ship }: ShipEntry): boolean => !!ship && canSail(ship);

export const openLoads = ({ ship }: ShipEntry): readonly OrderSlot[] =>
  (ship?.ordersList ?? []).filter(({ state }) => !isLoaded(state));

/** The length of the voyage, in milliseconds. */
export const voyageOf = ({ ship, unlockTable }: ShipEntry): Timer => ({
  total: unlockTable.refreshTime * 1000,
  start: ship?.startTime ?? 0,
  skipped: ship?.speedUpTime ?? 0,
});

const voyageTimeLeft = (entry: ShipEntry): number =>
  Math.max(timeLeft(voyageOf(entry), game.ServerTimeManager.serverTime), 0);

const findsAtDock = () => getListByArray({ types: finds.map(() => ITEM), ids: finds, counts: finds.map(() => 1) });

type ShipCell = CellOf<'ShipOrder', 'Order.List_1'>;

export class ShipOrderMethod extends PanelMethod {
  static initShipList(root: RootOf<'ShipOrder'>): void {
    fill(root, { 'Order.List_1': shipsAtDock().map((data) => ({ data })) });
  }

  static initProbability(root: RootOf<'ShipOrder'>): void {
    fill(root, {
      'Order.Probability.ListReward': findsAtDock().map((data) => ({ ...artOf(data), Name: nameOf(data.table), data })),
    });
  }

  /** All ships use the same cell. Parts that don't fit the ship are hidden. */
  static drawShip(cell: ShipCell, ship: ShipEntry): void {
    const { cargoShipId, isLock, unlockTable } = ship;
    const [person] = ship.ship?.ordersList ?? [];
    const picture = person?.OrderMainBodyCfgData?.resChaId ?? FIRST_SHIP + cargoShipId - 1;
    const isOwned = isLock === Lock.Owned;
    const size = isOwned ? 1 : 0.7;
    fill(cell, {
      Ship: { skin: portrait(picture), gray: !isOwned, scale: { x: size, y: size } },
      Sun: { visible: isOwned },
      Owned: { visible: isLock !== Lock.ForSale && !isSailing(ship) },
      Bg_1: { visible: isBack(ship) },
      Time: { visible: isSailing(ship) },
      Lock: { visible: isLock === Lock.Later },
      Unlock: { visible: isLock === Lock.ForSale },
      ShipBtn: { visible: isLock === Lock.Later || (isOwned && !ship.ship?.startTime && !isLoading(ship)) },
    });
    if (isLock === Lock.Later) drawLater(cell, ship);
    if (isLock === Lock.ForSale) {
      const [price] = entriesOf(unlockTable);
      fill(cell, {
        'Unlock.Icon': artOf(price).Icon,
        'Unlock.Number': String(price?.count ?? 0),
      });
    }
    if (isSailing(ship)) ShipOrderMethod.drawTime(cell, ship);
    if (isOwned) drawOwned(cell, ship);
  }

  /** In play by sight the packed load hops. With its last load the ship leaves. */
  static playPacked(root: RootOf<'ShipOrder'>, ship: ShipEntry, place: number): void {
    const cell = root.find('Order.List_1').cellAt(ship.cargoShipId - 1);
    if (!isSailing(ship)) return hop(cell?.find(`Owned.Order_${place}.Icon`));
    const picture = cell?.find('Ship');
    if (!picture || tweens.moves(picture)) return;
    const { x } = picture.position;
    const away = [{ position: { x: x + AWAY }, alpha: 0 }, 1200, { ease: ease.Quadratic.In }] as const;
    tweens.chain(picture, [away, [{ position: { x } }, 1], [{ alpha: 1 }, 300]]);
  }

  static drawTimes(root: RootOf<'ShipOrder'>): void {
    const list = root.find('Order.List_1');
    shipsAtDock().forEach((ship, i) => {
      const cell = list.cellAt(i);
      if (cell && isSailing(ship)) ShipOrderMethod.drawTime(cell, ship);
    });
  }

  static drawTime(cell: ShipCell, ship: ShipEntry): void {
    const time = game.Utilities.formatCountdownTwoUnits(voyageTimeLeft(ship));
    fill(cell, { 'Time.Label': time });
  }

  static initPacking(root: RootOf<'ShipOrder'>, load: OrderSlot): void {
    const [goods] = goodsOf(load);
    if (!goods) return;
    fill(root, {
      ...artIn('Packing.Item', goods),
      'Packing.Item.Count': String(goods.count),
      'Packing.Name': nameOf(goods.table),
      'Packing.Number': owned(goods),
      'Packing.PackBtn': { gray: (goods.havingCount ?? 0) < goods.count },
    });
  }

  /** Shows a box over the darkened dock, or none. */
  static switchLayer(root: RootOf<'ShipOrder'>, layer: Layer): void {
    const ground = { [Layer.None]: -1, [Layer.SpeedUp]: 19, [Layer.Packing]: 29 }[layer];
    fill(root, {
      Bg: { visible: layer !== Layer.None, zOrder: ground },
      SpeedUp: { visible: layer === Layer.SpeedUp, zOrder: 20 },
      Packing: { visible: layer === Layer.Packing, zOrder: 30 },
    });
  }

  static initShipsByA11y(): FocusItem[] {
    const rare = findsAtDock().map(({ table }) => {
      const quality = game.ItemManager.getTextByQuality(table?.quality ?? 1);
      return [nameOf(table), spoken(Say.ofQuality, quality)].join(',');
    });
    return [
      helpEntry(),
      ...shipsAtDock().map((ship, index) => ({
        TTS: describe(ship).join(','),
        gameObj: { name: 'Ship', index },
        data: ship,
        // A double tap that was meant to load the ship must not speed it up.
        about: `${ship.cargoShipId} ${isLoading(ship)}`,
      })),
      entry('ProbabilyBtn', spoken(Say.withLuck) + rare.join(',')),
    ];
  }

  static initLoadsByA11y({ ship }: ShipEntry): FocusItem[] {
    const moving = MOVING.map((id) => spoken(id));
    return (ship?.ordersList ?? []).map((load, i) => {
      const [goods] = goodsOf(load);
      const has = game.RedPointManager.checkRedPoint('shipLoad', [ship?.cargoShipId, load.index])
        ? [spoken(Say.youHaveItAll)]
        : lackWords(goodsOf(load));
      const words = [spoken(Say.box, load.index), soMany(goods?.count, goods?.table), loadState(load)];
      if (!isLoaded(load.state)) words.push(...has);
      if (!i)
        words.push(spoken(Say.sailsWhenPacked), ...(isLoaded(load.state) ? [] : [spoken(Say.tapToPack)]), ...moving);
      return { ...rowEntry('Load', i, load, ...words), about: load.seqId };
    });
  }

  static initPackingByA11y(about?: number): FocusItem[] {
    return [entry('PackBtn', spoken(Say.packBox)), entry('FindHelpBtn', spoken(Say.askForHelp))].map((one) => ({
      ...one,
      about,
    }));
  }
}

/** The states of a load that no friend has brought. */
const states = {
  [OrderState.Open]: Say.notPacked,
  [OrderState.Asked]: Say.helpAskedFor,
  [OrderState.Packed]: Say.packed,
} as const;

const loadState = (load: OrderSlot): string =>
  load.state === OrderState.Helped ? spoken(Say.hasHelped, helperOf(load)) : spoken(states[load.state]);

/** The first condition for a ship that the player doesn't have. */
export const firstCondition = ({ unlockTable }: ShipEntry): { readonly text: string; readonly tts: string } =>
  demandsOf(unlockTable)[0] ?? { text: '', tts: '' };

/** A ship that comes later lies there without a load. */
function drawLater(cell: ShipCell, entry: ShipEntry): void {
  const name = nameOf(game.JsonTool.findRow('OrderMainBodyCfg', BEFORE_SHIPS + entry.cargoShipId));
  const { text: Label } = firstCondition(entry);
  fill(cell, {
    'Owned.Name': name,
    'Owned.Count': '',
    'Owned.State': '',
    'Owned.Button_List_1': { visible: false },
    'Lock.Label': Label,
  });
  for (const place of [1, 2, 3, 4])
    fill(cell, { [`Owned.Box_${place}`]: { visible: false }, [`Owned.Order_${place}`]: { visible: false } });
}

function drawOwned(cell: ShipCell, entry: ShipEntry): void {
  const { ship, unlockTable } = entry;
  const left = voyagesLeft(entry);
  const isAtHome = isBack(entry);
  const count = colored(left, left > 0);
  fill(cell, {
    'Owned.Name': shipName(entry),
    'Owned.Count': text(Show.voyagesLeft, `${count}/${unlockTable.shippingNum}`),
    'Owned.State': text(isAtHome ? Show.backWithGoods : left > 0 ? Show.waitingForCargo : Show.restsAtDock),
    'Owned.Button_List_1': { visible: isAtHome },
    'Bg_1.List_2': isAtHome ? rewardCells(entry) : [],
  });
  for (const place of [1, 2, 3, 4]) {
    const load = ship?.ordersList.find(({ index }) => index === place);
    const isShown = !!load && (isAtHome || left > 0);
    fill(cell, { [`Owned.Box_${place}`]: { visible: !!load }, [`Owned.Order_${place}`]: { visible: isShown } });
    if (load && isShown) drawLoad(cell.find(`Owned.Order_${place}`) as Node, load, isAtHome);
  }
}

/** Draws the goods of a load, or what the ship has brought back. */
function drawLoad(box: Node, load: OrderSlot, isBack: boolean): void {
  const [goods] = isBack && load.orderTable ? thingsFor(load.orderTable) : goodsOf(load);
  const isAboard = !isBack && isLoaded(load.state);
  const sign = isBack ? undefined : helpSigns[load.state];
  fill(box, {
    Icon: isAboard ? uiPicture(Picture.doneCheck) : artOf(goods).Icon,
    Number: isAboard || !goods ? '' : game.StringUtil.formatNumber(goods.count),
    State: { visible: !!sign, skin: uiPicture(sign ?? 0) },
  });
}

/** The payment for all loads, with the sum of each currency. */
function rewardCells({ ship }: ShipEntry) {
  const pay = (ship?.ordersList ?? []).flatMap(({ orderTable }) =>
    orderTable
      ? things(orderTable.resourceRewardType, orderTable.resourceRewardId, orderTable.resourceRewardCount)
      : [],
  );
  return getListByArray(listed(summed(pay))).map((thing) => ({
    Icon: artOf(thing).Icon,
    Number: countOf(thing),
  }));
}

function describe(entry: ShipEntry): string[] {
  const { isLock, unlockTable } = entry;
  if (isLock === Lock.ForSale) {
    const price = game.ItemManager.getListTTSByItemList(entriesOf(unlockTable));
    return [spoken(Say.notYourShip), spoken(Say.required), price, spoken(Say.tapToBuyShip)];
  }
  if (isLock === Lock.Later) return [spoken(Say.notYourShip), firstCondition(entry).tts];
  return [shipName(entry), ...shipState(entry), spoken(Say.voyagesLeft, unlockTable.shippingNum, voyagesLeft(entry))];
}

function shipState(entry: ShipEntry): string[] {
  if (isBack(entry)) return [spoken(Say.ready), spoken(Say.tapToCollect)];
  if (!isSailing(entry)) return [spoken(isLoading(entry) ? Say.waitingForCargo : Say.restsAtDock)];
  const time = game.Utilities.formatCountdownTwoUnits(voyageTimeLeft(entry));
  return [spoken(Say.onItsWay), spoken(Say.backIn, time), spoken(Say.tapToSpeedUp)];
}
