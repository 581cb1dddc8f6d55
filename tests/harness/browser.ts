import { existsSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { delimiter, join } from 'node:path';
import { type Browser, type CDPSession, chromium, type Page } from 'playwright-core';
import { createServer, type ViteDevServer } from 'vite';
import { serve } from './served.ts';
import type { TestServers } from './servers.ts';

interface Point {
  readonly x: number;
  readonly y: number;
}

interface Screen {
  /** A phone has a touch screen, a desktop has keys. */
  touch?: boolean;
  width?: number;
  height?: number;
  /** A script that runs before the page's own. */
  first?: string;
  /** On which the page plays. */
  servers?: TestServers;
}

/** Chromium, and the client served to it from this process. */
export class TestBrowser {
  static async start(): Promise<TestBrowser> {
    // Servers that run at once would spoil each other's cache.
    const cacheDir = `.cache/vite-${process.pid}`;
    const server = await createServer({ cacheDir, logLevel: 'error', server: { port: 0, hmr: false, watch: null } });
    const args = ['--no-sandbox', '--use-angle=swiftshader', '--enable-unsafe-swiftshader'];
    const [browser] = await Promise.all([chromium.launch({ executablePath: findChromium(), args }), server.listen()]);
    return new TestBrowser(server, browser);
  }

  private constructor(
    private readonly server: ViteDevServer,
    private readonly browser: Browser,
  ) {}

  async open(path = '/', { touch = true, width = 720, height = 1560, first, servers }: Screen = {}): Promise<TestPage> {
    const page = await this.browser.newPage({ viewport: { width, height }, hasTouch: touch });
    if (first) await page.addInitScript(first);
    if (servers) await serve(page, servers);
    const opened = new TestPage(page, await page.context().newCDPSession(page));
    await page.goto(new URL(path, this.server.resolvedUrls?.local[0]).href);
    return opened;
  }

  async close(): Promise<void> {
    await this.browser.close();
    await this.server.close();
    rmSync(this.server.config.cacheDir, { recursive: true, force: true });
  }
}

export class TestPage {
  /** What the page reported as an error. */
  readonly errors: string[] = [];

  constructor(
    readonly page: Page,
    private readonly devtools: CDPSession,
  ) {
    page.on('pageerror', (error) => this.errors.push(String(error)));
    page.on('console', (line) => {
      if (line.type() === 'error') this.errors.push(`${line.text()} ${line.location().url}`);
    });
  }

  /** What the touch screen reports: the fingers that are down now, in pixels of the page. */
  async touch(type: 'touchStart' | 'touchMove' | 'touchEnd' | 'touchCancel', ...fingers: Point[]): Promise<void> {
    const touchPoints = fingers.map((point, id) => ({ ...point, id }));
    await this.devtools.send('Input.dispatchTouchEvent', { type, touchPoints });
  }

  /** Takes a picture of the page; answers where it lies. */
  async screenshot(name: string): Promise<string> {
    const path = join(tmpdir(), `${name}.png`);
    await this.page.screenshot({ path });
    return path;
  }
}

function findChromium(): string {
  const places = (process.env.PATH ?? '').split(delimiter);
  const found = ['chromium', 'chromium-browser', 'google-chrome']
    .flatMap((name) => places.map((place) => join(place, name)))
    .find((file) => existsSync(file));
  if (!found) throw new Error('There is no Chromium on the PATH');
  return found;
}
