import { preview } from 'vite';
import { TestBrowser } from '../../tests/harness/browser.ts';
import { TestServers } from '../../tests/harness/servers.ts';
import type { Row } from '../bench.ts';

declare global {
  interface Window {
    /** When each thing was there, in milliseconds since the address was opened. */
    since: { picture?: number; servers?: number };
  }
}

/** In the page: presses the button and confirms the notice as soon as they are there, and notes the time. */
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
  speechSynthesis.speak = ({ text }) => {
    if (text.startsWith('Notice,Welcome')) setTimeout(() => {
      document.querySelector('canvas').dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    });
    if (text.includes('Double tap to enter')) since.servers = performance.now();
  };`;

/** A first visit to the production build: how soon there is something to see, and a server to choose. */
export async function start(): Promise<Row[]> {
  await import('../build.ts');
  const [browser, site] = await Promise.all([TestBrowser.start(), preview({ logLevel: 'warn' })]);
  const address = `${site.resolvedUrls?.local[0]}?sdkId=1&ai=pannock_oversea&channel=google&vemo_language=en&istouch=1`;
  const visit = async (latency: number) => {
    const { page } = await browser.open('/tools/bench/page/index.html', { first: play, servers: new TestServers() });
    const devtools = await page.context().newCDPSession(page);
    const line = { offline: false, latency, downloadThroughput: -1, uploadThroughput: -1 };
    await devtools.send('Network.enable');
    await devtools.send('Network.emulateNetworkConditions', line);
    await page.goto(`${address}&ticket=ann`);
    await page.waitForFunction(() => window.since.servers);
    const { picture = 0, servers = 0 } = await page.evaluate(() => window.since);
    await page.close();
    return { picture: picture / 1000, servers: servers / 1000 };
  };
  const near = await visit(0);
  const far = await visit(50);
  await browser.close();
  await site.close();
  return [
    { name: 'seconds to the first picture', value: near.picture, limit: 1.5 },
    { name: 'seconds to the choice of a server', value: near.servers, limit: 6 },
    { name: 'the same with 50 ms of latency', value: far.servers, limit: 10 },
  ];
}
