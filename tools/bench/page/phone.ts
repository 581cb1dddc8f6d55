import { existsSync, mkdtempSync, readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type BrowserContext, type CDPSession, chromium, type Page } from 'playwright-core';
import { startServers } from '../../../server/start.ts';
import { args, findChromium } from '../../../tests/harness/browser.ts';
import { removeTowns } from '../../../tests/harness/towns.ts';
import { publish } from '../../build/publish.ts';
import { noteTextures } from './textures.ts';

declare global {
  interface Window {
    /** The times of these events, in milliseconds since the address was opened. */
    since: { servers?: number; town?: number };
    /** Frames in which something was drawn, and calls to the graphics card. */
    drawn: { frames: number; calls: number };
    /** Lets no frame begin until `go`, so that those after a measurement don't count. */
    stand(): void;
    go(): void;
  }
}

const kinds: Readonly<Record<string, string>> = { html: 'text/html', js: 'text/javascript', svg: 'image/svg+xml' };

/** In the page: presses each button on the way into the town as soon as it shows, and notes the times. */
const play = `
  window.since = {};
  console.log = () => {};
  speechSynthesis.speak = (words) => setTimeout(() => words.onend?.(new Event('end')), 50);
  const look = () => {
    const button = document.querySelector('#start');
    if (button && !button.hidden) button.click();
    const ctrl = window.game?.PanelManager.curCtrl;
    if (ctrl?.name === 'Load') {
      const shows = (name) => ctrl.panel.find(name)?.visible;
      if (shows('Agreement')) ctrl.onClick({ name: 'ConfirmButton' });
      if (shows('Main')) since.servers ??= performance.now();
      // The game ignores earlier presses.
      if (performance.now() - since.servers > 400 && !since.entered) {
        since.entered = true;
        ctrl.onClick({ name: 'StartBtn' });
      }
    }
    if (ctrl?.name === 'MainUI' && game.Main.canvas.visible && !game.Main.loading.visible) since.town = performance.now();
    else setTimeout(look, 16);
  };
  look();`;

/** In the page: counts the calls to the graphics card, which the machine doesn't have. */
const count = `
  window.drawn = { frames: 0, calls: 0 };
  const card = WebGL2RenderingContext.prototype;
  for (const call of ['drawElements', 'drawArrays', 'drawElementsInstanced', 'drawArraysInstanced', 'clear'])
    card[call] = () => { drawn.calls++; };
  // The card answers that it has kept up.
  card.getSyncParameter = () => card.SIGNALED;
  const next = requestAnimationFrame;
  let waiting;
  window.stand = () => { waiting = []; };
  window.go = () => {
    for (const run of waiting) next(run);
    waiting = undefined;
  };
  window.requestAnimationFrame = (run) => next(function frame(time) {
    if (waiting) return void waiting.push(frame);
    const { calls } = drawn;
    run(time);
    if (drawn.calls > calls) drawn.frames++;
  });`;

interface Way {
  ear?: boolean;
  /** Runs before the page's own scripts. */
  first?: string;
  /** The connection's round trip in milliseconds, and its bytes a second. */
  line?: { readonly latency: number; readonly speed: number };
  /** The factor by which the phone is slower than this machine. */
  slower?: number;
  /** The browser of an earlier visit. */
  known?: BrowserContext;
}

/** They come before the choice of a server while the connection would be idle, and keep nobody waiting there. */
const forTown = /\/image\/(main|map|town)\//;

/** The traffic and work until a moment: KB over the network, seconds of the page's main thread. */
export interface Mark {
  readonly kilobytes: number;
  readonly work: number;
}

export interface Phone {
  readonly page: Page;
  readonly devtools: CDPSession;
  /** The files that the page has requested, with their bytes. */
  readonly asked: Map<string, number>;
  /** The moments at which the choice of a server showed, and the town. */
  readonly marks: { readonly servers: Mark; readonly town: Mark };
}

