import {
  closeSync,
  mkdtempSync,
  openSync,
  readdirSync,
  readFileSync,
  renameSync,
  statSync,
  utimesSync,
  writeFileSync,
  writeSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { platform } from 'node:process';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { roleWith } from '../../server/host/restore.ts';
import { Saves } from '../../server/host/saves.ts';
import { asRow } from '../../server/host/store.ts';
import { World } from '../../server/host/world.ts';
import { startServers } from '../../server/start.ts';
import type { Role } from '../../server/turn/role.ts';
import { row, rows } from '../../server/turn/tables.ts';
import { expectConsole } from '../harness/console.ts';
import { POURING } from '../harness/things.ts';
import { removeTowns } from '../harness/towns.ts';

let folder: string;
const at = (name: string) => join(folder, name);

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'town-'));
});
afterEach(() => removeTowns(folder));

const login = async (port: number, name: string) => {
  const body = JSON.stringify({ platform_id: name });
  return (await fetch(`http://127.0.0.1:${port}/login/accountLogin`, { method: 'POST', body })).json();
};

/** The damaged file that was put aside. */
const damaged = () => readFileSync(at(readdirSync(folder).find((name) => name.includes('damaged')) ?? ''), 'utf8');

test.each(['', 'no database', 'no database '.repeat(1000)])('the daily copy replaces a damaged file', async (text) => {
  const yesterday = new Saves(at('eve.db'));
  yesterday.write([asRow('account', 10_001, { name: 'eve', id: 10_001, lastServer: 7, roles: [] })]);
  yesterday.copy();
  renameSync(at('eve-yesterday.db'), at('town-yesterday.db'));
  writeFileSync(at('town.db'), text);
  if (text) expectConsole(/town\.db is damaged\. It was kept as .*town\.db\.damaged-\d+/);
  expectConsole(/The game goes on as it was kept at .*\p{Nd}/u);
  const port = await startServers(0, at('town.db'));
  expect((await login(port, 'eve')).data).toMatchObject({ last_server_id: 7 });
  if (text) expect(damaged()).toBe(text);
  // On Windows the rights come from the folder.
  if (platform === 'win32') return;
  for (const file of ['town.db', 'town.db-wal', 'town-yesterday.db']) expect(statSync(at(file)).mode & 0o77).toBe(0);
});

test.each([
  ['a letter of a name, which then looks odd', 'eve-', '\u{ff}ve-', '\u{fffd}ve-'],
  ['the description of its tables, so the daily copy replaces it', 'json_valid', 'json_walid', 'eve-'],
])('a game starts though its file is damaged in %s', (_, word, damage, name) => {
  const saves = new Saves(at('eve.db'));
  saves.write([asRow('account', 10_001, { name: 'eve-', id: 10_001, lastServer: 7, roles: [] })]);
  saves.copy();
  saves.end();
  const file = readFileSync(at('eve.db'), 'latin1').replaceAll(word, damage);
  writeFileSync(at('town.db'), file, 'latin1');
  renameSync(at('eve-yesterday.db'), at('town-yesterday.db'));
  if (name === 'eve-') for (const line of [/is damaged/, /as it was kept/]) expectConsole(line);
  const [eve] = new Saves(at('town.db')).read('account');
  expect(JSON.parse(eve?.state ?? '')).toMatchObject({ name, lastServer: 7 });
});

test.each([
  ['it is from yesterday', -1, 2],
  ['it was made today', 0, 1],
  ['the clock was set back since then', 30, 2],
])('the daily copy is replaced only when it is due: %s', (_, days, copied) => {
  const saves = new Saves(at('town.db'));
  saves.write([asRow('role', 1, {})]);
  saves.copy();
  const then = new Date();
  then.setDate(then.getDate() + days);
  utimesSync(at('town-yesterday.db'), then, then);
  saves.write([asRow('role', 2, {})]);
  saves.copy();
  renameSync(at('town-yesterday.db'), at('copy.db'));
  expect([...new Saves(at('copy.db')).read('role')]).toHaveLength(copied);
});

test('whoever has lost the file and its copy learns that all players begin anew', () => {
  writeFileSync(at('town-yesterday.db'), 'no database');
  for (const line of [/as it was kept/, /is damaged/, /so all players begin anew/]) expectConsole(line);
  expect([...new Saves(at('town.db')).read('account')]).toEqual([]);
});

