import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { colored, type FocusItem, nameOf, rowEntry, spoken, text } from '../../core/words.ts';
import { tweens } from '../../engine/index.ts';
import { canPay } from '../../managers/items/itemLists.ts';
import { entriesOf, priceOf } from '../../managers/items/prices.ts';
import type { OrderSlot } from '../../managers/orders/OrderManager.ts';
import { canSail } from '../../managers/redpoints/orderNotices.ts';
import type { BuildingInfo, ProductQueueItem } from '../../managers/town/buildingInfo.ts';
import type { ProductChoice } from '../../managers/town/production.ts';
import { onReceiveProduct } from '../../map/collect.ts';
import { isLoaded, OrderState } from '../../rules/orders.ts';
import { BY_RECIPE, FINISHED, makingTime, savedTime } from '../../rules/production.ts';
import { ITEM } from '../../rules/things.ts';
import { allowsPayment, allowsRoomFor, allowsUse, hasRoomFor } from '../shared/allows.ts';
import { amountsOf, artOf, priceCells } from '../shared/thing.ts';
import { placeCells, placeEntries, withExtra, workCells } from './drawLines.ts';
import { type Line, linesOf, productRow } from './productionLine.ts';

/** Items that goods orders, cargo ships and bounty tasks ask for. */
export type OrderNeeds = readonly [
  orders: ReadonlySet<number>,
  ships: ReadonlySet<number>,
  bounties: ReadonlySet<number>,
];

export const noNeeds: OrderNeeds = [new Set(), new Set(), new Set()];

const itemsOf = ({ orderTable }: OrderSlot): readonly number[] =>
  orderTable?.costId.filter((_, i) => orderTable.costType[i] === ITEM) ?? [];

/** Counts the open orders, what ships that can still sail today lack, and the bounty tasks that haven't begun. */
export function orderNeeds(): OrderNeeds {
  const { OrderManager } = game;
  const open = OrderManager.getOrderList().filter(({ state }) => state === OrderState.Open);
  const loading = OrderManager.getCargoShipList().filter(canSail);
  const loads = loading.flatMap(({ ordersList }) => ordersList).filter(({ state }) => !isLoaded(state));
  const waiting = OrderManager.getBountyTaskTotalData().task_info_list.filter(({ start_time }) => start_time === 0);
  return [
    new Set(open.flatMap(itemsOf)),
    new Set(loads.flatMap(itemsOf)),
    new Set(waiting.flatMap(({ cost_list }) => cost_list.flatMap(({ type, id }) => (type === ITEM ? [id] : [])))),
  ];
}

// ---- what can be made ----

/** The signs for the uses of a product, in the order of `OrderNeeds`. */
const signs = [Picture.forOrder, Picture.forShip, Picture.forBounty];

export const productsOf = ({ building, capacity }: Line): ProductChoice[] =>
  game.SceneManager.getProductListById(building.buildingId, capacity);

const isTooHard = (line: Line, { table }: ProductChoice): boolean => line.capacity < table.productsDifficulty;

/** The extra yield of a product; 0 if it can't be made. */
export const extraOf = (line: Line, product: ProductChoice): number =>
  isTooHard(line, product) ? 0 : line.extra(product.table);

const listOf = (root: RootOf<'Product'>) => root.find('ProductList.List_12');

export function drawChoice(
  root: RootOf<'Product'>,
  line: Line,
  chosen: ProductChoice | undefined,
  needs: OrderNeeds,
): void {
  fill(root, {
    'ProductList.List_11': placeCells(line),
    'ProductList.List_12': productsOf(line).map((product) => ({
      ...artOf({ table: product.itemTable }),
      Choose: { visible: product.id === chosen?.id },
      Number: withExtra(product.table.itemNum, extraOf(line, product)),
      Count: text(Show.owned, game.StringUtil.formatNumber(game.ItemManager.getItem(product.itemTable.id)?.count ?? 0)),
      Lock: { visible: !product.owned || isTooHard(line, product) },
      'Lock.Lock': { visible: !product.owned },
      List_14: signs.filter((_, i) => needs[i]?.has(product.itemTable.id)).map((sign) => ({ Icon: uiPicture(sign) })),
      data: product,
    })),
  });
  drawCurrent(root, line);
  if (chosen) drawDetails(root, line, chosen);
}

const drawCurrent = (root: RootOf<'Product'>, line: Line): void =>
  fill(root.find('ProductList.CurBox'), workCells(line, 'OpenSpeedUpBtn_1'));

/** Draws the needs of the chosen product, and the button that starts it. */
function drawDetails(root: RootOf<'Product'>, line: Line, product: ProductChoice): void {
  const { itemTable, table, owned } = product;
  const price = priceOf(table);
  fill(root, {
    'ProductList.Bg_4.Label': nameOf(itemTable),
    'ProductList.Bg_5.List_13': priceCells(price).map(({ Name: _, ...cell }) => cell),
    'ProductList.Bg_5.Label': { visible: !price.ids.length },
    'ProductList.Bg_6.Label': game.StringUtil.getTimeText(table.time * 1000) + saving(savedTime(table, line.speed)),
    'ProductList.ProductBtn': {
      label: text(owned ? makingWords(line, product) : Show.locked),
      gray: !owned || isTooHard(line, product) || (!!line.worker && !canPay(price)),
    },
  });
}

/** What the button says: make it, or what is missing on the line. */
function makingWords(line: Line, product: ProductChoice) {
  if (!line.worker) return Show.assignSomebodyFirst;
  return isTooHard(line, product) ? Show.nobodyCanMakeIt : Show.makeProduct;
}

function saving(seconds: number): string {
  if (!seconds) return '';
  return colored(text(Show.changeInBrackets, '-', game.Utilities.formatDurationBSeconds(seconds)));
}

