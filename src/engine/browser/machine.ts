import { clock } from '../clock.ts';
import type { Device, HttpAnswer, HttpRequest, Pixels, Shell, Socket, Storage } from '../device.ts';
import { report } from '../report.ts';
import { copy } from './clipboard.ts';

declare global {
  interface Window {
    /** The phone shell puts itself here before the page loads. */
    NativeShell?: Shell;
  }
}

/** The parts of the device that a page has by itself: all but speech, sound and typing. */
export function browserMachine(): Omit<Device, 'speech' | 'sound' | 'typing'> {
  const shell = window.NativeShell;
  const { userAgent } = navigator;
  // A laptop may have a touch screen, too, but is played with keys.
  const hasTouch = matchMedia('(pointer: coarse)').matches;
  const phone = /android/i.test(userAgent) ? 'android' : 'ios';
  return {
    read: lasting(read),
    decode,
    storage,
    clipboard: { copy },
    shell,
    system: { name: shell ? phone : 'desktop', userAgent, hasTouch },
    request: lasting(request),
    connect,
  };
}

/**
 * Phones put a hidden page to sleep, and break off what it loads. In Chromium such a file may never end at all, and the
 * time for a request is over when the page wakes. So everything is asked for again as soon as the page shows.
 */
function lasting<A extends unknown[], T>(load: (...args: A) => Promise<T>): (...args: A) => Promise<T> {
  return async function again(...args) {
    let wasHidden = document.hidden;
    const ending = new AbortController();
    const hear = (name: string, run: () => void) => document.addEventListener(name, run, ending);
    hear('visibilitychange', () => {
      wasHidden = true;
    });
    try {
      return await Promise.race([load(...args), new Promise<never>((_, fail) => hear('resume', fail))]);
    } catch (error) {
      if (!wasHidden) throw error;
    } finally {
      ending.abort();
    }
    while (document.hidden)
      await new Promise((resolve) => document.addEventListener('visibilitychange', resolve, { once: true }));
    return again(...args);
  };
}

/** The content hashes that the production build has put into the names of resources, by file or by folder. */
const stamps: Readonly<Record<string, string>> = JSON.parse(document.querySelector('#stamps')?.textContent ?? '{}');

/** The address of a resource on the web server. */
export function addressOf(url: string): string {
  const stamp = stamps[url] ?? stamps[url.split('/', 2).join('/')];
  return stamp ? url.replace(/(?=\.\w+$)/, `.${stamp}`) : url;
}

/** Milliseconds after which something that didn't come is asked for again. */
const pauses = [1000, 3000];

/** Asks up to three times. When a phone changes between Wi-Fi and mobile data, all its requests fail at once. */
async function insist<T>(ask: () => Promise<T>, [pause, ...later] = pauses): Promise<T> {
  try {
    return await ask();
  } catch (error) {
    if (!pause || (error as Error).name === 'AbortError') throw error;
    await new Promise<void>((resolve) => void clock.after(pause, resolve));
    return insist(ask, later);
  }
}

/** The server has the file, but is too busy to send it now. 429 stands for too many requests. */
const isBusy = ({ status }: Response): boolean => status === 429 || status >= 500;

/** The Wi-Fi of a hotel sends its login page in place of any file. */
const isPage = ({ ok, headers }: Response): boolean => ok && !!headers.get('Content-Type')?.startsWith('text/html');

const read = (url: string): Promise<Uint8Array | undefined> =>
  insist(async () => {
    const answer = await fetch(addressOf(url));
    if (isBusy(answer) || isPage(answer)) throw new Error(`The server answers ${answer.status}`);
    return answer.ok ? new Uint8Array(await answer.arrayBuffer()) : undefined;
  });

/** It may fail because the phone has too little memory for a moment. */
const decode = (picture: Uint8Array<ArrayBuffer>): Promise<Pixels> =>
  insist(async () => {
    const bitmap = await createImageBitmap(new Blob([picture]));
    return { width: bitmap.width, height: bitmap.height, bitmap };
  });

/** A browser may refuse to store anything. The page then keeps it for as long as it is open, such as the voice's speed. */
const kept = new Map<string, string>();

const storage: Storage = {
  get: (key) => kept.get(key) ?? allowed(() => localStorage.getItem(key) ?? undefined),
  set(key, text) {
    kept.set(key, text);
    allowed(() => {
      localStorage.setItem(key, text);
      kept.delete(key);
    });
  },
  remove(key) {
    kept.delete(key);
    allowed(() => localStorage.removeItem(key));
  },
};

function allowed<T>(use: () => T): T | undefined {
  try {
    return use();
  } catch (error) {
    report(`The browser keeps nothing: ${error}`);
    return undefined;
  }
}

async function request({ method, url, headers, body, timeout }: HttpRequest): Promise<HttpAnswer> {
  const patience = new AbortController();
  const stop = clock.after(timeout, () => patience.abort());
  try {
    return await insist(async () => {
      const answer = await fetch(url, { method, headers, body, cache: 'no-store', signal: patience.signal });
      return { status: answer.status, text: await answer.text(), headers: Object.fromEntries(answer.headers) };
    });
  } finally {
    stop();
  }
}

function connect(url: string): Socket {
  const line = new WebSocket(url);
  line.binaryType = 'arraybuffer';
  const socket: Socket = {
    onOpen() {},
    onMessage() {},
    onError() {},
    onClose() {},
    send: (bytes) => line.send(bytes as Uint8Array<ArrayBuffer>),
    close: () => line.close(),
  };
  line.onopen = () => socket.onOpen();
  line.onmessage = ({ data }) => socket.onMessage(new Uint8Array(data));
  line.onerror = (event) => socket.onError(event);
  line.onclose = () => socket.onClose();
  return socket;
}
