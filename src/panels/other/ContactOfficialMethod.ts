import type { FocusItem } from '../../core/FocusItem.ts';
import { PanelMethod } from '../../core/PanelMethod.ts';
import { entry, spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { fill } from '../fill.ts';

/** Shows where to write to. */
export class ContactOfficialMethod extends PanelMethod {
  static initUI(root: Node): void {
    fill(root, { 'Main.Title.Label': text(10947), 'Main.Label': text(10948) + text(10949) });
  }

  static initFirstListByA11y(): FocusItem[] {
    return [entry('ConfirmBtn', spoken(11394, text(10949)))];
  }
}
