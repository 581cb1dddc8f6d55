import type { FocusItem } from '../../core/FocusItem.ts';
import { PanelMethod } from '../../core/PanelMethod.ts';
import { entry, spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { fill } from '../shared/fill.ts';
import { isFieldCovered } from '../shared/typeByEar.ts';

/** Draws the page for gift codes, and words what is heard of it. */
export class CDKInputMethod extends PanelMethod {
  static initUI(root: Node): void {
    fill(root, {
      'Main.Input': { text: '', prompt: text(10817) },
      'Main.IOSButton': { visible: isFieldCovered() },
      'Main.Label_2': '',
    });
  }

  static initFirstListByA11y(): FocusItem[] {
    return [entry('InputBtn', spoken(11192)), entry('ConfirmBtn', spoken(10141))];
  }
}
