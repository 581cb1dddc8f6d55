import { game } from '../core/game.ts';
import { area, type HitArea, type Node, Shape } from '../engine/index.ts';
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
import { TILE } from './tile.ts';

const HALF = { width: TILE.width / 2, height: TILE.height / 2 } as const;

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
  /** Outlines of the cells, drawn when they are first shown. */
  readonly #outlines = new Shape();
  readonly #tiles: Tiles;
  readonly #limits: Tiles;
  readonly #walls: { readonly open: readonly number[]; readonly closed: readonly number[] };
  #buildLand: readonly Corners[] = [];
  #walkLand: readonly Corners[] = [];
  readonly #occupied = new Map<number, Building>();
  readonly #finder: AStar;
  #state = Editing.None;

  /** The tiles are those of the layers "Base" and "LimitWalk"; the buildings stand on the root. */
  constructor(root: Node, tiles: Tiles, limits: Tiles) {
    this.root = root;
    this.#tiles = tiles;
    this.#limits = limits;
    this.gridCols = tiles.length;
    this.gridRows = tiles[0]?.length ?? 0;
    this.#walls = { open: this.#wallsOf(true), closed: this.#wallsOf(false) };
    const size = this.gridCols + this.gridRows;
    for (const layer of [root, this.#outlines]) {
      layer.resize(size * HALF.width, size * HALF.height);
      layer.mouseThrough = false;
    }
    this.#outlines.name = 'gridRoot';
    this.#outlines.visible = false;
    root.add(this.#outlines);
    this.#finder = new AStar({ layers: [{ name: 'wall', ...this.#size, array: this.getOccupiedGridArray() }] });
    this.switchBuildingState(Editing.None);
  }

  // ---- points and cells ----

  /** The middle of a cell, on the layer of the cells. */
  gridToScreen(x: number, y: number): { x: number; y: number } {
    return { x: (x - y + this.gridRows) * HALF.width, y: (x + y + 1) * HALF.height };
  }

  /** The cell under a point of that layer; (-1, -1) outside. On an edge it is the one with the lower column and row. */
  screenToGrid({ x: left, y: top }: Cell): Cell {
    const [u, v] = [left / HALF.width, top / HALF.height];
    const x = nearest((u + v - this.gridRows - 1) / 2, this.gridCols);
    const y = nearest((v - u + this.gridRows - 1) / 2, this.gridRows);
    return x === undefined || y === undefined ? { x: -1, y: -1 } : { x, y };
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

  protected freeAll(): void {
    this.#occupied.clear();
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
    return Array.from({ length: this.gridCols * this.gridRows }, (_, i) => {
      const [x, y] = [i % this.gridCols, Math.floor(i / this.gridCols)];
      return Number(!isWay(this.#tiles[x]?.[y], this.#limits[x]?.[y], isOpen));
    });
  }

  /** Tells the path finder about new land and new buildings. */
  updateAStarMap(): void {
    this.#finder.updateGrid(this.getOccupiedGridArray());
  }

  getAStar(): AStar {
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
    const touched = state === Editing.None ? this.#whole : area.union(...this.#buildLand.map(this.#diamond, this));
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
    this.#outlineCells((x, y) => !this.isBlocked(x, y), '#ffffff40');
    this.#outlineCells((x, y) => isSite({ x, y }, this.#tiles, this.#buildLand), '#ffffff');
  }

  #outlineCells(isShown: (x: number, y: number) => boolean, stroke: string): void {
    const { gridCols, gridRows } = this;
    const lines = [
      ...edges(gridCols, gridRows, isShown).map(([x, y0, y1]) => [x, y0, x, y1]),
      ...edges(gridRows, gridCols, (y, x) => isShown(x, y)).map(([y, x0, x1]) => [x0, y, x1, y]),
    ];
    this.#outlines.draw({ lines: lines.map(this.#lineOf, this), stroke, strokeWidth: 2 });
  }

  /** A line between the upper corners of two cells. */
  #lineOf([x0 = 0, y0 = 0, x1 = 0, y1 = 0]: number[]): number[] {
    const [from, to] = [this.gridToScreen(x0, y0), this.gridToScreen(x1, y1)];
    return [from.x, from.y - HALF.height, to.x, to.y - HALF.height];
  }

  get #size(): { width: number; height: number } {
    return { width: this.gridCols, height: this.gridRows };
  }

  get #whole(): HitArea {
    return this.#diamond([0, 0, this.gridCols - 1, this.gridRows - 1]);
  }

  #diamond(corners: Corners): HitArea {
    return area.polygon(...this.#cornersOf(corners));
  }

  /** The corners of a rectangle of cells, from the top one clockwise. */
  #cornersOf([x0, y0, x1, y1]: Corners): number[] {
    const [top, right, bottom, left] = [
      this.gridToScreen(x0, y0),
      this.gridToScreen(x1, y0),
      this.gridToScreen(x1, y1),
      this.gridToScreen(x0, y1),
    ];
    return [
      ...[top.x, top.y - HALF.height],
      ...[right.x + HALF.width, right.y],
      ...[bottom.x, bottom.y + HALF.height],
      ...[left.x - HALF.width, left.y],
    ];
  }
}

/** The whole number from 0 up that is at most a half away; of two, the lower one. */
function nearest(value: number, end: number): number | undefined {
  const found = Math.max(0, Math.ceil(value - 0.5));
  return found <= value + 0.5 && found < end ? found : undefined;
}

/** The edges between the columns of a grid that have a cell at their side, each as long as it goes on: where, from, to. */
function edges(columns: number, rows: number, isCell: (column: number, row: number) => boolean) {
  const found: [column: number, from: number, to: number][] = [];
  for (let column = 0; column <= columns; column++) {
    let from = -1;
    for (let row = 0; row <= rows; row++) {
      const isEdge = isCell(column - 1, row) || isCell(column, row);
      if (isEdge && from < 0) from = row;
      if (isEdge || from < 0) continue;
      found.push([column, from, row]);
      from = -1;
    }
  }
  return found;
}
