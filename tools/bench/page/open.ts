import { TestBrowser } from '../../../tests/harness/browser.ts';
import type { Row } from '../../bench.ts';

/** Measures in Chromium: the default export of a module in this folder returns the rows. */
export async function inPage(module: string): Promise<Row[]> {
  const browser = await TestBrowser.start();
  try {
    const { page } = await browser.open('/tools/bench/page/index.html');
    const measure = (path: string) => import(/* @vite-ignore */ path).then(({ default: run }) => run());
    return await page.evaluate(measure, `/tools/bench/page/${module}`);
  } finally {
    await browser.close();
  }
}
