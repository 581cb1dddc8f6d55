import { readFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { parseArgs } from 'node:util';
import type { NodeSpec } from '../src/engine/index.ts';
import { TestBrowser } from '../tests/harness/browser.ts';
import { build } from './build/index.ts';
import { type Language, Texts } from './build/prefabs/texts.ts';

/** The columns of the text tables, by the language codes of players. */
const columns: Readonly<Record<string, Language>> = { zh: 'china', 'zh-TW': 'tc', en: 'english' };

const usage = `npm run panel -- <what> [--lang zh|zh-TW|en] [--show path] [--shot file.png]
<what> is a panel key, the end of a prefab's address ("common/TipsText"), or a source file that exports a prefab.
Draws a prefab with the longest texts that it may get. --show brings up a node that it hides.`;

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    lang: { type: 'string', default: 'zh' },
    show: { type: 'string', multiple: true, default: [] },
    shot: { type: 'string' },
  },
});

const [wanted = ''] = positionals;
const language = columns[values.lang];
await build();
const prefab = wanted.endsWith('.ts') ? await exported(wanted) : built(wanted);
if (!language || !prefab) {
  console.error(usage);
  process.exit(1);
}

const browser = await TestBrowser.start();
const { page, errors } = await browser.open('/tools/panel/index.html');
await page.waitForFunction('window.draw');
await page.evaluate(([tree, show]) => window.draw(tree, show), [spoken(prefab, language), values.show] as const);
// Pictures come in one after the other.
await page.waitForTimeout(300);
const shot = values.shot ?? join(tmpdir(), `${basename(wanted, '.ts')}.${values.lang}.png`);
await page.screenshot({ path: shot });
for (const error of errors) console.error(error);
await browser.close();
console.log(shot);
process.exit(0);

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
