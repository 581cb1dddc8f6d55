import { afterAll, beforeAll, expect, test } from 'vitest';
import type { PannockCtrl } from '../../src/panels/load/PannockCtrl.ts';
import { TestBrowser, type TestPage } from '../harness/browser.ts';
import { TestServers } from '../harness/servers.ts';
import { screen, tap } from './finger.ts';

/** The days at the stall take minutes, so the time of the page runs faster. */
const hurry = `
  const pace = 3;
  for (const clock of [Date, performance]) {
    const now = clock.now.bind(clock);
    const start = now();
    clock.now = () => start + (now() - start) * pace;
  }
  // Touches tell when they were made.
  const { get: made } = Object.getOwnPropertyDescriptor(Event.prototype, 'timeStamp');
  const begin = performance.now();
  Object.defineProperty(Event.prototype, 'timeStamp', {
    get() { return begin + (made.call(this) - begin) * pace; },
  });
  const { setTimeout: after, requestAnimationFrame: draw } = window;
  window.setTimeout = (run, ms, ...rest) => after(run, ms / pace, ...rest);
  window.requestAnimationFrame = (run) => draw(() => run(performance.now()));`;

let browser: TestBrowser;
beforeAll(async () => {
  browser = await TestBrowser.start(0.25);
});
afterAll(() => browser?.close());

/** The parts of the screen that matter for the next touch. */
const look = ({ page }: TestPage) =>
  page.evaluate(() => {
    const kitchen = window.game.PanelManager.getPanelCtrl('Pannock') as PannockCtrl | undefined;
    return {
      panel: window.game.PanelManager.curCtrl?.name,
      isClosed: kitchen?.panel.find('Start')?.visible,
      phase: kitchen?.curProcess,
      eggs: (kitchen?.curInfo?.eggCount ?? 0) - (kitchen?.useEggCount ?? 0),
    };
  });

test('by touch a new player chooses a figure, fries pancakes for four days and comes to the choice of a craft', {
  timeout: 400_000,
}, async () => {
  const servers = new TestServers();
  const address = '/?sdkId=1&ai=pannock_oversea&channel=google&vemo_language=en&ticket=pip&istouch=0';
  const phone = await browser.open(address, { ...screen, servers, first: hurry });
  const { page } = phone;
  const press = (y: number, x = 180) => page.touchscreen.tap(x, y);
  await page.getByRole('button', { name: 'Start game' }).tap();
  await page.evaluate(`(async () => {
    const [engine, { game }] = await Promise.all([import('/src/engine/index.ts'), import('/src/core/game.ts')]);
    Object.assign(window, { engine, game });
  })()`);
  for (const text of ['OK', 'Start', 'Confirm']) await tap(phone, text);
  await page.waitForFunction(() => window.game.PanelManager.curCtrl?.name === 'Input');
  await page.waitForTimeout(500);
  await press(351, 150);
  await page.getByRole('textbox').waitFor();
  await page.keyboard.type('Wandering Cook');
  await page.keyboard.press('Enter');
  await tap(phone, 'Confirm');

  for (;;) {
    const { panel, isClosed, phase, eggs } = await look(phone);
    if (panel === 'SelectCareer') break;
    if (panel === 'PlotDialog') await press(700);
    else if (isClosed) await tap(phone, 'Start');
    else if (phase === 3 && eggs) await press(450);
    else if (phase === 5 || phase === 6) await press(645);
    else if (phase === 11) await press(720);
    await page.waitForTimeout(100);
  }
  expect(phone.errors).toEqual([]);
});
