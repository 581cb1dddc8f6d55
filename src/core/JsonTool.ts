import { clock, device, loader } from '../engine/index.ts';
import { ExcelConfig, type TableName } from './ExcelConfig.ts';
import { game } from './game.ts';
import { firstTables, PackedRows, type PackedTable, type Rows, translations } from './packedTables.ts';
import { MapConfig } from './resourceLists.ts';
import type { Tables } from './tables.gen.ts';

/** A table as it lies in a file of its own: rows by their ids. */
type Plain = Readonly<Record<string, Readonly<Record<string, unknown>>>>;

const plainRows = (table: Plain): Rows => ({ find: (id) => table[id], all: Object.values(table) });

/** The answer for a table that isn't loaded. */
const empty = {};

/** Loads the data tables and returns their rows. All callers share the rows and lists, so none may change them. */
export class JsonTool {
  readonly #tables = new Map<TableName, Rows>();
  readonly #lists = new Map<TableName, readonly object[]>();

  /** Loads the tables for the start-up screens. False when one is missing or damaged; the next call tries again. */
  loadConfigJsonFiles(): Promise<boolean> {
    return this.#load(
      '必要',
      firstTables.map((name) => ExcelConfig[name]),
    );
  }

  /** Fetches all other tables and the maps in advance, with the texts in the player's language only. */
  prepare(): void {
    game.ResourceManager.prepare(Object.values(MapConfig));
    const column = game.StringUtil.getLanguageType();
    loader.bring(`resources/excel/${translations.find((one) => one === column) ?? 'english'}.json`);
  }

  async loadAllWords(): Promise<void> {
    for (const name of (Object.keys(ExcelConfig) as TableName[]).filter((name) => name.includes('Text'))) {
      const file = await device.read(ExcelConfig[name]);
      if (file) this.#tables.set(name, plainRows(JSON.parse(new TextDecoder().decode(file))));
      this.#lists.delete(name);
    }
  }

  /** Loads all other tables and the maps. False as above. */
  loadOtherJsonFiles(): Promise<boolean> {
    const names = (Object.keys(ExcelConfig) as TableName[]).filter((name) => !firstTables.includes(name));
    return this.#load('余下', [...names.map((name) => ExcelConfig[name]), ...Object.values(MapConfig)]);
  }

  /**
   * A row by its id, or without an id every row but 0 in the order of their ids.
   * A missing row gives nothing, an unknown table null, and a table that isn't loaded an empty object.
   */
  getExcelData<K extends TableName>(name: K): readonly Tables[K][];
  getExcelData<K extends TableName>(name: K, id: number | string): Tables[K] | undefined;
  getExcelData(name: TableName, id?: number | string): unknown {
    const rows = this.#tables.get(name) ?? this.#open(name);
    if (!rows) return rows === null ? null : empty;
    if (id === undefined) return this.#lists.get(name) ?? this.#list(name, rows);
    const row = rows.find(id);
    if (!row) console.error(`索引名 ${id} 不存在于文件 ${name} 中`);
    return row;
  }

  /** A row that may be missing without a warning. */
  findRow<K extends TableName>(name: K, id: number): Tables[K] | undefined {
    const rows = this.#tables.get(name) ?? this.#open(name);
    return rows?.find(id) as Tables[K] | undefined;
  }

  getMapData(name: keyof typeof MapConfig): unknown {
    const url = MapConfig[name];
    if (!url) {
      console.error(`地图 ${name} 不存在于配置文件中`);
      return null;
    }
    const map = game.ResourceManager.getRes(url);
    if (!map) console.error(`地图 ${name} 未加载或不存在`);
    return map ?? empty;
  }

  /** "1,102,100;2,10001,5" gives its columns: [[1, 2], [102, 10001], [100, 5]]. */
  parseItemStringToArray(text: string): number[][] {
    const groups = text.split(';').map((group) => group.split(',').map(Number));
    return (groups[0] ?? []).map((_, i) => groups.flatMap((group) => group.slice(i, i + 1)));
  }

  /** Null for an unknown table, and undefined for one that isn't loaded. */
  #open(name: TableName): Rows | null | undefined {
    const url = ExcelConfig[name];
    if (!url) {
      console.error(`文件 ${name} 不存在于配置文件中`);
      return null;
    }
    const table = game.ResourceManager.getRes<Plain | PackedTable>(url);
    if (!table) {
      console.error(`文件 ${name} 数据格式异常`);
      return undefined;
    }
    const rows = 'columns' in table ? new PackedRows(table as PackedTable) : plainRows(table);
    this.#tables.set(name, rows);
    return rows;
  }

  #list(name: TableName, rows: Rows): readonly object[] {
    const list = rows.all.filter(({ id }) => id !== 0).sort((a, b) => (a.id as number) - (b.id as number));
    this.#lists.set(name, list);
    return list;
  }

  async #load(which: string, urls: readonly string[]): Promise<boolean> {
    const start = clock.now;
    // The resource service has reported the files that failed.
    const files = await game.ResourceManager.load(urls).catch(() => [undefined]);
    if (files.includes(undefined)) return false;
    console.log(`[资源加载] ${which}Excel文件加载完成，数量：${urls.length}，耗时：${clock.now - start}ms`);
    return true;
  }
}
