import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';

/** The page's element "stamps", which contains the new names of all resources. */
const place = /(<script id="stamps"[^>]*>).*?(?=<\/script>)/s;

/**
 * Adds a stamp of its content to the name of each resource, so that browsers can keep it for ever and never mix old
 * and new ones. Returns the new names, and the page with them.
 */
export function stamped(page: string, files: readonly string[]): { page: string; names: Map<string, string> } {
  const names = new Map<string, string>();
  const stamps: Record<string, string> = {};
  for (const file of files) {
    const stamp = createHash('sha256').update(readFileSync(file)).digest('base64url').slice(0, 5);
    stamps[file] = stamp;
    names.set(file, file.replace(/(?=\.\w+$)/, `.${stamp}`));
  }
  const known = page.replace(/"(resources\/[^"]+)"/g, (_, address) => {
    const name = names.get(address);
    if (!name) throw new Error(`index.html: there is no ${address}`);
    return `"${name}"`;
  });
  if (!place.test(known)) throw new Error('index.html: the element "stamps" is missing');
  return { page: known.replace(place, (_, start) => start + JSON.stringify(stamps)), names };
}
