import { game, service } from '../core/game.ts';
import type { Tables } from '../core/tables.gen.ts';
import type { Node } from '../engine/index.ts';

/** What others ask of the town map. */
export interface TownMap {
  /** Gives up the building that is being placed. */
  cancel(): void;
  getUnlockButton(): Node | undefined;
}

/** The town map's view, and what may be built there. */
export class BuildingManager {
  /** The root of the town map. */
  initHomeSenceView(): Node | undefined {
    return undefined;
  }

  getUtil(_map: 'Home'): TownMap | undefined {
    return undefined;
  }

  /** The buildings of a type that the player can still build, in the order of the build list. */
  initBuildingByType(type: number): Tables['Building'][] {
    return game.JsonTool.getExcelData('Building')
      .filter((row) => row.type === type && row.unlock === 1 && !game.SceneManager.getBuildingDataById(row.id))
      .sort((a, b) => a.listOrder - b.listOrder)
      .map((row) => ({ ...row }));
  }

  /** Whether a kind of building belongs to the player's second career alone. */
  isSeconeCareerBuilding(buildingId: number): boolean {
    const second = game.CareerManager.getCareerList().find((career) => career.professionSort === 2);
    const careers = game.JsonTool.getExcelData('Building', buildingId)?.careerId ?? [];
    return second !== undefined && careers.length === 1 && careers[0] === second.id;
  }

  /** Shows at the order board whether an order can be delivered. */
  updateOrderState(): void {}

  /** Shows at the school whether a study has finished. */
  updateSchoolState(): void {}

  clearAll(): void {
    game.TimerManager.removeTask('Stall_Revive_Timer');
  }
}

declare module '../core/game.ts' {
  interface Game {
    BuildingManager: BuildingManager;
  }
}
service('BuildingManager', () => new BuildingManager());
