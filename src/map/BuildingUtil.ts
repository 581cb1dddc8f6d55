import { game } from '../core/game.ts';
import { Show, Sound } from '../core/named.gen.ts';
import { DESIGN, type List, type Node, stage, type Touch } from '../engine/index.ts';
import type { BuildingType } from '../managers/town/buildingType.ts';
import type { BuildingInfoMessage } from '../net/proto.gen.ts';
import { UNDER_CONSTRUCTION } from '../rules/buildings.ts';
import { type Cell, type Footprint, HOUSE, placesFor, type Tiles, thriftiest } from '../rules/ground.ts';
import type { Building } from './Building.ts';
import { FREE, TAKEN } from './BuildingSprite.ts';
import { type DragHandler, within } from './DragHandler.ts';
import { LockedLand } from './LockedLand.ts';
import { Signs } from './Signs.ts';
import { TownBuildings } from './TownBuildings.ts';
import { Editing } from './TownGrid.ts';
import { keepTurned } from './turnedBuildings.ts';
import { updateOrderState, updateSchoolState } from './waitingSigns.ts';

/** The drawing order of a building in hand: above all others, so that nothing hides its buttons. */
const IN_HAND = 1e9;

/** The last of the three buttons over the building in hand. */
const TICK = 2;

/** Above this line, on a screen of the usual height, stands what to do with the building in hand. */
const WORDS = 148;

const NOWHERE = { x: -1, y: -1 } as const;

/** The operation of the main screen that the map calls. */
interface MainScreen {
  closeEditBuilding?(): void;
}

/** The town map: its cells, its buildings, and the building that the player moves. */
export class BuildingUtil extends TownBuildings {
  readonly #view: Node;
  readonly #drag: DragHandler;
  readonly #clicks: Node;
  readonly #land: LockedLand;
  readonly signs: Signs;

  /** The types of buildings that can be built, and the chosen one. */
  #types: readonly BuildingType[] = [];
  #type = 0;
  /** The building in hand. It stays there until the player confirms its place or gives it up. */
  #current?: Building;
  /** The place from which it was taken; undefined for a new building. */
  #before?: Cell & { readonly isFlip: boolean };
  /** The finger that moves it, and the distance of this finger from the middle of its front cell, on the map. */
  #finger?: number;
  #grip = { x: 0, y: 0 };
  /** Its place when the finger landed; undefined if this finger has just taken it. */
  #start?: Cell;
  /** The last place with a valid front corner that it has passed. */
  #passed: Cell = NOWHERE;
  #confirmed?: () => void;
  #cancelled?: () => void;

