import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { entry, type FocusItem, spoken, text } from '../../core/words.ts';
import { escapeText } from '../../engine/index.ts';

/** Shows the player's invitation. */
export class ShareCodeMethod extends PanelMethod {
  static initUI(root: RootOf<'ShareCode'>, link: string, count: number): void {
    fill(root, {
      'Main.Label_2': text(10909, count),
      'Main.Code.Label': text(10565) + escapeText(link),
    });
  }

  static initFirstListByA11y(count: number): FocusItem[] {
    return [entry('ConfirmBtn', spoken(11307, count))];
  }
}
