import { game } from '../../core/game.ts';
import { PanelMethod, snug } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { nameOf } from '../../core/words.ts';
import { ItemDialog } from './ItemDialog.ts';

/** The second line of a long name reaches into the lower margin. */
const SECOND_LINE = 24;

export class ContainDialogMethod extends PanelMethod {
  static initUI(root: RootOf<'ContainDialog'>, dropId: number): void {
    const list = root.find('Main.List');
    list.render = ItemDialog.handleItemCell;
    list.array = game.ItemManager.getItemListByDropId(dropId).map((thing) => ({
      Name: nameOf(thing.table),
      data: thing,
    }));
    snug(root.find('Main'), 'List', -SECOND_LINE);
  }
}
