import { basename } from 'node:path';
import { pathToFileURL } from 'node:url';
import { bundle } from '../bundled.ts';
import { filesIn } from './files.ts';

/** What the source files of a folder export by default, by file. One that fails is told with its name. */
export async function sourcesOf<T>(folder: string): Promise<Map<string, T>> {
  const files = filesIn(folder).filter((file) => file.endsWith('.ts'));
  const loads = files.map((file) => `${JSON.stringify(file)}: () => import(${JSON.stringify(`./${file}`)})`);
  const bundled = pathToFileURL(await bundle(folder, `export default { ${loads.join(', ')} };`));
  const { default: load } = await import(`${bundled.href}?${Date.now()}`);
  const found = new Map<string, T>();
  const faults: string[] = [];
  for (const file of files) {
    try {
      const { default: exported } = await load[file]();
      if (exported) found.set(file, exported);
    } catch (error) {
      faults.push(`${file}: ${(error as Error).message}`);
    }
  }
  if (faults.length) throw new Error(`Sources fail:\n${faults.join('\n')}`);
  return found;
}

/**
 * The files of a folder that people have brought, beside its scripts. They take the place of what these make. One that
 * ends in another way would be passed over in silence, so it is a fault.
 */
export function broughtTo(folder: string, endings: RegExp, what: string): string[] {
  const files = filesIn(folder).filter((file) => !/^(\.|LICENSE|README)|\.ts$/.test(basename(file)));
  const others = files.filter((file) => !endings.test(file));
  if (others.length) throw new Error(others.map((file) => `${file}: ${what}`).join('\n'));
  return files;
}
