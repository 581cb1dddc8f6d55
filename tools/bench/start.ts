import type { Row } from '../bench.ts';
import { Site } from './page/phone.ts';

/** Slow 4G: milliseconds there and back, and bytes a second. */
const line = { latency: 150, speed: 200_000 };

const sum = (files: ReadonlyMap<string, number>) => [...files.values()].reduce((all, bytes) => all + bytes, 0) / 1000;

/** The first and the second visit of a sighted player with a cheap phone on a thin line. */
export async function start(): Promise<Row[]> {
  const site = await Site.open();
  const { page, asked } = await site.visit({ line, slower: 4 });
  const { servers = 0, town = 0 } = await page.evaluate(() => window.since);
  const bytes = sum(asked);
  // What comes behind the town's back.
  await page.waitForTimeout(20_000);
  await page.close();
  const again = await site.visit({ known: page.context() });
  const second = sum(again.asked);
  await site.close();
  return [
    { name: 'KB until the town shows', value: bytes, limit: 1600 },
    { name: 'seconds to the choice of a server, on slow 4G with a slow phone', value: servers / 1000, limit: 8 },
    { name: 'seconds until the town shows', value: town / 1000, limit: 12 },
    { name: 'KB of a second visit until then', value: second, limit: 20 },
  ];
}
