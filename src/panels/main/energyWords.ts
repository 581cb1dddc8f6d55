import { game } from '../../core/game.ts';
import { text } from '../../core/words.ts';

/** The player's energy in words. While there is plenty, the limit isn't told. */
export function energyWords(): string {
  const { RoleManager: role, JsonTool: tables } = game;
  const most = tables.getExcelData('RoleLevelCfg', role.getLevel())?.energyMax ?? 0;
  const energy = role.getEnergy();
  return energy >= most ? text(72056) : `${energy}/${most}`;
}
