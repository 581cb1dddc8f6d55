import { game } from '../../core/game.ts';
import { Show, Sound } from '../../core/named.gen.ts';
import type { PanelKey } from '../../core/PanelConfig.ts';
import { PanelMethod, SLIDE_TIME } from '../../core/PanelMethod.ts';
import { since } from '../../core/since.ts';
import { text } from '../../core/words.ts';
import { clock, frames, isWithin, listRow, type Node, type Stop, stage, type Touch } from '../../engine/index.ts';
import { awaitsRibbon, type BuildingInfo, workOn } from '../../managers/town/buildingInfo.ts';
import type { Building, BuildingUtil } from '../../managers/town/needs.ts';
import type { View } from '../../map/DragHandler.ts';
import { DOCK, SECOND_KITCHEN, THEATRE, WAREHOUSE_BUILDING } from '../../rules/buildingKinds.ts';
import { useTool } from '../building/Placing.ts';
import { walkTo } from './figure.ts';
import { buildingOf, buildingUnder, visitorOf } from './finding.ts';
import { MainLists } from './MainLists.ts';
import { MainUIMethod } from './MainUIMethod.ts';

/** The bars at the edges disappear this many milliseconds after the last touch. */
const REST_TASK = 'MainUICtrl_ShowOrHide';
const REST_TIME = 20_000;

/** How far from the foot of the screen texts appear, clear of the round buttons. */
const ABOVE_BUTTONS = 260;

/** The type of arranging that moves buildings. */
const MOVING = 1;

/** Milliseconds for which a building has to be held, after the time of a long press, until it can be moved. */
const LIFT_TIME = 1200;

/** These buildings are moved only while the player arranges the town. */
const rooted = [THEATRE, SECOND_KITCHEN, WAREHOUSE_BUILDING, DOCK];

const infoOf = (building: Building | undefined): BuildingInfo | undefined =>
  game.SceneManager.getBuildingInfoById(building?.id ?? 0);

function settle({ id: building_seq_id, x, y }: Building): void {
  game.SenderService.C2S_BuildingChangePosition({ building_seq_id, location: { x, y } });
}

/**
 * The main screen's part that belongs to the town: touches on the map, bars that give way to it, and moving
 * buildings.
 */
export abstract class MainTown extends MainLists {
  uiShowOrHide = true;
  #lastTouch = 0;
  /** The parts of the screen that the hidden bars have left. */
  #left: readonly View[] = [];
  /** The last touch landed there. */
  #meansBar = false;
  #speedUpBox?: Node;
  selectBuildingId = 0;
  /** Stops the gauge over the held building. */
  #stopGauge?: Stop;

  protected abstract openBuildingFunction(building: BuildingInfo): void;
  abstract open(key: PanelKey, openArgs?: unknown): void;

  get home(): BuildingUtil | undefined {
    return game.BuildingManager.getUtil('Home');
  }

