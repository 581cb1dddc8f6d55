import { game } from '../../core/game.ts';
import { PanelControl } from '../../core/PanelControl.ts';

/** A screen that shows its name and leads back. */
export class PlainCtrl extends PanelControl {
  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    const title = this.panel.child('Title');
    if (title) this.scrollTitleLabel(title, this.name);
    this.curButtonList = [{ TTS: game.StringUtil.getString('TextTTS', 11212), gameObj: { name: 'BackButton' } }];
    this.firstTTS(this.name, 11212);
  }

  override onClick({ name }: { name: string }): void {
    if (name === 'BackButton') game.PanelManager.closePanelAndOpenParent(this);
  }
}
