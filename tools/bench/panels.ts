import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { game } from '../../src/core/game.ts';
import type { PanelKey } from '../../src/core/PanelConfig.ts';
import { clock } from '../../src/engine/index.ts';
import { Player } from '../../tests/harness/player.ts';
import type { Row } from '../bench.ts';

/** To which the buttons of the main screen lead, with what they are given. */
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

/** A player on the main screen who has read how everything is played, which else opens first. */
async function experienced(): Promise<Player> {
  const player = await Player.sighted({ level: 30 });
  const gameIntro = game.JsonTool.getExcelData('GameIntro').map(({ tipsGroup }) => tipsGroup);
  player.servers.game.say('S2C_Role_SetGameIntro', { gameIntro });
  await player.wait(100);
  return player;
}

/** Milliseconds until a panel stands, with its first frame. */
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

/** What the player waits for after a tap: each panel as it opens for the first time. */
export async function opening(): Promise<Row[]> {
  const player = await experienced();
  let slowest: Row = { name: '', value: 0, limit: 25 };
  for (const screen of screens) {
    const [key] = screen;
    let value = Number.POSITIVE_INFINITY;
    for (let i = 0; i < 8; i++) {
      value = Math.min(value, await open(player, screen));
      await back(player);
      game.PanelManager.destroyPanel(key);
    }
    // A phone is some four times slower, and has a tenth of a second.
    if (value > slowest.value) slowest = { ...slowest, name: `from a tap to the slowest panel, ${key}, ms`, value };
  }
  clock.use();
  return [slowest];
}

/** What an hour leaves behind in which the player looks into a panel each minute. */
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
