import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill, type Value } from '../../core/PanelMethod.ts';
import type { CellOf, RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, soMany, spoken, text } from '../../core/words.ts';
import { gently, type Node, tweens } from '../../engine/index.ts';
import { entriesOf, priceOf } from '../../managers/items/prices.ts';
import type { BuildingInfo, ProductQueueItem } from '../../managers/town/buildingInfo.ts';
import { SECOND_KITCHEN } from '../../rules/buildingKinds.ts';
import { percents } from '../../rules/percents.ts';
import { FINISHED, PRODUCING } from '../../rules/production.ts';
import { total } from '../../rules/total.ts';
import { helpAndRankEntries, upgradeEntry } from '../building/buildingWays.ts';
import { earningsOf } from '../building/IdleReward.ts';
import { artOf, priceCells } from '../shared/thing.ts';
import { type Line, linesOf, productName, productRow } from './productionLine.ts';

const MORE = '#61b629';
const DONE = '#77ca1d';

/** A place in the queue of a line, from 0; the first one is the product in work. */
export interface QueuePlace {
  readonly line: number;
  readonly place: number;
}

export const withExtra = (count: number, extra: number): string =>
  extra > 0 ? count + text(Show.extraCount, game.StringUtil.getColorText(String(extra), MORE)) : String(count);

const done = (): string => game.StringUtil.getColorText(text(Show.done), DONE);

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
  return item.productTime ? game.Utilities.formatCountdownTwoUnits(line.left(item)) : text(Show.queued);
}

/** The present work of a line. `speedUp` is the name of the button for speed. */
export function workCells(line: Line, speedUp: string): Record<string, Value> {
  const [item] = line.queue;
  const isBusy = !!item?.productTime && !line.isFinished(item);
  return {
    ...made(line, item),
    // First somebody has to come.
    Kong: { visible: !item, alpha: line.worker ? 1 : 0.4 },
    Time: timeOf(line),
    [speedUp]: { visible: isBusy },
    State: line.worker ? text(isBusy ? Show.lineBusy : Show.lineFree) : text(Show.noStaffYet),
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
      Time: item ? (line.isFinished(item) ? done() : text(Show.queued)) : '',
      data: { line: line.id, place } satisfies QueuePlace,
    };
  });
}

const listOf = (root: RootOf<'Product'>) => root.find('Production.List_8');

/** Draws the lines of a building: open ones, those that can be opened, and those that need a higher level. */
export function drawLines(root: RootOf<'Product'>, lines: readonly Line[]): void {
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
      data: { line: line.id, place: 0 } satisfies QueuePlace,
    };
  });
}

function drawLine(cell: CellOf<'Product', 'Production.List_8'>, line: Line): void {
  if (line.isOpen) return drawWork(cell.find('UnLockBox'), line);
  const [condition] = lineConditions(line);
  fill(cell, {
    'Bg_6.Name': line.name,
    'Bg_6.Label': condition?.text ?? '',
    'Bg_7.Name': line.name,
    'Bg_7.List_10': priceCells(priceOf(line.row)).map(({ Name: _, ...cell }) => cell),
  });
}

function lineConditions({ row }: Line) {
  const conditions = game.RoleManager.getCondition(row);
  return typeof conditions === 'object' ? (conditions ?? []) : [];
}

function drawWork(box: Node, line: Line): void {
  fill(box, {
    Name: line.name,
    Head: line.worker?.head ?? '',
    Logo: { visible: !line.worker, skin: uiPicture(Picture.addWorker) },
    ...workCells(line, 'OpenSpeedUpBtn'),
    List_9: placeCells(line),
  });
}

/** Called every second: updates the times, and lets the sign of an empty workplace swell. */
export function moveLines(root: RootOf<'Product'>, lines: readonly Line[]): void {
  for (const [index, line] of lines.entries()) {
    const box = line.isOpen && listOf(root).cellAt(index)?.find('UnLockBox');
    if (!box) continue;
    fill(box, workCells(line, 'OpenSpeedUpBtn'));
    if (!line.worker) swell(box.find('Logo').scale);
  }
}

function swell(scale: Node['scale']): void {
  tweens.stop(scale);
  scale.set(0.9);
  tweens.chain(scale, [
    [{ x: 1.1, y: 1.1 }, 500, gently],
    [{ x: 0.9, y: 0.9 }, 500, gently],
  ]);
}

// ---- what is heard ----

const row = (index: number, data: unknown, { gameObj, ...words }: FocusItem): FocusItem => ({
  ...words,
  gameObj: { ...gameObj, index },
  data,
});

// ---- the building ----

/** The worker and the product of each line, or the conditions to open it. */
const lineEntries = (lines: readonly Line[]): FocusItem[] =>
  lines.flatMap((line, index) =>
    (line.isOpen ? [staffEntry(line), queueEntry(line)] : [closedEntry(line)]).map((each) =>
      row(index, { line: line.id, place: 0 } satisfies QueuePlace, each),
    ),
  );

