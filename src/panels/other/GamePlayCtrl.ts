import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { PanelControl } from '../../core/PanelControl.ts';
import type { Node } from '../../engine/index.ts';
import { GamePlayMethod } from './GamePlayMethod.ts';

/** Where the finger finds the page that shows. */
const found = new Set(['GamePlay', 'TextPanel']);

/** How a feature is played, page by page. */
export class GamePlayCtrl extends PanelControl {
  /** The set of pages. */
  uiId = 0;
  /** The page that shows, from 1. */
  pageId = 1;
  /** Nobody asked for the pages: the feature has shown them to a player who is new to it. */
  isFirst = false;

  override onOpen(openArgs: readonly [uiId: number, isFirst?: boolean]): void {
    super.onOpen(openArgs);
    [this.uiId, this.isFirst = false] = openArgs;
    this.#draw();
    this.#tellThatSeen();
    this.#listPages();
    if (this.isFirst) game.TTSManager.publicTTS(10802, () => this.speakCurTTS());
    else this.speakCurTTS();
    this.isFirst = false;
  }

  override onClose(): void {
    const wasOpen = this.panel.visible;
    super.onClose();
    this.pageId = 1;
    this.isFirst = false;
    // Cuts off the page. A panel that is closed already has nothing to cut off but what others say.
    if (wasOpen) game.TTSManager.TTSSpeak(' ');
  }

  get #pages() {
    return GamePlayMethod.pagesOf(this.uiId);
  }

  #draw(): void {
    GamePlayMethod.initUI(this.panel, this.#pages, this.pageId);
  }

  #listPages(): void {
    this.curButtonList = GamePlayMethod.initFirstListByA11y(this.#pages);
    this.selectButton(this.pageId - 1);
  }

  #tellThatSeen(): void {
    const group = this.#pages[0]?.tipsGroup;
    if (group !== undefined && !game.RoleManager.getGameIntro().includes(group))
      game.SenderService.C2S_Role_SetGameIntro({ id: group });
  }

  /** Answers whether there is such a page. */
  #turn(by: 1 | -1): boolean {
    const there = this.#pages[this.pageId + by - 1] !== undefined;
    if (there) this.pageId += by;
    this.#draw();
    return there;
  }

  override onClick({ name }: { name: string }): void {
    if (name === 'BackButton') game.PanelManager.closePanelAndOpenParent(this);
    if (name === 'RepeatBtn') this.speakCurTTS();
    if (name === 'NextBtn' || name === 'LastBtn') {
      this.clickAudio = name === 'NextBtn' ? 10006 : 10007;
      this.#turn(name === 'NextBtn' ? 1 : -1);
    }
  }

  override oneSwipeEvent(direction: Direction, speak = true): void {
    if (direction === Direction.Up || direction === Direction.Down) return super.oneSwipeEvent(direction, speak);
    const forwards = direction === Direction.Right;
    game.SoundManager.playEffectById(forwards ? 10009 : 10005);
    this.removeAccessibilityBorder();
    if (!this.#turn(forwards ? 1 : -1)) return;
    this.#listPages();
    this.speakCurTTS();
  }

  override oneTouchEvent(node: Node): void {
    super.oneTouchEvent(node);
    if (!found.has(node.name)) return;
    this.speakCurTTS();
    this.addAccessibilityBorder(node);
  }
}
