import type { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import type { PanelKey } from '../../core/PanelConfig.ts';
import type { FocusItem } from '../../core/words.ts';
import type { Touch } from '../../engine/index.ts';
import { Panel } from '../Panel.ts';

/** A screen with steps of the guide, which gets every input first. */
export class GuidedPanel<Key extends PanelKey = PanelKey> extends Panel<Key> {
  override onClick(target: { name: string }, extra?: Touch | FocusItem): void {
    if (!game.RookieManager.onClick(this, target, extra)) this.clicked(target, extra);
  }

  /** Called for input that the guide has left to the screen. */
  protected clicked(target: { name: string }, extra?: Touch | FocusItem): void {
    super.onClick(target, extra);
  }

  override oneSwipeEvent(direction: Direction, speak?: boolean): void {
    if (!this.counts(direction, 1) && !game.RookieManager.onSwipe(this, direction))
      super.oneSwipeEvent(direction, speak);
  }

  /** Speaks the focused entry, or the words of the guide. */
  protected speakStep(): void {
    if (game.RookieManager.isRookie()) game.RookieManager.speakRookieTTS(this);
    else this.speakCurTTS();
  }
}
