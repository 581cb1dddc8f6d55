import { START_TICKET } from '../../../src/rules/bounties.ts';
import { CONDITION } from '../../../src/rules/conditions.ts';
import { DAY_POINTS, WEEK_POINTS } from '../../../src/rules/cycleTasks.ts';
import { GOAL } from '../../../src/rules/goals.ts';
import { DELIVERY_NOTE } from '../../../src/rules/orders.ts';
import { total } from '../../../src/rules/total.ts';
import { WAREHOUSE_TAB } from '../../../src/rules/warehouse.ts';
import type { Report } from './faults.ts';
import type { Row, Tables } from './read.ts';
import { picks, type Value } from './type.ts';

type Values = Row['values'];

const numbers = (value: Value = []): number[] => [value].flat().map(Number);

/** The rows of a table; none if it is missing. */
const rowsOf = (tables: Tables, table: string): Row[] => [...(tables.get(table)?.rows.values() ?? [])];

/** A list without entries. One that couldn't be read was already reported. */
export const isEmpty = (value?: Value): boolean => Array.isArray(value) && !value.length;

/** Finds what players never reach: tasks and conditions that ask for too much, and rows to which no way leads. */
export function checkReach(tables: Tables, report: Report): void {
  checkAsked(tables, report);
  checkFirst(tables, report);
  checkGames(tables, report);
  checkItems(tables, report);
  checkGoods(tables, report);
  checkHouses(tables, report);
  checkOutcomes(tables, report);
  checkBounties(tables, report);
  checkCycleTasks(tables, report);
  checkNamed(tables, report);
}

/** The highest level in a table, among the rows with this id in a column. */
function topOf(tables: Tables, table: string, column = '', id?: Value): number {
  const own = rowsOf(tables, table).filter(({ values }) => values[column] === id);
  return Math.max(0, ...own.map(({ values }) => Number(values.level ?? 0)));
}

const ofBuilding = (tables: Tables, id: Value = 0, column = ''): number[] =>
  numbers(tables.get('Building')?.rows.get(`${id}`)?.values[column]);

/** The most that tasks and conditions can ask for. */
function limitsOf(tables: Tables) {
  const count = (table: string) => rowsOf(tables, table).length;
  const top = (table: string, column?: string, id?: Value) => topOf(tables, table, column, id);
  const levelsOf = (building?: Value) => {
    const ids = rowsOf(tables, 'BuildingLevel').map(({ values }) => Number(values.id));
    return Math.max(1, ...ids.filter((id) => Math.floor(id / 1000) === building).map((id) => id % 1000));
  };

  /** By the type of a task. The other types count what players do again and again. */
  const goals: Readonly<Record<number, (task: Values) => number>> = {
    [GOAL.level]: () => top('RoleLevelCfg'),
    [GOAL.recipes]: () => count('RecipeCfg'),
    [GOAL.cards]: () => count('Card'),
    [GOAL.plots]: () => count('TerrainUnlock'),
    [GOAL.craftLevel]: () => top('CareerLevel'),
    [GOAL.buildingLevel]: ({ param2 }) => levelsOf(param2),
    [GOAL.cardLevel]: ({ param2 }) => top('CardLevel', 'cardId', param2),
    [GOAL.cardStar]: ({ param2 }) => top('CardStarLevel', 'cardId', param2),
    [GOAL.staffedLines]: ({ param3 }) => ofBuilding(tables, param3, 'produceLineList').length,
  };
  /** By the kind of a condition, with the number of the value that asks. */
  const conditions: Readonly<Record<number, readonly [asks: 0 | 1, most: (id?: number) => number]>> = {
    [CONDITION.level]: [0, () => top('RoleLevelCfg')],
    [CONDITION.cardStar]: [1, (card) => top('CardStarLevel', 'cardId', card)],
    [CONDITION.tradeLevel]: [0, () => count('Card')],
    [CONDITION.tradeStar]: [0, () => count('Card')],
    [CONDITION.levelSum]: [
      0,
      () => total(rowsOf(tables, 'Card'), ({ values }) => top('CardLevel', 'cardId', values.id)),
    ],
    [CONDITION.cardsAtLevel]: [0, () => count('Card')],
    [CONDITION.cards]: [0, () => count('Card')],
    [CONDITION.craftLevel]: [1, (career) => top('CareerLevel', 'careerId', career)],
    [CONDITION.buildingLevel]: [1, levelsOf],
  };
  return { goals, conditions };
}

