import { game } from '../../core/game.ts';
import { PanelMethod, snug } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { nameOf } from '../../core/words.ts';
import { ItemDialog } from './ItemDialog.ts';

/** The height of the words below the list. */
const WORDS = 48;

export class ContainDialogMethod extends PanelMethod {
  static initUI(root: RootOf<'ContainDialog'>, dropId: number): void {
    const list = root.find('Main.List');
    list.render = ItemDialog.handleItemCell;
    list.array = game.ItemManager.getItemListByDropId(dropId).map((thing) => ({
      Name: nameOf(thing.table),
      data: thing,
    }));
    snug(root.find('Main'), 'List', WORDS);
  }
}
