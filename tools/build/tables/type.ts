export type Value = number | string | boolean | readonly (number | string | boolean)[];

/** What a column holds, as the second line of its table's head says it. */
export interface Type {
  readonly written: string;
  /** A kind of cell, or the table whose rows the column names. */
  readonly is: string;
  readonly list: boolean;
  /** A row may do without the column. */
  readonly optional: boolean;
  /** The column that this one goes with, entry by entry. */
  readonly by?: string;
  /** The column that this one repeats under a second name. */
  readonly same?: string;
}

interface Cell {
  readonly ts: string;
  readonly empty: number | string | boolean;
  read(cell: string): number | string | boolean | undefined;
}

const number: Cell = {
  ts: 'number',
  empty: 0,
  read: (cell) => (/^-?(0|[1-9]\d*)(\.\d+)?$/.test(cell) ? Number(cell) : undefined),
};
const text: Cell = { ts: 'string', empty: '', read: (cell) => cell.replaceAll('\\n', '\n') };
const costs: Cell = {
  ...text,
  read: (cell) => (cell.split(';').every((cost) => /^[1245],\d+,\d+$/.test(cost)) ? cell : undefined),
};
const flag: Cell = { ts: 'boolean', empty: false, read: (cell) => ({ 0: false, 1: true })[cell] };

/** Numbers that say which table the ids in the partner column belong to; '' where the partner holds plain numbers. */
export const picks: Readonly<Record<string, Readonly<Record<number, string>>>> = {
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
    ...Object.fromEntries([-1, 1, 2, 3, 4, 6, 9, 11, 12, 13, 14, 16, 17, 18, 20, 22, 25].map((plain) => [plain, ''])),
    5: 'Card',
    19: 'RoleCareer',
    21: 'Building',
    23: 'RoleCareer',
    24: 'SubAttributeCfg',
    26: 'Building',
  },
};

/** Kinds of files by the names of their endings. */
export const files: Readonly<Record<string, RegExp>> = {
  picture: /\.(png|jpg)$/,
  sound: /\.(mp3|wav)$/,
  figure: /\.skel$/,
  video: /\.mp4$/,
};

/** Kinds of cells by name; a column may also name a table and then holds ids of its rows. */
const cells: Readonly<Record<string, Cell>> = {
  number,
  text,
  flag,
  words: text,
  costs,
  row: number,
  ...Object.fromEntries(Object.keys(files).map((name) => [name, text])),
  ...Object.fromEntries(Object.keys(picks).map((name) => [name, number])),
};

/** Reads a type such as `number[] by costType`; undefined when it makes no sense. */
export function parseType(written: string, tables: ReadonlySet<string>): Type | undefined {
  const [, same, is = '', list, optional, by] = /^(?:=(\w+)|(\w+)(\[\])?(\?)?(?: by (\w+))?)$/.exec(written) ?? [];
  if (!same && !(is in cells) && !tables.has(is)) return undefined;
  return { written, is, list: !!list, optional: !!optional, by, same };
}

/** The value of a cell; undefined when the cell is no such thing. */
export function parseCell({ is, list }: Type, cell: string): Value | undefined {
  const { empty, read } = cells[is] ?? number;
  if (!list) return cell ? read(cell) : empty;
  if (!cell) return [];
  const entries = cell.split(',').map((entry) => (entry ? read(entry) : undefined));
  return entries.includes(undefined) ? undefined : (entries as Value);
}

export function toTypeScript({ is, list }: Type): string {
  const one = (cells[is] ?? number).ts;
  return list ? `readonly ${one}[]` : one;
}
