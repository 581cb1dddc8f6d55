import { game } from '../core/game.ts';
import { area, type Node, Shape } from '../engine/index.ts';
import {
  type Cell,
  type Corners,
  cellsUnder,
  type Footprint,
  isGround,
  isSite,
  isWay,
  openLand,
  type Tiles,
} from '../rules/ground.ts';
import { AStar } from './AStar.ts';
import type { Building } from './Building.ts';
import { DiamondGrid } from './DiamondGrid.ts';

/** The player's work on the buildings. */
export enum Editing {
  None = 0,
  Moving = 1,
  Placing = 2,
}

/** The cells of a town map: which are taken, which can be built on, and which can be walked on. */
export class TownGrid {
  readonly gridCols: number;
  readonly gridRows: number;
  protected readonly root: Node;
  readonly #cells: DiamondGrid;
  /** Outlines of the cells, drawn when they are first shown. */
  readonly #outlines = new Shape();
  readonly #tiles: Tiles;
  readonly #limits: Tiles;
  readonly #walls: { readonly open: readonly number[]; readonly closed: readonly number[] };
  #buildLand: readonly Corners[] = [];
  #walkLand: readonly Corners[] = [];
  readonly #occupied = new Map<number, Building>();
  #finder?: AStar;
  /** Land and buildings change several times before anybody walks. */
  #isFinderOld = true;
  #state = Editing.None;

