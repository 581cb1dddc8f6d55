import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { startServers } from '../../server/start.ts';
import { World } from '../../server/world.ts';
import { expectConsole } from '../harness/console.ts';

let folder: string;
let file: string;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'town-'));
  file = join(folder, 'town.json');
});
afterEach(() => rmSync(folder, { recursive: true }));

const login = async (port: number, name: string) => {
  const body = JSON.stringify({ platform_id: name });
  return (await fetch(`http://127.0.0.1:${port}/login/accountLogin`, { method: 'POST', body })).json();
};

test.each(['', '[{"name":', '{"accounts":5}', 'null'])('a damaged file, %j, is put aside', async (damaged) => {
  writeFileSync(file, damaged);
  expectConsole(/town\.json is damaged\. It was kept as .*town\.json\.damaged-\d+/);
  const port = await startServers(0, file);
  expect((await login(port, 'bob')).data).toMatchObject({ platform_id: 'bob' });
  const aside = readdirSync(folder).find((name) => name.includes('damaged')) ?? '';
  expect(readFileSync(join(folder, aside), 'utf8')).toBe(damaged);
});

test('a second game on the same file does not start, but one on another does', async () => {
  await startServers(0, file);
  await expect(startServers(0, file)).rejects.toThrow(/^Another game is running with .*town\.json/);
  expect(await startServers(0, join(folder, 'other.json'))).toBeGreaterThan(0);
});

test('a game that cannot be saved does not start, and says why', async () => {
  writeFileSync(file, '[]');
  await expect(startServers(0, join(file, 'town.json'))).rejects.toThrow(/can't be saved in .*: its folder is a file/);
});

test('players from before a feature have their part of it', () => {
  const saved: string[] = [];
  const before = new World('[]', (state) => saved.push(state));
  before.login('ann');
  before.save();
  const [account] = JSON.parse(saved[0] ?? '').accounts;
  for (const part of ['giftCodes', 'hires', 'day']) delete account.roles[0][part];
  const [role] = new World(JSON.stringify([account])).roles;
  expect(role).toMatchObject({ giftCodes: [], hires: [], info: { name: 'Ann', level: 5 } });
  expect(role?.day).toBeGreaterThan(0);
});
