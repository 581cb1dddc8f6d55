import type { Node } from '../../engine/index.ts';
import type { BuildingInfo } from './buildingInfo.ts';
import type { BuildingType } from './buildingType.ts';
import type { NumberPool } from './NumberPool.ts';

/** The operations of the town map that managers call. The map's classes complete these interfaces by merging. */
export interface BuildingManager {
  /** The root of the town map, which is made when it is first asked for. */
  initHomeSenceView(): Node;
  /** The town's cells and buildings, once the map has been made. */
  getUtil(map: 'Home'): BuildingUtil | undefined;
  /** The buildings that the player can still build, of one type or of all: first those for which nothing is missing. */
  initBuildingByType(type?: number): BuildingType[];
  /** Whether a kind of building belongs to the player's second career alone. */
  isSeconeCareerBuilding(buildingId: number): boolean;
  /** Shows a building as its record has it, with all that floats over it. */
  updateBuilding(id: number): void;
  /** Shows whether an entertainment building has a reward to give. */
  updateEntertainmentState(id: number, building: BuildingInfo): void;
  /** Shows at the order board whether an order can be delivered. */
  updateOrderState(): void;
  /** Shows at the order board that something waits there; a tap on the sign leads to the orders. */
  updateOrderBubbleState(isOn: boolean): void;
  /** Shows at the school whether a study has finished. */
  updateSchoolState(): void;
  clearAll(): void;
}

export interface BuildingUtil {
  /** Brings the open plots up to date. */
  initPossibleGrids(): void;
  initUnlockWalkGrids(): void;
  initUnlockButton(): void;
  updateBuildingList(): void;
  getBuildingById(id: number): Building | undefined;
  /** The layer of the cells, and the middle of one of them there. */
  getGridRoot(): Node;
  gridToScreen(x: number, y: number): { x: number; y: number };
  /** The sign with a building's level. */
  createLevelPrefab(building: Building): void;
  /** The work on a building, from its start to the ribbon. */
  startBuildingAnim(building: Building): void;
  showRepaired(building: Building): void;
  /** Gives up the building that is being placed. */
  cancel(): void;
  getUnlockButton(): Node | undefined;
  /** Shows a building where its record has it, if it is not there. */
  showPlace(id: number): void;
}

export interface Building {
  /** Waits for the server to accept that the ribbon is cut. */
  completeCallback?: (building: BuildingInfo) => void;
}

export interface CharacterManager {
  /** Staff that may walk through the town. */
  readonly homeCardPool: NumberPool;
  /** Sends staff into the town until it is full. */
  addHomeCard(): void;
  /** The figure of this name, made when there is none; it still has to be given looks and a place. */
  createCharacter(name: string): Character;
  getCharacter(name: string): Character | undefined;
  /** Shows the state of the task at this place over its visitor. */
  updateVisitTaskBubble(character: Character | undefined, place: number): void;
  clearAll(): void;
}

/** A figure on the map. */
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
