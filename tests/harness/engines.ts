import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type CDPSession, chromium, type Page } from 'playwright-core';
import { vi } from 'vitest';
import { WebSocket } from 'ws';
import { listen } from '../../server/host/network.ts';
import type { GameServer } from '../../server/host/server.ts';
import { type ServedClient, serveClient } from '../../tools/start/serve.ts';
import { args, findChromium, findProgram, PATIENCE } from './browser.ts';

/** A browser with one page in the size of a phone. Each engine has a protocol of its own. */
export interface Engine {
  open(url: string): Promise<void>;
  /** Runs an expression in the page, and returns its value, or that of its promise. */
  run<T>(expression: string): Promise<T>;
  tap(x: number, y: number): Promise<void>;
  /** Types a text, or presses a key that has a name. */
  type(text: string): Promise<void>;
  /** Puts down, moves or lifts a finger or the mouse. The others stay where they are. */
  point(type: PointType, pointer: number | 'mouse', x: number, y: number): Promise<void>;
  /** Presses a key, even if it is down already, or releases it. */
  key(type: 'keyDown' | 'keyUp', key: string): Promise<void>;
  close(): Promise<void>;
  /** What other drivers can't do. */
  readonly chromium?: { readonly page: Page; readonly devtools: CDPSession };
}

/** In Chromium the system takes all fingers away at once; elsewhere none. */
export type PointType = 'pointerDown' | 'pointerMove' | 'pointerUp' | 'pointerCancel';

/** In pixels; half the size of the design. */
const width = 360;
const height = 780;

/** The names of keys in WebDriver. */
const keys: Readonly<Record<string, string>> = {
  Enter: '\uE007',
  Tab: '\uE004',
  Escape: '\uE00C',
  Shift: '\uE008',
  ArrowLeft: '\uE012',
  ArrowUp: '\uE013',
  ArrowRight: '\uE014',
  ArrowDown: '\uE015',
};

/** Waits for a text in the output of a program. */
const told = (program: ChildProcess, pipe: number, what: RegExp): Promise<string> =>
  new Promise((resolve, reject) => {
    let all = '';
    program.stdio[pipe]?.on('data', (text) => {
      all += text;
      const found = what.exec(all)?.[1];
      if (found) resolve(found);
    });
    program.once('error', reject);
    program.once('exit', () => reject(new Error(`${program.spawnargs[3]} has ended: ${all}`)));
  });

/** The sound server's only loudspeaker, and the socket for it. */
const silence = ['--load=module-null-sink', '--load=module-native-protocol-unix'];

/** Programs that end together, with a screen and a home folder of their own. */
class Programs {
  readonly home = mkdtempSync(join(tmpdir(), 'browser-'));
  readonly #all: ChildProcess[] = [];
  env: NodeJS.ProcessEnv = { ...process.env, HOME: this.home, XDG_RUNTIME_DIR: this.home };

  start(name: string, ...args: string[]): ChildProcess {
    // The program ends with the tests, even if they are killed. The browsers end without their screen.
    const program = spawn('setpriv', ['--pdeathsig', 'KILL', name, ...args], {
      stdio: ['ignore', 'pipe', 'pipe', 'pipe'],
      env: this.env,
      detached: true,
    });
    this.#all.push(program);
    return program;
  }

  /** Browsers have graphics only with a screen. */
  async openScreen(): Promise<void> {
    const screen = this.start('Xvfb', '-displayfd', '3', '-screen', '0', '800x1000x24', '-nolisten', 'tcp');
    this.env = { ...this.env, DISPLAY: `:${await told(screen, 3, /(\d+)\n/)}` };
  }

  /** Gives browsers a real voice, which speaks into nothing. All find the sockets in their common home folder. */
  async openVoice(): Promise<ChildProcess> {
    await this.#listen('pulse/native', 'pulseaudio', '-n', '--daemonize=no', '--exit-idle-time=-1', ...silence);
    return this.#listen('speech-dispatcher/speechd.sock', 'speech-dispatcher', '-s', '-t', '0', '-c', 'unix_socket');
  }

  /** Starts a program, and waits until it listens at its socket. If it ends instead, its last output is reported. */
  async #listen(socket: string, name: string, ...args: string[]): Promise<ChildProcess> {
    const program = this.start(name, ...args);
    const listens = vi.waitUntil(() => existsSync(join(this.home, socket)), { timeout: 60_000 });
    await Promise.race([told(program, 2, /$^/), listens]);
    return program;
  }

  async end(): Promise<void> {
    for (const program of this.#all.reverse()) {
      if (program.exitCode !== null || !program.pid) continue;
      const ended = new Promise((resolve) => program.once('exit', resolve));
      // Ends the program with all its children.
      process.kill(-program.pid, 'SIGKILL');
      await ended;
    }
    rmSync(this.home, { recursive: true, force: true, maxRetries: 5 });
  }
}

