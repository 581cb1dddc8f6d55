import { game } from '../../core/game.ts';
import { fill } from '../../core/PanelMethod.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { colored, nameOf, text } from '../../core/words.ts';
import { type List, type Node, tweens } from '../../engine/index.ts';
import { priceOf } from '../../managers/items/prices.ts';
import type { ProductChoice } from '../../managers/town/production.ts';
import { savedTime } from '../../rules/production.ts';
import { artOf, priceCells } from '../shared/thing.ts';
import type { OrderNeeds } from './orderNeeds.ts';
import type { Line } from './productionLine.ts';
import { placeCells, withExtra, workCells } from './productLines.ts';

/** The signs for the uses of a product, in the order of `OrderNeeds`. */
const signs = [10992, 10993, 10994];

/** The products of a line, and the chosen one. */
export interface Choice {
  readonly line: Line;
  readonly products: readonly ProductChoice[];
  readonly chosen?: ProductChoice;
  readonly needs: OrderNeeds;
}

export const productsOf = ({ building, capacity }: Line): ProductChoice[] =>
  game.SceneManager.getProductListById(building.buildingId, capacity);

export const isTooHard = (line: Line, { table }: ProductChoice): boolean => line.capacity < table.productsDifficulty;

/** The extra yield of a product; 0 if it can't be made. */
export const extraOf = (line: Line, product: ProductChoice): number =>
  isTooHard(line, product) ? 0 : line.extra(product.table);

const listOf = (root: Node) => root.find('ProductList.List_12') as List;

export function drawChoice(root: Node, { line, products, chosen, needs }: Choice): void {
  const list = listOf(root);
  list.render = (cell, index) => fill(cell, { 'Lock.Lock': { visible: !products[index]?.owned } });
  fill(root, {
    'ProductList.List_11': placeCells(line),
    'ProductList.List_12': products.map((product) => ({
      ...artOf({ table: product.itemTable }),
      Choose: { visible: product.id === chosen?.id },
      Number: withExtra(product.table.itemNum, extraOf(line, product)),
      Count: text(10076, game.StringUtil.formatNumber(game.ItemManager.getItem(product.itemTable.id)?.count ?? 0)),
      Lock: { visible: !product.owned || isTooHard(line, product) },
      List_14: signs.filter((_, i) => needs[i]?.has(product.itemTable.id)).map((sign) => ({ Icon: uiPicture(sign) })),
      data: product,
    })),
  });
  drawCurrent(root, line);
  if (chosen) drawDetails(root, line, chosen);
}

const drawCurrent = (root: Node, line: Line): void =>
  fill(root.find('ProductList.CurBox') as Node, workCells(line, 'OpenSpeedUpBtn_1'));

/** Draws the needs of the chosen product, and the button that starts it. */
function drawDetails(root: Node, line: Line, product: ProductChoice): void {
  const { itemTable, table, owned } = product;
  const price = priceOf(table);
  fill(root, {
    'ProductList.Bg_4.Label': nameOf(itemTable),
    'ProductList.Bg_5.List_13': priceCells(price).map(({ Name: _, ...cell }) => cell),
    'ProductList.Bg_5.Label': { visible: !price.ids.length },
    'ProductList.Bg_6.Label': game.StringUtil.getTimeText(table.time * 1000) + saving(savedTime(table, line.speed)),
    'ProductList.ProductBtn': { label: text(owned ? (isTooHard(line, product) ? 12093 : 10222) : 10126) },
  });
}

function saving(seconds: number): string {
  if (!seconds) return '';
  return colored(text(10260, '-', game.Utilities.formatDurationBSeconds(seconds)));
}

/** Called every second: updates the time, and lets the signs swell and shrink. */
export function moveChoice(root: Node, line: Line, second: number): void {
  drawCurrent(root, line);
  const size = second % 2 ? 1 : 1.05;
  for (const cell of listOf(root).nodes)
    for (const sign of cell.visible ? (cell.child('List_14')?.nodes ?? []) : []) {
      const icon = sign.child('Icon');
      if (icon && sign.visible) tweens.to(icon.scale, { x: size, y: size }, 1000);
    }
}
