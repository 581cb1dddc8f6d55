import { expect, test } from 'vitest';
import { onAllCores } from '../../tools/build/cores.ts';

const halves = (...numbers: number[]) =>
  onAllCores(
    'tests/tools/half.ts',
    'half',
    numbers.map((number) => [number]),
  );

test('results come in the order of the work', async () => {
  expect(await halves(8, 2, 6, 4)).toEqual([4, 1, 3, 2]);
});

test.each([
  [3, '3 is odd'],
  [0, 'tests/tools/half.ts stopped before it had finished.'],
])('work that fails reports why: %i', async (number, reason) => {
  await expect(halves(number)).rejects.toThrow(reason);
});