const tapAt = (x: number, y: number) => [
  {
    type: 'pointer',
    id: 'finger',
    parameters: { pointerType: 'touch' },
    actions: [
      { type: 'pointerMove', x, y },
      { type: 'pointerDown', button: 0 },
      { type: 'pointerUp', button: 0 },
    ],
  },
];

const pointAt = (type: PointType, pointer: number | 'mouse', x: number, y: number) => [
  {
    type: 'pointer',
    id: `pointer ${pointer}`,
    parameters: { pointerType: pointer === 'mouse' ? 'mouse' : 'touch' },
    actions: [{ type: 'pointerMove', x, y }, ...(type === 'pointerMove' ? [] : [{ type, button: 0 }])],
  },
];

const typed = (text: string) => [
  {
    type: 'key',
    id: 'keys',
    actions: (keys[text] ? [keys[text]] : [...text]).flatMap((value) => [
      { type: 'keyDown', value },
      { type: 'keyUp', value },
    ]),
  },
];

/** Turns the result into text, which all protocols write in the same way. */
const asText = (expression: string) =>
  `Promise.resolve(${expression}).then((value) => JSON.stringify(value === undefined ? null : value))`;

/** Removes functions that the oldest browsers lack. */
const age = `
  for (const { prototype } of [Array, Object.getPrototypeOf(Uint8Array)])
    for (const name of ['toSorted', 'toReversed', 'toSpliced', 'with']) delete prototype[name];
  for (const name of ['timeout', 'any']) delete AbortSignal[name];
  for (const name of ['groupBy', 'fromAsync', 'withResolvers', 'try'])
    for (const type of [Object, Map, Array, Promise]) delete type[name];
  for (const name of ['structuredClone', 'OffscreenCanvas', 'Iterator']) delete window[name];`;

const touches = {
  pointerDown: 'touchStart',
  pointerMove: 'touchMove',
  pointerUp: 'touchEnd',
  pointerCancel: 'touchCancel',
} as const;

async function startChromium(voice?: Programs): Promise<Engine> {
  const browser = await chromium.launch({
    executablePath: findChromium(),
    // On Linux it speaks only when it is told to.
    args: voice ? [...args, '--enable-speech-dispatcher'] : args,
    env: voice?.env,
  });
  // A machine without a graphics card draws few pixels faster.
  const phone = await browser.newContext({ viewport: { width, height }, hasTouch: true, deviceScaleFactor: 0.25 });
  const page = await phone.newPage();
  page.setDefaultTimeout(PATIENCE);
  await page.addInitScript(age);
  const devtools = await phone.newCDPSession(page);
  const fingers = new Map<number, { x: number; y: number; id: number }>();
  return {
    open: async (url) => void (await page.goto(url)),
    run: async (expression) => JSON.parse(await page.evaluate(asText(expression))),
    tap: (x, y) => page.touchscreen.tap(x, y),
    type: (text) => (keys[text] ? page.keyboard.press(text) : page.keyboard.type(text)),
    async point(type, id, x, y) {
      if (id === 'mouse') {
        await page.mouse.move(x, y);
        if (type === 'pointerDown') await page.mouse.down();
        if (type === 'pointerUp') await page.mouse.up();
        return;
      }
      if (type === 'pointerCancel') fingers.clear();
      else fingers.set(id, { id, x, y });
      // Of several fingers the one that lifts is named alone.
      const touchPoints = type === 'pointerUp' ? [{ id, x, y }] : [...fingers.values()];
      if (type === 'pointerUp') fingers.delete(id);
      await devtools.send('Input.dispatchTouchEvent', { type: touches[type], touchPoints });
    },
    key: (type, key) => page.keyboard[type === 'keyDown' ? 'down' : 'up'](key),
    async close() {
      await browser.close();
      await voice?.end();
    },
    chromium: { page, devtools },
  };
}

/** Uses WebDriver BiDi over a socket. */
async function startFirefox(programs = new Programs()): Promise<Engine> {
  await programs.openScreen();
  // The settings for tests that the browser would bring itself keep the focus from the page.
  writeFileSync(join(programs.home, 'user.js'), 'user_pref("remote.prefs.recommended", false);');
  const browser = programs.start('firefox-esr', '--profile', programs.home, '--remote-debugging-port', '0');
  const socket = new WebSocket(`${await told(browser, 2, /WebDriver BiDi listening on (ws:\S+)/)}/session`);
  await new Promise((resolve, reject) => socket.once('open', resolve).once('error', reject));
  const waiting = new Map<number, (answer: { result: never; message?: string }) => void>();
  socket.on('message', (text) => {
    const answer = JSON.parse(String(text));
    waiting.get(answer.id)?.(answer);
    waiting.delete(answer.id);
  });
  let count = 0;
  const send = <T>(method: string, params: object) =>
    new Promise<T>((resolve, reject) => {
      waiting.set(++count, ({ result, message }) => (message ? reject(new Error(message)) : resolve(result)));
      socket.send(JSON.stringify({ id: count, method, params }));
    });
  await send('session.new', { capabilities: {} });
  const { contexts } = await send<{ contexts: { context: string }[] }>('browsingContext.getTree', {});
  const context = contexts[0]?.context;
  await send('browsingContext.setViewport', { context, viewport: { width, height } });
  const act = (actions: object[]) => send<void>('input.performActions', { context, actions });
  return {
    open: (url) => send('browsingContext.navigate', { context, url, wait: 'complete' }),
    async run(expression) {
      const { result, exceptionDetails } = await send<{
        result?: { value: string };
        exceptionDetails?: { text: string };
      }>('script.evaluate', { expression: asText(expression), target: { context }, awaitPromise: true });
      if (!result) throw new Error(exceptionDetails?.text);
      return JSON.parse(result.value);
    },
    tap: (x, y) => act(tapAt(x, y)),
    type: (text) => act(typed(text)),
    point: (...point) => act(pointAt(...point)),
    key: (type, key) => act([{ type: 'key', id: 'keys', actions: [{ type, value: keys[key] ?? key }] }]),
    async close() {
      socket.close();
      await programs.end();
    },
  };
}

