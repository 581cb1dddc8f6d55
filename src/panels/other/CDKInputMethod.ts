import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { type FocusItem, spoken, text } from '../../core/words.ts';
import type { TextInput } from '../../engine/index.ts';
import { isFieldCovered, typedEntry } from '../shared/typeByEar.ts';

/** Draws the page for gift codes, and makes the spoken entries. */
export class CDKInputMethod extends PanelMethod {
  static initUI(root: RootOf<'CDKInput'>): void {
    fill(root, {
      'Main.Input': { text: '', prompt: text(Show.typeGiftCode) },
      'Main.IOSButton': { visible: isFieldCovered() },
      'Main.Label_2': '',
    });
  }

  static initFirstListByA11y(field: TextInput): FocusItem[] {
    return [
      typedEntry(field, 'InputBtn', spoken(Say.typeGiftCode)),
      typedEntry(field, 'ConfirmBtn', '', spoken(Say.tapToConfirm)),
    ];
  }
}
