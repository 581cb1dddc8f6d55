import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { game } from '../../src/core/game.ts';
import type { PanelKey } from '../../src/core/PanelConfig.ts';
import { clock } from '../../src/engine/index.ts';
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

async function open(player: Player, [key, ...args]: (typeof screens)[number]): Promise<void> {
  game.PanelManager.curCtrl?.openOver(key, args as never);
  await player.wait(17);
  if (player.panel !== key) throw new Error(`${key} does not open, but ${player.panel}`);
}

async function back(player: Player): Promise<void> {
  if (game.PanelManager.curCtrl) game.PanelManager.closePanelAndOpenParent(game.PanelManager.curCtrl);
  await player.wait(100);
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
