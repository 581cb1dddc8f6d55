import { afterAll, beforeAll, expect, test } from 'vitest';
import { TestBrowser, type TestPage } from '../harness/browser.ts';
import { visit } from './visit.ts';

let browser: TestBrowser;
let opened: TestPage;
beforeAll(async () => {
  browser = await TestBrowser.start(0.25);
  opened = await visit(browser, []);
}, 120_000);
afterAll(() => browser?.close());

const place = { x: 360, y: 1200 };

/** A key that is held down is reported again and again, here for longer than a second press would take. */
async function hold(): Promise<void> {
  const { keyboard } = opened.page;
  for (const _ of [1, 2, 3]) {
    await keyboard.down('Enter');
    await opened.page.waitForTimeout(400);
  }
  await keyboard.up('Enter');
}

test.each([
  ['mouse', () => opened.page.mouse.dblclick(place.x, place.y)],
  ['finger', () => Promise.all([1, 2].flatMap(() => [opened.touch('touchStart', place), opened.touch('touchEnd')]))],
  ['key that is held', hold],
  [
    'key that is pressed twice',
    () => opened.page.keyboard.press('Enter').then(() => opened.page.keyboard.press('Enter')),
  ],
])('a double tap by %s opens a text field that a screen reader can find', async (_, doubleTap) => {
  const { page, errors } = opened;
  await page.evaluate("game.PanelManager.closeAllPanel(); open('Input', 2, ['Your name'])");
  await page.waitForFunction(() => window.game.PanelManager.curCtrl?.name === 'Input');
  // A tap at the moment when a panel opens isn't meant for it.
  await page.waitForTimeout(1000);
  await page.evaluate(
    "game.PanelManager.curCtrl.onClick({ name: 'RandomBtn' }); game.PanelManager.curCtrl.speakCurTTS()",
  );
  await doubleTap();
  const field = page.getByRole('textbox', { name: 'Type your name' });
  await field.waitFor();
  // It opens with the random name, which gives way.
  await page.keyboard.type('Wandering Cook');
  await page.keyboard.press('Enter');
  await field.waitFor({ state: 'detached' });
  expect(await page.evaluate(() => window.heard.splice(0).at(-1))).toMatch(/^Wandering Cook,.*Double tap to confirm/);
  expect(errors).toEqual([]);
});

test.each([
  [
    'double tap that leaves the field',
    async () => {
      for (const _ of [1, 2]) {
        await opened.touch('touchStart', place);
        await opened.touch('touchEnd');
        await opened.page.waitForTimeout(60);
      }
    },
  ],
  ['second Enter', () => opened.page.keyboard.press('Enter').then(() => opened.page.keyboard.press('Enter'))],
])('a %s only reads out the name', async (_, leave) => {
  const { page, errors } = opened;
  await page.evaluate(`
    game.PanelManager.closeAllPanel();
    open('Input', 1, ['Your name']);
    window.asked = [];
    game.SenderService.C2S_CheckName = (request) => asked.push(request);
    game.PanelManager.curCtrl.onClick({ name: 'InputBtn' });
  `);
  await page.getByRole('textbox').waitFor();
  await page.keyboard.type('Wandering Co');
  await page.waitForTimeout(1000);
  await leave();
  await page.waitForTimeout(500);
  expect(await page.evaluate(() => window.heard.splice(0).at(-1))).toMatch(/^Wandering Co,.*Double tap to confirm/);
  expect(await page.evaluate('asked')).toEqual([]);
  expect(errors).toEqual([]);
});

test('on a phone that asks for desktop pages, a text field stays where it is if nothing covers it', async () => {
  const { page, errors } = opened;
  const devtools = await page.context().newCDPSession(page);
  // They are wider than the screen, and drawn smaller.
  await page.evaluate("document.querySelector('[name=viewport]').content = 'width=980'");
  const screen = { width: 360, height: 780, deviceScaleFactor: 0.5, mobile: true };
  await devtools.send('Emulation.setDeviceMetricsOverride', screen);
  await page.waitForFunction(() => innerWidth === 980 && (visualViewport?.scale ?? 1) < 1);
  await page.evaluate("game.PanelManager.closeAllPanel(); open('Input', 2, ['Your name'])");
  await page.waitForFunction(() => window.game.PanelManager.curCtrl?.name === 'Input');
  await page.evaluate("game.PanelManager.curCtrl.onClick({ name: 'InputBtn' })");
  await page.getByRole('textbox').waitFor();
  expect((await page.getByRole('application').boundingBox())?.y).toBe(0);
  expect(errors).toEqual([]);
});
