import type { Row } from '../bench.ts';
import { type Mark, Site } from './page/phone.ts';

/** Slow 4G: the round trip in milliseconds, and bytes a second. */
const line = { latency: 150, speed: 200_000 };

/** The factor by which a cheap phone is slower than this machine. */
const slower = 4;

/** Seconds for the bytes and the work one after the other. Other programs disturb this sum less than a clock. */
const reckoned = ({ kilobytes, work }: Mark) => (1000 * kilobytes) / line.speed + slower * work;

/** The first and the second visit of a sighted player with a cheap phone on a slow connection. */
export async function start(): Promise<Row[]> {
  const site = await Site.open();
  const { page } = await site.visit({ line, slower });
  const { servers = 0, town = 0 } = await page.evaluate(() => window.since);
  await page.close();
  const { marks, page: first } = await site.visit({ line });
  // Files that load after the town is there.
  await first.waitForTimeout(20_000);
  await first.close();
  const again = await site.visit({ known: first.context() });
  await site.close();
  return [
    { name: 'KB until the town shows', value: marks.town.kilobytes, limit: 1500 },
    {
      name: 'seconds to the choice of a server, slow 4G and phone, reckoned',
      value: reckoned(marks.servers),
      limit: 8,
    },
    { name: 'the same by the clock', value: servers / 1000, limit: 8 },
    { name: 'seconds until the town shows, reckoned', value: reckoned(marks.town), limit: 12 },
    { name: 'the same by the clock', value: town / 1000, limit: 12 },
    { name: 'KB of a second visit until then', value: again.marks.town.kilobytes, limit: 20 },
  ];
}
