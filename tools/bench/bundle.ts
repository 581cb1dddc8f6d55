import type { Row } from '../bench.ts';
import { bundle, loadOf } from '../build/client.ts';

/** The stage must load quickly on a phone, whatever the game adds. */
export async function bundleSize(): Promise<Row[]> {
  const output = await bundle(['src/engine/index.ts', 'src/engine/browser/start.ts'], { write: false });
  return [{ name: 'KB of JavaScript that the stage alone loads', value: loadOf(output) / 1000, limit: 300 }];
}
