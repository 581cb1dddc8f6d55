import { Node } from '../engine/index.ts';
import { game } from './game.ts';

/** An entry of a panel's spoken list. */
export interface FocusItem {
  TTS: string;
  gameObj: { name: string; index?: number };
}

/** What every panel's controller shares. */
export class PanelControl {
  panel = new Node();
  curButtonList: FocusItem[] = [];
  curIndex = -1;

  onClick(_target: { name: string }): void {}

  doubleClickEvent(): void {
    const focused = this.curButtonList[this.curIndex];
    if (focused) this.onClick(focused.gameObj);
  }

  oneSwipeEvent(): void {
    this.curIndex = (this.curIndex + 1) % this.curButtonList.length;
    game.TTSManager.TTSSpeak(this.curButtonList[this.curIndex]?.TTS ?? '');
  }
}
