import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { copyFileSync, mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { platform } from 'node:process';
import { text } from 'node:stream/consumers';
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { isInside } from '../../server/host/network.ts';
import { Saves } from '../../server/host/saves.ts';
import { startServers } from '../../server/start.ts';
import { clock, type Socket } from '../../src/engine/index.ts';
import { ipAddresses } from '../../tools/start/phones.ts';
import { TestTime } from '../harness/time.ts';
import { removeTowns } from '../harness/towns.ts';
import { Client } from './client.ts';

const page = 'http://localhost:5173';
/** Milliseconds that a server in a process of its own may take on a busy machine. */
const PATIENCE = 60_000;
let folder: string;

beforeAll(() => {
  folder = mkdtempSync(join(tmpdir(), 'town-'));
});

afterAll(() => removeTowns(folder));

interface Started {
  servers: ChildProcess;
  port: number;
  /** Waits for the next line that the process prints. Throws its error if it ends instead. */
  hear(): Promise<string>;
}

/** Starts the servers in a process of their own. `before` runs first in it. */
async function startProcess(file: string, before = ''): Promise<Started> {
  const program = `import { startServers } from './server/start.ts';
    ${before}
    console.log(await startServers(0, ${JSON.stringify(file)}));`;
  const servers = spawn(process.execPath, ['--import', 'tsx', '--input-type=module', '-e', program]);
  const ended = text(servers.stderr).then((error) => {
    throw new Error(`The servers have ended. ${error}`);
  });
  const hear = async () => String(await Promise.race([once(servers.stdout, 'data'), ended]));
  return { servers, port: Number(await hear()), hear };
}

const login = (port: number, body: string, origin = page) =>
  fetch(`http://127.0.0.1:${port}/login/accountLogin`, { method: 'POST', headers: { Origin: origin }, body });

async function call(port: number): Promise<WebSocket> {
  const connection = new WebSocket(`ws://127.0.0.1:${port}/ws`, { origin: page });
  await once(connection, 'open');
  return connection;
}

async function connect(port: number): Promise<Client> {
  const connection = await call(port);
  const socket = { send: (frame) => connection.send(frame), close: () => connection.close() } as Socket;
  const client = new Client(socket, () => vi.waitFor(() => expect(client.heard).not.toEqual([]), PATIENCE));
  connection.on('message', (frame) => socket.onMessage(frame as Buffer));
  return client;
}

/** Slows the last write to the disk down, and prints a line when it begins. */
const slowly = `import { Saves } from './server/host/saves.ts';
  const { end } = Saves.prototype;
  Saves.prototype.end = function () {
    console.log('ending');
    Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 200);
    end.call(this);
  };`;

test('after Ctrl+C, even pressed twice, the database file holds the whole town', async ({ skip }) => {
  skip(platform === 'win32', 'No program can press it for another one there.');
  const file = join(folder, 'moved.db');
  const { servers, port, hear } = await startProcess(file, slowly);
  await login(port, '{"platform_id":"eve"}');
  servers.kill('SIGINT');
  await hear();
  servers.kill('SIGINT');
  await once(servers, 'exit');
  copyFileSync(file, join(folder, 'elsewhere.db'));
  const moved = new Saves(join(folder, 'elsewhere.db'));
  expect([...moved.read('account')].map(({ state }) => JSON.parse(state).name)).toContain('eve');
});

test('a player who was creating a role when the servers were killed can go on after a restart', async () => {
  const file = join(folder, 'town.db');
  const first = await startProcess(file);
  const answer = await login(first.port, '{"platform_id":"bob"}');
  expect(answer.headers.get('access-control-allow-origin')).toBe(page);
  expect(await answer.json()).toMatchObject({ code: 1, data: { platform_id: 'bob', user_server_list: [] } });
  const client = await connect(first.port);
  const who = { platform_id: 'bob', server_id: 1 };
  await client.ask('C2S_InitRoleImage', { ...who, image_id: 101 });
  await client.ask('C2S_InitRoleName', { ...who, role_name: 'Bob' });
  await client.ask('C2S_TutorialGuide', { ...who, guide_id: 1, currency_count: 0 });
  await client.ask('C2S_TutorialGuide', { ...who, guide_id: 2, currency_count: 0 });
  first.servers.kill('SIGKILL');
  await once(first.servers, 'exit');

  const port = await startServers(0, file);
  const { data } = await (await login(port, '{"platform_id":"bob"}')).json();
  expect(data.user_server_list).toMatchObject([{ role_name: 'Bob', guide_record: 2, currency_count: 0 }]);
  const again = await connect(port);
  await again.ask('C2S_InitRoleProfession', { ...who, profession: 102 });
  await again.ask('C2S_EnterGameRequest', who);
  await vi.waitFor(() => expect(again.names).toContain('S2C_EnterGameResponse'), PATIENCE);
  expect(again.got('S2C_RoleInfoResponse')).toMatchObject({ name: 'Bob', image_id: 101 });
});

test('a client that sends thousands of requests at once does not delay the others', async () => {
  const port = await startServers(0, join(folder, 'busy.db'));
  const [hasty, calm] = [await call(port), await call(port)];
  let answers = 0;
  hasty.on('message', () => answers++);
  for (let i = 0; i < 4000; i++) hasty.send('');
  calm.send('');
  await once(calm, 'message');
  expect(answers).toBeLessThan(2000);
});

test('only pages from this machine can connect', async () => {
  const port = await startServers(0, join(folder, 'own.db'));
  const asked = await fetch(`http://127.0.0.1:${port}/login/accountLogin`, {
    method: 'OPTIONS',
    headers: { Origin: page },
  });
  expect([asked.status, asked.headers.get('access-control-allow-headers')]).toEqual([204, 'content-type']);
  expect((await login(port, '{"platform_id":"bob"}', 'https://town.example')).status).toBe(403);
  const [error] = await once(new WebSocket(`ws://127.0.0.1:${port}/ws`, { origin: 'https://town.example' }), 'error');
  expect(String(error)).toContain('401');
});

test('phones in the network can connect only if allowed, and pages of other sites never', async ({ skip }) => {
  const [number] = ipAddresses();
  skip(!number, 'This machine is in no network.');
  const closed = await startServers(0, join(folder, 'closed.db'));
  await expect(fetch(`http://${number}:${closed}/tavik/Notice/Notice_english.txt`)).rejects.toThrow();
  const port = await startServers(0, join(folder, 'phones.db'), true);
  const isLetIn = (origin: string, machine = number) => {
    const connection = new WebSocket(`ws://${number}:${port}/ws`, { origin, headers: { Host: `${machine}:${port}` } });
    return once(connection, 'open').then(
      () => true,
      () => false,
    );
  };
  expect(await isLetIn(`http://${number}:5173`)).toBe(true);
  expect(await isLetIn('http://kitchen.local:5173', 'kitchen.local')).toBe(true);
  expect(await isLetIn('http://198.51.100.7:5173')).toBe(false);
  // Any site can point its name at this machine.
  expect(await isLetIn('http://town.example:5173', 'town.example')).toBe(false);
});

test.each([
  ['192.168.1.7', true],
  ['127.0.0.1', true],
  // Some schools and companies give all their machines public addresses.
  ['203.0.113.9', true],
  ['203.0.114.9', false],
  ['198.51.100.7', false],
])('a machine with a public address accepts callers from its own network, not from the web: %s', (caller, isLetIn) => {
  const place = { address: '203.0.113.5', netmask: '255.255.255.0', family: 'IPv4', mac: '', internal: false } as const;
  expect(isInside(caller, { eth0: [{ ...place, cidr: '203.0.113.5/24' }] })).toBe(isLetIn);
});

test("the notice comes in the reader's language, and a malformed login is refused", async () => {
  const port = await startServers(0, join(folder, 'notices.db'));
  const notice = async (word: string) =>
    (await fetch(`http://127.0.0.1:${port}/tavik/Notice/Notice_${word}.txt?_t=1`)).text();
  expect(await notice('china')).toContain('欢迎来到小镇');
  expect(await notice('french')).toContain('Welcome to the town');
  expect((await login(port, 'platform_id=bob')).status).toBe(400);
  expect((await login(port, ' '.repeat(70_000))).status).toBe(413);
});

test('a client that sends an oversized message is disconnected, and the others play on', async () => {
  const port = await startServers(0, join(folder, 'huge.db'));
  const other = await connect(port);
  const connection = new WebSocket(`ws://127.0.0.1:${port}/ws`, { origin: page });
  await once(connection, 'open');
  connection.send(new Uint8Array(1_000_000));
  const [code] = await once(connection, 'close');
  expect(code).toBe(1009);
  await other.ask('C2S_HeartbeatRequest');
  expect(other.names).toEqual(['S2C_HeartbeatResponse']);
});

test('a connection that stops answering pings is closed', async () => {
  const port = await startServers(0, join(folder, 'gone.db'));
  const time = new TestTime();
  clock.use(time);
  onTestFinished(() => clock.use());
  const [here, gone] = [true, false].map((autoPong) => new WebSocket(`ws://127.0.0.1:${port}/ws`, { autoPong }));
  for (const one of [here, gone]) await once(one as WebSocket, 'open');
  const pinged = Promise.all([here, gone].map((one) => once(one as WebSocket, 'ping')));
  await time.advance(30_000);
  await pinged;
  const closed = once(gone as WebSocket, 'close');
  // The other connection's answer takes a moment.
  await new Promise((resolve) => setTimeout(resolve, 100));
  await time.advance(30_000);
  await closed;
  expect(here?.readyState).toBe(WebSocket.OPEN);
});

test('starting on a port that is in use fails at once', async () => {
  const port = await startServers(0, join(folder, 'first.db'));
  await expect(startServers(port, join(folder, 'second.db'))).rejects.toThrow('EADDRINUSE');
});
