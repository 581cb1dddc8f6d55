import { afterAll, beforeAll, expect, test } from 'vitest';
import { TestBrowser } from '../harness/browser.ts';
import { visit } from './visit.ts';

let browser: TestBrowser;
beforeAll(async () => {
  browser = await TestBrowser.start(0.25);
});
afterAll(() => browser?.close());

/** Keeps the mixer, and what was started and not stopped. */
const first = `
  window.started = new Set();
  const { start, stop } = AudioBufferSourceNode.prototype;
  Object.assign(AudioBufferSourceNode.prototype, {
    start(...when) {
      window.mixer = this.context;
      started.add(this);
      start.apply(this, when);
    },
    stop() {
      started.delete(this);
      stop.call(this);
    },
  });`;

test('sounds that begin while the phone rings are not all heard at once after it', async () => {
  const { page, errors } = await visit(browser, [], { first });
  await page.keyboard.press('ArrowRight');
  await page.waitForFunction('window.mixer');
  await page.evaluate('mixer.resume = async () => {}; started.clear(); mixer.suspend()');
  await page.keyboard.press('ArrowRight');
  const count = () => page.evaluate('[...started].filter(({ loop }) => !loop).length');
  await expect.poll(count).toBe(1);
  await expect.poll(count).toBe(0);
  expect(errors).toEqual([]);
});
