import { Panel } from '../Panel.ts';
import { copyText } from '../shared/copyText.ts';
import { ContactOfficialMethod, contact } from './ContactOfficialMethod.ts';

/** Tells how to reach the people who run the game. */
export class ContactOfficialCtrl extends Panel {
  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    ContactOfficialMethod.initUI(this.panel);
    this.curButtonList = ContactOfficialMethod.initFirstListByA11y();
    this.firstTTS();
  }

  protected override readonly actions = { ConfirmBtn: () => copyText(contact) };
}
