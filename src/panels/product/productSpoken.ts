import { game } from '../../core/game.ts';
import { entry, type FocusItem, nameOf, rowEntry, soMany, spoken, text } from '../../core/words.ts';
import { entriesOf, priceOf } from '../../managers/items/prices.ts';
import type { BuildingInfo, ProductQueueItem } from '../../managers/town/buildingInfo.ts';
import type { ProductChoice } from '../../managers/town/production.ts';
import { SECOND_KITCHEN } from '../../rules/buildingKinds.ts';
import { percents } from '../../rules/percents.ts';
import { FINISHED, makingTime, PRODUCING } from '../../rules/production.ts';
import { total } from '../../rules/total.ts';
import { helpAndRankEntries, upgradeEntry } from '../building/buildingWays.ts';
import { earningsOf } from '../building/IdleReward.ts';
import { amountsOf } from '../shared/thing.ts';
import { extraOf, isTooHard, type OrderNeeds } from './productChoice.ts';
import { type Line, linesOf, productName, productRow } from './productionLine.ts';
import { conditionsOf, type Place } from './productLines.ts';

/** The uses of a product, in the order of `OrderNeeds`. */
const waiting = [11427, 11428, 11429];

const shortTime = (ms: number): string => game.Utilities.formatCountdownTwoUnits(ms);
const duration = (seconds: number): string => game.Utilities.formatDurationBSeconds(seconds);

const row = (index: number, data: unknown, { gameObj, ...words }: FocusItem): FocusItem => ({
  ...words,
  gameObj: { ...gameObj, index },
  data,
});

// ---- the building ----

/** The worker and the product of each line, or the conditions to open it. */
export const lineEntries = (lines: readonly Line[]): FocusItem[] =>
  lines.flatMap((line, index) =>
    (line.isOpen ? [staffEntry(line), queueEntry(line)] : [closedEntry(line)]).map((each) =>
      row(index, { line: line.id, place: 0 } satisfies Place, each),
    ),
  );

function closedEntry(line: Line): FocusItem {
  if (game.RoleManager.checkCondition(line.row))
    return entry('ConditionBtn', line.name, conditionsOf(line)[0]?.tts ?? '');
  const price = entriesOf(line.row).map(({ count, havingCount = 0, table }) =>
    spoken(11485, soMany(count, table), soMany(havingCount, table)),
  );
  return entry('OpenLineBtn', line.name, ...price, spoken(11486));
}

function staffEntry(line: Line): FocusItem {
  const { name, worker, queue } = line;
  if (!worker) return entry('Button_List_8', name, spoken(11522), spoken(11334), spoken(11481));
  const [first] = queue;
  const work = [...(!first || line.isFinished(first) ? [spoken(11489)] : []), ...(first ? [spoken(11488)] : [])];
  const speed = spoken(10875, name, percents(line.speed));
  return entry('Button_List_8', name, spoken(11522), spoken(11333, worker.name), ...work, speed, spoken(11474));
}

const doneOn = ({ queue }: Line): number => queue.filter(({ state }) => state === FINISHED).length;

function queueEntry(line: Line): FocusItem {
  const { name, queue, places, row } = line;
  const done = doneOn(line);
  const [first] = queue;
  return entry(
    'OrderListBtn',
    name,
    spoken(11523),
    ...(done ? [spoken(11476, done)] : []),
    ...(first?.state === PRODUCING ? [spoken(11477, shortTime(line.left(first)))] : []),
    spoken(11479, places - queue.length),
    ...(places < row.maxQueue ? [spoken(11480, row.maxQueue - places)] : []),
    // A full line at work only needs time.
    ...(done || places > queue.length ? [spoken(11481)] : []),
  );
}

/** The entry that collects all products and the idle reward, once there is something. */
export function collectEntry(building: BuildingInfo): FocusItem[] {
  const done = total(linesOf(building), doneOn);
  const isEarned = game.BuildingManager.getHaveRankReward(building.id).haveRankReward;
  const waiting = [...(done ? [spoken(11476, done)] : []), ...(isEarned ? earningsOf(building) : [])];
  return waiting.length ? [entry('HarvestBtn', text(72900), ...waiting, spoken(10110))] : [];
}

/** The entries that lead on from a building. The second kitchen has no levels. */
export const buildingEntries = (building: BuildingInfo): FocusItem[] => [
  ...(building.buildingId === SECOND_KITCHEN ? [] : [upgradeEntry(building, spoken(10873))]),
  ...helpAndRankEntries(building),
];

// ---- the queue of a line ----

export const placeEntries = (line: Line): FocusItem[] =>
  Array.from({ length: line.row.maxQueue }, (_, place) =>
    row(place, { line: line.id, place } satisfies Place, placeEntry(line, place)),
  );

/** An empty line has no queue to go through, so the place for sale is also told after the products. */
export const saleEntry = (line: Line): FocusItem[] =>
  line.queue.length ? [] : placeEntries(line).slice(line.places, line.places + 1);

function placeEntry(line: Line, place: number): FocusItem {
  const item = line.queue[place];
  if (item) return itemEntry(line, item);
  const [what, todo] = place < line.places ? [10135, 10129] : [10136, place === line.places ? 10131 : 0];
  return entry('Button_List_11', spoken(what), ...(todo ? [spoken(todo)] : []));
}

function itemEntry(line: Line, item: ProductQueueItem): FocusItem {
  const name = spoken(10033, productName(productRow(item.productId)));
  if (line.isFinished(item)) return entry('Button_List_11', name, spoken(10107), spoken(10110));
  if (!item.productTime) return entry('Button_List_11', name, spoken(10130));
  const left = spoken(10127, shortTime(line.left(item)));
  // Without a question all the needed items are spent, so the name is the price that must have been heard.
  return { ...entry('OpenSpeedUpBtn', name, left, spoken(10133)), price: name };
}

export function unlockEntry({ places }: Line, price: ReturnType<typeof priceOf>): FocusItem[] {
  const cost = game.ItemManager.getListTTSByItemList(game.ItemManager.getListByArray(price));
  return [entry('CapConfirmBtn', spoken(10140, places, places + 1), cost, spoken(10032))];
}

// ---- what can be made ----

export const productEntries = (line: Line, products: readonly ProductChoice[], needs: OrderNeeds): FocusItem[] =>
  products.map((product, index) => {
    const isAlone = !products.some((one) => one !== product && one.itemTable.desId === product.itemTable.desId);
    // All dishes have the same description, so only single products tell theirs.
    const description = isAlone ? [game.StringUtil.getString('TextItem', product.itemTable.desId)] : [];
    return rowEntry('ProductBtn', index, product, ...productWords(line, product, needs), ...description);
  });

/** The reason why a product can't be made; undefined if it can. */
function hurdle(line: Line, product: ProductChoice): string | undefined {
  if (!product.owned) return spoken(10101);
  if (isTooHard(line, product)) return spoken(11584, product.table.productsDifficulty);
  return game.ItemManager.checkConsumeItem(priceOf(product.table)).length ? spoken(10028) : undefined;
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
    ...(wanted.length ? [spoken(11426, wanted.join(','))] : []),
    ...(owned && materials.length ? [spoken(10961, amountsOf(materials))] : []),
    ...(owned ? [spoken(10532, duration(makingTime(table, line.speed))), spoken(11398, table.itemNum)] : []),
    ...(extra > 0 ? [spoken(11399, extra)] : []),
    ...(owned ? [spoken(10351, game.ItemManager.getItem(itemTable.id)?.count ?? 0)] : []),
    ...(against || line.isFull ? [] : [spoken(11490)]),
  ];
}
