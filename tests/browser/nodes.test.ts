import { afterAll, beforeAll, expect, test } from 'vitest';
import { make, type NodeSpec } from '../../src/engine/index.ts';
import { TestBrowser, type TestPage } from '../harness/browser.ts';

let browser: TestBrowser;
let page: TestPage;

beforeAll(async () => {
  browser = await TestBrowser.start();
  page = await browser.open('/tools/bench/page/index.html');
}, 60_000);

afterAll(() => browser?.close());

const square = (fill: string, size = 100) => [{ rect: [0, 0, size, size], fill }] as const;
const disc = [{ circle: [50, 50, 30], fill: '#ffffff' }] as const;
/** A red node on a blue ground. */
const red = (fields: object, ...nodes: NodeSpec[]): NodeSpec => ({
  type: 'Node',
  nodes: [
    { type: 'Shape', drawings: square('#0000ff', 200) },
    { type: 'Shape', width: 100, height: 100, drawings: square('#ff0000', 150), ...fields, nodes },
  ],
});

const looks: Record<string, [node: NodeSpec, colors: string]> = {
  plain: [red({}), '300 300 300'],
  clipped: [red({ clip: true }), '300 300 003'],
  'a hole shows what lies below': [red({}, { type: 'Shape', erase: true, drawings: disc }), '003 300 300'],
  'a hole in a kept picture': [red({ cached: true }, { type: 'Shape', erase: true, drawings: disc }), '003 300 300'],
  'masked by a shape': [red({}, { type: 'Shape', masks: true, drawings: disc }), '300 003 003'],
  'masked by a picture': [red({}, { type: 'Image', masks: true, skin: 'disc' }), '300 003 003'],
  'masked and clipped': [
    red({ clip: true }, { type: 'Shape', masks: true, x: 20, drawings: square('#ffffff', 180) }),
    '300 003 003',
  ],
  'gray at any depth': [{ type: 'Node', gray: true, nodes: [red({})] }, '111 111 111'],
  silhouette: [red({ silhouette: true }), '000 000 000'],
  glow: [
    {
      type: 'Node',
      glow: { color: '#00ff00', size: 40 },
      nodes: [{ type: 'Shape', x: 12, drawings: square('#ff0000', 106) }],
    },
    '300 020 010',
  ],
};

test('nodes look as they should', async () => {
  const nodes = Object.fromEntries(Object.entries(looks).map(([name, [node]]) => [name, node]));
  const drawn = await page.page.evaluate(
    `import('/tests/browser/looks.ts').then(({ draw }) => draw(${JSON.stringify(nodes)}))`,
  );
  expect(drawn).toEqual(Object.fromEntries(Object.entries(looks).map(([name, [, colors]]) => [name, colors])));
  expect(page.errors).toEqual([]);
});

test('a text is as wide in the browser as without a screen, also one that was drawn before the font came', async () => {
  const texts = ['Snack Town', '收获 12/50 个包子', "<font size='48'>AVATAR</font>…"];
  const labels = texts.flatMap((text) => [false, true].map((bold) => ({ type: 'Label', text, bold }) as const));
  const widths = await page.page.evaluate(
    `import('/tests/browser/looks.ts').then(({ widthsOf }) => widthsOf(${JSON.stringify(labels)}))`,
  );
  expect(widths).toEqual(labels.map((label) => expect.closeTo(make(label).width, 1)));
});
