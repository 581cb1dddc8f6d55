import { GlobalConfig } from '../core/GlobalConfig.ts';
import { game } from '../core/game.ts';
import { Picture } from '../core/named.gen.ts';
import { PrefabsConfig } from '../core/resourceLists.ts';
import type { Tables } from '../core/tables.gen.ts';
import { uiPicture } from '../core/uiPicture.ts';
import { Node, Skeleton } from '../engine/index.ts';
import { buildingPicture } from '../managers/town/buildingType.ts';
import { BuildingPicture } from './BuildingPicture.ts';
import type { TownGrid } from './TownGrid.ts';
import { TILE } from './tile.ts';

/** The mud on closed land, and the button that opens the next plot. */
export class LockedLand {
  readonly #grid: TownGrid;
  readonly #root: Node;
  /** The pieces of mud, by plot. */
  readonly #mud = new Map<number, readonly Node[]>();
  #button?: Node;

  constructor(grid: TownGrid, root: Node) {
    this.#grid = grid;
    this.#root = root;
  }

  get button(): Node | undefined {
    return this.#button;
  }

  /** The button is hidden while buildings are moved. */
  showButton(isShown: boolean): void {
    if (this.#button) this.#button.visible = isShown;
  }

  /** Updates the mud. The button hangs over the first closed plot that has some. */
  draw(): void {
    game.RedPointManager.removeRedPoint('TerrainUnlockButton');
    this.#button?.destroy();
    this.#button = undefined;
    const open = new Set(game.SceneManager.getUnlockTerrainList());
    for (const plot of game.JsonTool.getExcelData('TerrainUnlock')) {
      const mud = this.#mud.get(plot.id) ?? [];
      if (open.has(plot.id)) for (const thing of mud) thing.destroy();
      this.#mud.set(plot.id, open.has(plot.id) ? [] : mud.length ? mud : this.#cover(plot));
      const [first] = this.#mud.get(plot.id) ?? [];
      if (first) this.#button ??= this.#addButton(plot.id, first);
    }
    this.showButton(true);
  }

  /** Removes the mud of a plot with an animation. */
  clear(plot: number): void {
    const center = game.JsonTool.findRow('TerrainUnlock', plot)?.center;
    const url = game.JsonTool.getExcelData('ResourceSpine', 20100)?.url;
    if (GlobalConfig.EnableLowPerformance || !center || !url) return;
    const { x, y } = this.#grid.gridToScreen(center[0] ?? 0, center[1] ?? 0);
    const burst = this.#root.add(new Skeleton());
    burst.resize(1, 1);
    Object.assign(burst, { x, y: y + 2.5 * TILE.height, zOrder: 1e6, anchorX: 0.5, anchorY: 1, source: url });
    burst.play('Idle', false);
    burst.once('end', () => burst.destroy());
  }

  #cover({ buildingList, positionList }: Tables['TerrainUnlock']): Node[] {
    return buildingList.flatMap((kind, n) => {
      const row = game.JsonTool.getExcelData('Building', kind);
      return row ? [this.#addMud(row, positionList[2 * n] ?? 0, positionList[2 * n + 1] ?? 0)] : [];
    });
  }

  #addMud(row: Tables['Building'], x: number, y: number): Node {
    const mud = new Node();
    const at = this.#grid.gridToScreen(x, y);
    mud.resize(1, 1);
    Object.assign(mud, {
      name: `MudBuilding_${x}_${y}`,
      x: at.x,
      y: at.y + TILE.height / 2,
      mouseEnabled: false,
      zOrder: this.#grid.calculateZorder(x, y, row.width, row.height),
    });
    const art = mud.add(new BuildingPicture(buildingPicture(row.imageId), row));
    art.name = 'Image';
    // Every other piece is mirrored, so that they look different.
    if ((Math.floor(x / 4) + Math.floor(y / 4)) % 2) art.scale.x = -1;
    this.#root.add(mud);
    this.#root.emit('placed', mud);
    return mud;
  }

  #addButton(plot: number, on: Node): Node | undefined {
    const button = game.ResourceManager.make(PrefabsConfig.Building_Bubble);
    if (!button) return;
    on.add(button);
    on.mouseEnabled = true;
    Object.assign(button, { name: `TerrainUnlockButton_${plot}`, x: 0, y: -2 * TILE.height });
    button.find('Icon')?.fill(uiPicture(Picture.newLand));
    this.#root.lift(button);
    return button;
  }
}
