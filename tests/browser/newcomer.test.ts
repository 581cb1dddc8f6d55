import { afterAll, beforeAll, expect, test } from 'vitest';
import type { PannockCtrl } from '../../src/panels/load/PannockCtrl.ts';
import { TestBrowser, type TestPage } from '../harness/browser.ts';
import { TestServers } from '../harness/servers.ts';
import { screen, tap } from './finger.ts';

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
      hearts: kitchen?.hp,
    };
  });

test('by touch a new player chooses a figure, fries pancakes for four days and comes to the choice of a craft', async () => {
  const servers = new TestServers();
  const address = '/?sdkId=1&ai=pannock_oversea&channel=google&vemo_language=en&ticket=pip&istouch=0';
  const phone = await browser.open(address, { ...screen, servers });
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
    const { panel, isClosed, phase, eggs, hearts } = await look(phone);
    if (panel === 'SelectCareer') break;
    if (panel === 'PlotDialog') {
      await press(700);
      // Hurried taps at one place never choose an answer that has come there.
      await page.waitForTimeout(400);
    } else if (isClosed) await tap(phone, 'Start');
    else if (phase === 3 && eggs) await press(450);
    else if (phase === 5 || phase === 6) await press(645);
    else if (phase === 11 && hearts) await press(720);
    // On a very busy machine some pancakes burn.
    else if (phase === 11) await tap(phone, 'Try again');
    await page.waitForTimeout(100);
  }
  expect(phone.errors).toEqual([]);
});