/** Uses WebDriver over web requests. */
async function startWebKit(programs = new Programs()): Promise<Engine> {
  await programs.openScreen();
  const port = 20_000 + Math.floor(Math.random() * 10_000);
  programs.start('WebKitWebDriver', `--port=${port}`);
  let session = '';
  async function send<T>(path: string, body: object): Promise<T> {
    const answer = await fetch(`http://127.0.0.1:${port}/session${session}${path}`, {
      method: 'POST',
      body: JSON.stringify(body),
    });
    const { value } = (await answer.json()) as { value: T & { error: string; message: string } };
    if (!answer.ok) throw new Error(`${value.error} ${value.message}`);
    return value;
  }
  const begin = () => send<{ sessionId: string }>('', { capabilities: {} });
  // Tries again until the driver listens.
  const { sessionId } = await begin().catch(async function again(): Promise<{ sessionId: string }> {
    await new Promise((resolve) => setTimeout(resolve, 200));
    return begin().catch(again);
  });
  session = `/${sessionId}`;
  await send('/window/rect', { width, height });
  const act = (actions: object[]) => send<void>('/actions', { actions });
  return {
    open: (url) => send('/url', { url }),
    async run(expression) {
      const script = `const done = arguments[0]; ${asText(expression)}.then(done, (error) => done({ error: String(error) }))`;
      const answer = await send<string | { error: string }>('/execute/async', { script, args: [] });
      if (typeof answer !== 'string') throw new Error(answer.error);
      return JSON.parse(answer);
    },
    tap: (x, y) => act(tapAt(x, y)),
    type: (text) => act(typed(text)),
    point: (...point) => act(pointAt(...point)),
    key: (type, key) => act([{ type: 'key', id: 'keys', actions: [{ type, value: keys[key] ?? key }] }]),
    close: () => programs.end(),
  };
}

export const engines = { Chromium: startChromium, Firefox: startFirefox, WebKit: startWebKit };

/** A browser with a real voice. */
export interface VoicedEngine extends Engine {
  /** Lets the browser find its voice only now, as on a slow machine. */
  wake(): void;
  /** A screen reader has something to say first. */
  interrupt(words: string): Promise<unknown>;
}

const withVoice = (start: (programs: Programs) => Promise<Engine>) => async (): Promise<VoicedEngine> => {
  const missing = ['pulseaudio', 'speech-dispatcher', 'espeak-ng'].filter((name) => !findProgram(name));
  if (missing.length) throw new Error(`There is no voice without ${missing.join(', ')} on the PATH`);
  const programs = new Programs();
  try {
    const service = await programs.openVoice();
    service.kill('SIGSTOP');
    return {
      ...(await start(programs)),
      wake: () => void service.kill('SIGCONT'),
      interrupt: (words) => once(programs.start('spd-say', '--priority', 'important', words), 'exit'),
    };
  } catch (error) {
    await programs.end();
    throw error;
  }
};

export const voicedEngines = {
  Chromium: withVoice(startChromium),
  Firefox: withVoice(startFirefox),
  WebKit: withVoice(startWebKit),
};

/** The client, with a server that phones may reach. Its pages may use these modules, too. */
export async function serveWith(game: GameServer, ...modules: string[]): Promise<ServedClient> {
  vi.stubEnv('VITE_NOTICE_HOST', '');
  const client = await serveClient({
    modules: ['src/main.ts', 'src/core/game.ts', 'src/engine/index.ts', ...modules],
    game: String(await listen(game, 0, true)),
  });
  vi.unstubAllEnvs();
  return client;
}

/** Opens the client up to the button that begins the game. Meanwhile the page may reload. */
export async function openReady(browser: Engine, address: string): Promise<void> {
  await browser.open(address);
  const isReady = () => browser.run("document.querySelector('#start')?.hidden === false").catch(() => false);
  await vi.waitUntil(isReady, { timeout: 60_000, interval: 100 });
}
