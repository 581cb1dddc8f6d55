import { game } from '../../core/game.ts';
import { PanelControl } from '../../core/PanelControl.ts';
import type { Node } from '../../engine/index.ts';
import { ContactOfficialMethod, contact } from './ContactOfficialMethod.ts';
import { copyText } from './copyText.ts';

/** Tells how to reach the people who run the game. */
export class ContactOfficialCtrl extends PanelControl {
  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    ContactOfficialMethod.initUI(this.panel);
    this.curButtonList = ContactOfficialMethod.initFirstListByA11y();
    this.firstTTS();
  }

  override onClick({ name }: { name: string }): void {
    if (name === 'CloseButton') game.PanelManager.closePanelAndOpenParent(this);
    if (name === 'ConfirmBtn') void copyText(contact);
  }

  override oneTouchEvent(node: Node): void {
    super.oneTouchEvent(node);
    this.focusFound(node);
  }
}