  override addListener(): void {
    super.addListener();
    game.TipsManager.lift = ABOVE_BUTTONS;
    this.#spread();
    stage.on('resize', this.#spread, this);
    this.#hearTouches();
    game.TimerManager.removeTask(REST_TASK);
    game.TimerManager.addInterval(REST_TASK, 1000, () => this.#rest());
    this.home?.getDragHandler().setAllowDragSubObject(true);
    game.BuildingManager.updateStallState();
  }

  override removeListener(): void {
    super.removeListener();
    game.TipsManager.lift = 0;
    game.TimerManager.removeTask(REST_TASK);
    game.TimerManager.removeTask('Stall_Revive_Timer');
    this.home?.getDragHandler().setAllowDragSubObject(false);
  }

  protected override closed(): void {
    this.#speedUpBox = undefined;
    this.selectBuildingId = 0;
    this.home?.signs.cover([]);
  }

  // ---- the bars at the edges ----

  #hearTouches(): void {
    this.#lastTouch = clock.now;
    if (this.isInFront) stage.on('press', this.#onPress, this);
  }

  #onPress({ target, x, y }: Touch): void {
    this.#lastTouch = clock.now;
    this.#meansBar = this.#left.some((bar) => x > bar.left && x < bar.right && y > bar.top && y < bar.bottom);
    // The bars return only when the finger lifts, because sliding bars would take its tap.
    if (!this.uiShowOrHide) stage.once('release', () => this.#showBars(true), this);
    // A finger on the box will press a button in it.
    if (!isWithin(target, 'SpeedUp')) this.showSpeedUpBox(undefined);
    if (!isWithin(target, 'BubbleBox') && this.selectBuildingId) this.home?.closeBuildingBubble(this.selectBuildingId);
  }

  /** Nodes at which the guide points stay visible. */
  #rest(): void {
    this.#coverTown();
    if (game.AccessHandler.isAccessibility || game.RookieManager.isRookie()) return;
    if (this.uiShowOrHide && since(this.#lastTouch) >= REST_TIME) this.#showBars(false);
  }

  #spread(): void {
    MainUIMethod.spread(this.panel, this.uiShowOrHide);
    this.#coverTown();
  }

  /** By sight no sign of the town shows half under the bars. */
  #coverTown(): void {
    this.home?.signs.cover(MainUIMethod.barsOver(this.panel));
  }

  #showBars(show: boolean): void {
    this.uiShowOrHide = show;
    this.#left = show ? [] : MainUIMethod.barsOver(this.panel);
    PanelMethod.showOrHideUI(this.panel, show);
    clock.after(SLIDE_TIME, () => this.isInFront && this.#coverTown());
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
    this.#meansBar = false;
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

  override get isSteady(): boolean {
    return this.panel.find('BackMainBtn').visible;
  }

  #arrange(isOn: boolean): void {
    this.panel.find('BackMainBtn').visible = isOn;
    this.home?.setEditMode(isOn);
    this.home?.setUnlockButtonVisible(!isOn);
    this.home?.getDragHandler().setAllowDragSubObject(!isOn);
    game.TouchHandler.setLongPressEnabled(!isOn);
  }

  // ---- a finger that stays ----

  override onLongPressStart(node: Node, touch: Touch): void {
    if (game.RookieManager.isRookie() || touch.fingers.length > 1) return;
    const building = buildingOf(node);
    if (building) return this.#hold(building, touch);
    const name = node.name === 'BigIndex' ? text(Show.town) : listRow(node)?.record.Name;
    if (name) this.showPressLabel(node, name);
  }

  #hold(building: Building, touch: Touch): void {
    if (infoOf(building)?.state !== 0 || rooted.includes(building.data.id)) return;
    this.#stopGauge = game.BuildingManager.longPress(building.sprite);
    frames.once(LIFT_TIME, this, this.#lift, building.id, touch);
  }

  /** From now on the building follows the finger, which may have moved a little with the map. */
  #lift(building: number, touch: Touch): void {
    const finger = this.home?.getDragHandler().finger ?? touch;
    this.destoryCurLongPressObj();
    // The guide may have begun meanwhile.
    if (game.RookieManager.isRookie()) return;
    this.openEditBuilding();
    this.home?.editBuilding(finger, building);
  }

  /** The finger has lifted or moved away, or the panel has closed. */
  override destoryCurLongPressObj(): void {
    super.destoryCurLongPressObj();
    frames.clear(this, this.#lift);
    this.#stopGauge?.();
    this.#stopGauge = undefined;
  }

  // ---- a tap ----

  /** A button over a building does the same as its spoken entry. */
  protected tapMap(node: Node, touch: Touch): void {
    // The finger was on its way to a button when the bars went.
    if (this.#meansBar) return;
    if (node.name === 'Button_BuildingList') return useTool(this, node, settle);
    const act = this.actions[node.name.replace(/_\d+$/, '')];
    if (act) return act(infoOf(buildingUnder(node)));
    if (this.home?.getGridRoot().visible) return;
    const building = infoOf(buildingOf(node));
    const visitor = visitorOf(node);
    if (building) this.#tapBuilding(building, node);
    else if (visitor) this.open('VisitTask', visitor);
    else if (node.name === 'BuildingRoot') walkTo(touch);
  }

  #tapBuilding(building: BuildingInfo, node: Node): void {
    if (!workOn(building)) return this.openBuildingFunction(building);
    // At the edge of the town the ribbon may hang under the chat.
    if (awaitsRibbon(building)) return this.actions.Ribbon_Cutting_Button?.(building);
    this.clickAudio = Sound.workUnderWay;
    const box = node.child('Bar')?.find('SpeedUp');
    this.showSpeedUpBox(box);
    const purse = this.panel.find('LeftUI.RoleBox');
    // At the upper edge of the town the box would lie below the purse.
    if (box && purse && box.toStage(0, 0).y < purse.toStage(0, purse.height).y)
      game.BuildingManager.setViewPortByBuildingId(building.buildingId);
  }
}
