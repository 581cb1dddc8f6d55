import { game } from '../../src/core/game.ts';
import type { ArgsOf, PanelKey } from '../../src/core/PanelConfig.ts';
import type { Player } from './player.ts';

/** Opens a panel from the main screen, and closes the help that shows at the first visit. */
export async function visit<K extends PanelKey>(player: Player, key: K, args?: ArgsOf<K>): Promise<void> {
  await player.goTo(key, args);
  await leaveHelp(player);
}

export async function leaveHelp(player: Player): Promise<void> {
  if (player.panel !== 'GamePlay') return;
  game.PanelManager.closePanelAndOpenParent('GamePlay');
  await player.wait(0);
  player.sent();
}
