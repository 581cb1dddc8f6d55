import { random } from '../engine/index.ts';
import type { Cell } from '../rules/ground.ts';

/** A cell with the costs of the last search that reached it. */
export class AStarNode implements Cell {
  walkable = true;
  /** The cost of the way from the start, the least cost of the rest, and the sum of both. */
  g = 0;
  h = 0;
  f = 0;
  parent?: AStarNode;
  /** The last search that reached the cell, and the cell's number in it. */
  search = 0;
  order = 0;
  isClosed = false;
  /** Cells that can be reached from each other have the same area; 0 is a wall. */
  area = 0;

  constructor(
    readonly x: number,
    readonly y: number,
  ) {}
}

interface Walls {
  readonly layers: readonly {
    readonly name: string;
    readonly width: number;
    readonly height: number;
    readonly array: readonly number[];
  }[];
}

const STRAIGHT = 10;
const DIAGONAL = 14;

const steps = [-1, 0, 1].flatMap((dx) => [-1, 0, 1].map((dy) => [dx, dy] as const)).filter(([dx, dy]) => dx || dy);

/** Finds the cheapest ways over a grid. No way leads diagonally between two walls. */
export class AStar {
  readonly cols: number;
  readonly rows: number;
  /** By column, then by row. */
  readonly grid: readonly (readonly AStarNode[])[];
  #searches = 0;
  readonly #open = new Heap();
  /** The cells that this search has reached, in this order. */
  #reached: AStarNode[] = [];

  /** The layer "wall" has a 0 for each free cell, row by row. */
  constructor({ layers }: Walls) {
    const { width, height, array } = layers.find(({ name }) => name === 'wall') ?? { width: 0, height: 0, array: [] };
    this.cols = width;
    this.rows = height;
    const [columns, rows] = [new Array<0>(width).fill(0), new Array<0>(height).fill(0)];
    this.grid = columns.map((_, x) => rows.map((_, y) => new AStarNode(x, y)));
    this.updateGrid(array);
  }

  /** Takes new walls. */
  updateGrid(array: readonly number[]): void {
    for (const column of this.grid)
      for (const node of column) {
        node.walkable = array[node.y * this.cols + node.x] === 0;
        node.area = 0;
      }
    let areas = 0;
    for (const column of this.grid)
      for (const node of column) if (node.walkable && !node.area) this.#spread(node, ++areas);
  }

  /** The way from one cell to another, including both; empty when there is none. */
  findPath(start: AStarNode | undefined, end: AStarNode | undefined): AStarNode[] {
    if (!start || !end) {
      console.error('The start or the end of a way is missing');
      return [];
    }
    if (start === end) return [start];
    // Without this check, a search without a result would look at the whole town.
    if (!end.walkable || !this.#leads(start, end.area)) return [];
    this.#searches++;
    this.#reached = [];
    this.#open.clear();
    this.#reach(start, 0, end);
    for (let node = this.#next(); node; node = this.#next()) {
      if (node === end) return wayTo(end);
      node.isClosed = true;
      for (const neighbor of this.getNeighbors(node)) {
        if (!neighbor.walkable) continue;
        const isNew = neighbor.search !== this.#searches;
        if (!isNew && neighbor.isClosed) continue;
        const g = node.g + this.getDistance(node, neighbor);
        if (isNew || g < neighbor.g) this.#reach(neighbor, g, end, node);
      }
    }
    return [];
  }

  /** The next cells, if they are free. */
  getNeighbors({ x, y }: Cell): AStarNode[] {
    const found: AStarNode[] = [];
    for (const [dx, dy] of steps) {
      const node = this.grid[x + dx]?.[y + dy];
      if (!node) continue;
      if (!dx || !dy || (this.grid[x + dx]?.[y]?.walkable && this.grid[x]?.[y + dy]?.walkable)) found.push(node);
    }
    return found;
  }

  /** The cost between two cells if no wall stands between them. */
  getDistance(a: Cell, b: Cell): number {
    const [dx, dy] = [Math.abs(a.x - b.x), Math.abs(a.y - b.y)];
    return STRAIGHT * Math.abs(dx - dy) + DIAGONAL * Math.min(dx, dy);
  }

  getRandomWalkablePoint(cells: readonly Cell[]): Cell | undefined {
    const free = cells.filter(({ x, y }) => this.grid[x]?.[y]?.walkable);
    if (!free.length) console.warn('没有可走的坐标点');
    return free[Math.floor(random() * free.length)];
  }

  /** The cell that can be reached with the fewest steps; of several, the first. (0, 0) when none can be reached. */
  getShortestEndPoint(start: Cell, cells: readonly Cell[]): Cell {
    const from = this.grid[start.x]?.[start.y];
    // No way is shorter than the straight line, so most cells need no search.
    const byDistance = cells
      .map((cell, i) => ({ cell, i, least: Math.max(Math.abs(cell.x - start.x), Math.abs(cell.y - start.y)) + 1 }))
      .sort((a, b) => a.least - b.least || a.i - b.i);
    let best = { cell: { x: 0, y: 0 } as Cell, i: Number.POSITIVE_INFINITY, length: Number.POSITIVE_INFINITY };
    for (const { cell, i, least } of byDistance) {
      if (least > best.length || (least === best.length && i > best.i)) continue;
      const { length } = this.findPath(from, this.grid[cell.x]?.[cell.y]);
      if (length && (length < best.length || (length === best.length && i < best.i))) best = { cell, i, length };
    }
    return best.cell;
  }

  /** Whether a way leads from a cell into an area. The cell itself may be blocked. */
  #leads(start: AStarNode, area: number): boolean {
    if (start.walkable) return start.area === area;
    return this.getNeighbors(start).some((node) => node.area === area);
  }

