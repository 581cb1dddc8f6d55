import { game } from '../../core/game.ts';
import { PanelMethod } from '../../core/PanelMethod.ts';
import { since } from '../../core/since.ts';
import { clock, isWithin, type Node, stage, type Touch } from '../../engine/index.ts';
import type { BuildingUtil } from '../../managers/town/needs.ts';
import { MainLists } from './MainLists.ts';
import { MainUIMethod } from './MainUIMethod.ts';

/** The bars at the edges disappear so many milliseconds after the last touch. */
const REST_TASK = 'MainUICtrl_ShowOrHide';
const REST_TIME = 20_000;

/** Milliseconds for which the chat shows after a new line. */
const CHAT_TIME = 12_000;

/** The type of arranging that moves buildings. */
const MOVING = 1;

/** The main screen's part that belongs to the town: bars that give way to the map, and moving buildings. */
export abstract class MainTown extends MainLists {
  uiShowOrHide = true;
  #lastTouch = 0;
  /** The time of the last line of the chat, and the time at which it was first seen here. */
  #said = -1;
  #lastWords = 0;
  #speedUpBox?: Node;
  selectBuildingId = 0;

  get home(): BuildingUtil | undefined {
    return game.BuildingManager.getUtil('Home');
  }

  override addListener(): void {
    super.addListener();
    this.#spread();
    stage.on('resize', this.#spread, this);
    this.#hearTouches();
    game.TimerManager.removeTask(REST_TASK);
    game.TimerManager.addInterval(REST_TASK, 1000, () => this.#rest());
    this.home?.getDragHandler().setAllowDragSubObject(true);
    game.BuildingManager.updateStallState();
    game.BuildingManager.showTownTitle();
  }

  override removeListener(): void {
    super.removeListener();
    game.TimerManager.removeTask(REST_TASK);
    game.TimerManager.removeTask('Stall_Revive_Timer');
    this.home?.getDragHandler().setAllowDragSubObject(false);
  }

  override onClose(): void {
    this.#speedUpBox = undefined;
    this.selectBuildingId = 0;
    super.onClose();
  }

  // ---- the bars at the edges ----

  #hearTouches(): void {
    this.#lastTouch = clock.now;
    if (game.PanelManager.curCtrl === this) stage.on('press', this.#onPress, this);
  }

  #onPress({ target }: Touch): void {
    this.#lastTouch = clock.now;
    // The bars return only when the finger lifts, because sliding bars would take its tap.
    if (!this.uiShowOrHide) stage.once('release', () => this.#showBars(true), this);
    // A finger on the box will press a button in it.
    if (!isWithin(target, 'SpeedUp')) this.showSpeedUpBox(undefined);
    if (!isWithin(target, 'BubbleBox') && this.selectBuildingId) this.home?.closeBuildingBubble(this.selectBuildingId);
  }

  /** The chat covers the town only while there are new lines. */
  #showChat(): void {
    const said = game.ChatManager.getSortedChatList(1)[0]?.sendTime ?? 0;
    if (said !== this.#said) this.#lastWords = clock.now;
    this.#said = said;
    MainUIMethod.openChat(this.panel, game.AccessHandler.isAccessibility || since(this.#lastWords) < CHAT_TIME);
  }

  /** Nodes at which the guide points stay visible. */
  #rest(): void {
    this.#showChat();
    if (game.AccessHandler.isAccessibility || game.RookieManager.isRookie()) return;
    if (this.uiShowOrHide && since(this.#lastTouch) >= REST_TIME) this.#showBars(false);
  }

  #spread(): void {
    MainUIMethod.spread(this.panel, this.uiShowOrHide);
  }

  #showBars(show: boolean): void {
    this.uiShowOrHide = show;
    PanelMethod.showOrHideUI(this.panel, show);
    this.showBox(false);
  }

  /** Shows the box that speeds up a building, and hides the last one. */
  protected showSpeedUpBox(box: Node | undefined): void {
    if (this.#speedUpBox) this.#speedUpBox.visible = false;
    if (box) box.visible = true;
    this.#speedUpBox = box;
  }

  // ---- arranging the town ----

  openEditBuilding(): void {
    stage.off('press', this.#onPress, this);
    this.#showBars(false);
    this.#arrange(true);
    this.home?.switchBuildingState(MOVING);
  }

  /** Also brings back the bars after a rest. */
  closeEditBuilding(): void {
    if (this.uiShowOrHide) return;
    this.home?.cancel();
    this.#showBars(true);
    this.#hearTouches();
    this.#arrange(false);
  }

  #arrange(isOn: boolean): void {
    (this.panel.find('BackMainBtn') as Node).visible = isOn;
    this.home?.setEditMode(isOn);
    this.home?.setUnlockButtonVisible(!isOn);
    this.home?.getDragHandler().setAllowDragSubObject(!isOn);
    game.TouchHandler.setLongPressEnabled(!isOn);
  }
}
