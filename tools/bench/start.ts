import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { startServers } from '../../server/start.ts';
import { TestBrowser } from '../../tests/harness/browser.ts';
import type { Row } from '../bench.ts';

declare global {
  interface Window {
    /** When each thing was there, in milliseconds since the address was opened. */
    since: { picture?: number; servers?: number; town?: number };
  }
}

/** In the page: presses the button, confirms the notice and enters as soon as each can be done, and notes the time. */
const play = `
  window.since = {};
  const { warn } = console;
  console.warn = (...words) => {
    // The client tells its build when it opens the first panel.
    if (String(words[0]).startsWith('更新时间'))
      requestAnimationFrame(() => requestAnimationFrame(() => { since.picture = performance.now(); }));
    warn(...words);
  };
  const press = () => {
    const button = document.querySelector('button');
    if (button && !button.hidden) button.click();
    else requestAnimationFrame(press);
  };
  requestAnimationFrame(press);
  const doubleTap = () => document.querySelector('canvas').dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  speechSynthesis.speak = ({ text }) => {
    if (text.startsWith('Notice, Welcome')) setTimeout(doubleTap);
    if (since.servers && !since.town) {
      since.town = performance.now();
      console.log('in town');
    }
    if (!text.includes('Double tap to enter')) return;
    since.servers = performance.now();
    // Sooner after the first one the game takes no other.
    setTimeout(doubleTap, 400);
  };`;

const kinds: Readonly<Record<string, string>> = { html: 'text/html', js: 'text/javascript' };

/** The production build, as a web server sends it that knows of compressed copies. Its tables lead to this port. */
const siteFor = (port: number) =>
  createServer(({ url = '' }, answer) => {
    const { pathname } = new URL(url, 'http://localhost');
    const file = `dist${pathname === '/' ? '/index.html' : pathname}`;
    if (!existsSync(file)) return void answer.writeHead(404).end();
    answer.setHeader('Content-Type', kinds[file.split('.').at(-1) ?? ''] ?? 'application/octet-stream');
    if (!existsSync(`${file}.gz`)) return void answer.end(readFileSync(file));
    answer.setHeader('Content-Encoding', 'gzip');
    const text = /\.js(on)?$/.test(file) ? readFileSync(file, 'utf8') : '';
    if (!text.includes(usualPort)) answer.end(readFileSync(`${file}.gz`));
    else answer.end(gzipSync(text.replaceAll(usualPort, String(port))));
  });

/** Where the tables say that the servers are. */
const usualPort = '8787';

/** How the player comes: milliseconds that the line takes there and back, bytes a second, and how slow the phone is. */
interface Way {
  latency: number;
  speed?: number;
  slower?: number;
}

/** A first visit to the production build: how soon there is something to see, a server to choose, and the town. */
export async function start(): Promise<Row[]> {
  await import('../build.ts');
  const players = mkdtempSync(join(tmpdir(), 'bench-'));
  const site = siteFor(await startServers(0, join(players, 'town.db')));
  const browser = await TestBrowser.start();
  await new Promise<void>((resolve) => void site.listen(0, 'localhost', resolve));
  const address = `http://localhost:${(site.address() as AddressInfo).port}/`;
  const visit = async ({ latency, speed = -1, slower = 1 }: Way) => {
    const { page } = await browser.open('/tools/bench/page/index.html', { first: play });
    const devtools = await page.context().newCDPSession(page);
    const line = { offline: false, latency, downloadThroughput: speed, uploadThroughput: speed };
    await devtools.send('Network.enable');
    await devtools.send('Network.emulateNetworkConditions', line);
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: slower });
    // The page's policy forbids the code by which one would ask it again and again.
    const inTown = page.waitForEvent('console', { predicate: (line) => line.text() === 'in town', timeout: 120_000 });
    await page.goto(`${address}?sdkId=1&ai=pannock_oversea&channel=google&vemo_language=en&istouch=1&ticket=ann`);
    await inTown;
    const { picture = 0, servers = 0, town = 0 } = await page.evaluate(() => window.since);
    await page.close();
    return { picture: picture / 1000, servers: servers / 1000, town: (town - servers) / 1000 };
  };
  const near = await visit({ latency: 0 });
  const far = await visit({ latency: 50 });
  const phone = await visit({ latency: 150, speed: 200_000, slower: 4 });
  await browser.close();
  site.close();
  rmSync(players, { recursive: true });
  return [
    { name: 'seconds to the first picture', value: near.picture, limit: 1.5 },
    { name: 'seconds to the choice of a server', value: near.servers, limit: 6 },
    { name: 'the same with 50 ms of latency', value: far.servers, limit: 10 },
    { name: 'the same on slow 4G with a slow phone', value: phone.servers, limit: 10 },
    { name: 'seconds from there to the main screen', value: phone.town, limit: 5 },
  ];
}
