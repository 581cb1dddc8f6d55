import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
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
      'Header.Label': text(Show.yourRankIs, game.RoleManager.getVipLevel()),
      List_2: levels().map((row) => stepCell(row, text(Show.rank, row.level), levelState(row), row === next)),
    });
  }

  static initLevelsByA11y(): FocusItem[] {
    const entries = levels().map((row, index) => {
      const rewards = game.ItemManager.getListTTSByItemList(rewardsOf(row));
      return rowEntry('Button_List_2', index, row, spoken(Say.rank, row.level), rewards, spoken(said[levelState(row)]));
    });
    const level = game.RoleManager.getVipLevel();
    return [
      entry('Header', spoken(Say.giftsOfHonour), spoken(Say.yourRankIs, level), spoken(Say.swipeForEachRank)),
      ...entries,
      helpEntry(),
    ];
  }
}
