import { clock, type Kind, loader, make, type Node, type NodeSpec } from '../engine/index.ts';
import { game } from './game.ts';
import { uiPicture } from './uiPicture.ts';

const kinds: Readonly<Record<string, Kind>> = {
  '.png': 'image',
  '.jpg': 'image',
  '.skel': 'skeleton',
  '.lh': 'prefab',
  '.mp3': 'sound',
  '.wav': 'sound',
  '.atlas': 'atlas',
  '.json': 'json',
  '.mp4': 'video',
};

/** Loads resources of any kind by their address. */
export class ResourceManager {
  /**
   * One address gives its resource, a list theirs in the same order; what can't be found leaves its place empty.
   * An unknown kind of file is refused at once.
   */
  load<T>(url: string): Promise<T | undefined>;
  load<T>(urls: readonly string[]): Promise<(T | undefined)[]>;
  load(urls: string | readonly string[]): Promise<unknown> {
    const all = [urls].flat();
    const groups = new Map<Kind, string[]>();
    for (const url of all) {
      const kind = kindOf(url);
      if (loader.get(url) === undefined) groups.set(kind, [...(groups.get(kind) ?? []), url]);
    }
    const loads = [...groups].map(([kind, group]) => this.#loadGroup(kind, group));
    return Promise.all(loads).then(() => {
      const found = all.map((url) => loader.get(url));
      return typeof urls === 'string' ? found[0] : found;
    });
  }

  /** Fetches what will be loaded soon, side by side. */
  prepare(urls: readonly string[]): void {
    for (const url of urls) loader.prepare(url, kindOf(url));
  }

  /** Returns a resource if it is loaded; never loads. */
  getRes<T>(url: string): T | undefined {
    kindOf(url);
    return loader.get<T>(url);
  }

  /** Makes the nodes of a prefab if it is loaded. */
  make(url: string): Node | undefined {
    const spec = this.getRes<NodeSpec>(url);
    return spec && make(spec);
  }

  clearRes(url: string): void {
    if (!kinds[endingOf(url)]) throw new Error(`Unsupported file type or resource type: ${url}`);
    loader.release(url);
  }

  /** Fetches a text past every cache. A failed fetch doesn't call back. */
  async loadTxt(url: string, callback: (text: string) => void): Promise<void> {
    const text = await loader.text(`${url}${url.includes('?') ? '&' : '?'}_t=${clock.now}`).catch(() => undefined);
    if (text !== undefined) callback(text);
  }

  /** Frees the pictures of the how-to-play pages whenever the player has left them. */
  recover(): void {
    game.TimerManager.removeTask('resource_recover');
    game.TimerManager.addInterval('resource_recover', 30_000, () => {
      const { PanelManager } = game;
      const pages = PanelManager.getPanelCtrl('GamePlay');
      // The help may be open under the panel in front.
      if (!PanelManager.curCtrl || pages?.panel.visible) return;
      const shown = game.JsonTool.getExcelData('GameIntro').map(({ picId }) => uiPicture(picId));
      const held = shown.filter((url) => url && this.getRes(url));
      if (!held.length) return;
      console.log('回收玩法说明资源');
      if (pages) PanelManager.destroyPanel('GamePlay');
      for (const url of held) this.clearRes(url);
    });
  }

  async #loadGroup(kind: Kind, urls: readonly string[]): Promise<void> {
    try {
      await loader.load(urls, kind);
    } catch (error) {
      console.error(`Error during ${kind} loading: ${error instanceof Error ? error.message : error}`);
      throw error;
    }
    if (urls.some((url) => loader.get(url) === undefined))
      console.warn(`资源加载失败: Failed to load ${kind}: ${urls.join(',')}`);
  }
}

const endingOf = (url: string): string => /\.[a-z\d]+$/i.exec(url)?.[0] ?? '';

function kindOf(url: string): Kind {
  const kind = kinds[endingOf(url)];
  if (!kind) throw new Error(`Unsupported file type: ${endingOf(url)}`);
  return kind;
}