  /** The buildings stand on `root`, which is moved by `drag` within `view`; taps are answered on `clicks`. */
  constructor(root: Node, tiles: Tiles, limits: Tiles, view: Node, drag: DragHandler, clicks: Node) {
    super(root, tiles, limits);
    this.#view = view;
    this.#drag = drag;
    this.#clicks = clicks;
    this.#land = new LockedLand(this, root);
    this.signs = new Signs(root);
    drag.setGridRoot(this.getGridRoot());
    stage.on('move', this.onGridMouseMove, this);
    stage.on('release', this.onGridMouseUp, this);
    // The map reports that it has moved under the finger, or that nothing may be moved any more.
    root.parentNode?.on('scrolled', this.onGridMouseMove, this).on('release', this.onGridMouseUp, this);
    root.parentNode?.on('moved', this.#placeTools, this);
  }

  getViewRoot(): Node {
    return this.#view;
  }

  getDragHandler(): DragHandler {
    return this.#drag;
  }

  getClickAnimRoot(): Node {
    return this.#clicks;
  }

  override updateBuildingList(): void {
    this.reset();
    super.updateBuildingList();
    this.setEditMode(false);
    updateOrderState();
    updateSchoolState();
  }

  // ---- land that is not open yet ----

  initUnlockButton(): void {
    this.#land.draw();
  }

  createMudAnim(plot: number): void {
    this.#land.clear(plot);
  }

  setUnlockButtonVisible(isVisible: boolean): void {
    this.#land.showButton(isVisible);
  }

  getUnlockButton(): Node | undefined {
    return this.#land.button;
  }

  // ---- moving buildings ----

  /** Shows the cells and lets the player move buildings, or ends that. */
  setEditMode(isOn: boolean): void {
    this.signs.hide(isOn);
    this.showOutlines(isOn);
    for (const building of this.placedBuildings) this.showCells(building, isOn);
    this.#view.off('press', this.onGridMouseDown, this);
    if (isOn) this.#view.on('press', this.onGridMouseDown, this);
    else this.switchBuildingState(Editing.None);
    this.updateAStarMap();
  }

  setBuildingTypes(types: readonly BuildingType[]): void {
    if (types.length) this.#types = types;
  }

  /** Chooses the type for the next new building. */
  setBuildingIndex(index: number): void {
    this.#type = index;
    this.switchBuildingState(Editing.Placing);
  }

  setConfirmCallback(run: () => void): void {
    this.#confirmed = run;
  }

  setCancelCallback(run: () => void): void {
    this.#cancelled = run;
  }

  getCurBuilding(): Building | undefined {
    return this.#current;
  }

  /** Takes a building in hand that the finger holds. */
  editBuilding(touch: Touch, id: number): void {
    const building = this.getBuildingById(id);
    if (!building || touch.fingers.length > 1) return;
    this.#start = undefined;
    this.#take(building);
    this.#hold(touch, true);
  }

  /** On closed land one finger moves the map, and two fingers zoom. */
  onGridMouseDown(touch: Touch): void {
    if (touch.target?.name === 'Button_BuildingList') return;
    if (touch.fingers.length > 1) return this.#undo();
    const cell = this.cellAt(touch);
    const seen = this.#buildingOf(touch.target);
    const building = !this.#current || seen === this.#current ? seen : this.getBuildingByGrid(cell.x, cell.y);
    if (!building && !this.isSinglePositionValid(cell.x, cell.y)) return;
    if (building && (building !== (this.#current ?? building) || isInWork(building))) return;
    // The button that brought the building in hand, or took it away, may have been here.
    if (!(building && this.#current) && game.TouchHandler.isImpatient(touch)) return;
    this.#start = this.#current && { x: this.#current.x, y: this.#current.y };
    if (!this.#current) {
      if (building) this.#take(building);
      else if (this.getBuildingState() !== Editing.Placing || !this.#begin(cell)) return;
    }
    this.#hold(touch, !!building);
  }

  onGridMouseMove(touch: Touch): void {
    if (this.#current && touch.id === this.#finger) this.#follow(this.#current, touch);
  }

  /** The building stays in hand where it lies, or at the last place where it may lie. */
  onGridMouseUp(touch: Touch): void {
    const building = this.#current;
    if (!building || touch.id !== this.#finger) return;
    this.#follow(building, touch);
    Object.assign(building, this.#passed);
    this.#showHand(building);
    this.#lifted(building);
  }

  /** Returns the building to the place where the finger took it. */
  #undo(): void {
    const building = this.#current;
    if (!building || this.#finger === undefined) return;
    this.#drag.autoScrollEnabled = false;
    Object.assign(building, this.#start);
    this.#showHand(building);
    this.#lifted(building);
    if (!this.#start) this.cancel();
  }

  #lifted(building: Building): void {
    this.#finger = undefined;
    this.changeBuildingState(building, true);
    building.sprite.mouseEnabled = true;
  }

  /**
   * Puts a new building on the free place nearest to the middle of the map. Returns its cell, or its point on the
   * map. With `asCell` the player can't move it any more, so a small building then leaves free the places that are
   * large enough for houses.
   */
  findAndPlaceBuilding(asCell = false): Cell {
    const type = this.#types[this.#type];
    const placesOf = (size: Footprint) =>
      placesFor(this.gridCols, this.gridRows, ({ x, y }) => this.isPositionValid(x, y, size));
    const isSmall = asCell && type && type.width < HOUSE.width;
    const [nearest] = type ? placesOf(type) : [];
    const cell = isSmall ? thriftiest(placesOf(type), type, [...placesOf(HOUSE)]) : nearest;
    if (!cell) return NOWHERE;
    this.#letGo();
    this.#begin(cell);
    return asCell ? cell : this.gridToScreen(cell.x, cell.y);
  }

  /** Checks the place of the building in hand, and tells the player if it isn't valid. */
  checkPositionValid(): boolean {
    const building = this.#current;
    if (!building) return false;
    const { x, y, data } = building;
    this.changeBuildingState(building, false);
    // The server doesn't know that a building was turned over.
    const fits = this.isPositionValid(x, y, building) && this.isPositionValid(x, y, data);
    this.changeBuildingState(building, true);
    if (!fits) refuse();
    return fits;
  }

  /** The server has accepted the building in hand. */
  confirmed({ building_seq_id: id, building_id, location }: BuildingInfoMessage): void {
    const building = this.#current;
    const info = game.SceneManager.getBuildingInfoById(id);
    if (!building || !info || (building.id ? building.id !== id : building.data.id !== building_id)) return;
    const { x, y } = location ?? building;
    this.changeBuildingState(building, false);
    if (!this.isPositionValid(x, y, building)) {
      this.changeBuildingState(building, true);
      return refuse();
    }
    building.x = x;
    building.y = y;
    this.#putDown(building);
    if (building.id) this.rest(building);
    else this.settle(building, info);
    keepTurned(building);
    this.showCells(building, this.getGridRoot().visible);
    game.SoundManager.playEffectById(Sound.buildingBegins);
    this.#finish(this.#confirmed);
  }

  flip(): void {
    const building = this.#current;
    if (!building) return;
    this.changeBuildingState(building, false);
    building.flip();
    this.#showHand(building);
    this.changeBuildingState(building, true);
  }

  /** Gives up the building in hand. It returns to its old place; a new one disappears. */
  cancel(): void {
    if (!this.#current) return;
    this.#letGo();
    this.#finish(this.#cancelled);
  }

  /** Like `cancel`, but without calling back. */
  reset(): void {
    this.#letGo();
    this.#finish();
    const main = game.PanelManager.getPanelCtrl('MainUI') as MainScreen | undefined;
    main?.closeEditBuilding?.();
  }

  override showPlace(id: number): void {
    const place = game.SceneManager.getBuildingInfoById(id)?.gridPos;
    // A building in hand will return to this place.
    if (this.#before && place && this.#current?.id === id) this.#before = { ...this.#before, ...place };
    else super.showPlace(id);
  }

  // ---- the building in hand ----

  #buildingOf(node: Node | undefined): Building | undefined {
    const found = [this.#current, ...this.placedBuildings].find((building) => building && building.sprite === node);
    return found ?? (node && this.#buildingOf(node.parentNode));
  }

  #take(building: Building): void {
    const { x, y, isFlip } = building;
    this.#current = building;
    this.#before = { x, y, isFlip };
    this.#showTools(building);
  }

  #begin(cell: Cell): boolean {
    const type = this.#types[this.#type];
    if (!type) return false;
    const building = this.create(type, cell);
    this.#current = building;
    this.#before = undefined;
    building.sprite.zOrder = IN_HAND;
    this.#showHand(building);
    this.changeBuildingState(building, true);
    this.#showTools(building);
    return true;
  }

  #showTools({ sprite }: Building): void {
    const tools = sprite.child('List') as List | undefined;
    tools?.refresh();
    if (tools) Object.assign(tools, { visible: true, zOrder: 10 });
    this.#placeTools();
  }

  /** Fingers find the buttons as large as others however far away the town is, also at the edge of the screen. */
  #placeTools(): void {
    const { sprite } = this.#current ?? {};
    const tools = sprite?.made('List');
    if (!sprite || !tools) return;
    const scale = this.root.parentNode?.scale.x ?? 1;
    const { x, y } = sprite.toStage(0, 0);
    const half = tools.width / 2;
    const top = y + tools.y * scale - tools.height;
    // They leave the screen together with the building.
    const aside = within(within(x, half, stage.width - half) - x, -half, half);
    const words = WORDS + Math.max(stage.height - DESIGN.height, 0) / 2;
    tools.scale.set(1 / scale);
    tools.x = aside / scale;
    tools.anchorY = 1 - (within(top, words, y) - top) / tools.height;
  }

  /** Lets the finger move a building. Gripped buildings keep their distance from the finger, others move under it. */
  #hold(touch: Touch, isGripped: boolean): void {
    const building = this.#current;
    if (!building) return;
    const [finger, corner] = [this.root.fromStage(touch.x, touch.y), this.gridToScreen(building.x, building.y)];
    this.#grip = isGripped ? { x: finger.x - corner.x, y: finger.y - corner.y } : { x: 0, y: 0 };
    this.changeBuildingState(building, false);
    building.sprite.zOrder = IN_HAND;
    building.sprite.mouseEnabled = false;
    this.#finger = touch.id;
    this.#passed = { x: building.x, y: building.y };
    this.#follow(building, touch);
    this.#drag.autoScrollEnabled = true;
    this.#drag.followEdge(touch);
  }

  /** The building goes wherever the finger goes, and shows the cells on which it can't stand. */
  #follow(building: Building, touch: Touch): void {
    const finger = this.root.fromStage(touch.x, touch.y);
    const cell = this.screenToGrid({ x: finger.x - this.#grip.x, y: finger.y - this.#grip.y });
    if (cell.x >= 0) Object.assign(building, cell);
    if (this.isSinglePositionValid(cell.x, cell.y)) this.#passed = cell;
    this.#showHand(building);
  }

  #showHand(building: Building): void {
    const colors = this.showFit(building).map((isFree) => (isFree ? FREE : TAKEN));
    building.sprite.showCells(building, colors);
    // Where the building can't stand, the tick is pale, and so is the hand that may point at it.
    const tick = (building.sprite.child('List') as List | undefined)?.cellAt(TICK);
    if (tick) tick.alpha = colors.includes(TAKEN) ? 0.4 : 1;
    this.float(building);
    this.#placeTools();
  }

  #letGo(): void {
    const building = this.#current;
    if (!building) return;
    this.changeBuildingState(building, false);
    if (this.#before) {
      if (building.isFlip !== this.#before.isFlip) building.flip();
      Object.assign(building, { x: this.#before.x, y: this.#before.y });
      this.#putDown(building);
      this.rest(building);
      this.showCells(building, this.getGridRoot().visible);
    } else building.sprite.destroy();
    this.#current = undefined;
  }

  #putDown({ sprite }: Building): void {
    sprite.mouseEnabled = true;
    const tools = sprite.made('List');
    if (tools) tools.visible = false;
  }

  #finish(tell?: () => void): void {
    this.#current = undefined;
    this.#before = undefined;
    this.#finger = undefined;
    this.#confirmed = undefined;
    this.#cancelled = undefined;
    if (this.getBuildingState() === Editing.Placing) this.switchBuildingState(Editing.None);
    tell?.();
  }
}

const isInWork = ({ id }: Building): boolean => game.SceneManager.getBuildingInfoById(id)?.state === UNDER_CONSTRUCTION;

function refuse(): void {
  game.TipsManager.showTip(Show.doesNotFit);
  game.SoundManager.playEffectById(Sound.refused);
}

type Own = BuildingUtil;
declare module '../managers/town/needs.ts' {
  interface BuildingUtil extends Own {}
}
