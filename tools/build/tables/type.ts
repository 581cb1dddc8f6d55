import { CONDITION } from '../../../src/rules/conditions.ts';
import { DEED, GOAL } from '../../../src/rules/goals.ts';

export type Value = number | string | boolean | readonly (number | string | boolean)[];

/** The type of a column, from the second line of its table's head. */
export interface Type {
  readonly written: string;
  /** The kind of its cells, or the table whose rows it names. */
  readonly is: string;
  /** The reader of an entry. */
  readonly cell: Cell;
  readonly list: boolean;
  /** Rows may leave the column out. */
  readonly optional: boolean;
  /** No cell may be empty. */
  readonly needed: boolean;
  /** The column must name each row of its table. */
  readonly all: boolean;
  /** The partner column, whose entries belong to these. */
  readonly by?: string;
  /** The list whose entries this column counts. */
  readonly of?: string;
  /** Rows with the same value in that column form a group. */
  readonly in?: string;
  /** The column with the earlier time. */
  readonly after?: string;
  /** The column that this one repeats under a second name. */
  readonly same?: string;
}

interface Cell {
  readonly ts: string;
  /** The value of an empty cell; undefined if it can't be empty. */
  readonly empty: number | string | boolean | undefined;
  /** The explanation for somebody who has written something else. */
  readonly wants: string;
  /** The numbers of one entry. */
  readonly size?: number;
  read(cell: string): number | string | boolean | undefined;
}

const number: Cell = {
  ts: 'number',
  empty: 0,
  wants: 'a number',
  read: (cell) => (/^-?(0|[1-9]\d*)(\.\d+)?$/.test(cell) ? Number(cell) : undefined),
};

/** A number that passes a test. `size` of them make an entry. */
const numberThat = (wants: string, test: (value: number) => boolean, size = 1): Cell => ({
  ...number,
  wants,
  size,
  read(cell) {
    const value = number.read(cell) as number | undefined;
    return value !== undefined && test(value) ? value : undefined;
  },
});

/** Whole numbers from the first to the last. */
const whole = (first: number, last = Number.POSITIVE_INFINITY): Cell => ({
  ...numberThat(
    last < Number.POSITIVE_INFINITY ? `a whole number from ${first} to ${last}` : `a whole number of at least ${first}`,
    (value) => Number.isInteger(value) && value >= first && value <= last,
  ),
  empty: first > 0 ? undefined : 0,
});

const text: Cell = { ts: 'string', empty: '', wants: 'a text', read: (cell) => cell.replaceAll('\\n', '\n') };
const costs: Cell = {
  ...text,
  wants: 'a price: kind,id,count;kind,id,count',
  read: (cell) => (cell.split(';').every((cost) => /^[1245],\d+,[1-9]\d*$/.test(cost)) ? cell : undefined),
};
const name: Cell = {
  ...text,
  wants: 'a name as in code, such as orderOf',
  read: (cell) => (/^[a-z][A-Za-z\d]*$/.test(cell) ? cell : undefined),
};
const flag: Cell = { ts: 'boolean', empty: false, wants: '1 or 0', read: (cell) => ({ 0: false, 1: true })[cell] };

/** The tables that numbers select, which may depend on the column. */
type Picked = string | Readonly<Record<string, string>>;

/** Numbers that select the table for the ids in the partner column; '' if the partner has plain numbers. */
export const picks: Readonly<Record<string, Readonly<Record<number, Picked>>>> = {
  kind: { 1: 'CurrencyCfg', 2: 'ItemCfg', 4: 'RoleHead', 5: 'SubAttributeCfg' },
  game: [
    '',
    'MetronomeGame',
    'MetronomeGame',
    'CarveTapGame',
    'CarveTapGame',
    'FlopGame',
    'FlopGame',
    'DistractingGame',
    'DistractingGame',
  ],
  condition: {
    ...Object.fromEntries(Object.values(CONDITION).map((plain) => [plain, ''])),
    [CONDITION.mainTask]: 'MainTaskCfg',
    [CONDITION.story]: 'PlotTaskCfg',
    [CONDITION.cardStar]: 'Card',
    [CONDITION.craftLevel]: 'RoleCareer',
    [CONDITION.buildingLevel]: 'Building',
    [CONDITION.craftPoints]: 'RoleCareer',
    [CONDITION.skillPoints]: 'SubAttributeCfg',
    [CONDITION.building]: 'Building',
  },
  // New recipes count for the day, too. Such a task names no building.
  deed: Object.fromEntries(
    [...Object.values(DEED), GOAL.recipes]
      .filter((plain) => plain !== GOAL.product && plain !== GOAL.lookAtBuilding)
      .map((plain) => [plain, '']),
  ),
  goal: {
    ...Object.fromEntries([0, ...Object.values(GOAL)].map((plain) => [plain, ''])),
    [GOAL.buildingLevel]: { param2: 'Building' },
    [GOAL.story]: { param1: 'PlotTaskCfg' },
    [GOAL.card]: { param1: 'Card' },
    [GOAL.cardLevel]: { param2: 'Card' },
    [GOAL.product]: { param2: 'Building', param3: 'ProductsCostCfg' },
    [GOAL.cardStar]: { param2: 'Card' },
    [GOAL.lookAtBuilding]: { param2: 'Building' },
    [GOAL.staffedLines]: { param3: 'Building' },
  },
};

