/** A block of cells: two opposite corners, both inside. */
type Cells = readonly [x0: number, y0: number, x1: number, y1: number];

/** The cells of the town that the background picture shows, less the rim where houses would stand over its edge. */
const ground = (x: number, y: number) =>
  x >= 3 && x <= 66 && y >= 9 && y <= 67 && x - y >= -46 && x - y <= 48 && x + y >= 26 && x + y <= 104;

/** Where people walk and nobody builds. The ends of the roads are where staff come into town and leave it. */
const roads: readonly Cells[] = [
  [0, 32, 66, 34], // the main street
  [20, 16, 68, 18], // the upper street, east to the fields
  [4, 50, 52, 52], // the lower street
  [20, 16, 22, 67], // the lane where the player arrives
  [31, 9, 33, 67], // the market road, down from the north gate
  [50, 16, 52, 52], // the orchard lane
  [37, 46, 39, 49], // a yard with a well
];

/** What can be walked from the first day on; the rest opens with its plots of land. */
const open: readonly Cells[] = [
  [0, 32, 33, 34],
  [10, 16, 33, 31],
  [31, 9, 33, 15],
];

const within = (areas: readonly Cells[], x: number, y: number) =>
  areas.some(([x0, y0, x1, y1]) => x >= x0 && x <= x1 && y >= y0 && y <= y1);

/** The layers of the town's tile map, by their tile values. */
export default {
  /** 3 is ground to build on, 10 is road. */
  Base: {
    width: 112,
    height: 128,
    tile: (x: number, y: number) => (within(roads, x, y) ? 10 : ground(x, y) ? 3 : 0),
  },
  /** 2 is closed to walkers until its plot is unlocked. */
  LimitWalk: {
    width: 80,
    height: 80,
    tile: (x: number, y: number) => ((within(roads, x, y) || ground(x, y)) && !within(open, x, y) ? 2 : 0),
  },
};
