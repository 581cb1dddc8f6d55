import { area, type HitArea } from '../engine/index.ts';
import type { Cell, Corners } from '../rules/ground.ts';
import { TILE } from './tile.ts';

const HALF = { width: TILE.width / 2, height: TILE.height / 2 } as const;

/** Columns and rows of cells that lie like diamonds: column 0 and row 0 meet at the top. */
export class DiamondGrid {
  readonly columns: number;
  readonly rows: number;
  readonly width: number;
  readonly height: number;

  constructor(columns: number, rows: number) {
    this.columns = columns;
    this.rows = rows;
    this.width = (columns + rows) * HALF.width;
    this.height = (columns + rows) * HALF.height;
  }

  middleOf(x: number, y: number): { x: number; y: number } {
    return { x: (x - y + this.rows) * HALF.width, y: (x + y + 1) * HALF.height };
  }

  /** The cell under a point; (-1, -1) outside. On an edge it is the one with the lower column and row. */
  cellAt({ x: left, y: top }: Cell): Cell {
    const [u, v] = [left / HALF.width, top / HALF.height];
    const x = nearest((u + v - this.rows - 1) / 2, this.columns);
    const y = nearest((v - u + this.rows - 1) / 2, this.rows);
    return x === undefined || y === undefined ? { x: -1, y: -1 } : { x, y };
  }

  /** The area of a rectangle of cells; without one, of the whole grid. */
  areaOf([x0, y0, x1, y1]: Corners = [0, 0, this.columns - 1, this.rows - 1]): HitArea {
    const corners = [
      this.#topOf(x0, y0),
      this.#topOf(x1 + 1, y0),
      this.#topOf(x1 + 1, y1 + 1),
      this.#topOf(x0, y1 + 1),
    ];
    return area.polygon(...corners.flat());
  }

  /** Lines around each of these cells. */
  outline(isCell: (x: number, y: number) => boolean): number[][] {
    return [
      ...edges(this.columns, this.rows, isCell).map(([x, y0, y1]) => [...this.#topOf(x, y0), ...this.#topOf(x, y1)]),
      ...edges(this.rows, this.columns, (y, x) => isCell(x, y)).map(([y, x0, x1]) => [
        ...this.#topOf(x0, y),
        ...this.#topOf(x1, y),
      ]),
    ];
  }

  /** The upper corner of a cell, in which the edges of its column and row meet. */
  #topOf(x: number, y: number): [x: number, y: number] {
    const middle = this.middleOf(x, y);
    return [middle.x, middle.y - HALF.height];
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
