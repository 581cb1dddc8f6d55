import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { filesIn, hint } from '../files.ts';
import { faultsInWords } from '../markup.ts';
import { missingIn } from '../missingCharacters.ts';
import type { Report } from './faults.ts';
import type { Column, Row, Tables } from './read.ts';
import { conditionValues, files, picks, type Type, type Value } from './type.ts';

type Values = Row['values'];

/** Finds faults between cells: missing rows and files, lists that don't match, words that no label can show. */
export function checkTables(tables: Tables, root: string, report: Report): void {
  checkRecorded(tables, report);
  const cells = new CellCheck(tables, root, report);
  for (const { columns, rows } of tables.values()) {
    const open = columns.filter(({ type }) => !type.same && (type.by || type.of || type.after || !plain.has(type.is)));
    const partners = new Map(columns.map((column) => [column.name, column.type]));
    for (const row of rows.values())
      for (const column of open) cells.check(row, column, picks[partners.get(column.type.by ?? '')?.is ?? '']);
  }
}

/** Checks single cells against the other tables, the files and the font. */
class CellCheck {
  /** Pictures that lie packed in an atlas. */
  readonly #packed: object;
  readonly #missingCharacters = missingIn('content/font/NotoSansCJKsc-subset.otf');

  constructor(
    private readonly tables: Tables,
    private readonly root: string,
    private readonly report: Report,
  ) {
    const pictures = join(root, 'resources/image/index.json');
    this.#packed = existsSync(pictures) ? JSON.parse(readFileSync(pictures, 'utf8')) : {};
  }

  /** `pick` has the tables among which the entries of the partner column choose. */
  check(row: Row, column: Column, pick?: (typeof picks)[string]): void {
    const value = row.values[column.name];
    if (value === undefined || value === '') return;
    if (column.type.is === 'words') this.#checkWords(row, column.name, String(value));
    else this.#checkValue(row, column, value, pick);
  }

  #checkWords({ place, values }: Row, name: string, words: string): void {
    // A translation that is still missing shows the English words, which have a column of their own.
    if (name !== 'english' && words === values.english) return;
    if (placeholders(words) !== placeholders(values.china))
      this.report(place, name, 'must have the same placeholders, such as ${0}, as the Chinese text');
    for (const fault of this.#faultsOfWords(words)) this.report(place, name, fault);
  }

  #checkValue({ place, values }: Row, { name, type }: Column, value: Value, pick?: (typeof picks)[string]): void {
    const fault = faultWith(type, value, values);
    if (fault) this.report(place, name, fault);
    const partner = values[type.by ?? ''];
    for (const [i, entry] of [value].flat().entries()) {
      const picked = pick?.[Number(Array.isArray(partner) ? partner[i] : partner)];
      const fault = this.#faultOf(entry, type.is, typeof picked === 'object' ? picked[name] : picked);
      if (fault) this.report(place, name, fault, true);
    }
  }

  /** The fault of an entry; `picked` is the table that its partner selects. */
  #faultOf(entry: Value, is: string, picked?: string): string | undefined {
    if (is === 'row') return this.#missingRow(picked, entry);
    if (is in files) return this.#faultOfFile(String(entry), is);
    if (is === 'costs') {
      const costs = String(entry).split(';');
      return costs
        .map((cost) => this.#missingRow(picks.kind?.[Number(cost[0])] as string, cost.split(',')[1]))
        .find(Boolean);
    }
    if (is in picks) return Number(entry) in (picks[is] ?? {}) ? undefined : `there is no ${is} ${entry}`;
    return Number(entry) > 0 ? this.#missingRow(is, entry) : undefined;
  }

  #missingRow(table = '', id: Value = ''): string | undefined {
    return this.tables.get(table)?.rows.has(String(id)) === false ? `${table} has no row ${id}` : undefined;
  }

  #faultOfFile(address: string, is: string): string | undefined {
    if (!address.startsWith('resources/')) return `${address} doesn't begin with resources/`;
    if (!files[is]?.test(address)) return `${address} isn't a ${is}`;
    return this.#isThere(address) ? undefined : `there is no file ${address}${hint(address)}`;
  }

  readonly #isThere = (file: string): boolean => file in this.#packed || existsSync(join(this.root, file));

  #faultsOfWords(words: string): string[] {
    const unknown = words.replace(ofTheMachine, '').match(this.#missingCharacters);
    if (!unknown) return faultsInWords(words, this.#isThere);
    const characters = [...new Set(unknown)].map(visible).join(' ');
    return [`the font lacks ${characters}; content/font/README.md says how to add characters`];
  }
}