/** The conditions with more than one value, in "functionParam2" and "functionParam3". */
export const conditionValues: Readonly<Record<number, number>> = {
  [CONDITION.ownLevel]: 2,
  [CONDITION.cardStar]: 2,
  [CONDITION.cardStory]: 2,
  [CONDITION.tradeLevel]: 3,
  [CONDITION.tradeStar]: 3,
  [CONDITION.cardsAtLevel]: 2,
  [CONDITION.craftLevel]: 2,
  [CONDITION.buildingLevel]: 2,
  [CONDITION.craftPoints]: 2,
  [CONDITION.skillPoints]: 2,
};

/** Kinds of files with their endings. */
export const files: Readonly<Record<string, RegExp>> = {
  picture: /\.(png|jpg)$/,
  sound: /\.(mp3|wav)$/,
  figure: /\.skel$/,
  video: /\.mp4$/,
};

/** Kinds of cells by name. Other names are tables, whose ids the column contains. */
const cells: Readonly<Record<string, Cell>> = {
  number,
  count: whole(0),
  amount: whole(1),
  limit: {
    ...numberThat(
      'a whole number of at least 1, or -1 for any number',
      (value) => Number.isInteger(value) && (value > 0 || value === -1),
    ),
    empty: undefined,
  },
  fraction: numberThat('a fraction from 0 to 1', (value) => value >= 0 && value <= 1),
  share: whole(1, 10_000),
  // In milliseconds a time has 13 digits.
  time: numberThat('a time in Unix seconds, which have 10 digits', (value) => /^(0|[1-9]\d{9})$/.test(`${value}`)),
  step: whole(0),
  rising: whole(1),
  span: numberThat('two numbers, the first and the last, such as 3,5', Number.isInteger, 2),
  point: numberThat('x and y, such as 14,23', Number.isInteger, 2),
  box: numberThat('x and y of two corners, such as 10,16,19,31', Number.isInteger, 4),
  text,
  name,
  flag,
  words: text,
  costs,
  row: number,
  ...Object.fromEntries(Object.keys(files).map((name) => [name, { ...text, wants: `the address of a ${name}` }])),
  ...Object.fromEntries(
    Object.entries(picks).map(([name, all]) => [
      name,
      { ...number, wants: `a ${name}: ${Object.keys(all).join(', ')}` },
    ]),
  ),
};

const range = /^(\d+)\.\.(\d+)$/;

/** The reader for a kind of cells; `1..7` is a kind, too, and so is each table. */
function cellOf(is: string, tables: ReadonlySet<string>): Cell | undefined {
  const [, first, last] = range.exec(is) ?? [];
  if (first) return whole(Number(first), Number(last));
  return cells[is] ?? (tables.has(is) ? { ...number, wants: `the id of a row in ${is}` } : undefined);
}

const written = /^(?:=(\w+)|([\w.]+)(\[\])?([?!*]*)(?: (by|of|in|after) (\w+))?)$/;

/** Reads a type such as `amount[] by costType`; undefined for a wrong one. */
export function parseType(text: string, tables: ReadonlySet<string>): Type | undefined {
  const [, same, is = '', list, marks = '', way = '', other] = written.exec(text) ?? [];
  const cell = same ? number : cellOf(is, tables);
  return (
    cell && {
      written: text,
      is,
      cell,
      list: !!list,
      optional: marks.includes('?'),
      needed: marks.includes('!'),
      all: marks.includes('*'),
      ...(way && { [way]: other }),
      same,
    }
  );
}

/** The column to the left to which this one is related. */
export const partnerOf = (type: Type): string | undefined => type.by ?? type.of ?? type.in ?? type.after ?? type.same;

/** Whether a cell holds several values. */
const isList = ({ cell, list }: Type) => list || (cell.size ?? 1) > 1;

/** The value of a cell; undefined if it doesn't fit the type. */
export function parseCell(type: Type, cell: string): Value | undefined {
  const { empty, read, size = 1 } = type.cell;
  if (!isList(type)) return cell ? read(cell) : empty;
  if (!cell) return [];
  const entries = cell.split(',').map((entry) => (entry ? read(entry) : undefined));
  const fits = type.list ? entries.length % size === 0 : entries.length === size;
  return !fits || entries.includes(undefined) ? undefined : (entries as Value);
}

/** The expected content of a cell, in words. */
export const wanted = ({ cell, list }: Type): string => `${list ? 'a list in which each entry is ' : ''}${cell.wants}`;

export const toTypeScript = (type: Type): string => (isList(type) ? `readonly ${type.cell.ts}[]` : type.cell.ts);