/** Called every second: updates the time, and lets the signs swell and shrink. */
export function moveChoice(root: RootOf<'Product'>, line: Line, second: number): void {
  drawCurrent(root, line);
  const size = second % 2 ? 1 : 1.05;
  for (const cell of listOf(root).nodes)
    for (const sign of cell.visible ? (cell.child('List_14')?.nodes ?? []) : []) {
      const icon = sign.child('Icon');
      if (icon && sign.visible) tweens.to(icon.scale, { x: size, y: size }, 1000);
    }
}

// ---- what is done ----

export function make(ctrl: PanelControl, line: Line, product: ProductChoice): void {
  const { productsDifficulty: skill } = product.table;
  if (isTooHard(line, product)) ctrl.refuse(text(Show.needsSkill, skill), spoken(Say.needsSkill, skill));
  else if (!product.owned) tellLock(ctrl, product);
  else if (line.isFull) ctrl.refuse(text(Show.lineFull), spoken(Say.lineFull));
  else if (
    allowsPayment(ctrl, priceOf(product.table), game.ItemManager.getGainListTTSByItemList, () =>
      text(Show.notEnoughMaterials),
    )
  )
    game.SenderService.C2S_ProductProduction({
      building_seq_id: line.building.id,
      products_id: product.id,
      produce_line_id: line.id,
    });
}

function tellLock(ctrl: PanelControl, { table }: ProductChoice): void {
  if (table.productsType === BY_RECIPE) ctrl.refuse(text(Show.recipeUnknown), spoken(Say.recipeUnknown));
  else allowsUse(ctrl, table);
}

const productIn = ({ productId }: ProductQueueItem) => ({
  table: game.JsonTool.getExcelData('ItemCfg', productRow(productId).itemId),
  count: 1,
});

export function collect(ctrl: PanelControl, line: Line, item: ProductQueueItem): void {
  if (allowsRoomFor(ctrl, productIn(item)))
    game.SenderService.C2S_ProductHarvest({
      building_seq_id: line.building.id,
      produce_seq_id: item.id,
      produce_line_id: line.id,
    });
}

/** Takes a building's products and its idle reward. The present line, or else the first, decides whether they fit. */
export function collectAll(ctrl: PanelControl, building: BuildingInfo, current: number): void {
  const done = linesOf(building)
    .map((line) => ({ line, items: line.queue.filter(({ state }) => state === FINISHED) }))
    .filter(({ items }) => items.length);
  const items = (done.find(({ line }) => line.id === current) ?? done[0])?.items ?? [];
  const isEarned = game.BuildingManager.getHaveRankReward(building.id).haveRankReward;
  const products = items.map(productIn);
  if (!items.length && !isEarned) ctrl.refuse(spoken(Say.nothingDoneYet));
  // The idle reward needs no room. By ear the entry says that the products stay.
  else if (isEarned && !products.every((product) => hasRoomFor([product]))) {
    game.TipsManager.showTip(Show.warehouseFull);
    game.SenderService.C2S_BuildingAFKReward({ building_seq_id: building.id });
  } else if (products.every((product) => allowsRoomFor(ctrl, product))) onReceiveProduct(building.id);
}

// ---- what is heard ----

/** The uses of a product, in the order of `OrderNeeds`. */
const waiting = [Say.anOrder, Say.aShip, Say.aBounty];

export function productEntries(line: Line, needs: OrderNeeds): FocusItem[] {
  const products = productsOf(line);
  const entries = products.map((product, index) => {
    const isAlone = !products.some((one) => one !== product && one.itemTable.desId === product.itemTable.desId);
    // All dishes have the same description, so only single products have theirs said.
    const description = isAlone ? [game.StringUtil.getString('TextItem', product.itemTable.desId)] : [];
    return rowEntry('ProductBtn', index, product, ...productWords(line, product, needs), ...description);
  });
  // An empty line has no queue to go through, so the place that can be bought is also said here.
  return line.queue.length ? entries : [...entries, ...placeEntries(line).slice(line.places, line.places + 1)];
}

/** The reason why a product can't be made; undefined if it can. */
function hurdle(line: Line, product: ProductChoice): string | undefined {
  if (!product.owned) return spoken(Say.locked);
  if (isTooHard(line, product)) return spoken(Say.takesSkill, product.table.productsDifficulty);
  return game.ItemManager.checkConsumeItem(priceOf(product.table)).length ? spoken(Say.notEnoughMaterials) : undefined;
}

function productWords(line: Line, product: ProductChoice, needs: OrderNeeds): string[] {
  const { itemTable, owned, table } = product;
  const against = hurdle(line, product);
  const wanted = waiting.filter((_, i) => needs[i]?.has(itemTable.id)).map((id) => spoken(id));
  const extra = extraOf(line, product);
  const materials = entriesOf(table);
  return [
    nameOf(itemTable),
    ...(against ? [against] : []),
    ...(wanted.length ? [spoken(Say.wantedFor, wanted.join(','))] : []),
    ...(owned ? [spoken(Say.productMakes, table.itemNum)] : []),
    ...(extra > 0 ? [spoken(Say.extraCount, extra)] : []),
    ...(owned
      ? [
          spoken(Say.itemStock, game.ItemManager.getItem(itemTable.id)?.count ?? 0),
          spoken(Say.takesTime, game.Utilities.formatDurationBSeconds(makingTime(table, line.speed))),
        ]
      : []),
    ...(owned && materials.length ? [spoken(Say.needsMaterials, amountsOf(materials))] : []),
    ...(against || line.isFull ? [] : [spoken(Say.tapToMakeProduct)]),
  ];
}
