import { afterAll, beforeAll, expect, test } from 'vitest';
import { TestBrowser } from '../harness/browser.ts';

let browser: TestBrowser;
beforeAll(async () => {
  browser = await TestBrowser.start(0.25);
});
afterAll(() => browser?.close());

test.each([
  ['en', 'en', 'Start game'],
  ['zh&country=TW', 'zh-Hant', '開始遊戲'],
])('the page begins with one button over the whole screen, in the language %s', async (language, code, label) => {
  const { page, errors } = await browser.open(`/?vemo_language=${language}`, { width: 360, height: 780 });
  const button = page.getByRole('button', { name: label });
  await button.waitFor();
  expect(await button.boundingBox()).toEqual({ x: 0, y: 0, width: 360, height: 780 });
  expect(await page.evaluate(() => [document.activeElement?.tagName, document.documentElement.lang])).toEqual([
    'BUTTON',
    code,
  ]);
  expect(await page.getByRole('application').count()).toBe(0);
  await button.tap();
  await page.getByRole('application', { name: 'Snack Town' }).waitFor();
  expect(await button.count()).toBe(0);
  expect(errors).toEqual([]);
  // Whoever leaves the game is back where it starts.
  await page.evaluate("void setTimeout(() => JsToNativeBySync('exitGame', null))");
  await button.waitFor();
  await page.close();
});
