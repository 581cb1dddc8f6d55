import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { PanelMethod } from '../../core/PanelMethod.ts';
import { spoken, text } from '../../core/words.ts';
import { listRow, type Node } from '../../engine/index.ts';
import type { BuildingType } from '../../managers/town/buildingType.ts';
import type { Building, BuildingUtil } from '../../managers/town/needs.ts';
import type { BuildingInfoMessage } from '../../net/proto.gen.ts';
import type { Cell } from '../../rules/ground.ts';

/** The scale of the map while a place is chosen. */
const SCALE = 0.75;

/** The buttons over a building in hand: give up, turn over, confirm. If it doesn't fit, the map tells the player. */
export function useTool(ctrl: PanelControl, button: Node, place: (building: Building) => void): void {
  const home = game.BuildingManager.getUtil('Home');
  const building = home?.getCurBuilding();
  const tool = button.name === 'Button_BuildingList' ? listRow(button)?.index : undefined;
  if (tool === 0) home?.cancel();
  if (tool === 1) home?.flip();
  if (tool !== 2 || !building) return;
  if (home?.checkPositionValid()) place(building);
  else ctrl.clickAudio = 0;
}

/** Finds a place for a new building, and requests it from the server. */
export class Placing {
  /** The server hasn't answered yet. */
  #isWaiting = false;
  /** The map shows its cells, and the catalogue is hidden. */
  isArranging = false;

  constructor(private readonly ctrl: PanelControl) {}

  get #home(): BuildingUtil {
    return game.BuildingManager.getUtil('Home') as BuildingUtil;
  }

  /** In play by sight the player first moves the building to its place. Returns whether it is in hand. */
  begin(kind: BuildingType): boolean {
    if (this.#refuses()) return false;
    const byEar = game.AccessHandler.isAccessibility;
    this.#home.setBuildingTypes([kind]);
    this.#home.setBuildingIndex(0);
    const place = this.#home.findAndPlaceBuilding(byEar);
    if (place.x < 0) {
      this.#home.setEditMode(false);
      this.ctrl.refuse(text(Show.noRoomToBuild), spoken(byEar ? Say.noRoomToBuild : Say.noRoomBySight));
    } else if (byEar) this.#ask(kind.id, place);
    else this.#show(place);
    return place.x >= 0 && !byEar;
  }

  #show(point: Cell): void {
    const { x = 0, y = 0 } = this.#home.getGridRoot().parentNode ?? {};
    this.#home.getDragHandler().setScale(SCALE, { x: (x + point.x) * SCALE, y: (y + point.y) * SCALE });
    this.#home.setConfirmCallback(() => game.PanelManager.closePanelAndOpenParent(this.ctrl));
    this.#home.setCancelCallback(() => this.#arrange(false));
    this.#arrange(true);
  }

  /** While the building is in hand, all touches go to the map. */
  #arrange(isOn: boolean): void {
    this.isArranging = isOn;
    PanelMethod.showOrHideUI(this.ctrl.panel, !isOn);
    this.#home.setEditMode(isOn);
    this.#home.getDragHandler().setAllowDragSubObject(!isOn);
  }

  useTool(button: Node): void {
    useTool(this.ctrl, button, (building) => this.#ask(building.data.id, building));
  }

  /** One building at a time, so that nothing is paid twice. */
  #refuses(): boolean {
    if (this.#isWaiting) this.ctrl.refuse('');
    return this.#isWaiting;
  }

  #ask(building_id: number, { x, y }: Cell): void {
    if (this.#refuses()) return;
    this.#isWaiting = true;
    game.SenderService.C2S_BuildingConstruction({ building_id, location: { x, y } });
  }

  accept(building: BuildingInfoMessage): void {
    this.#isWaiting = false;
    this.#home.confirmed(building);
  }

  refused(): void {
    if (this.#isWaiting) this.giveUp();
  }

  /** Removes a building that the server has not accepted. */
  giveUp(): void {
    this.#isWaiting = false;
    this.#home.cancel();
    if (this.isArranging) this.#arrange(false);
  }
}