test('a damaged file costs nobody the first hours in a new town', () => {
  const saves = new Saves(at('eve.db'));
  saves.copy();
  saves.write([asRow('account', 10_001, {})]);
  saves.copy();
  renameSync(at('eve-yesterday.db'), at('town-yesterday.db'));
  expectConsole(/The game goes on as it was kept at/);
  expect([...new Saves(at('town.db')).read('account')]).toHaveLength(1);
});

test('the owner learns what to do about a file that is damaged while the game runs', () => {
  const saves = new Saves(at('town.db'));
  const rows = Array.from({ length: 300 }, (_, id) => asRow('role', id, 'x'.repeat(30_000)));
  saves.write(rows);
  saves.end();
  const handle = openSync(at('town.db'), 'r+');
  writeSync(handle, Buffer.alloc(statSync(at('town.db')).size, 'no database'), 0);
  closeSync(handle);
  const advice = /the file is damaged; when you start the game again/;
  expect(() => saves.write(rows)).toThrow(advice);
  expectConsole(advice);
  saves.copy();
});

test('a role that was saved before a feature existed can use that feature', () => {
  const before = new World();
  before.login('ann');
  const { giftCodes, hires, day, ...role } = before.role('ann', 1) ?? {};
  const { id = 0, roles = [] } = before.account('ann') ?? {};
  const saves = new Saves(at('town.db'));
  saves.write([asRow('account', id, before.account('ann')), asRow('role', roles[0] ?? 0, role)]);
  saves.copy();
  const world = new World(new Saves(at('town-yesterday.db')));
  expect(world.role('ann', 1)).toMatchObject({ giftCodes: [], hires: [], info: { name: 'Ann', level: 5 } });
  expect(world.role('ann', 1)?.day).toBeGreaterThan(0);
});

test('a player who had finished all main tasks and game levels goes on with newly added ones', () => {
  const before = new World();
  before.login('ann');
  const [task, newTask] = rows('MainTaskCfg').slice(-2);
  const [level = 0, newLevel] = row('SubAttributeCfg', POURING).gameId.slice(-2);
  const ann = structuredClone(before.role('ann', 1)) as Role;
  Object.assign(ann.mainTask, { currTaskId: task?.id, finishFlag: 1 });
  ann.skillGames[POURING] = { level, isOver: true, playing: 0, rounds: {}, board: '', time: 0 };
  const { mainTask, skillGames } = roleWith(ann, 0);
  expect(mainTask).toMatchObject({ currTaskId: newTask?.id, finishFlag: 0 });
  expect(skillGames[POURING]).toMatchObject({ level: newLevel, isOver: false });
  // Nothing was added since.
  mainTask.finishFlag = 1;
  expect(roleWith(ann, 0).mainTask).toMatchObject({ currTaskId: newTask?.id, finishFlag: 1 });
});

test('an account that was saved with a curly apostrophe is found with either kind', () => {
  const saves = new Saves(at('town.db'));
  saves.write([asRow('account', 10_001, { name: 'o’neill', id: 10_001, lastServer: 7, roles: [] })]);
  const world = new World(saves);
  for (const typed of ['O’Neill', 'o’neill', "O'Neill"]) expect(world.login(typed)).toMatchObject({ lastServer: 7 });
});

test('a second game on the same file does not start, but one on another does', async () => {
  await startServers(0, at('town.db'));
  await expect(startServers(0, at('town.db'))).rejects.toThrow(/^Another game is running with .*town\.db/);
  expect(await startServers(0, at('other.db'))).toBeGreaterThan(0);
});

test('a game that cannot be saved does not start, and says why', async () => {
  writeFileSync(at('file'), '');
  await expect(startServers(0, at('file/town.db'))).rejects.toThrow(/can't be saved in .*: its folder is a file/);
  // Windows opens a folder like a file. Only the database refuses it, in words of its own.
  const words = platform === 'win32' ? '' : 'a folder has this name';
  await expect(startServers(0, folder)).rejects.toThrow(new RegExp(`can't be saved in .*: ${words}`));
});

test('several rows are saved together or not at all', () => {
  const saves = new Saves(at('town.db'));
  const broken = { kind: 'role', id: 2, state: '{' } as const;
  expect(() => saves.write([asRow('role', 1, {}), broken])).toThrow(/can't be saved/);
  saves.write([asRow('role', 3, {})]);
  expect([...saves.read('role')].map(({ id }) => id)).toEqual([3]);
});