/** A recorded sound has to replace another one, or have a row of its own. */
function checkRecorded(tables: Tables, report: Report): void {
  const named = new Set(
    ['ResourceMusic', 'ResourceDialogue'].flatMap((name) =>
      [...(tables.get(name)?.rows.values() ?? [])].map(({ values }) => values.url),
    ),
  );
  const recorded = filesIn('content/sounds').filter((file) => /\.(wav|mp3)$/.test(file));
  for (const file of named.size ? recorded : []) {
    const address = file.replace('content/sounds', 'resources/music');
    if (!named.has(address)) report(file, '', `nothing plays it; add ${address} to ResourceMusic or ResourceDialogue`);
  }
}

/** Arabic, Persian, Hindi and some letters of Turkish. The game's font can't have them, so each machine draws its own. */
const ofTheMachine = /[\u0600-\u06ff\u0900-\u097f\u200cğışĞİŞ]/g;

/** Kinds of cells that need no further check. */
const plain = new Set([
  'number',
  'count',
  'amount',
  'limit',
  'fraction',
  'time',
  'step',
  'rising',
  'text',
  'name',
  'flag',
  'point',
  'box',
]);

const counted = (entries: number): string => `${entries} ${entries === 1 ? 'entry' : 'entries'}`;

/** The fault of a cell in relation to its row. */
function faultWith(type: Type, value: Value, values: Values): string | undefined {
  const { is, cell, by = '', of = '', after = '' } = type;
  const list = Array.isArray(value) ? value : [];
  const partner = values[by || of];
  const entries = list.length / (cell.size ?? 1);
  // If a list may not be empty, it needs one entry even if its partner has none.
  const asked = Array.isArray(partner) ? Math.max(partner.length, Number(by && type.needed)) : entries;
  if (by && Array.isArray(value) && entries !== asked) return `has ${counted(entries)}, but ${by} has ${asked}`;
  if (of && (Number(value) > asked || (asked && !value))) return `is ${value}, but ${of} has ${counted(asked)}`;
  if (is === 'condition') return faultOfConditions(list, values);
  const start = values[after];
  if (value && start && value <= start) return `isn't later than ${after}`;
  const [first, last] = list;
  if (is === 'span' && last !== -1 && Number(first) > Number(last))
    return `begins with ${first}, but ends with ${last}`;
  const sum = is === 'share' && list.length ? list.reduce((sum, one) => sum + Number(one), 0) : 10_000;
  return sum === 10_000 ? undefined : `adds up to ${sum}, not 10000`;
}

/** A condition without its second or third value would be met by everybody. */
function faultOfConditions(kinds: readonly unknown[], values: Values): string | undefined {
  for (const [i, kind] of kinds.entries())
    for (let n = 2; n <= (conditionValues[Number(kind)] ?? 1); n++) {
      const given = values[`functionParam${n}`];
      if (!Array.isArray(given) || given[i] === undefined) return `condition ${kind} has no value in functionParam${n}`;
    }
  return undefined;
}

/** Shows invisible characters by their numbers, such as those from copied text. */
const visible = (character: string): string =>
  /[\p{C}\p{Z}]/u.test(character) ? `U+${character.charCodeAt(0).toString(16).toUpperCase()}` : character;

const placeholders = (words: Value = ''): string =>
  String(words).includes('$') ? [...new Set(String(words).match(/\$\{\w+\}/g))].sort().join() : '';
