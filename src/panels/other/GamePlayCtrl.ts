import { game } from '../../core/game.ts';
import { Say, Sound } from '../../core/named.gen.ts';
import { loader, type Node } from '../../engine/index.ts';
import { type Actions, Panel } from '../Panel.ts';
import { GamePlayMethod } from './GamePlayMethod.ts';

/** The nodes of the page. */
const page = new Set(['GamePlay', 'TextPanel']);

/** The help for a feature, page by page. */
export class GamePlayCtrl extends Panel<'GamePlay'> {
  protected override readonly found = { NextBtn: '', LastBtn: '' };
  protected override readonly isRepeated = false;

  uiId = 0;
  /** The number of the page, from 1. */
  pageId = 1;

  /** `isFirst`: the help opened by itself, because the feature is new to the player. */
  override onOpen(openArgs?: readonly [uiId: number, isFirst?: boolean]): void {
    super.onOpen(openArgs);
    const [uiId, isFirst] = openArgs ?? [this.uiId];
    this.uiId = uiId;
    this.#draw();
    // Each next page then has its picture at once.
    loader.load(GamePlayMethod.picturesOf(this.#pages), 'image').catch(() => {});
    this.curButtonList = GamePlayMethod.initFirstListByA11y(this.#pages);
    this.selectButton(this.pageId - 1);
    this.#tellThatSeen();
    if (isFirst) game.TTSManager.publicTTS(Say.howItWorks, () => this.speakCurTTS());
    else this.speakCurTTS();
  }

  /** News wait until the player has read the help, or it would be forgotten on the next page. */
  override get isSteady(): boolean {
    return true;
  }

  protected override closed(): void {
    this.pageId = 1;
    // Cuts off the speech about the page.
    game.TTSManager.TTSSpeak(' ');
  }

  get #pages() {
    return GamePlayMethod.pagesOf(this.uiId);
  }

  #draw(): void {
    GamePlayMethod.initUI(this.panel, this.#pages, this.pageId);
  }

  /** In the tutorial the player has no role yet that could remember it. */
  #tellThatSeen(): void {
    const group = this.#pages[0]?.tipsGroup;
    const { RoleManager, SenderService } = game;
    if (RoleManager.getRoleId() && group !== undefined && !RoleManager.getGameIntro().includes(group))
      SenderService.C2S_Role_SetGameIntro({ id: group });
  }

  /** Turns the pages. Returns whether there is such a page. */
  #turn(by: number): boolean {
    const there = this.#pages[this.pageId + by - 1] !== undefined;
    if (there) this.pageId += by;
    this.#draw();
    return there;
  }

  protected override readonly actions: Actions = {
    RepeatBtn: () => this.speakCurTTS(),
    NextBtn: () => {
      this.clickAudio = Sound.nextPage;
      this.#turn(1);
    },
    LastBtn: () => {
      this.clickAudio = Sound.previousPage;
      this.#turn(-1);
    },
  };

  /** By ear each page is an entry, so moving the focus turns the pages. */
  override switchButton(delta: number): void {
    if (!this.#turn(delta)) return;
    this.selectButton(this.pageId - 1);
    this.speakCurTTS();
  }

  override oneTouchEvent(node: Node): void {
    super.oneTouchEvent(node);
    if (page.has(node.name)) this.pointOut(node);
  }
}
