import { writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { parseArgs } from 'node:util';
import { build } from './build/index.ts';
import { bundled } from './bundled.ts';

const usage = `npm run panel -- <what> [options]

Takes a picture of a screen, and reports what is hard to read or to press there. <what> is one of these:

  the key of a panel            Setting: starts the client and opens the panel over the main screen
  the end of a prefab's path    common/TipsText: draws this prefab
  a source file                 content/prefabs/…/New.ts: draws the prefab that it exports

  --lang en                 or zh, zh-TW, fr, ru …; without it Chinese
  --screen 820x1180         the size of the screen; without it that of a phone
  --shot file.png           where to save the picture

When the client runs:
  --open arguments          the arguments of the panel, in JavaScript: --open "[1, ['Title', 'Really?']]"
                            without it the panel opens as in tests/looks/visits.ts
  --ear                     plays by ear: prints all speech, and where newer words cut it off
  --level 4 --coins 500 --gems 20
  --role "{ items: { 101001: 3 } }"    what else the player has

Then the player takes these steps, in your order and as often as you like:
  --tap Box.List_1.0.Button_List_1     taps this node; the rows of a list are 0, 1, 2 …
  --swipe right             or "up 2" for two fingers
  --doubletap
  --explore Box.Name        touches this node by ear, to explore the screen
  --type text               types into the open field
  --wait 3000               waits for this number of milliseconds
  --then "press('ConfirmButton')"      runs JavaScript, with "game", "player" as in tests, and "open('Backpack', 101)"

When a prefab is drawn, it shows the longest texts that it can get:
  --draw                    only draws the prefab of a panel
  --show Box.Detail         shows a hidden node`;

const text = { type: 'string' } as const;
const texts = { type: 'string', multiple: true } as const;
const flag = { type: 'boolean' } as const;

/** The options for the player's actions. */
const acts = {
  tap: texts,
  swipe: texts,
  doubletap: { type: 'boolean', multiple: true },
  explore: texts,
  type: texts,
  wait: texts,
  // biome-ignore lint/suspicious/noThenProperty: nobody awaits the options
  then: texts,
} as const;
/** The options for the player's role. */
const role = { open: text, ear: flag, level: text, coins: text, gems: text, role: text } as const;
const options = {
  ...acts,
  ...role,
  lang: { type: 'string', default: 'zh' },
  screen: { type: 'string', default: '720x1560' },
  shot: text,
  draw: flag,
  show: texts,
  help: { type: 'boolean', short: 'h' },
} as const;

const read = () => parseArgs({ options, allowPositionals: true, tokens: true });
export type Values = ReturnType<typeof read>['values'];

const tell = console.log;
try {
  const { values, positionals, tokens } = read();
  const [wanted] = positionals;
  if (values.help || !wanted) tell(usage);
  else {
    const given = tokens.flatMap((token) => (token.kind === 'option' ? token : []));
    await build();
    const { open } = await bundled<typeof import('./panel/open.ts')>('tools/panel/open.ts');
    const picture = await open({
      wanted,
      prefab: wanted.endsWith('.ts') ? (await import(pathToFileURL(resolve(wanted)).href)).default : undefined,
      values,
      steps: given.filter(({ name }) => name in acts).map(({ name, value = '' }) => ({ name, value })),
      tell,
    });
    const shot = values.shot ?? join(tmpdir(), `${basename(wanted, '.ts')}.${values.lang}.png`);
    writeFileSync(shot, picture);
    tell(shot);
  }
  process.exit(0);
} catch (error) {
  const { code = '', message, stack } = error as NodeJS.ErrnoException;
  console.error(code.startsWith('ERR_PARSE_ARGS') ? `${message}\n"npm run panel -- --help" lists the options.` : stack);
  process.exit(1);
}
