import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { spoken, text } from '../../core/words.ts';
import { priceOf } from '../../managers/items/prices.ts';
import type { BuildingInfo, ProductQueueItem } from '../../managers/town/buildingInfo.ts';
import type { ProductChoice } from '../../managers/town/production.ts';
import { onReceiveProduct } from '../../map/collect.ts';
import { BY_RECIPE, FINISHED } from '../../rules/production.ts';
import { allowsPayment, allowsRoomFor } from '../shared/allows.ts';
import { isTooHard } from './productChoice.ts';
import { type Line, linesOf, productRow } from './productionLine.ts';

/** Starts a product on a line, or tells why that isn't possible. */
export function make(ctrl: PanelControl, line: Line, product: ProductChoice): void {
  const { productsDifficulty: skill } = product.table;
  if (isTooHard(line, product)) ctrl.refuse(text(12094, skill), spoken(11585, skill));
  else if (!product.owned) tellLock(ctrl, product);
  else if (line.isFull) ctrl.refuse(text(10542), spoken(10685));
  else if (allowsPayment(ctrl, priceOf(product.table), game.ItemManager.getGainListTTSByItemList, () => text(10462)))
    game.SenderService.C2S_ProductProduction({
      building_seq_id: line.building.id,
      products_id: product.id,
      produce_line_id: line.id,
    });
}

function tellLock(ctrl: PanelControl, { table }: ProductChoice): void {
  if (table.productsType === BY_RECIPE) return ctrl.refuse(text(12016), spoken(11494));
  const unmet = game.RoleManager.checkCondition(table);
  ctrl.refuse(typeof unmet === 'object' && unmet ? unmet.text : '');
}

const hasRoom = (ctrl: PanelControl, { productId }: ProductQueueItem): boolean =>
  allowsRoomFor(ctrl, { table: game.JsonTool.getExcelData('ItemCfg', productRow(productId).itemId) });

export function collect(ctrl: PanelControl, line: Line, item: ProductQueueItem): void {
  if (hasRoom(ctrl, item))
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
  if (!items.length && !game.BuildingManager.getHaveRankReward(building.id).haveRankReward) ctrl.refuse(spoken(10690));
  else if (items.every((item) => hasRoom(ctrl, item))) onReceiveProduct(building.id);
}
