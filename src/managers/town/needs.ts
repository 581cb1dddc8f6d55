import type { Node } from '../../engine/index.ts';
import type { BuildingInfo } from './buildingInfo.ts';
import type { BuildingType } from './buildingType.ts';
import type { NumberPool } from './NumberPool.ts';

/** The operations of the town map that managers call. The map's classes complete these interfaces, and explain them. */
export interface BuildingManager {
  /** The town waits out of sight until the player has entered. */
  isHidden: boolean;
  initHomeSenceView(): Node;
  /** The town's cells and buildings, once the map has been made. */
  getUtil(map: 'Home'): BuildingUtil | undefined;
  initBuildingByType(type?: number): BuildingType[];
  isSeconeCareerBuilding(buildingId: number): boolean;
  updateBuilding(id: number): void;
  updateEntertainmentState(id: number, building: BuildingInfo): void;
  /** Shows at the order board whether an order can be delivered. */
  updateOrderState(): void;
  updateOrderBubbleState(isOn: boolean): void;
  updateSchoolState(): void;
  clearAll(): void;
}

export interface BuildingUtil {
  initPossibleGrids(): void;
  initUnlockWalkGrids(): void;
  initUnlockButton(): void;
  updateBuildingList(): void;
  getBuildingById(id: number): Building | undefined;
  /** The layer of the cells, and the middle of one of them there. */
  getGridRoot(): Node;
  gridToScreen(x: number, y: number): { x: number; y: number };
  createLevelPrefab(building: Building): void;
  startBuildingAnim(building: Building): void;
  showRepaired(building: Building): void;
  cancel(): void;
  getUnlockButton(): Node | undefined;
  showPlace(id: number): void;
}

export interface Building {
  /** Waits for the server to accept that the ribbon is cut. */
  completeCallback?: (building: BuildingInfo) => void;
}

export interface CharacterManager {
  /** Staff that may walk through the town. */
  readonly homeCardPool: NumberPool;
  addHomeCard(): void;
  createCharacter(name: string): Character;
  getCharacter(name: string): Character | undefined;
  updateVisitTaskBubble(character: Character | undefined, place: number): void;
  clearAll(): void;
}

export interface Character {
  readonly sprite: Node;
  /** Gives it the looks of a row of "ResourceSpine"; the second changes them. */
  init(skeleton: number): void;
  upDateSpine(skeleton: number): void;
  addClickArea(width: number, height: number): void;
}

declare module '../../core/game.ts' {
  interface Game {
    BuildingManager: BuildingManager;
    CharacterManager: CharacterManager;
  }
}
