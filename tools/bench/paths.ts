import { readFileSync } from 'node:fs';
import { AStar } from '../../src/map/AStar.ts';
import { isWay, tilesOf } from '../../src/rules/ground.ts';
import type { Row } from '../bench.ts';
import { costOf, timesOf } from '../cost.ts';

/** The ends of the roads that lie beyond the fence. */
const gates = [
  [4, 51],
  [3, 34],
  [20, 67],
  [0, 32],
  [31, 12],
  [33, 9],
].map(([x = 0, y = 0]) => ({ x, y }));

/** Milliseconds of one run. */
const cost = (run: () => void): number =>
  costOf(
    timesOf(50, () => {
      for (let i = 0; i < 20; i++) run();
    }),
  ) / 20;

/** A walk through the whole town, from one gate to the other. */
export async function paths(): Promise<Row[]> {
  const tiles = tilesOf(JSON.parse(readFileSync('resources/map/hometaild.json', 'utf8')), 'Base');
  const [width, height] = [tiles.length, tiles[0]?.length ?? 0];
  const isWall = (x: number, y: number) => Number(!isWay(tiles[x]?.[y], 0, true));
  const rows = Array.from({ length: height }, (_, y) => Array.from({ length: width }, (_, x) => isWall(x, y)));

  const finder = (array: number[]) => new AStar({ layers: [{ name: 'wall', width, height, array }] });
  const ours = finder(rows.flat());
  // A fence around a yard.
  const fenced = finder(rows.flatMap((row, y) => row.map((wall, x) => (x === 38 || y === 43 ? 1 : wall))));
  const one = cost(() => ours.findPath(ours.grid[4]?.[51], ours.grid[68]?.[18]));
  const all = cost(() => {
    for (let walker = 0; walker < 10; walker++) fenced.getShortestEndPoint({ x: 40, y: 45 }, gates);
  });
  return [
    // PathFinding.js, a common library, took 0.25 where this took 0.03.
    { name: 'a way through the whole town, milliseconds', value: one, limit: 0.25 },
    { name: 'ten walkers who find no way out, milliseconds', value: all, limit: 1 },
  ];
}
