import { readFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { parseArgs } from 'node:util';
import { runInNewContext } from 'node:vm';
import type { Page } from 'playwright-core';
import type { NodeSpec } from '../src/engine/index.ts';
import { TestBrowser, type TestPage } from '../tests/harness/browser.ts';
import { build } from './build/index.ts';
import { type Language, Texts } from './build/prefabs/texts.ts';
import { settle } from './panel/settle.ts';

/** The columns of the text tables, by the language codes of players. */
const columns: Readonly<Record<string, Language>> = { zh: 'china', 'zh-TW': 'tc', en: 'english' };

const usage = `npm run panel -- <what> [--lang zh|zh-TW|en] [--shot file.png]
<what> is a panel key, the end of a prefab's address ("common/TipsText"), or a source file that exports a prefab.

Draws the prefab with the longest texts that it may get:
  [--show path]    brings up a node that it hides

Or plays the client and opens the panel over the main screen:
  --open args      its opening arguments, in JavaScript: --open "[1, ['Title', 'Really?']]"
  [--then step]    goes on from there, also several times: --then "press('ConfirmButton')"
  [--role place]   what the player has: --role "{ level: 2, coins: 50, items: { 101001: 3 } }"
  [--ear]          plays by ear, and tells what was heard
Arguments and steps have the services in "game"; "open('Backpack', 101)" opens further panels.`;

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    lang: { type: 'string', default: 'zh' },
    show: { type: 'string', multiple: true, default: [] },
    shot: { type: 'string' },
    open: { type: 'string' },
    // biome-ignore lint/suspicious/noThenProperty: nobody awaits the options
    then: { type: 'string', multiple: true, default: [] },
    role: { type: 'string', default: '{}' },
    ear: { type: 'boolean', default: false },
  },
});

const [wanted = ''] = positionals;
const language = columns[values.lang];
await build();
/** What is drawn by itself; nothing when the client is played. */
const prefab = values.open === undefined && (wanted.endsWith('.ts') ? await exported(wanted) : built(wanted));
if (!language || prefab === undefined) {
  console.error(usage);
  process.exit(1);
}

const browser = await TestBrowser.start();
const { page, errors } = await (prefab ? draw(prefab, language) : play(values.open ?? ''));
const shot = values.shot ?? join(tmpdir(), `${basename(wanted, '.ts')}.${values.lang}.png`);
await takePicture(page, shot);
for (const error of errors) console.error(error);
await browser.close();
console.log(shot);
process.exit(0);

/** A slow machine still draws when all has been loaded: the picture counts once it is the same twice. What moves gets five tries. */
async function takePicture(page: Page, path: string): Promise<void> {
  let last = await page.screenshot({ path });
  for (let tries = 1; tries < 5; tries++) {
    await page.waitForTimeout(300);
    const now = await page.screenshot({ path });
    if (now.equals(last)) return;
    last = now;
  }
}

/** The prefab by itself. */
async function draw(prefab: NodeSpec, language: Language): Promise<TestPage> {
  const opened = await browser.open('/tools/panel/index.html');
  await opened.page.waitForFunction('window.draw');
  await opened.page.evaluate(([tree, show]) => window.draw(tree, show), [
    spoken(prefab, language),
    values.show,
  ] as const);
  await settle(opened.page);
  return opened;
}

/** The panel in the running client. */
async function play(args: string): Promise<TestPage> {
  await import('./headless.ts');
  const { visit } = await import('./panel/client.ts');
  const { opened, heard } = await visit(browser, {
    language: values.lang,
    byEar: values.ear,
    role: runInNewContext(`(${values.role})`),
    steps: [`game.PanelManager.curCtrl.openOver(${JSON.stringify(wanted)}, ${args})`, ...values.then],
  });
  for (const line of heard) console.log(`heard  ${line}`);
  return opened;
}

/** The prefab of a panel key, or of the end of an address. */
function built(name: string): NodeSpec | undefined {
  const all = Object.entries<NodeSpec>(JSON.parse(readFileSync('resources/prefabs/all.json', 'utf8')));
  return all.find(([address]) => address.endsWith(`/${name}.lh`))?.[1];
}

async function exported(file: string): Promise<NodeSpec | undefined> {
  return (await import(pathToFileURL(resolve(file)).href)).default;
}

/** The prefab with words in all its labels: their own, or the longest that may come. */
function spoken(prefab: NodeSpec, language: Language): NodeSpec {
  const texts = new Texts();
  return JSON.parse(JSON.stringify(prefab), (_, node) => {
    const { textId, fits = [], ...fields } = node ?? {};
    const samples: string[] = textId ? [textId] : fits;
    if (!samples.length) return node;
    const words = samples.flatMap((sample) => texts.words(sample, language)).sort((a, b) => b.length - a.length);
    const chinese = (text: string) => /[\u4e00-\u9fff]/.test(text);
    return { ...fields, text: words.find((text) => chinese(text) === (language !== 'english')) ?? words[0] };
  });
}
