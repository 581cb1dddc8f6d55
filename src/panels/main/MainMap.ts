import { game } from '../../core/game.ts';
import type { PanelKey } from '../../core/PanelConfig.ts';
import { text } from '../../core/words.ts';
import { frames, listRow, type Node, type Stop, type Touch } from '../../engine/index.ts';
import { type BuildingInfo, workOn } from '../../managers/town/buildingInfo.ts';
import type { Building } from '../../managers/town/needs.ts';
import { DOCK, SECOND_KITCHEN, THEATRE, WAREHOUSE } from '../../rules/buildingKinds.ts';
import { timeLeft } from '../../rules/speedUp.ts';
import { walkTo } from './figure.ts';
import { buildingOf, buildingUnder, NEAR, visitorOf } from './finding.ts';
import { MainTown } from './MainTown.ts';

/** Milliseconds for which a building has to be held, after the time of a long press, until it can be moved. */
const LIFT_TIME = 1200;

/** These buildings are moved only while the player arranges the town. */
const rooted = [THEATRE, SECOND_KITCHEN, WAREHOUSE, DOCK];

const infoOf = (building: Building | undefined): BuildingInfo | undefined =>
  game.SceneManager.getBuildingInfoById(building?.id ?? 0);

/** The touches on the map in play by sight. */
export abstract class MainMap extends MainTown {
  /** Stops the gauge over the held building. */
  #stopGauge?: Stop;

  protected abstract openBuildingFunction(building: BuildingInfo): void;
  abstract open(key: PanelKey, openArgs?: unknown): void;

  // ---- a finger that stays ----

  override onLongPressStart(node: Node, touch: Touch): boolean {
    if (game.RookieManager.isRookie() || touch.fingers.length > 1) return false;
    const building = buildingOf(node);
    if (building) return this.#hold(building, touch);
    const name = node.name === 'BigIndex' ? text(10894) : listRow(node)?.record.Name;
    if (name) this.showPressLabel(node, name);
    return !!name;
  }

  #hold(building: Building, touch: Touch): boolean {
    if (infoOf(building)?.state !== 0 || rooted.includes(building.data.id)) return false;
    this.#stopGauge = game.BuildingManager.longPress(building.sprite);
    frames.once(LIFT_TIME, this, this.#lift, building.id, touch);
    return true;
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
    if (node.name === 'Button_BuildingList') return this.#useTool(listRow(node)?.index);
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
    const work = workOn(building);
    if (!work) return this.openBuildingFunction(building);
    // At the edge of the town the ribbon may hang under the chat.
    if (timeLeft(work, game.ServerTimeManager.serverTime) <= 0) return this.actions.Ribbon_Cutting_Button?.(building);
    this.clickAudio = 10096;
    const box = node.child('Bar')?.find('SpeedUp');
    this.showSpeedUpBox(box);
    const purse = this.panel.find('LeftUI.RoleBox');
    // At the upper edge of the town the box would lie below the purse.
    if (box && purse && box.toStage(0, 0).y < purse.toStage(0, purse.height).y)
      game.BuildingManager.setViewPortByBuildingId(building.buildingId, NEAR);
  }

  /** The buttons over the building in hand: give up, turn over, confirm. */
  #useTool(tool = 0): void {
    if (tool === 0) this.home?.cancel();
    if (tool === 1) this.home?.flip();
    if (tool === 2) this.#confirm();
  }

  /** If the building doesn't fit, the map tells the player. */
  #confirm(): void {
    const building = this.home?.getCurBuilding();
    if (!building || !this.home?.checkPositionValid()) {
      this.clickAudio = 0;
      return;
    }
    const { id: building_seq_id, x, y } = building;
    game.SenderService.C2S_BuildingChangePosition({ building_seq_id, location: { x, y } });
  }
}
