import { createHash, type Hash } from 'node:crypto';
import { readFileSync } from 'node:fs';

/** The page's element "stamps", which contains the new names of all resources. */
const place = /(<script id="stamps"[^>]*>).*?(?=<\/script>)/s;

/**
 * Tables and screens. The client loads most of them as parts of larger files, so all of a folder share one stamp. The
 * page has to list the others one by one.
 */
const bundled = /^resources\/(excel|prefabs)/;

/**
 * Adds a stamp of its content to the name of each resource, so that browsers can keep it for ever and never mix old
 * and new ones. Returns the new names, and the page with them.
 */
export function stamped(page: string, files: readonly string[]): { page: string; names: Map<string, string> } {
  const groupOf = (file: string) => bundled.exec(file)?.[0] ?? file;
  const hashes = new Map<string, Hash>();
  for (const file of files) {
    const hash = hashes.get(groupOf(file)) ?? createHash('sha256');
    hashes.set(groupOf(file), hash.update(readFileSync(file)));
  }
  const stamps = Object.fromEntries([...hashes].map(([group, hash]) => [group, hash.digest('base64url').slice(0, 5)]));
  const names = new Map(files.map((file) => [file, file.replace(/(?=\.\w+$)/, `.${stamps[groupOf(file)]}`)]));
  const known = page.replace(/"(resources\/[^"]+)"/g, (_, address) => {
    const name = names.get(address);
    if (!name) throw new Error(`index.html: there is no ${address}`);
    return `"${name}"`;
  });
  if (!place.test(known)) throw new Error('index.html: the element "stamps" is missing');
  return { page: known.replace(place, (_, start) => start + JSON.stringify(stamps)), names };
}
