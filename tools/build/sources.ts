import { basename } from 'node:path';
import { pathToFileURL } from 'node:url';
import { bundle } from '../bundled.ts';
import { filesIn } from './files.ts';

/** The default exports of a folder's source files, by file. Errors name the file. */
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
  if (faults.length) throw new Error(`Errors in these files:\n${faults.join('\n')}`);
  return found;
}

/**
 * The files that people have added to a folder beside its scripts, whose results they replace. Files with another
 * ending would be ignored in silence, so they are faults.
 */
export function broughtTo(folder: string, endings: RegExp, what: string): string[] {
  const files = filesIn(folder).filter((file) => !/^(\.|LICENSE|README)|\.ts$/.test(basename(file)));
  const others = files.filter((file) => !endings.test(file));
  // Cameras and recorders write .PNG and .WAV.
  const fault = (file: string) => `${file}: ${what}${endings.test(file.toLowerCase()) ? ', in lower case' : ''}`;
  if (others.length) throw new Error(others.map(fault).join('\n'));
  return files;
}