/** The production build, with `game` in its pages, on a web server as README describes it. */
export class Site {
  static async open(): Promise<Site> {
    const code = (text: string) => `Object.assign(window, { game });\n${text}`;
    const transform = (text: string, id: string) => (id.endsWith('/src/main.ts') ? code(text) : undefined);
    const folder = mkdtempSync(join(tmpdir(), 'bench-'));
    process.env.VITE_SERVER = `http://127.0.0.1:${await startServers(0, join(folder, 'town.json'))}`;
    await publish(`${folder}/site`, { name: 'hands out the game', enforce: 'pre', transform });
    const browser = await chromium.launch({ executablePath: findChromium(), args });
    const site = new Site(browser, folder);
    await new Promise<void>((resolve) => void site.#server.listen(0, 'localhost', resolve));
    return site;
  }

  readonly #server = createServer(({ url = '' }, answer) => {
    const { pathname } = new URL(url, 'http://localhost');
    const file = `${this.folder}/site${pathname === '/' ? '/index.html' : pathname}`;
    if (!existsSync(file)) return void answer.writeHead(404).end();
    answer.setHeader('Content-Type', kinds[file.split('.').at(-1) ?? ''] ?? 'application/octet-stream');
    answer.setHeader('Cache-Control', pathname === '/' ? 'no-cache' : 'max-age=31536000, immutable');
    if (!existsSync(`${file}.gz`)) return void answer.end(readFileSync(file));
    answer.setHeader('Content-Encoding', 'gzip');
    answer.end(readFileSync(`${file}.gz`));
  });

  private constructor(
    private readonly browser: Awaited<ReturnType<typeof chromium.launch>>,
    private readonly folder: string,
  ) {}

  /** Plays as far as the town, as a player who has a complete role. */
  async visit({ ear = false, first = '', line, slower = 1, known }: Way = {}): Promise<Phone> {
    const screen = { viewport: { width: 360, height: 780 }, hasTouch: true, isMobile: true };
    const page = await (known ?? (await this.browser.newContext(screen))).newPage();
    await page.addInitScript(first + play);
    const devtools = await page.context().newCDPSession(page);
    await devtools.send('Network.enable');
    await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
    const asked = new Map<string, number>();
    const names = new Map<string, string>();
    devtools.on('Network.responseReceived', ({ requestId, response }) => {
      if (!response.fromDiskCache) names.set(requestId, new URL(response.url).pathname);
    });
    devtools.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
      const name = names.get(requestId);
      if (name) asked.set(name, encodedDataLength);
    });
    if (line) {
      const throughput = { downloadThroughput: line.speed, uploadThroughput: line.speed };
      await devtools.send('Network.emulateNetworkConditions', { offline: false, latency: line.latency, ...throughput });
    }
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: slower });
    const query = `sdkId=1&ai=pannock_oversea&channel=google&vemo_language=en&istouch=${Number(ear)}&ticket=ann`;
    const { port } = this.#server.address() as AddressInfo;
    await page.goto(`http://localhost:${port}/?${query}`, { waitUntil: 'commit' });
    const mark = async (name: 'servers' | 'town'): Promise<Mark> => {
      await page.waitForFunction((name) => window.since?.[name], name, { timeout: 180_000 });
      const { metrics } = await devtools.send('Performance.getMetrics');
      const work = metrics.find((one) => one.name === 'ThreadTime')?.value ?? 0;
      const needed = [...asked].filter(([file]) => name === 'town' || !forTown.test(file));
      return { kilobytes: needed.reduce((sum, [, bytes]) => sum + bytes, 0) / 1000, work };
    };
    return { page, devtools, asked, marks: { servers: await mark('servers'), town: await mark('town') } };
  }

  async close(): Promise<void> {
    await this.browser.close();
    this.#server.close();
    removeTowns(this.folder);
  }
}

/** For pages that count what is drawn. */
export const counting = noteTextures + count;