/** Tasks, conditions and recipes can't ask for more than there is. */
function checkAsked(tables: Tables, report: Report): void {
  const { goals, conditions } = limitsOf(tables);
  const compare = (place: string, column: string, asked = 0, most = asked) => {
    if (asked > most) report(place, column, `asks for ${asked}, but the highest possible is ${most}`);
  };

  function checkTask({ place, values }: Row, goal: Value = 0): void {
    if (!goal) return;
    compare(place, 'param1', Number(values.param1), goals[Number(goal)]?.(values));
    if (values.param1 === 0) report(place, 'param1', 'is empty, so the task is done before it begins');
    if (goal === GOAL.handOver && isEmpty(values.costType))
      report(place, 'costType', 'is empty, but the task asks for things');
    if (goal === GOAL.product && !ofBuilding(tables, values.param2, 'productList').includes(Number(values.param3)))
      report(place, 'param3', `building ${values.param2} doesn't make product ${values.param3}`, true);
  }

  function checkConditions({ place, values }: Row, kinds?: Value): void {
    const params = [values.functionParam ? 'functionParam' : 'functionParam1', 'functionParam2'] as const;
    for (const [i, kind] of numbers(kinds).entries()) {
      const [asks = 0, most] = conditions[kind] ?? [];
      const given = params.map((name) => numbers(values[name])[i]);
      compare(place, params[asks], given[asks], most?.(given[0]));
    }
  }

  const checks: Readonly<Record<string, typeof checkTask>> = {
    goal: checkTask,
    deed: checkTask,
    condition: checkConditions,
  };
  for (const { columns, rows } of tables.values())
    for (const { name, type } of columns) {
      const check = checks[type.is];
      if (check) for (const row of rows.values()) check(row, row.values[name]);
    }
  for (const { place, values } of rowsOf(tables, 'RecipeCfg')) {
    const most = topOf(tables, 'CareerLevel', 'careerId', values.professionId);
    if (most) compare(place, 'level', Number(values.level), most);
  }
}

/** Nobody gets a dish that is made of itself, or a building that waits for another one or a task that asks for it. */
function checkFirst(tables: Tables, report: Report): void {
  const rows = (table: string) => [...(tables.get(table)?.rows ?? [])];
  const named = (pick: string, kinds?: Value, ids?: Value) =>
    numbers(kinds).map((kind, i) => `${picks[pick]?.[kind]} ${numbers(ids)[i]}`);
  const waiting = [
    ...rows('ProductsCostCfg').map(([, { place, values }]) => ({
      thing: `ItemCfg ${values.itemId}`,
      first: named('kind', values.costType, values.costId),
      place,
      column: 'costId',
    })),
    ...rows('Building').map(([id, { place, values }]) => ({
      thing: `Building ${id}`,
      first: named('condition', values.functionType, values.functionParam),
      place,
      column: 'functionParam',
    })),
  ];
  /** What players have before they get each thing, whichever way they choose. */
  const before = new Map<string, readonly string[]>();
  for (const { thing, first } of waiting)
    before.set(thing, before.get(thing)?.filter((one) => first.includes(one)) ?? first);
  for (const [id, { values }] of rows('MainTaskCfg')) {
    // Players look at buildings that are still closed, too.
    const asked = values.taskType === GOAL.lookAtBuilding ? {} : (picks.goal?.[Number(values.taskType)] ?? {});
    const things = Object.entries(asked).map(([column, table]) => `${table} ${values[column]}`);
    before.set(`MainTaskCfg ${id}`, [`MainTaskCfg ${Number(id) - 1}`, ...things]);
  }
  const needs = (one: string, thing: string, seen = new Set<string>()): boolean =>
    one === thing || (!seen.has(one) && !!before.get(one)?.some((next) => needs(next, thing, seen.add(one))));
  for (const { thing, place, column } of waiting)
    for (const one of before.get(thing) ?? [])
      if (needs(one, thing)) report(place, column, `asks for ${one}, which players get only after this`);
}

/** Each level of a skill game leads to the one that follows it in its skill. */
function checkGames(tables: Tables, report: Report): void {
  const gameOf = (type: Value = 0) => tables.get(`${picks.game?.[Number(type)]}`)?.rows ?? new Map<string, Row>();
  const known = new Set<Row | undefined>();
  for (const { values } of rowsOf(tables, 'SubAttributeCfg')) {
    const game = gameOf(values.gameType);
    const levels = numbers(values.gameId);
    const rows = levels.map((id) => game.get(`${id}`));
    for (const [i, level] of rows.entries()) {
      const [next = -1, given] = [levels[i + 1], Number(level?.values.nextLevelNumber)];
      known.add(level).add(game.get(`${given}`));
      const follows = next > 0 ? `${next} comes next` : 'this is the last level';
      // Levels that are missing or lead back were already reported.
      if (level && given !== next && !rows.includes(undefined) && !levels.slice(0, i + 1).includes(given))
        report(level.place, 'nextLevelNumber', `is ${given}, but by the gameId in SubAttributeCfg ${follows}`);
    }
  }
  for (const type of known.size ? [1, 3, 5, 7] : [])
    for (const level of gameOf(type).values())
      if (!known.has(level))
        report(level.place, 'id', 'no gameId in SubAttributeCfg has this level, so nobody plays it', true);
}

/** Items whose use is more than a gift: the server has its own answer to them. */
const tickets = [START_TICKET, DELIVERY_NOTE];

