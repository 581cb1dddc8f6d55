import { afterAll, beforeAll, expect, test } from 'vitest';
import { TestBrowser } from '../harness/browser.ts';
import { visit } from './visit.ts';

let browser: TestBrowser;
beforeAll(async () => {
  browser = await TestBrowser.start(0.25);
});
afterAll(() => browser?.close());

/** Runs in the page: what a touch should do now. The field is narrower in each round. */
const needle = (round: number) => `(() => {
  const { angle } = game.PanelManager.curCtrl.panel.find('Box.Arrow');
  const field = game.JsonTool.getExcelData('MetronomeGame', 301).mangRange[${round}];
  return Math.abs(angle) <= field ? 'Hit' : 'Missed';
})()`;
const swings = `Math.abs(game.PanelManager.curCtrl.panel.find('Box.Arrow').angle) < 45`;

test('in the needle game a touch anywhere stops the needle at once, and gestures work again with the result', async () => {
  const phone = await visit(browser, ['game.SenderService.C2S_MetronomeGame_Open()', "open('SelectGame', 101)"]);
  const { page } = phone;
  const hear = (words: RegExp) =>
    page.waitForFunction((source) => new RegExp(source).test(window.heard.at(-1) ?? ''), words.source);
  const tap = () => [phone.touch('touchStart', { x: 200, y: 800 }), phone.touch('touchEnd')];
  const doubleTap = async () => {
    await Promise.all([...tap(), ...tap()]);
    await page.waitForTimeout(500);
  };

  for (const next of ['curLevel === 2', 'curLevel === 3', "name === 'GameArrow'"]) {
    await doubleTap();
    await page.waitForFunction(`game.PanelManager.curCtrl?.${next}`);
  }
  for (const [round, more] of ['2 rounds to go', 'one round to go', ''].entries()) {
    await page.waitForFunction(swings);
    await Promise.all(tap());
    await hear(/^(Hit|Missed)/);
    const heard = await page.evaluate(() => window.heard.splice(0).at(-1));
    expect(heard).toMatch(
      new RegExp(`^${await page.evaluate(needle(round))}(,too (early|late))?${more && `,${more}`}`),
    );
    if (more) await page.waitForFunction(`!(${swings})`);
  }
  await hear(/^(You won!|Not this time)/);
  // An earlier tap would still count for the game.
  await page.waitForTimeout(1000);
  await doubleTap();
  await page.waitForFunction(() => window.game.PanelManager.curCtrl?.name === 'SelectGame');
  expect(phone.errors).toEqual([]);
});
