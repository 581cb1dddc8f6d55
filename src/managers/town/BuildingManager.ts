import { game, service } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { Node } from '../../engine/index.ts';
import { isOnlyOf } from '../../rules/buildings.ts';
import { rowsBy } from '../../rules/rowsBy.ts';

const rowsOf = rowsBy((row: Tables['Building']) => row.type);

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
    const built = new Set(game.SceneManager.getBuildingList().map(({ buildingId }) => buildingId));
    return rowsOf(game.JsonTool.getExcelData('Building'), type)
      .filter((row) => row.unlock === 1 && !built.has(row.id))
      .sort((a, b) => a.listOrder - b.listOrder)
      .map((row) => ({ ...row }));
  }

  /** Whether a kind of building belongs to the player's second career alone. */
  isSeconeCareerBuilding(buildingId: number): boolean {
    const second = game.CareerManager.getCareerList().find((career) => career.professionSort === 2);
    const row = game.JsonTool.getExcelData('Building', buildingId);
    return row !== undefined && isOnlyOf(second?.id, row);
  }

  /** Shows at the order board whether an order can be delivered. */
  updateOrderState(): void {}

  /** Shows at the school whether a study has finished. */
  updateSchoolState(): void {}

  clearAll(): void {
    game.TimerManager.removeTask('Stall_Revive_Timer');
  }
}

declare module '../../core/game.ts' {
  interface Game {
    BuildingManager: BuildingManager;
  }
}
service('BuildingManager', () => new BuildingManager());