  /** Gives all cells that can be reached from here the same area. Straight steps reach all that diagonal ones do. */
  #spread(first: AStarNode, area: number): void {
    const found = [first];
    first.area = area;
    for (let node = found.pop(); node; node = found.pop())
      for (const [dx, dy] of steps) {
        const next = dx && dy ? undefined : this.grid[node.x + dx]?.[node.y + dy];
        if (!next?.walkable || next.area) continue;
        next.area = area;
        found.push(next);
      }
  }

  #reach(node: AStarNode, g: number, end: AStarNode, parent?: AStarNode): void {
    if (node.search !== this.#searches) {
      node.search = this.#searches;
      node.isClosed = false;
      node.order = this.#reached.push(node) - 1;
    }
    node.g = g;
    node.h = this.getDistance(node, end);
    node.f = g + node.h;
    node.parent = parent;
    this.#open.add(this.#rank(node));
  }

  /** The lowest cost goes first, and among equals the cell that was reached last. */
  #rank({ f, order }: AStarNode): number {
    return (f + 1) * this.cols * this.rows - order;
  }

  #next(): AStarNode | undefined {
    for (let rank = this.#open.take(); rank !== undefined; rank = this.#open.take()) {
      const size = this.cols * this.rows;
      const node = this.#reached[(size - (rank % size)) % size];
      // A cell whose cost fell is in the heap twice.
      if (node && !node.isClosed) return node;
    }
    return undefined;
  }
}

function wayTo(end: AStarNode): AStarNode[] {
  const way: AStarNode[] = [];
  for (let node: AStarNode | undefined = end; node; node = node.parent) way.push(node);
  return way.reverse();
}

/** A heap: the smallest number is always at the top. */
class Heap {
  readonly #numbers: number[] = [];

  clear(): void {
    this.#numbers.length = 0;
  }

  add(value: number): void {
    const numbers = this.#numbers;
    let at = numbers.length;
    while (at > 0) {
      const above = (at - 1) >> 1;
      const parent = numbers[above] as number;
      if (parent <= value) break;
      numbers[at] = parent;
      at = above;
    }
    numbers[at] = value;
  }

  take(): number | undefined {
    const numbers = this.#numbers;
    const first = numbers[0];
    const last = numbers.pop();
    if (last === undefined || !numbers.length) return first;
    let at = 0;
    for (;;) {
      let below = 2 * at + 1;
      if (below >= numbers.length) break;
      if (below + 1 < numbers.length && (numbers[below + 1] as number) < (numbers[below] as number)) below++;
      if ((numbers[below] as number) >= last) break;
      numbers[at] = numbers[below] as number;
      at = below;
    }
    numbers[at] = last;
    return first;
  }
}
