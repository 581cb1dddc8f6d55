import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { ipAddresses } from '../../tools/start/phones.ts';
import { type ServedClient, serveClient } from '../../tools/start/serve.ts';

let client: ServedClient;
beforeAll(async () => {
  client = await serveClient({ modules: ['src/engine/random.ts'] });
});
afterAll(() => client.close());

test.each([
  ['', 200, '<canvas'],
  ['src/engine/random.ts', 200, 'Math.random'],
  ['resources/excel/Text.json', 200, '"english"'],
  ['resources/image/index.json', 200, '"width"'],
  ['resources/none.json', 404, ''],
  ['.env', 404, ''],
  ['/', 404, ''],
  ['none.html', 404, ''],
  ['resources/%2e%2e/.env', 404, ''],
  ['resources/..%2f.env', 404, ''],
])('a page that asks for "%s" gets %i', async (path, status, part) => {
  const answer = await fetch(client.address + path);
  expect([answer.status, await answer.text()]).toEqual([status, expect.stringContaining(part)]);
});

test('no other site can embed the game', async () => {
  const { headers } = await fetch(client.address);
  expect(headers.get('content-security-policy')).toBe("frame-ancestors 'self'");
});

test('phones in the network get the page, and the game server beside it, only if they are allowed', async ({
  skip,
}) => {
  const [number = ''] = ipAddresses();
  skip(!number, 'This machine is in no network.');
  const ask = ({ address }: ServedClient, path = '') => fetch(address.replace('localhost', number) + path);
  await expect(ask(client)).rejects.toThrow();
  const open = await serveClient({ modules: ['src/managers/login/home.ts'], game: '8787' });
  onTestFinished(() => open.close());
  await ask(open);
  const code = await (await ask(open, 'src/managers/login/home.ts')).text();
  vi.stubGlobal('location', { hostname: number });
  const { home } = await import(`data:text/javascript,${encodeURIComponent(code)}`);
  vi.unstubAllGlobals();
  expect(home).toBe(`http://${number}:8787`);
});
