import { game } from '../../core/game.ts';
import { PanelMethod } from '../../core/PanelMethod.ts';
import { nameOf, text } from '../../core/words.ts';
import type { List, Node } from '../../engine/index.ts';
import { fill } from '../fill.ts';
import { ItemDialog } from './ItemDialog.ts';

export class ContainDialogMethod extends PanelMethod {
  static initUI(root: Node, dropId: number): void {
    ContainDialogMethod.initMainUI(root.find('Main') as Node, dropId);
  }

  static initMainUI(main: Node, dropId: number): void {
    fill(main, { 'Title.Label': text(12178) });
    const list = main.find('List') as List;
    list.render = ItemDialog.handleItemCell;
    list.array = game.ItemManager.getItemListByDropId(dropId).map((thing) => ({ Name: nameOf(thing.table), thing }));
  }
}
