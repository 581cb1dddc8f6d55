import { ExcelConfig } from '../../core/ExcelConfig.ts';
import { game } from '../../core/game.ts';
import { ShowEarly } from '../../core/named.gen.ts';
import { PanelConfig } from '../../core/PanelConfig.ts';
import { AtlasConfig, PrefabsConfig, StallPictures, TownPictures } from '../../core/resourceLists.ts';
import { clock, stage } from '../../engine/index.ts';
import { AccountLogin } from './AccountLogin.ts';

/** The progress of the loading, told after each resource. */
export interface LoadProgress {
  /** The progress of the whole loading, from 0 to 1. */
  readonly progress: number;
  /** The progress of this stage: files that are here, and all of them. */
  readonly curCount: number;
  readonly maxCount: number;
  /** The name of the stage, in "TextLoad". */
  readonly textId: number;
}

/** The whole progress after each stage: about the part of the bytes that have come by then. */
const reached: Readonly<Record<number, number>> = {
  [ShowEarly.settingUpShop]: 0.05,
  [ShowEarly.hangingSigns]: 0.3,
  [ShowEarly.paintingTown]: 0.5,
  [ShowEarly.tuningInstruments]: 0.7,
  [ShowEarly.wakingNeighbours]: 1,
};

type ResourceTable = 'ResourceUI' | 'ResourceMusic' | 'ResourceSpine';

/** The girl and the boy between whom a new player chooses, in "ResourceSpine". */
const avatars = [20004, 20008];

/** Milliseconds for which the server page shows before the map is made. */
const NEXT = 100;

/** Loads the files for the first minutes of play, one stage after the other. */
export class StagedLoading extends AccountLogin {
  readonly LOAD_EVENT = 'LoginManager_Load';
  /** Resources loaded so far, and all that there will be. */
  curLoadCount = 0;
  maxLoadCount = 0;
  #isLoad = false;
  #progress = 0;

  /** The loading before the server page is over. */
  readonly getLoad = () => this.#isLoad;

  setLoad(isLoad: boolean): void {
    this.#isLoad = isLoad;
  }

  /** Fetches the files that every player will wait for, so that they are here when their stage begins. */
  async prepare(): Promise<void> {
    game.ResourceManager.prepare([...atlases(), ...this.#first('ResourceUI'), ...this.#sounds()]);
    const skeletons = await game.ResourceManager.load(ExcelConfig.ResourceSpine).catch(() => undefined);
    if (!skeletons) return;
    await game.ResourceManager.load(this.#skeletons(false)).catch(() => undefined);
    // The makers' signs still show, and the server page needs nothing more from the connection.
    if (!this.isNewPlayer) game.ResourceManager.prepare(TownPictures);
  }

  /** Counts the files that the stages will load for this player. */
  getLoadCount(): number {
    const stages = [prefabs(), atlases(), this.#first('ResourceUI'), this.#sounds()];
    const all = [...stages, this.#skeletons(this.isNewPlayer)].flat();
    this.maxLoadCount = all.length;
    console.log('[资源统计] 资源总数：', all.length);
    return all.length;
  }

  /** The share that is loaded, in hundredths. */
  getLoadProgress(): number {
    return Math.round(this.#progress * 100) / 100;
  }

  readonly loadPrefabs = () => this.#load('预制体', ShowEarly.settingUpShop, prefabs());
  readonly loadAtlas = () => this.#load('图集', ShowEarly.hangingSigns, atlases());
  readonly loadResourceImages = () => this.#loadRows('ResourceUI', ShowEarly.paintingTown);
  readonly loadAudio = () => this.#load('ResourceMusic', ShowEarly.tuningInstruments, this.#sounds());
  /** A new player needs only the two figures to choose from. */
  readonly loadResourceSpine = (isNewPlayer: boolean) =>
    this.#loadRows('ResourceSpine', ShowEarly.wakingNeighbours, this.#skeletons(isNewPlayer));

  /** Fetches the pictures of the next screens, while the player chooses a server. */
  prepareNext(): void {
    if (this.isNewPlayer) return game.ResourceManager.prepare(StallPictures);
    game.ResourceManager.prepare(TownPictures);
    // The map loads its own pictures. The server page shows first.
    clock.after(NEXT, () => game.BuildingManager.initHomeSenceView());
  }

  /** Loads the other skeletons while a new player chooses a server. Failed files load again when needed. */
  async silentLoad(): Promise<void> {
    if (this.isNewPlayer) await this.loadResourceSpine(false).catch(console.warn);
  }

  /** The different addresses of a table's rows, in the order of their ids. */
  getUrlsFromExcelTable(table: ResourceTable, firstLoading = false): Set<string> {
    const rows = game.JsonTool.getExcelData(table);
    if (Array.isArray(rows)) {
      const wanted = rows.filter((row) => row.firstLoading || !firstLoading);
      return new Set(wanted.map((row) => row.url.trim()).filter(Boolean));
    }
    console.warn(`[资源统计] 读取${table}表失败`);
    return new Set();
  }

  #first(table: ResourceTable): string[] {
    return [...this.getUrlsFromExcelTable(table, true)];
  }

  /** By sight they come after the town. One that is played earlier loads by itself. */
  #sounds(): string[] {
    return game.AccessHandler.isAccessibility ? this.#first('ResourceMusic') : [];
  }

  #skeletons(isNewPlayer: boolean): string[] {
    if (!isNewPlayer) return this.#first('ResourceSpine');
    return avatars.flatMap((id) => game.JsonTool.getExcelData('ResourceSpine', id)?.url ?? []);
  }

  async #loadRows(table: ResourceTable, textId: number, urls = this.#first(table)): Promise<void> {
    if (urls.length) await this.#load(table, textId, urls);
    else console.warn(`[资源配置] ${table}表中没有有效URL`);
  }

  /** A stage that failed is loaded again from its start; the files that it has loaded are here by then. */
  async #load(name: string, textId: number, urls: readonly string[]): Promise<void> {
    const start = clock.now;
    const end = reached[textId] ?? 1;
    const way = end - this.#progress;
    let curCount = 0;
    try {
      for (const url of urls) {
        await game.ResourceManager.load(url);
        curCount++;
        this.curLoadCount++;
        this.#progress = end - way * (1 - curCount / urls.length);
        const told: LoadProgress = { progress: this.#progress, curCount, maxCount: urls.length, textId };
        stage.raise(this.LOAD_EVENT, told);
      }
    } catch (error) {
      this.curLoadCount -= curCount;
      throw new Error(`RES_LOAD_FAILED:${error}`);
    }
    console.log(`[资源加载] ${name}加载完成，数量：${curCount}，耗时：${clock.now - start}ms`);
  }
}

const prefabs = (): string[] => [...new Set(Object.values(PrefabsConfig)), ...Object.values(PanelConfig)];

const atlases = (): string[] => [...new Set(Object.values(AtlasConfig))];