/** An item lies in the backpack, and gives something when it is sold or used. */
function checkItems(tables: Tables, report: Report): void {
  const shown = new Set(rowsOf(tables, 'TabType').flatMap(({ values }) => numbers(values.itemType)));
  for (const { place, values } of shown.size ? rowsOf(tables, 'ItemCfg') : []) {
    if (!shown.has(Number(values.itemType)))
      report(place, 'itemType', `no tab in TabType shows the category ${values.itemType}`);
    for (const price of values.canSell ? ['sellPriceId', 'sellPriceCount'] : [])
      if (values[price] === 0) report(place, price, 'is empty, so players who sell it get nothing');
    if (values.canUse && values.dropId === 0 && !tickets.includes(Number(values.id)))
      report(place, 'dropId', 'is empty, so players who use it get nothing');
  }
  for (const { place, values } of rowsOf(tables, 'DropRewardCfg'))
    if (['randomRewardType', 'weightRewardType', 'selectRewardType'].every((list) => isEmpty(values[list])))
      report(place, 'id', 'gives nothing');
}

/** Whatever is made for the warehouse is taken by the stall, and ordered. */
function checkGoods(tables: Tables, report: Report): void {
  const stored = numbers(tables.get('TabType')?.rows.get(`${WAREHOUSE_TAB}`)?.values.itemType);
  const goods = rowsOf(tables, 'ProductsCostCfg').filter(({ values: { itemId } }) =>
    stored.includes(Number(tables.get('ItemCfg')?.rows.get(`${itemId}`)?.values.itemType)),
  );
  for (const [table, column, lack] of [
    ['SaleShopCfg', 'itemId', "the stall doesn't take it"],
    ['OrdersCfg', 'costId', 'nobody orders it'],
  ] as const) {
    const wanted = new Set(rowsOf(tables, table).flatMap(({ values }) => numbers(values[column])));
    for (const { place, values } of goods)
      if (!wanted.has(Number(values.itemId)))
        report(place, 'itemId', `no row of ${table} has the ${column} ${values.itemId}, so ${lack}`, true);
  }
}

/** Each further place on a line has a price, and each house that makes something has its pages of help. */
function checkHouses(tables: Tables, report: Report): void {
  const sold = new Set(
    rowsOf(tables, 'BuildingProduceQueue').map(({ values }) => `${values.produceLineId} ${values.queueCount}`),
  );
  for (const { place, values } of rowsOf(tables, 'BuildingProduceLine'))
    for (let count = Number(values.initQueue) + 1; count <= Number(values.maxQueue); count++)
      if (!sold.has(`${values.id} ${count}`))
        report(place, 'maxQueue', `BuildingProduceQueue has no price for place ${count} of line ${values.id}`);
  const explained = new Set(rowsOf(tables, 'GameIntro').map(({ values }) => values.uiId));
  for (const { place, values } of rowsOf(tables, 'Building'))
    if (explained.size && !isEmpty(values.productList) && !explained.has(values.id))
      report(place, 'id', `no row of GameIntro has the uiId ${values.id}, so its help is empty`);
}

/** A choice in a map event leads to outcomes: pairs of a row and its weight. */
function checkOutcomes(tables: Tables, report: Report): void {
  const choices = tables.get('EventSelect')?.rows ?? new Map<string, Row>();
  for (const { place, values } of choices.values())
    for (const column of ['nextandweightId1', 'nextandweightId2'])
      for (const [i, id] of numbers(values[column]).entries())
        if (i % 2 === 0 && !choices.has(`${id}`)) report(place, column, `EventSelect has no row ${id}`, true);
}

/** Players of every level can start bounties. */
function checkBounties(tables: Tables, report: Report): void {
  const bands = rowsOf(tables, 'BountyTask');
  const has = (level: number) =>
    bands.some(({ values: { levelRange } }) => {
      const [from = 0, to = 0] = numbers(levelRange);
      return from <= level && level <= to;
    });
  const left = [...(tables.get('RoleLevelCfg')?.rows.keys() ?? [])].find((level) => !has(Number(level)));
  if (bands[0] && left) report(bands[0].place, 'levelRange', `no row covers level ${left}`);
}

/** The points that a task brings put it on the list of the day or on that of the week. */
function checkCycleTasks(tables: Tables, report: Report): void {
  for (const { place, values } of rowsOf(tables, 'CycleTaskCfg'))
    if (![DAY_POINTS, WEEK_POINTS].some((points) => numbers(values.rewardId).includes(points)))
      report(place, 'rewardId', `needs ${DAY_POINTS} for a daily task or ${WEEK_POINTS} for a weekly one`);
}

/** Sounds without a rank are drowned by all others, and only buildings on a rank board earn something by themselves. */
function checkNamed(tables: Tables, report: Report): void {
  for (const { place, values } of rowsOf(tables, 'ResourceMusic'))
    if (values.url && !values.order)
      report(place, 'order', 'is empty, so players never hear it while another sound plays');
  const ranked = new Set(rowsOf(tables, 'RankConf').flatMap(({ values }) => numbers(values.buildingIdList)));
  for (const { place, values } of rowsOf(tables, 'BuildingLevel')) {
    const building = Math.floor(Number(values.id) / 1000);
    if (!isEmpty(values.afkRewardType) && !ranked.has(building))
      report(place, 'afkRewardType', `is never paid, because no buildingIdList in RankConf contains ${building}`, true);
  }
}
