import { type Drawing, Label, random, Shape } from '../../engine/index.ts';

const INK = '#333333';
const columns = [50, 150, 250, 350, 450];
const rows = [300, 250, 200, 150, 100, 50];

const line = (points: readonly number[], stroke = INK, strokeWidth = 3): Drawing => ({
  line: [...points],
  stroke,
  strokeWidth,
});

/** A chart with two axes and three series, two of which are new each time. */
export class VectorChart2 extends Shape {
  constructor() {
    super();
    this.draw(line([30, 320, 480, 320]));
    this.draw(line([30, 30, 30, 320]));
    for (const x of columns) this.#mark((x - 50) / 100, x - 6, 340, [x - 1, 320, 10, 12]);
    for (const y of rows) {
      this.#mark((300 - y) / 50, -5, y - 14, [24, y - 1, 6, 3]);
      this.draw(line([30, y, 480, y]));
    }
    this.#series([300, 250, 150, 200, 100], '#b3d563');
    for (const color of ['#d4b6e4', '#f1bf76'])
      this.#series(
        columns.map(() => 50 + Math.floor(250 * random())),
        color,
      );
  }

  #mark(value: number, x: number, y: number, tick: [number, number, number, number]): void {
    this.add(Object.assign(new Label(), { text: String(value), bold: true, fontSize: 20, color: INK, x, y }));
    this.draw({ rect: tick, fill: INK });
  }

  #series(heights: readonly number[], color: string): void {
    const points = heights.map((y, i) => [columns[i] ?? 0, y] as const);
    this.draw(line(points.flat(), color, 8));
    for (const [x, y] of points) this.draw({ circle: [x, y, 10], fill: color });
  }
}
