import { beforeEach, expect, test } from 'vitest';
import { useRandom } from '../../src/engine/index.ts';
import { AStar, type AStarNode } from '../../src/map/AStar.ts';
import { expectConsole } from '../harness/console.ts';

beforeEach(() => useRandom());

/** A grid drawn row by row; "#" is a wall. */
const grid = (...rows: string[]) =>
  new AStar({
    layers: [
      {
        name: 'wall',
        width: rows[0]?.length ?? 0,
        height: rows.length,
        array: [...rows.join('')].map((c) => +(c === '#')),
      },
    ],
  });

const free = (width: number, height: number) => grid(...Array.from({ length: height }, () => '.'.repeat(width)));

const ways = (finder: AStar, [x0, y0]: readonly [number, number], [x1, y1]: readonly [number, number]) =>
  finder.findPath(finder.grid[x0]?.[y0], finder.grid[x1]?.[y1]).map(({ x, y }) => [x, y]);

/** The same search in its simplest form: with lists, and a look at every node. */
function plainSearch(finder: AStar, start: AStarNode, end: AStarNode): AStarNode[] {
  const open = [start];
  const closed = new Set<AStarNode>();
  const cost = new Map([[start, 0]]);
  const parents = new Map<AStarNode, AStarNode>();
  const total = (node: AStarNode) => (cost.get(node) ?? 0) + finder.getDistance(node, end);
  while (open.length) {
    const node = open.reduce((best, one) => (total(one) <= total(best) ? one : best));
    if (node === end) {
      const way = [end];
      for (let at = parents.get(end); at; at = parents.get(at)) way.unshift(at);
      return way;
    }
    open.splice(open.indexOf(node), 1);
    closed.add(node);
    for (const next of finder.getNeighbors(node)) {
      if (closed.has(next) || !next.walkable) continue;
      const g = (cost.get(node) ?? 0) + finder.getDistance(node, next);
      if (open.includes(next) && g >= (cost.get(next) ?? 0)) continue;
      cost.set(next, g);
      parents.set(next, node);
      if (!open.includes(next)) open.push(next);
    }
  }
  return [];
}

test('on free ground the path is the cheapest one, and always the same among equals', () => {
  const finder = free(12, 12);
  expect(ways(finder, [0, 0], [3, 1])).toEqual([
    [0, 0],
    [1, 1],
    [2, 1],
    [3, 1],
  ]);
  expect(finder.grid[3]?.[1]?.g).toBe(34);
  expect(ways(finder, [1, 6], [6, 3])).toEqual([
    [1, 6],
    [2, 6],
    [3, 6],
    [4, 5],
    [5, 4],
    [6, 3],
  ]);
  expect(ways(finder, [5, 5], [5, 5])).toEqual([[5, 5]]);
});

test('in random mazes the path is the same as in the plain search', () => {
  let seed = 7;
  const chance = () => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed / 2_147_483_647;
  };
  const cell = (finder: AStar) => finder.grid[Math.floor(chance() * 24)]?.[Math.floor(chance() * 20)] as AStarNode;
  let found = 0;
  for (let maze = 0; maze < 60; maze++) {
    const row = () => Array.from({ length: 24 }, () => (chance() < 0.3 ? '#' : '.')).join('');
    const finder = grid(...Array.from({ length: 20 }, row));
    for (let way = 0; way < 12; way++) {
      const [start, end] = [cell(finder), cell(finder)];
      const expected = start === end ? [start] : plainSearch(finder, start, end);
      expect(finder.findPath(start, end)).toEqual(expected);
      if (expected.length) found++;
    }
  }
  expect(found).toBeGreaterThan(200);
});

test('a path does not squeeze between two corners, and does not cut one', () => {
  const around = grid('.#', '..');
  expect(ways(around, [0, 0], [1, 1])).toEqual([
    [0, 0],
    [0, 1],
    [1, 1],
  ]);
  expect(ways(grid('.#', '#.'), [0, 0], [1, 1])).toEqual([]);
});

test('a path can begin on a blocked cell but not end there, and new walls count at once', () => {
  const finder = grid('...', '.#.', '...');
  expect(ways(finder, [1, 1], [2, 1])).toHaveLength(2);
  expect(ways(finder, [2, 1], [1, 1])).toEqual([]);
  finder.updateGrid([0, 1, 0, 0, 1, 0, 0, 1, 0]);
  expect(ways(finder, [0, 0], [2, 0])).toEqual([]);
  expectConsole('The start or the end of a way is missing');
  expect(finder.findPath(undefined, finder.grid[0]?.[0])).toEqual([]);
});

test('the nearest of several cells is the one with the shortest walk, or the first among equals', () => {
  const finder = grid('....', '.##.', '....');
  const nearest = (...cells: [number, number][]) =>
    finder.getShortestEndPoint(
      { x: 0, y: 0 },
      cells.map(([x, y]) => ({ x, y })),
    );
  expect(nearest([3, 2], [3, 0], [0, 2])).toEqual({ x: 0, y: 2 });
  expect(nearest([2, 0], [0, 2])).toEqual({ x: 2, y: 0 });
  expect(nearest([1, 1], [2, 1])).toEqual({ x: 0, y: 0 });
});

test('a random cell is always one that can be walked on', () => {
  const finder = grid('.#.#');
  const cells = [0, 1, 2, 3].map((x) => ({ x, y: 0 }));
  useRandom(() => 0.5);
  expect(finder.getRandomWalkablePoint(cells)).toEqual({ x: 2, y: 0 });
  expectConsole('没有可走的坐标点');
  expect(finder.getRandomWalkablePoint([{ x: 1, y: 0 }])).toBeUndefined();
});
