import { game } from '../core/game.ts';
import { Picture } from '../core/named.gen.ts';
import { PrefabsConfig } from '../core/resourceLists.ts';
import { uiPicture } from '../core/uiPicture.ts';
import { make, Node, type NodeSpec } from '../engine/index.ts';
import { type BuildingInfo, isRuin } from '../managers/town/buildingInfo.ts';
import { type BuildingType, buildingPicture, buildingType } from '../managers/town/buildingType.ts';
import { isHouse } from '../rules/buildingKinds.ts';
import { type Cell, cellsUnder } from '../rules/ground.ts';
import { Building } from './Building.ts';
import { AT_REST } from './BuildingSprite.ts';
import { forgetWork, playSmokeAnim, setProgressBar, startBuildingAnim } from './construction.ts';
import { createLevelPrefab } from './levelSign.ts';
import { TownGrid } from './TownGrid.ts';
import { TILE } from './tile.ts';
import { isTurned } from './turnedBuildings.ts';

/** The picture of the ruin. */
const RUIN = 20094;

/** A building that can't stand where it is turns red, and lets the taken cells shine through. */
const MISFIT = { tint: 0xff8a78, alpha: 0.8 };
const FIT = { tint: 0xffffff, alpha: 1 };

/** The part of the town map that makes and shows the buildings. */
export class TownBuildings extends TownGrid {
  protected placedBuildings: Building[] = [];

  readonly createLevelPrefab = createLevelPrefab;
  readonly startBuildingAnim = startBuildingAnim;
  readonly setProgressBar = setProgressBar;
  readonly playSmokeAnim = playSmokeAnim;

  getBuildingById(id: number): Building | undefined {
    return this.placedBuildings.find((building) => building.id === id);
  }

  /** The first building of a kind. */
  getBuildingByDataId(buildingId: number): Building | undefined {
    return this.placedBuildings.find(({ data }) => data.id === buildingId);
  }

  /** Makes all buildings anew from their records. */
  updateBuildingList(): void {
    for (const building of this.placedBuildings) this.#remove(building);
    for (const info of game.SceneManager.getBuildingList()) this.#build(info);
  }

  /** Moves a building to the place in its record. */
  showPlace(id: number): void {
    const info = game.SceneManager.getBuildingInfoById(id);
    const building = this.getBuildingById(id);
    if (!info || (building?.x === info.gridPos.x && building.y === info.gridPos.y)) return;
    if (building) this.#remove(building);
    this.#build(info);
  }

  /** Buildings that come into sight later get their names then. */
  showBuildingNames(isShown: boolean): void {
    this.root.off('seen', this.#showNames, this);
    if (isShown) {
      this.root.on('seen', this.#showNames, this);
      this.#showNames();
    } else
      for (const { sprite } of this.placedBuildings) {
        const name = sprite.made('Name');
        if (name) name.visible = false;
      }
  }

  #showNames(): void {
    for (const { sprite } of this.placedBuildings) {
      const name = sprite.culled ? undefined : sprite.child('Name');
      if (name) name.visible = true;
    }
  }

  /** Offers to repair a building. */
  openBuildingBubble(id: number): void {
    const { sprite } = this.getBuildingById(id) ?? {};
    const prefab = game.ResourceManager.getRes<NodeSpec>(PrefabsConfig.Building_Bubble);
    if (!sprite || !prefab) return;
    const box = sprite.child('BubbleBox') ?? sprite.float('BubbleBox', new Node());
    box.visible = true;
    if (box.child('BuildingFixButton')) return;
    const button = box.add(Object.assign(make(prefab), { name: 'BuildingFixButton' }));
    Object.assign(box, { x: 100, y: -300, width: button.width, height: button.height });
    button.find('Icon')?.fill(uiPicture(Picture.repair));
  }

  closeBuildingBubble(id: number): void {
    const box = this.getBuildingById(id)?.sprite.child('BubbleBox');
    if (box) box.visible = false;
  }

  showRepaired(building: Building): void {
    const { sprite, data } = building;
    sprite.child('BubbleBox')?.child('BuildingFixButton')?.destroy();
    playSmokeAnim(building);
    sprite.child('Image')?.fill(buildingPicture(data.imageId));
  }

  // ---- one building ----

  /** Makes a building; the caller puts it in its place. */
  protected create(type: BuildingType, cell: Cell): Building {
    const building = new Building(type, cell);
    this.root.add(building.sprite);
    return building;
  }

  #remove(building: Building): void {
    forgetWork(building);
    this.changeBuildingState(building, false);
    building.sprite.destroy();
    this.placedBuildings = this.placedBuildings.filter((other) => other !== building);
  }

  #build(info: BuildingInfo): void {
    const type = buildingType(info.table, info.level);
    const building = this.create(isRuin(info) ? { ...type, imageUrl: buildingPicture(RUIN) } : type, info.gridPos);
    if (isTurned(info.id)) building.flip();
    this.settle(building, info);
  }

  /** Shows a building with its work or its level. */
  protected settle(building: Building, { id, state, table }: BuildingInfo): void {
    building.id = id;
    this.placedBuildings.push(building);
    this.rest(building);
    if (state) startBuildingAnim(building);
    else if (isHouse(table)) createLevelPrefab(building);
    game.BuildingManager.updateBuilding(id);
  }

  /** Puts a building down on its cells. */
  protected rest(building: Building): void {
    const { x, y, width, height, sprite } = building;
    this.showFit(building);
    this.changeBuildingState(building, true);
    sprite.name = `building${x},${y}`;
    sprite.zOrder = this.calculateZorder(x, y, width, height);
    this.#place(building, TILE.height / 2);
  }

  /** Puts a building so far below the middle of its front cell. Its cells don't move. */
  #place(building: Building, below: number): void {
    const { x, y, sprite } = building;
    const point = this.gridToScreen(x, y);
    sprite.x = point.x;
    sprite.y = point.y + below;
    this.root.emit('placed', sprite);
    const cells = sprite.made('gridContainer');
    if (cells) cells.y = TILE.height / 2 - below;
  }

  /** Shows the cells of a building that rests. Types without cells in the data show none. */
  protected showCells({ data, sprite, ...size }: Building, isShown: boolean): void {
    const hasCells = (game.JsonTool.findRow('BuildingInit', data.id)?.type ?? 1) === 1;
    const cells = sprite.made('gridContainer');
    if (isShown && hasCells) sprite.showCells(size, AT_REST);
    else if (cells) cells.visible = false;
  }

  /** Shows by its colour whether a building can stand there. Returns for each cell whether it is free. */
  protected showFit(building: Building): boolean[] {
    const isFree = cellsUnder(building, building).map(({ x, y }) => this.isSinglePositionValid(x, y));
    const look = isFree.includes(false) ? MISFIT : FIT;
    for (const part of ['Image', 'Building']) Object.assign(building.sprite.made(part) ?? {}, look);
    return isFree;
  }

  /** A building that is moved floats a little. */
  protected float(building: Building): void {
    this.#place(building, -TILE.height / 6);
  }
}
