import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { stamped } from '../../tools/build/stamps.ts';

const start = process.cwd();
const folder = mkdtempSync(`${tmpdir()}/stamps-`);
beforeAll(() => process.chdir(folder));
afterAll(() => {
  process.chdir(start);
  rmSync(folder, { recursive: true });
});

const page = (link = 'resources-a.json') =>
  `<link href="${link}" /><script id="stamps" type="application/json">{}</script>`;

test('a resource gets a new name when its content changes, and the page knows that name', () => {
  const nameOf = (content: string) => {
    writeFileSync('a.json', content);
    const { page: known, names } = stamped(page(), ['a.json']);
    const name = names.get('a.json') as string;
    const stamps = JSON.parse(/\{.*\}/.exec(known)?.[0] ?? '');
    expect(name).toBe(`a.${stamps['a.json']}.json`);
    return name;
  };
  const [old, same, changed] = [nameOf('1'), nameOf('1'), nameOf('2')];
  expect([same === old, changed === old]).toEqual([true, false]);
});

test('the client finds each resource under its new name', async () => {
  const files = ['resources/excel/first.json', 'resources/prefabs/panel/load/Init.lh', 'resources/image/index.json'];
  for (const file of files) {
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(file, file);
  }
  const { page: known, names } = stamped(page(), files);
  const stamps = { textContent: /\{.*\}/.exec(known)?.[0] };
  vi.stubGlobal('document', { querySelector: () => stamps });
  const { addressOf } = await import('../../src/engine/browser/machine.ts');
  expect(files.map(addressOf)).toEqual([...names.values()]);
  vi.unstubAllGlobals();
});

test('a file that the page links to but that does not exist is reported', () => {
  expect(() => stamped(page('resources/gone.json'), [])).toThrow('index.html: there is no resources/gone.json');
});
