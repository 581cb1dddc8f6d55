import { complete, type Place, place } from '../../server/place.ts';
import type { Game } from '../../src/core/game.ts';
import type { TestBrowser } from '../../tests/harness/browser.ts';
import { TestServers } from '../../tests/harness/servers.ts';
import { settle } from './settle.ts';

export interface Visit {
  language: string;
  byEar: boolean;
  /** What the player has, where it is not as with Ann. */
  role: Place;
  /** What is done from the main screen on: JavaScript with `game`, `open(key, ...args)` and `press(name)` at hand. */
  steps: readonly string[];
}

declare global {
  interface Window {
    game: Game;
    heard: string[];
  }
}

/** Plays the client as far as the main screen, and from there on. Answers the page and what was heard. */
export async function visit(browser: TestBrowser, { language, byEar, role, steps }: Visit) {
  const servers = new TestServers();
  servers.game.act('ann', place({ ...complete, ...role }));
  // Only the home-market app writes simplified Chinese.
  const app = language === 'zh' ? 'sdkId=5&ai=pannock&channel=vemochina' : 'sdkId=1&ai=pannock_oversea&channel=google';
  const start = `?${app}&ticket=ann&vemo_language=${language}&istouch=${Number(byEar)}`;
  const opened = await browser.open(`/${start}`, { servers });
  const { page } = opened;
  await page.getByRole('button').click();
  await page.evaluate(prepare);
  await page.waitForFunction(enter, undefined, { polling: 300 });
  for (const step of steps) {
    await settle(page);
    await page.evaluate(step);
  }
  await settle(page);
  return { opened, heard: await page.evaluate(() => window.heard) };
}

/** Gives the steps their helpers, and notes what would be spoken. */
const prepare = `(async () => {
  const { game } = await import('/src/core/game.ts');
  const { device } = await import('/src/engine/index.ts');
  const heard = [];
  Object.assign(window, {
    game,
    heard,
    open: (key, ...args) => game.PanelManager.curCtrl.openOver(key, args),
    press: (name) => game.PanelManager.curCtrl.onClick({ name }),
  });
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
