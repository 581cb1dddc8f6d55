import { game } from '../core/game.ts';
import { PanelControl } from '../core/PanelControl.ts';
import type { Node } from '../engine/index.ts';

/** A screen that shows its name and leads back. */
export class PlainCtrl extends PanelControl {
  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    this.scrollTitleLabel(this.panel.find('Title') as Node, this.name);
    this.curButtonList = [{ TTS: game.StringUtil.getString('TextTTS', 11212), gameObj: { name: 'BackButton' } }];
    this.firstTTS(this.name, 11212);
  }

  override onClick({ name }: { name: string }): void {
    if (name === 'BackButton') game.PanelManager.closePanelAndOpenParent(this);
  }
}
