import { afterAll, beforeAll, expect, test } from 'vitest';
import { make } from '../../src/engine/index.ts';
import { TestBrowser, type TestPage } from '../harness/browser.ts';
import { looks } from '../harness/looks.ts';

let browser: TestBrowser;
let page: TestPage;

beforeAll(async () => {
  browser = await TestBrowser.start();
  page = await browser.open('/tools/bench/page/index.html');
}, 60_000);

afterAll(() => browser?.close());

test('nodes are drawn in the right colours', async () => {
  const nodes = Object.fromEntries(Object.entries(looks).map(([name, [node]]) => [name, node]));
  const drawn = await page.page.evaluate(
    `import('/tests/browser/looks.ts').then(({ draw }) => draw(${JSON.stringify(nodes)}))`,
  );
  expect(drawn).toEqual(Object.fromEntries(Object.entries(looks).map(([name, [, colors]]) => [name, colors])));
  expect(page.errors).toEqual([]);
});

test('a text is as wide in the browser as without a screen, even if it was drawn before the font had loaded', async () => {
  const texts = ['Snack Town', '收获 12/50 个包子', "<font size='48'>AVATAR</font>…"];
  const labels = texts.flatMap((text) => [false, true].map((bold) => ({ type: 'Label', text, bold }) as const));
  const widths = await page.page.evaluate(
    `import('/tests/browser/looks.ts').then(({ widthsOf }) => widthsOf(${JSON.stringify(labels)}))`,
  );
  expect(widths).toEqual(labels.map((label) => expect.closeTo(make(label).width, 1)));
});

test('texts that share a texture look as if each had its own', async () => {
  const labels = Array.from({ length: 300 }, (_, i) => ({
    type: 'Label',
    text: 'Snack Town sells pancakes',
    x: (i % 3) * 240,
    y: Math.floor(i / 3) * 15,
    fontSize: 16 + (i % 20),
    bold: i % 2 > 0,
    stroke: i % 5,
    color: i % 3 ? '#7f5b31' : '#207040',
  }));
  const stray = await page.page.evaluate(
    `import('/tests/browser/looks.ts').then(({ strayPixels }) => strayPixels(${JSON.stringify(labels)}, 4))`,
  );
  expect(stray).toEqual([0, 0, 0, 0]);
});

test('pictures that share a texture keep their colours while others come and go', async () => {
  const colors = Array.from({ length: 24 }, (_, i) => `#${(0x203040 + i * 0x050709).toString(16)}`);
  const [first, later] = [colors.slice(0, 20), colors.slice(20)];
  const seen = await page.page.evaluate(
    `import('/tests/browser/looks.ts').then(({ colorsOf }) => colorsOf(...${JSON.stringify([first, 4, later])}))`,
  );
  expect(seen).toEqual([first, [first[0], '#000000', '#000000', '#000000', ...colors.slice(4)]]);
});
