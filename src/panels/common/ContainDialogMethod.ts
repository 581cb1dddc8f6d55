import { game } from '../../core/game.ts';
import { PanelMethod } from '../../core/PanelMethod.ts';
import { nameOf } from '../../core/words.ts';
import type { List, Node } from '../../engine/index.ts';
import { ItemDialog } from './ItemDialog.ts';

export class ContainDialogMethod extends PanelMethod {
  static initUI(root: Node, dropId: number): void {
    const list = root.find('Main.List') as List;
    list.render = ItemDialog.handleItemCell;
    list.array = game.ItemManager.getItemListByDropId(dropId).map((thing) => ({
      Name: nameOf(thing.table),
      data: thing,
    }));
  }
}
