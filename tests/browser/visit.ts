import type { Page } from 'playwright-core';
import { complete, place } from '../../server/host/place.ts';
import type { Game } from '../../src/core/game.ts';
import type { TestBrowser, TestPage } from '../harness/browser.ts';
import { TestServers } from '../harness/servers.ts';

declare global {
  interface Window {
    game: Game;
    heard: string[];
  }
}

const startUp = '?sdkId=1&ai=pannock_oversea&channel=google&ticket=ann&vemo_language=en';

interface Way {
  /** By ear, as in most tests, or else by sight. */
  byEar?: boolean;
  /** A script that runs before the page's own. */
  first?: string;
}

/**
 * Plays as far as the main screen, and takes these steps from there: JavaScript with `game` and
 * `open(key, ...args)` at hand. The page notes in `heard` what is spoken.
 */
export async function visit(
  browser: TestBrowser,
  steps: readonly string[],
  { byEar = true, first }: Way = {},
): Promise<TestPage> {
  const servers = new TestServers();
  servers.game.act('ann', place(complete));
  const opened = await browser.open(`/${startUp}&istouch=${Number(byEar)}`, { servers, first });
  const { page } = opened;
  await page.getByRole('button').click();
  await page.evaluate(prepare);
  await page.waitForFunction(enter, undefined, { polling: 300 });
  for (const step of steps) {
    await settle(page);
    // Without its result, which can be a whole panel.
    await page.evaluate(`(async () => void (await (${step})))()`);
  }
  await settle(page);
  return opened;
}

/** Gives the steps their helpers, and notes what would be spoken. */
const prepare = `(async () => {
  const { game } = await import('/src/core/game.ts');
  const { device } = await import('/src/engine/index.ts');
  const heard = [];
  const open = (key, ...args) => game.PanelManager.curCtrl.openOver(key, args);
  Object.assign(window, { game, heard, open });
  device.speech = { speak: (text, language, done) => { heard.push(text); setTimeout(done, 50); }, cancel() {} };
})()`;

/** Presses through the start-up screens; true once the main screen is there. */
function enter(): boolean {
  const { LoginManager, PanelManager } = window.game;
  const { curCtrl } = PanelManager;
  if (curCtrl?.name === 'Load' && LoginManager.getLoad())
    for (const name of ['ConfirmButton', 'StartBtn']) curCtrl.onClick({ name });
  if (curCtrl?.name !== 'MainUI') return false;
  window.heard.length = 0;
  return true;
}

/** Waits until no more resources come in, and what slides has come to rest. */
async function settle(page: Page): Promise<void> {
  const more = () =>
    page.waitForEvent('requestfinished', { timeout: 700 }).then(
      () => true,
      () => false,
    );
  while (await more());
}
