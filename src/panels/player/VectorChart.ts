import { type Drawing, Label, Node, type Point, Shape } from '../../engine/index.ts';
import type { HotSpot } from '../../managers/login/ServerManager.ts';
import { HEAT } from '../../rules/heat.ts';

// The axes: to the right the day in steps of ten minutes, upwards the value.
const LEFT = 30;
const BASE = 320;
const WIDTH = 450;
const HEIGHT = 215;
/** The ends of the arrows. */
const RIGHT = 530;
const TOP = 75;

const hours = [6, 12, 18, 24];
const values = [0, 30, 60, 90, 120];

const AXIS = '#794a28';
const MARK = '#8f6d41';
const GRID = '#ede3c9';
const WORDS = '#a0573f';
/** The colour of a curve without its own. */
const CURVE = '#ff6b6b';

/** The corners of each curve's mark, about its middle. They tell the curves apart for eyes that mix up the colours. */
const marks = [
  [-7, -7, 7, -7, 7, 7, -7, 7],
  [0, -10, 10, 8, -10, 8],
  [0, -11, 11, 0, 0, 11, -11, 0],
] as const;
/** Each curve has a mark every three hours, an hour after that of the curve before. */
const MARKED = 18;

const xOf = (index: number): number => LEFT + (index / HEAT.daily) * WIDTH;
const yOf = (value: number): number => BASE - (Math.min(Math.max(value, 0), HEAT.most) / HEAT.most) * HEIGHT;
const xOfHour = (hour: number): number => xOf(hour * 6);

const line = (points: readonly number[], stroke: string): Drawing => ({ line: points, stroke, strokeWidth: 3 });

const frame: readonly Drawing[] = [
  ...values.filter((value) => value > 0).map((value) => line([LEFT, yOf(value), RIGHT, yOf(value)], GRID)),
  ...hours.map((hour): Drawing => ({ rect: [xOfHour(hour), BASE, 10, 12], fill: MARK })),
  ...values.map((value): Drawing => ({ rect: [LEFT - 6, yOf(value) - 1, 6, 3], fill: MARK })),
  line([LEFT, BASE, RIGHT, BASE], AXIS),
  line([LEFT, TOP, LEFT, BASE], AXIS),
  { polygon: [RIGHT + 5, BASE, RIGHT, BASE - 6, RIGHT, BASE + 6], fill: AXIS },
  { polygon: [LEFT + 1, TOP - 5, LEFT - 5, TOP + 1, LEFT + 7, TOP + 1], fill: AXIS },
];

/** The mark of a curve, or several. */
export const marksAt = (points: readonly Point[], curve: number, fill = CURVE): Drawing => ({
  polygons: points.map(({ x, y }) => (marks[curve] ?? []).map((corner, i) => corner + (i % 2 ? y : x))),
  fill,
  stroke: AXIS,
  strokeWidth: 2,
});

/** Shows values over the 24 hours of a day. */
export class VectorChart extends Node {
  readonly #shape = this.add(new Shape());

  constructor() {
    super();
    this.name = 'VectorChart';
    for (const hour of hours) this.#write(`${String(hour).padStart(2)}H`, { x: xOfHour(hour) - 13, y: BASE + 13 });
    for (const value of values) this.#write(String(value), { x: -20, y: yOf(value) - 10, width: 40, align: 'right' });
  }

  #write(text: string, place: Partial<Label>): void {
    this.add(Object.assign(new Label(), { text, color: WORDS, fontSize: 20, bold: true, ...place }));
  }

  draw(curves: readonly (readonly HotSpot[])[], colors: readonly string[]): void {
    const lines = curves.flatMap((curve, i): Drawing[] => {
      const points = curve.map(({ index, count }) => ({ index, x: xOf(index), y: yOf(count) }));
      const marked = points.filter(({ index }) => index % MARKED === (i * MARKED) / marks.length);
      return [
        line(
          points.flatMap(({ x, y }) => [x, y]),
          colors[i] ?? CURVE,
        ),
        marksAt(marked, i, colors[i]),
      ];
    });
    this.#shape.drawings = [...frame, ...lines];
  }
}
