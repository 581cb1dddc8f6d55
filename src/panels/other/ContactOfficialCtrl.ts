import { Panel } from '../Panel.ts';
import { ContactOfficialMethod, contact } from './ContactOfficialMethod.ts';
import { copyText } from './copyText.ts';

/** Shows how to reach the publisher. */
export class ContactOfficialCtrl extends Panel<'ContactOfficial'> {
  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    ContactOfficialMethod.initUI(this.panel);
    this.curButtonList = ContactOfficialMethod.initFirstListByA11y();
    this.firstTTS();
  }

  protected override readonly actions = { ConfirmBtn: () => copyText(contact) };
}
