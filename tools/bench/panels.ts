import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { game } from '../../src/core/game.ts';
import type { PanelKey } from '../../src/core/PanelConfig.ts';
import { clock } from '../../src/engine/index.ts';
import { S2CMsgDefine } from '../../src/net/proto.gen.ts';
import { visit } from '../../tests/browser/visit.ts';
import { TestBrowser } from '../../tests/harness/browser.ts';
import { Player } from '../../tests/harness/player.ts';
import type { Row } from '../bench.ts';

/** The screens behind the buttons of the main screen, with their opening arguments. */
const screens: [PanelKey, ...unknown[]][] = [
  ['Album'],
  ['Backpack', 101],
  ['BountyOrder'],
  ['CardList'],
  ['CreateBuilding'],
  ['CycleTask'],
  ['Friend'],
  ['GoodsOrder'],
  ['Mail'],
  ['Role'],
  ['Setting'],
  ['ShipOrder'],
  ['TaskList'],
];

/** A player on the main screen who has seen all help pages, which would open first. */
async function experienced(): Promise<Player> {
  const player = await Player.sighted({ level: 30 });
  const gameIntro = game.JsonTool.getExcelData('GameIntro').map(({ tipsGroup }) => tipsGroup);
  player.servers.game.say('S2C_Role_SetGameIntro', { gameIntro });
  await player.wait(100);
  return player;
}

/** Milliseconds until a panel is open, with its first frame. */
async function open(player: Player, [key, ...args]: (typeof screens)[number]): Promise<number> {
  const start = performance.now();
  game.PanelManager.curCtrl?.openOver(key, args as never);
  await player.wait(17);
  const time = performance.now() - start;
  if (player.panel !== key) throw new Error(`${key} does not open, but ${player.panel}`);
  return time;
}

async function back(player: Player): Promise<void> {
  if (game.PanelManager.curCtrl) game.PanelManager.closePanelAndOpenParent(game.PanelManager.curCtrl);
  await player.wait(100);
}

/** In the page: nothing is drawn, because machines that only measure have no graphics card; the console is silent. */
const first = `
  console.log = () => {};
  for (const call of ['drawElements', 'drawArrays', 'clear']) WebGL2RenderingContext.prototype[call] = () => {};`;

/** In the page: marks all help pages as seen. */
function knowAll(message: number): void {
  const { JsonTool, MessageManager } = window.game;
  const gameIntro = JsonTool.getExcelData('GameIntro').map(({ tipsGroup }) => tipsGroup);
  MessageManager.handleServerMessage(message, { gameIntro });
}

/** In the page: opens a panel, and waits for its first frame. */
async function show([key, ...args]: (typeof screens)[number]): Promise<void> {
  const { PanelManager } = window.game;
  PanelManager.curCtrl?.openOver(key, args as never);
  do await new Promise(requestAnimationFrame);
  while (PanelManager.curCtrl?.name !== key);
}

/** Opens each panel for the first time. Returns the milliseconds for which each keeps the page busy. */
async function openAll(browser: TestBrowser): Promise<Map<PanelKey, number>> {
  const { page } = await visit(browser, [], { byEar: false, first });
  const devtools = await page.context().newCDPSession(page);
  // The thread's own time, because others use the machine, too.
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  const busy = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    return 1000 * (metrics.find(({ name }) => name === 'ThreadTime')?.value ?? Number.NaN);
  };
  await page.evaluate(knowAll, S2CMsgDefine.S2C_Role_SetGameIntro);
  // The player looks at the town first, while panels are made.
  await page.waitForTimeout(15_000);
  const times = new Map<PanelKey, number>();
  for (const screen of [...screens, ['School', 101], ['Shop']] as typeof screens) {
    await page.waitForTimeout(300);
    const start = await busy();
    await page.evaluate(show, screen);
    times.set(screen[0], (await busy()) - start);
    await page.evaluate(() => window.game.PanelManager.closeAllPanel());
  }
  await page.close();
  return times;
}

/** The wait after a tap: the first opening of each panel, the fastest of three visits. */
export async function opening(): Promise<Row[]> {
  const browser = await TestBrowser.start();
  const visits = [await openAll(browser), await openAll(browser), await openAll(browser)];
  await browser.close();
  // Such a phone is four times slower and has a tenth of a second. Without a graphics card pictures take longer, too.
  const best = [...(visits[0]?.keys() ?? [])].map(
    (key) => [key, 4 * Math.min(...visits.map((times) => times.get(key) ?? 0))] as const,
  );
  const [key, value] = best.sort(([, one], [, other]) => other - one)[0] ?? ['', Number.NaN];
  return [{ name: `from a tap to the slowest panel on a slow phone, ${key}, ms`, value, limit: 100 }];
}

/** The memory in use after an hour in which the player opens a panel each minute. */
export async function memory(): Promise<Row[]> {
  setFlagsFromString('--expose-gc');
  const collect: () => void = runInNewContext('gc');
  const player = await experienced();
  const play = async (minutes: number) => {
    for (let minute = 0; minute < minutes; minute++) {
      await open(player, screens[minute % screens.length] as (typeof screens)[number]);
      await back(player);
      await player.wait(60_000);
    }
    player.devices.spoken.length = player.devices.sounds.length = 0;
    collect();
    return process.memoryUsage().heapUsed / 2 ** 20;
  };
  const before = await play(2 * screens.length);
  const value = (await play(60)) - before;
  clock.use();
  return [{ name: 'megabytes of memory that an hour of play leaves behind', value, limit: 5 }];
}
