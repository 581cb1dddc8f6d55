import { readFileSync } from 'node:fs';
import { transform } from 'esbuild';
import { expect, test } from 'vitest';

test('even an old version of Node can read the file that reports it as too old', async () => {
  const code = readFileSync('tools/run.mjs', 'utf8');
  const [old, present] = await Promise.all(['node12.22', 'esnext'].map((target) => transform(code, { target })));
  expect(old?.code).toBe(present?.code);
});
