import '../headless.ts';
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { PanelConfig } from '../../src/core/PanelConfig.ts';
import { PrefabsConfig } from '../../src/core/resourceLists.ts';
import type { NodeSpec } from '../../src/engine/index.ts';
import { filesIn, leaveOnly, write } from './files.ts';
import { Checker } from './prefabs/check.ts';
import { Texts } from './prefabs/texts.ts';
import { typesOf } from './prefabs/types.ts';
import { sourcesOf } from './sources.ts';

const source = 'content/prefabs';
const target = 'resources/prefabs';

/**
 * Makes a prefab in resources/prefabs from each file of content/prefabs whose default export is a node. "all.json"
 * contains all of them by address. The names of their nodes become types.
 */
export async function build(from = source, to = '.'): Promise<void> {
  const files = new Map<string, string>();
  const all: Record<string, NodeSpec> = {};
  for (const [file, prefab] of await sourcesOf<NodeSpec>(from)) {
    const address = file.replace(from, target).replace(/ts$/, 'lh');
    files.set(address, file);
    all[address] = plain(prefab);
  }
  /** Prefabs that the game opens must exist, or the player would see an empty screen. */
  const needed = from === source ? [...Object.values(PanelConfig), ...Object.values(PrefabsConfig)] : [];
  const faults = [...new Set(needed)]
    .filter((address) => !all[address])
    .map((address) => address.replace(target, source).replace(/lh$/, 'ts'))
    .map(
      (file) =>
        `${file}: the game needs this prefab: ${existsSync(file) ? '"export default" is missing' : 'there is no such file'}`,
    );
  const check = new Checker(all, new Texts(`${to}/resources/excel`));
  for (const [address, file] of files)
    for (const fault of await check.faultsOf(all[address] as NodeSpec)) faults.push(`${file}: ${fault}`);
  if (from === source) faults.push(...unseen(JSON.stringify(all)));
  if (faults.length) throw new Error(`Mistakes in the prefabs:\n${faults.join('\n')}`);
  for (const [address, prefab] of Object.entries(all)) write(join(to, address), JSON.stringify(prefab));
  write(join(to, target, 'all.json'), inAscii(JSON.stringify(all, forPlay)));
  if (from === source) write(join(to, 'src/core/screens.gen.ts'), typesOf(all));
  leaveOnly(
    [...Object.keys(all), `${target}/all.json`].map((file) => join(to, file)),
    join(to, target),
  );
}

/** Pictures that replace no other one, and that neither these screens nor a table show: their names are misspelt. */
function unseen(screens: string): string[] {
  const pictures: Record<string, { added?: string }> = JSON.parse(readFileSync('resources/image/index.json', 'utf8'));
  const added = Object.entries(pictures).filter(([, picture]) => picture.added);
  const shown = added.length ? [screens, ...filesIn('resources/excel').map((file) => readFileSync(file, 'utf8'))] : [];
  return added
    .filter(([address]) => !shown.some((text) => text.includes(address)))
    .map(([address, { added }]) => `${added}: there is no ${address} to replace, and no table or screen shows it`);
}

/** The prefab in its JSON form. */
const plain = (prefab: NodeSpec): NodeSpec => JSON.parse(JSON.stringify(prefab));

/** The samples for the text-fit check stay out of the file that every player waits for. */
const forPlay = (field: string, value: unknown): unknown => (field === 'fits' ? undefined : value);

/** Texts with only ASCII characters take half of the memory, and are read in a third of the time. */
const inAscii = (json: string): string =>
  json.replace(/[^\0-\x7f]/g, (char) => `\\u${char.charCodeAt(0).toString(16).padStart(4, '0')}`);
