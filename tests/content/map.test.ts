import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

interface Layer {
  name: string;
  chunks: { x: number; y: number; width: number; data: number[] }[];
}

const { layers } = JSON.parse(readFileSync('resources/map/hometaild.json', 'utf8')) as { layers: Layer[] };

function tiles(name: string): Map<string, number> {
  const chunks = layers.find((layer) => layer.name === name)?.chunks ?? [];
  const cell = (x: number, y: number, i: number, width: number) => `${x + (i % width)},${y + Math.floor(i / width)}`;
  return new Map(
    chunks.flatMap(({ x, y, width, data }) => data.map((tile, i) => [cell(x, y, i, width), tile] as const)),
  );
}

const base = tiles('Base');
const limit = tiles('LimitWalk');

/** All cells that a walker reaches from where the player arrives. */
function reached(everywhere: boolean): Set<string> {
  const found = new Set(['21,24']);
  for (const cell of found) {
    const [x = 0, y = 0] = cell.split(',').map(Number);
    for (const next of [`${x + 1},${y}`, `${x - 1},${y}`, `${x},${y + 1}`, `${x},${y - 1}`]) {
      if (base.get(next) && (everywhere || limit.get(next) !== 2)) found.add(next);
    }
  }
  return found;
}

/** The places at which staff come into town; the first four are open from the first day. */
const gates = ['3,34', '0,32', '31,12', '33,9', '4,51', '20,67', '68,18', '52,52'];

test('staff reach the player from the open gates, and from all gates once the land is unlocked', () => {
  expect(gates.map((gate) => base.get(gate))).toEqual(gates.map(() => 10));
  const [first, later] = [reached(false), reached(true)];
  expect(gates.filter((gate) => first.has(gate))).toEqual(gates.slice(0, 4));
  expect(gates.filter((gate) => later.has(gate))).toEqual(gates);
});

test('visitors stand on ground that can be walked', () => {
  const later = reached(true);
  expect(['22,21', '38,47', '22,33'].filter((cell) => !later.has(cell))).toEqual([]);
});
