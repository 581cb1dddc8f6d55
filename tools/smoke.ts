import { createCanvas, loadImage } from '@napi-rs/canvas';
import { chromium } from 'playwright-core';
import { args, findChromium } from '../tests/harness/browser.ts';

/** Opens the game at an address as a player would, and waits until it draws: `node tools/run.mjs smoke <address>`. */
const browser = await chromium.launch({ executablePath: findChromium(), args });
const page = await browser.newPage({ viewport: { width: 360, height: 780 } });
const errors: Error[] = [];
page.on('pageerror', (error) => errors.push(error));
await page.goto(process.argv[2] ?? '');
await page.getByRole('button').click();
const end = Date.now() + 60_000;
while ((await colors()) < 100)
  if (errors.length || Date.now() > end) throw errors[0] ?? new Error('The page stays blank');
await browser.close();
console.log('The game starts and draws.');
process.exit(0);

async function colors(): Promise<number> {
  const picture = await loadImage(await page.screenshot());
  const context = createCanvas(picture.width, picture.height).getContext('2d');
  context.drawImage(picture, 0, 0);
  const { data } = context.getImageData(0, 0, picture.width, picture.height);
  return new Set(new Uint32Array(data.buffer)).size;
}
