import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { entry, type FocusItem, spoken, text } from '../../core/words.ts';
import { escapeText } from '../../engine/index.ts';

/** Shows the player's invitation. */
export class ShareCodeMethod extends PanelMethod {
  static initUI(root: RootOf<'ShareCode'>, link: string, count: number): void {
    fill(root, {
      'Main.Label_2': text(Show.friendsWhoCame, count),
      'Main.Code.Label': text(Show.yourLink) + escapeText(link),
    });
  }

  static initFirstListByA11y(count: number): FocusItem[] {
    return [entry('ConfirmBtn', spoken(Say.friendsWhoCame, count))];
  }
}
