/// <reference types="vite/types/importMeta.d.ts" />
import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { entry, type FocusItem, spoken, text } from '../../core/words.ts';

/** The address for players' letters. Each deployment sets its own in ".env". */
export const contact: string = import.meta.env?.VITE_CONTACT ?? '';

export class ContactOfficialMethod extends PanelMethod {
  static initUI(root: RootOf<'ContactOfficial'>): void {
    fill(root, { 'Main.Label': text(Show.writeToUs) + contact });
  }

  static initFirstListByA11y(): FocusItem[] {
    return [entry('ConfirmBtn', spoken(Say.writeToUs, contact))];
  }
}
