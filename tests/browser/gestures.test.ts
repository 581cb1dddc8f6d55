import { afterAll, beforeAll, expect, test } from 'vitest';
import { TestBrowser } from '../harness/browser.ts';
import { visit } from './visit.ts';

let browser: TestBrowser;
beforeAll(async () => {
  browser = await TestBrowser.start(0.25);
});
afterAll(() => browser?.close());

/** Runs in the page: gives the panel in front a list that late messages don't replace, and notes two-finger swipes. */
const prepare = `Object.assign(game.PanelManager.curCtrl, {
  curButtonList: ['one', 'two'].map((name) => ({ TTS: name, gameObj: { name } })),
  openAnew() {},
  doubleSwipeEvent: (way) => heard.push('two fingers ' + way),
})`;

/** Puts down a finger whose end is never reported. */
const lose = "import('/src/engine/index.ts').then(({ stage }) => stage.touch('down', 99, 300, 300))";

test('on a real screen players swipe with one and two fingers, also from the edge, explore by touch, and go back with a double tap', async () => {
  const steps = ["open('BigIndex')", prepare, lose];
  const phone = await visit(browser, steps);
  /** Sends touches at once, because a slow machine would draw between them. Returns what was heard then. */
  const send = async (...touches: Parameters<typeof phone.touch>[]) => {
    await Promise.all(touches.map((touch) => phone.touch(...touch)));
    await phone.page.waitForTimeout(600);
    return phone.page.evaluate(() => window.heard.splice(0));
  };
  const at = (x: number, y: number) => ({ x, y });
  await send();

  expect(await send(['touchStart', at(200, 800)], ['touchMove', at(400, 800)], ['touchEnd'])).toEqual(['two']);
  // At the edge the phone takes the finger for its browser's way back.
  await send(['touchStart', at(715, 800)], ['touchMove', at(690, 800)], ['touchCancel']);
  await phone.page.goBack();
  expect(await send()).toEqual(['one']);
  const pair = (y: number) => [at(200, y), at(500, y)];
  expect(await send(['touchStart', ...pair(900)], ['touchMove', ...pair(600)], ['touchEnd'])).toEqual([
    'two fingers 0',
  ]);

  await send(['touchStart', at(200, 800)]);
  // The first movement only takes the blocker away from above the nodes.
  await send(['touchMove', at(200, 400)]);
  expect(await send(['touchMove', at(60, 100)])).toEqual(['Back']);
  await send(['touchEnd']);
  const tap = [['touchStart', at(200, 800)], ['touchEnd']] satisfies Parameters<typeof phone.touch>[];
  await send(...tap, ...tap);
  await phone.page.waitForFunction(() => window.game.PanelManager.curCtrl?.name === 'MainUI');
  expect(phone.errors).toEqual([]);
});