  /** The tiles are those of the layers "Base" and "LimitWalk"; the buildings stand on the root. */
  constructor(root: Node, tiles: Tiles, limits: Tiles) {
    this.root = root;
    this.#tiles = tiles;
    this.#limits = limits;
    this.gridCols = tiles.length;
    this.gridRows = tiles[0]?.length ?? 0;
    this.#walls = { open: this.#wallsOf(true), closed: this.#wallsOf(false) };
    this.#cells = new DiamondGrid(this.gridCols, this.gridRows);
    for (const layer of [root, this.#outlines]) {
      layer.resize(this.#cells.width, this.#cells.height);
      layer.mouseThrough = false;
    }
    this.#outlines.name = 'gridRoot';
    this.#outlines.visible = false;
    root.add(this.#outlines);
    this.switchBuildingState(Editing.None);
  }

  // ---- points and cells ----

  /** The middle of a cell, on the layer of the cells. */
  gridToScreen(x: number, y: number): { x: number; y: number } {
    return this.#cells.middleOf(x, y);
  }

  /** The cell under a point of that layer; (-1, -1) outside. */
  screenToGrid(point: Cell): Cell {
    return this.#cells.cellAt(point);
  }

  /** The cell under a point of the stage; (0, 0) outside. */
  getGridPositionByWorld({ x, y }: Cell): Cell {
    const cell = this.cellAt({ x, y });
    return cell.x < 0 ? { x: 0, y: 0 } : cell;
  }

  /** The cell under a point of the stage; (-1, -1) outside. */
  protected cellAt({ x, y }: Cell): Cell {
    return this.screenToGrid(this.root.fromStage(x, y));
  }

  /** The middle of a cell on the stage. */
  getWorldPositionByGrid(x: number, y: number): Cell {
    const point = this.gridToScreen(x, y);
    return this.root.toStage(point.x, point.y);
  }

  /** Buildings further down on the screen are drawn over those behind them. */
  calculateZorder(x: number, y: number, width: number, height: number): number {
    return x + y - (width + height) / 2;
  }

  // ---- what may stand where ----

  /** Cells on which no building can ever stand. */
  isBlocked(x: number, y: number): boolean {
    return !isGround(this.#tiles[x]?.[y]);
  }

  /** Whether a building may lie on this cell. */
  isSinglePositionValid(x: number, y: number): boolean {
    return isSite({ x, y }, this.#tiles, this.#buildLand) && !this.getBuildingByGrid(x, y);
  }

  /** Whether a building may stand with its front corner here. */
  isPositionValid(x: number, y: number, size: Footprint): boolean {
    return cellsUnder({ x, y }, size).every((cell) => this.isSinglePositionValid(cell.x, cell.y));
  }

  getBuildingByGrid(x: number, y: number): Building | undefined {
    return this.#occupied.get(this.#indexOf({ x, y }));
  }

  /** Marks a building's cells as taken or free. Cells of other buildings stay as they are. */
  changeBuildingState(building: Building, isThere: boolean): void {
    for (const cell of cellsUnder(building, building)) {
      const index = this.#indexOf(cell);
      if (index < 0 || (this.#occupied.get(index) ?? building) !== building) continue;
      if (isThere) this.#occupied.set(index, building);
      else this.#occupied.delete(index);
    }
  }

  /** Updates the cells that can be built on. */
  initPossibleGrids(): void {
    this.#buildLand = this.#open('gridList');
    this.#outlines.clear();
    if (this.#outlines.visible) this.#drawOutlines();
    this.switchBuildingState(this.#state);
  }

  #open(land: 'gridList' | 'unlockList'): Corners[] {
    return openLand(game.JsonTool.getExcelData('TerrainUnlock'), game.SceneManager.getUnlockTerrainList(), land);
  }

  /** The index of a cell in a list, row by row; -1 outside. */
  #indexOf({ x, y }: Cell): number {
    return x >= 0 && y >= 0 && x < this.gridCols && y < this.gridRows ? y * this.gridCols + x : -1;
  }

  // ---- who may walk where ----

  /** Updates the cells that can be walked on. */
  initUnlockWalkGrids(): void {
    this.#walkLand = this.#open('unlockList');
    this.updateAStarMap();
  }

  /** Row by row: 0 for cells that can be walked on, 1 for the others. */
  getOccupiedGridArray(): number[] {
    const walls = [...this.#walls.closed];
    for (const [x0, y0, x1, y1] of this.#walkLand)
      for (let x = Math.max(x0, 0); x <= x1; x++)
        for (let y = y0; y <= y1; y++) {
          const i = this.#indexOf({ x, y });
          if (i >= 0) walls[i] = this.#walls.open[i] ?? 1;
        }
    for (const i of this.#occupied.keys()) walls[i] = 1;
    return walls;
  }

  /** The walls of the map itself, for open plots or for closed ones. */
  #wallsOf(isOpen: boolean): number[] {
    const walls: number[] = [];
    for (let y = 0; y < this.gridRows; y++)
      for (let x = 0; x < this.gridCols; x++)
        walls.push(Number(!isWay(this.#tiles[x]?.[y], this.#limits[x]?.[y], isOpen)));
    return walls;
  }

  /** Tells the path finder about new land and new buildings. */
  updateAStarMap(): void {
    this.#isFinderOld = true;
  }

  getAStar(): AStar {
    if (this.#finder && !this.#isFinderOld) return this.#finder;
    this.#isFinderOld = false;
    const array = this.getOccupiedGridArray();
    if (this.#finder) this.#finder.updateGrid(array);
    else this.#finder = new AStar({ layers: [{ name: 'wall', width: this.gridCols, height: this.gridRows, array }] });
    return this.#finder;
  }

  // ---- the layer of the cells ----

  getGridRoot(): Node {
    return this.#outlines;
  }

  getBuildingState(): number {
    return this.#state;
  }

  /** While buildings are moved only the open ground takes touches, otherwise the whole map. */
  switchBuildingState(state: Editing): void {
    this.#state = state;
    const cells = this.#cells;
    const touched =
      state === Editing.None ? cells.areaOf() : area.union(...this.#buildLand.map((land) => cells.areaOf(land)));
    this.root.hitArea = touched;
    this.#outlines.hitArea = touched;
  }

  /** Shows the cells on which one can build, or hides them. */
  protected showOutlines(isShown: boolean): void {
    if (isShown && !this.#outlines.drawings.length) this.#drawOutlines();
    this.#outlines.visible = isShown;
  }

  /** Cells that can't be built on yet are faint. */
  #drawOutlines(): void {
    const draw = (stroke: string, isCell: (x: number, y: number) => boolean) =>
      this.#outlines.draw({ lines: this.#cells.outline(isCell), stroke, strokeWidth: 2 });
    draw('#ffffff40', (x, y) => !this.isBlocked(x, y));
    draw('#ffffff', (x, y) => isSite({ x, y }, this.#tiles, this.#buildLand));
  }
}
