import type { Tables } from '../../core/tables.gen.ts';
import type { Node } from '../../engine/index.ts';
import type { BuildingInfo } from './buildingInfo.ts';
import type { NumberPool } from './NumberPool.ts';

/**
 * What the managers ask of the town map, which lies above them: just the operations that they call.
 * The map's own classes complete these interfaces by merging.
 */
export interface BuildingManager {
  /** The root of the town map, which is made when it is first asked for. */
  initHomeSenceView(): Node | undefined;
  /** The town's cells and buildings, once the map has been made. */
  getUtil(map: 'Home'): BuildingUtil | undefined;
  /** The buildings of a type that the player can still build, in the order of the build list. */
  initBuildingByType(type: number): Tables['Building'][];
  /** Whether a kind of building belongs to the player's second career alone. */
  isSeconeCareerBuilding(buildingId: number): boolean;
  /** Shows a building as its record has it, with all that floats over it. */
  updateBuilding(id: number): void;
  /** Shows whether an entertainment building has a reward to give. */
  updateEntertainmentState(id: number, building: BuildingInfo): void;
  /** Shows at the order board whether an order can be delivered. */
  updateOrderState(): void;
  /** Shows at the school whether a study has finished. */
  updateSchoolState(): void;
  clearAll(): void;
}

export interface BuildingUtil {
  /** Brings the open plots up to date. */
  initPossibleGrids(): void;
  initUnlockWalkGrids(): void;
  initUnlockButton(): void;
  /** Builds all buildings anew. */
  updateBuildingList(): void;
  getBuildingById(id: number): Building | undefined;
  /** The sign with a building's level. */
  createLevelPrefab(building: Building): void;
  /** The construction (1) or upgrade (2) of a building, from its start to the ribbon. */
  startBuildingAnim(building: Building, mode?: number): void;
  /** A ruin has been repaired. */
  showRepaired(building: Building): void;
  /** Gives up the building that is being placed. */
  cancel(): void;
  getUnlockButton(): Node | undefined;
}

/** A building on the map. */
export interface Building {
  /** Waits for the server to accept that the ribbon is cut. */
  completeCallback?: (building: BuildingInfo) => void;
}

export interface CharacterManager {
  /** Staff that may walk through the town. */
  readonly homeCardPool: NumberPool;
  /** Sends staff into the town until it is full. */
  addHomeCard(): void;
  clearAll(): void;
}

declare module '../../core/game.ts' {
  interface Game {
    BuildingManager: BuildingManager;
    CharacterManager: CharacterManager;
  }
}
