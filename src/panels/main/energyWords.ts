import { game } from '../../core/game.ts';
import { text } from '../../core/words.ts';

/** How much energy there is of how much. Nobody counts it while there is plenty. */
export function energyWords(): string {
  const { RoleManager: role, JsonTool: tables } = game;
  const most = tables.getExcelData('RoleLevelCfg', role.getLevel())?.energyMax ?? 0;
  const energy = role.getEnergy();
  return energy >= most ? text(72056) : `${energy}/${most}`;
}
