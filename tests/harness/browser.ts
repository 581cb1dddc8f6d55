import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { type Browser, type CDPSession, chromium, type Page } from 'playwright-core';
import { type ServedClient, serveClient } from '../../tools/start/serve.ts';
import { place, serve } from './served.ts';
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
  /** A script that runs before those of the page. */
  first?: string;
  /** The servers for the page. */
  servers?: TestServers;
}

/** The client, and the modules that tests and tools use in its pages. */
const modules = [
  'src/main.ts',
  'src/core/game.ts',
  'src/engine/index.ts',
  'tests/browser/looks.ts',
  'tests/browser/stage.ts',
  'tools/bench/page/nodes.ts',
];

/** Milliseconds that a page may take for a step: a busy machine needs half a minute to open one. */
export const PATIENCE = 120_000;

/** Test machines have no graphics card, and the browser's own windows take long to open. */
export const args = [
  '--no-sandbox',
  '--use-angle=swiftshader',
  '--enable-unsafe-swiftshader',
  '--disable-gpu-rasterization',
  '--disable-gpu-compositing',
  '--disable-features=AimEnabled,WebUIOmniboxPopup,WebUIOmniboxAimPopup,WebUIOmniboxFullPopup',
];

/** Chromium, and the client served to it. */
export class TestBrowser {
  /** `pixels`: drawn pixels for each pixel of the page. Few are faster. */
  static async start(pixels = 1): Promise<TestBrowser> {
    process.env.VITE_SERVER = `http://${place}`;
    const [browser, client] = await Promise.all([
      chromium.launch({ executablePath: findChromium(), args }),
      serveClient({ modules }),
    ]);
    return new TestBrowser(browser, client, pixels);
  }

  private constructor(
    private readonly browser: Browser,
    private readonly client: ServedClient,
    private readonly pixels: number,
  ) {}

  async open(path = '/', { touch = true, width = 720, height = 1560, first, servers }: Screen = {}): Promise<TestPage> {
    const page = await this.browser.newPage({
      viewport: { width, height },
      deviceScaleFactor: this.pixels,
      hasTouch: touch,
    });
    page.setDefaultTimeout(PATIENCE);
    if (first) await page.addInitScript(first);
    if (servers) await serve(page, servers);
    const opened = new TestPage(page, await page.context().newCDPSession(page));
    await page.goto(new URL(path, this.client.address).href);
    return opened;
  }

  async close(): Promise<void> {
    await this.browser.close();
    await this.client.close();
  }
}

export class TestPage {
  /** Errors that the page has reported. */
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

  /** A touch event with all fingers that are down now, in pixels of the page. */
  async touch(type: 'touchStart' | 'touchMove' | 'touchEnd' | 'touchCancel', ...fingers: Point[]): Promise<void> {
    const touchPoints = fingers.map((point, id) => ({ ...point, id }));
    await this.devtools.send('Input.dispatchTouchEvent', { type, touchPoints });
  }
}

/** The file of the first of these programs that is on the PATH. */
export function findProgram(...names: string[]): string | undefined {
  const places = (process.env.PATH ?? '').split(delimiter);
  return names.flatMap((name) => places.map((place) => join(place, name))).find((file) => existsSync(file));
}

export function findChromium(): string {
  const found = findProgram('chromium', 'chromium-browser', 'google-chrome');
  if (!found) throw new Error('There is no Chromium on the PATH');
  return found;
}