function closedEntry(line: Line): FocusItem {
  if (game.RoleManager.checkCondition(line.row))
    return entry('ConditionBtn', line.name, lineConditions(line)[0]?.tts ?? '');
  const price = entriesOf(line.row).map(({ count, havingCount = 0, table }) =>
    spoken(Say.openingCosts, soMany(count, table), soMany(havingCount, table)),
  );
  return entry('OpenLineBtn', line.name, ...price, spoken(Say.tapToOpenLine));
}

function staffEntry(line: Line): FocusItem {
  const { name, worker, queue } = line;
  if (!worker) return entry('Button_List_8', name, spoken(Say.lineStaff), spoken(Say.nobody), spoken(Say.tapToChoose));
  const [first] = queue;
  const work = spoken(first && !line.isFinished(first) ? Say.lineAtWork : Say.lineFree);
  const speed = spoken(Say.lineSpeed, name, percents(line.speed));
  return entry(
    'Button_List_8',
    name,
    spoken(Say.lineStaff),
    spoken(Say.memberName, worker.name),
    work,
    speed,
    spoken(Say.tapToChangeStaff),
  );
}

const doneOn = ({ queue }: Line): number => queue.filter(({ state }) => state === FINISHED).length;

function queueEntry(line: Line): FocusItem {
  const { name, queue, places, row, worker } = line;
  const done = doneOn(line);
  const [first] = queue;
  const free = places - queue.length;
  const locked = row.maxQueue - places;
  return entry(
    'OrderListBtn',
    name,
    spoken(Say.products),
    ...(done ? [spoken(Say.productsDone, done)] : []),
    ...(first?.state === PRODUCING
      ? [spoken(Say.nextProductIn, game.Utilities.formatCountdownTwoUnits(line.left(first)))]
      : []),
    // Without staff a free place can't be used yet.
    ...(worker
      ? [spoken(Say.placesFree, free), ...(locked > 0 ? [spoken(Say.moreToUnlock, locked)] : [])]
      : [text(Show.assignSomebodyFirst)]),
    // A full line at work only needs time.
    ...(done || (worker && free > 0) ? [spoken(Say.tapToChoose)] : []),
  );
}

/** The button that collects everything is grey until there is something. */
export function showCollect(root: RootOf<'Product'>, building: BuildingInfo): void {
  fill(root, { 'Production.HarvestBtn': { gray: !collectEntry(building).length } });
}

/** The entry that collects all products and the idle reward, once there is something. */
function collectEntry(building: BuildingInfo): FocusItem[] {
  const done = total(linesOf(building), doneOn);
  const isEarned = game.BuildingManager.getHaveRankReward(building.id).haveRankReward;
  if (!done && !isEarned) return [];
  const isFull = done > 0 && game.ItemManager.isWarehouseFull();
  return [
    entry(
      'HarvestBtn',
      text(Show.collectAll),
      ...(done ? [spoken(Say.productsDone, done)] : []),
      ...(isFull ? [spoken(Say.warehouseFull)] : []),
      ...(isEarned ? earningsOf(building) : []),
      ...(isEarned || !isFull ? [spoken(Say.tapToCollect)] : []),
    ),
  ];
}

/** The lines, the ways that lead on, and what can be taken. The second kitchen has no levels. */
export const buildingEntries = (building: BuildingInfo, reward: readonly FocusItem[]): FocusItem[] => [
  ...lineEntries(linesOf(building)),
  ...(building.buildingId === SECOND_KITCHEN ? [] : [upgradeEntry(building, spoken(Say.notPossibleYet))]),
  ...helpAndRankEntries(building),
  ...reward,
  ...collectEntry(building),
];

// ---- the queue of a line ----

export const placeEntries = (line: Line): FocusItem[] =>
  Array.from({ length: line.row.maxQueue }, (_, place) =>
    row(place, { line: line.id, place } satisfies QueuePlace, placeEntry(line, place)),
  );

function placeEntry(line: Line, place: number): FocusItem {
  const item = line.queue[place];
  if (item) return itemEntry(line, item);
  const [what, todo] =
    place < line.places
      ? [Say.freePlace, Say.tapToChooseProduct]
      : [Say.lockedPlace, place === line.places ? Say.tapToUnlockPlace : 0];
  return entry('Button_List_11', spoken(what), ...(todo ? [spoken(todo)] : []));
}

export const doneWords = ({ productId }: ProductQueueItem): string =>
  [productName(productRow(productId)), spoken(Say.ready)].join(',');

function itemEntry(line: Line, item: ProductQueueItem): FocusItem {
  const name = spoken(Say.itemName, productName(productRow(item.productId)));
  if (line.isFinished(item)) return entry('Button_List_11', name, spoken(Say.ready), spoken(Say.tapToCollect));
  if (!item.productTime) return entry('Button_List_11', name, spoken(Say.queued));
  const left = spoken(Say.workTimeLeft, game.Utilities.formatCountdownTwoUnits(line.left(item)));
  // Without a question all the needed items are spent, so the name is the price that must have been heard.
  return { ...entry('OpenSpeedUpBtn', name, left, spoken(Say.tapToSpeedUp)), price: name };
}
