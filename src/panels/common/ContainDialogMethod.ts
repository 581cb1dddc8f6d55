import { game } from '../../core/game.ts';
import { PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { nameOf } from '../../core/words.ts';
import { ItemDialog } from './ItemDialog.ts';

export class ContainDialogMethod extends PanelMethod {
  static initUI(root: RootOf<'ContainDialog'>, dropId: number): void {
    const list = root.find('Main.List');
    list.render = ItemDialog.handleItemCell;
    list.array = game.ItemManager.getItemListByDropId(dropId).map((thing) => ({
      Name: nameOf(thing.table),
      data: thing,
    }));
  }
}
