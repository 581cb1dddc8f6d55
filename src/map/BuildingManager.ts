import { game, service } from '../core/game.ts';
import type { Node } from '../engine/index.ts';
import type { BuildingInfo } from '../managers/town/buildingInfo.ts';
import { initBuildingByType, isSeconeCareerBuilding } from '../managers/town/catalogue.ts';
import type { BuildingUtil } from '../managers/town/needs.ts';

/** The town map's view, and what may be built there. */
export class BuildingManager {
  readonly initBuildingByType = initBuildingByType;
  readonly isSeconeCareerBuilding = isSeconeCareerBuilding;

  /** The root of the town map. */
  initHomeSenceView(): Node | undefined {
    return undefined;
  }

  getUtil(_map: 'Home'): BuildingUtil | undefined {
    return undefined;
  }

  /** Shows a building as its record has it, with all that floats over it. */
  updateBuilding(_id: number): void {}

  /** Shows whether an entertainment building has a reward to give. */
  updateEntertainmentState(_id: number, _building: BuildingInfo): void {}

  /** Shows at the order board whether an order can be delivered. */
  updateOrderState(): void {}

  /** Shows at the school whether a study has finished. */
  updateSchoolState(): void {}

  clearAll(): void {
    game.TimerManager.removeTask('Stall_Revive_Timer');
  }
}

type Own = BuildingManager;
declare module '../managers/town/needs.ts' {
  interface BuildingManager extends Own {}
}
service('BuildingManager', () => new BuildingManager());
