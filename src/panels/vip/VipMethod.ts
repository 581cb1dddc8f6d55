import { game } from '../../core/game.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { entry, type FocusItem, helpEntry, rowEntry, spoken, text } from '../../core/words.ts';
import { rewardsOf } from '../../managers/items/prices.ts';
import { headCell } from '../social/players.ts';
import { type State, said, stepCell } from './steps.ts';

export type Level = Tables['RoleVip'];

export const levels = (): readonly Level[] => game.JsonTool.getExcelData('RoleVip').filter(({ level }) => level > 0);

export function levelState({ level }: Level): State {
  if (game.VipManager.getVipList().includes(level)) return 'taken';
  return game.RoleManager.getVipLevel() >= level ? 'ready' : 'locked';
}

export class VipMethod extends PanelMethod {
  static initUI(root: RootOf<'Vip'>): void {
    const next = levels().find((row) => levelState(row) === 'locked');
    const { RoleManager: role } = game;
    fill(root, {
      ...headCell({ headId: role.getHeadId(), headFrameId: role.getFrameId() }),
      'Header.Label': text(12228, game.RoleManager.getVipLevel()),
      List_2: levels().map((row) => stepCell(row, text(12227, row.level), levelState(row), row === next)),
    });
  }

  static initLevelsByA11y(): FocusItem[] {
    const entries = levels().map((row, index) => {
      const rewards = game.ItemManager.getListTTSByItemList(rewardsOf(row));
      return rowEntry('Button_List_2', index, row, spoken(11096, row.level), rewards, spoken(said[levelState(row)]));
    });
    const level = game.RoleManager.getVipLevel();
    return [entry('Header', spoken(11093), spoken(11094, level), spoken(11095)), ...entries, helpEntry()];
  }
}
