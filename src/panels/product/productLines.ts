import { game } from '../../core/game.ts';
import { fill, type Value } from '../../core/PanelMethod.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { text } from '../../core/words.ts';
import { type List, type Node, tweens } from '../../engine/index.ts';
import { priceOf } from '../../managers/items/prices.ts';
import type { ProductQueueItem } from '../../managers/town/buildingInfo.ts';
import { artOf, priceCells } from '../shared/thing.ts';
import { type Line, productRow } from './productionLine.ts';

const MORE = '#61b629';
const DONE = '#77ca1d';

/** A place in the queue of a line, from 0; the first one is the product in work. */
export interface Place {
  readonly line: number;
  readonly place: number;
}

export const withExtra = (count: number, extra: number): string =>
  extra > 0 ? count + text(10617, game.StringUtil.getColorText(String(extra), MORE)) : String(count);

const done = (): string => game.StringUtil.getColorText(text(10220), DONE);

function made(line: Line, item: ProductQueueItem | undefined): { Icon: string; Number: string } {
  if (!item) return { Icon: '', Number: '' };
  const product = productRow(item.productId);
  return {
    Icon: artOf({ table: game.JsonTool.getExcelData('ItemCfg', product.itemId) }).Icon,
    Number: withExtra(product.itemNum, line.extra(product)),
  };
}

/** The time until the first product of a line is finished. */
export function timeOf(line: Line): string {
  const [item] = line.queue;
  if (!item) return '';
  if (line.isFinished(item)) return done();
  return item.productTime ? game.Utilities.formatCountdownTwoUnits(line.left(item)) : text(10219);
}

/** The present work of a line. `speedUp` is the name of the button for speed. */
export function workCells(line: Line, speedUp: string): Record<string, Value> {
  const [item] = line.queue;
  const isBusy = !!item?.productTime && !line.isFinished(item);
  return {
    ...made(line, item),
    Kong: { visible: !item },
    Time: timeOf(line),
    [speedUp]: { visible: isBusy },
    State: line.worker ? text(isBusy ? 12009 : 12008) : text(12010),
  };
}

/** The places after the first one. The first locked one can be bought. */
export function placeCells(line: Line): object[] {
  return Array.from({ length: line.row.maxQueue - 1 }, (_, i) => {
    const place = i + 1;
    const item = line.queue[place];
    const [isNext, isLocked] = [place === line.places, place >= line.places];
    return {
      ...made(line, item),
      Kong: { visible: !item && !isLocked },
      Lock: { visible: isLocked && !isNext },
      Cover: { visible: isLocked && !isNext },
      Unlock: { visible: isNext },
      Time: item ? (line.isFinished(item) ? done() : text(10219)) : '',
      data: { line: line.id, place } satisfies Place,
    };
  });
}

const listOf = (root: Node) => root.find('Production.List_8') as List;

/** Draws the lines of a building: open ones, those that can be opened, and those that need a higher level. */
export function drawLines(root: Node, lines: readonly Line[]): void {
  const list = listOf(root);
  fill(root, { 'Production.List_2': lines.map(() => ({})) });
  list.render = (cell, index) => drawLine(cell, lines[index] as Line);
  list.array = lines.map((line) => {
    const isShut = !line.isOpen && !!game.RoleManager.checkCondition(line.row);
    const isForSale = !line.isOpen && !isShut;
    return {
      UnLockBox: { visible: line.isOpen },
      Bg_6: { visible: isShut },
      Bg_7: { visible: isForSale },
      Button_List_UnLock: { visible: line.isOpen },
      Button_List_UnCon: { visible: isShut },
      Button_List_Open: { visible: isForSale },
      data: { line: line.id, place: 0 } satisfies Place,
    };
  });
}

function drawLine(cell: Node, line: Line): void {
  if (line.isOpen) return drawWork(cell.child('UnLockBox') as Node, line);
  const [condition] = conditionsOf(line);
  fill(cell, {
    'Bg_6.Name': line.name,
    'Bg_6.Label': condition?.text ?? '',
    'Bg_7.Name': line.name,
    'Bg_7.List_10': priceCells(priceOf(line.row)).map(({ Name: _, ...cell }) => cell),
  });
}

export function conditionsOf({ row }: Line) {
  const conditions = game.RoleManager.getCondition(row);
  return typeof conditions === 'object' ? (conditions ?? []) : [];
}

function drawWork(box: Node, line: Line): void {
  fill(box, {
    Name: line.name,
    Head: line.worker?.head ?? '',
    Logo: { visible: !line.worker, skin: uiPicture(10619) },
    ...workCells(line, 'OpenSpeedUpBtn'),
    List_9: placeCells(line),
  });
}

/** Called every second: updates the times, and lets the sign of an empty workplace swell. */
export function moveLines(root: Node, lines: readonly Line[]): void {
  for (const [index, line] of lines.entries()) {
    const box = line.isOpen && listOf(root).cellAt(index)?.child('UnLockBox');
    if (!box) continue;
    fill(box, workCells(line, 'OpenSpeedUpBtn'));
    if (!line.worker) swell((box.child('Logo') as Node).scale);
  }
}

function swell(scale: Node['scale']): void {
  tweens.stop(scale);
  scale.set(0.9);
  tweens.chain(scale, [
    [{ x: 1.1, y: 1.1 }, 500],
    [{ x: 0.9, y: 0.9 }, 500],
  ]);
}
