import { afterAll, beforeAll, expect, test } from 'vitest';
import { complete, place } from '../../server/host/place.ts';
import { TestBrowser, type TestPage } from '../harness/browser.ts';
import { TestServers } from '../harness/servers.ts';
import { screen, tap } from './finger.ts';

type Engine = typeof import('../../src/engine/index.ts');

const startUp = '/?sdkId=1&ai=pannock_oversea&channel=google&vemo_language=en&ticket=pat';

/**
 * Notes what the page says. While the first files load, the server refuses some, the connection breaks, and the Wi-Fi
 * asks for a login.
 */
const listen = `
  window.said = [];
  const { fetch } = window;
  let asked = 0;
  window.fetch = async (...request) => {
    if (++asked > 6) return fetch(...request);
    if (asked === 5) return new Response('Log in', { headers: { 'Content-Type': 'text/html' } });
    if (asked > 1) return new Response('', { status: asked % 2 ? 429 : 503 });
    throw new TypeError('no line');
  };
  speechSynthesis.speak = ({ text }) => text.trim() && said.push(text);`;

let browser: TestBrowser;

beforeAll(async () => {
  browser = await TestBrowser.start(0.25);
});
afterAll(() => browser?.close());

/** A player with a role on the second server opens the page in a new browser. */
async function open(more = '', servers = new TestServers()): Promise<TestPage> {
  servers.game.act('pat', place(complete), 2);
  servers.game.act('pat', place({ avatar: 101 }), 1);
  const phone = await browser.open(startUp + more, { ...screen, servers, first: listen });
  await phone.page.getByRole('button', { name: 'Start game' }).tap();
  await phone.page.evaluate("import('/src/engine/index.ts').then((engine) => Object.assign(window, { engine }))");
  return phone;
}

test('in a new browser a player chooses a server and enters by touch, and a lost connection is restored', async () => {
  const servers = new TestServers();
  const phone = await open('', servers);
  for (const text of ['OK', 'Maple Street', 'Lantern Alley', 'Start']) await tap(phone, text);
  const isInTown = () =>
    (window as unknown as { engine: Engine }).engine.stage.find('root.Scene2D.Canvas')?.child('MainUIView')?.visible;
  await phone.page.waitForFunction(isInTown);
  const calls = phone.page.waitForEvent('console', (line) => line.text().startsWith('Attempting reconnect'));
  servers.game.close();
  await calls;
  expect(await phone.page.evaluate('said')).toEqual([]);
  expect(phone.errors).toEqual([]);
});

test('in a new browser a player chooses a server and enters by ear, with swipes and double taps alone', async () => {
  const phone = await open('&istouch=1');
  /** Waits until something is said that begins with this text. */
  const hear = (text: string) =>
    phone.page.waitForFunction((text) => (window as unknown as { said: string[] }).said.at(-1)?.startsWith(text), text);
  const at = (x: number) => ({ x, y: 390 });
  /** Sent at once: a slow machine would draw between them. */
  const gesture = async (...touches: Promise<void>[]) => {
    await Promise.all(touches);
    await phone.page.waitForTimeout(500);
  };
  const tap = () => [phone.touch('touchStart', at(180)), phone.touch('touchEnd')];
  const doubleTap = () => gesture(...tap(), ...tap());
  const swipeRight = () =>
    gesture(
      phone.touch('touchStart', at(100)),
      phone.touch('touchMove', at(150)),
      phone.touch('touchMove', at(200)),
      phone.touch('touchEnd'),
    );
  await hear('Notice, Welcome to the town!');
  await doubleTap();
  await hear('Maple Street, Double tap to enter');
  await swipeRight();
  await hear('Choose another server');
  await doubleTap();
  await hear("Maple Street, You've played here");
  await swipeRight();
  await hear("Lantern Alley, You've played here");
  await doubleTap();
  await hear('Lantern Alley, Double tap to enter');
  await doubleTap();
  await hear('Swipe left to your main task');
  expect(phone.errors).toEqual([]);
});
